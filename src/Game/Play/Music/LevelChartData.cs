namespace Bopster;

/// <summary>The chart of one play. It is read inside the constructor, as far as its text can be read.</summary>
public class LevelChartData
{
    /// <summary>Of a downloaded chart. The longest of the game has 50 KB; read, a chart may take sixty times its size.</summary>
    private const int MostBytes = 2 << 20;

    public List<ChartSegment> segments = [];
    public int maxLength;

    /// <summary>Added to the base note speed.</summary>
    public float speedOffset;

    public int minLength;

    /// <summary>All notes of the chart, both sides.</summary>
    public int numNote;

    public int scoreStar1;
    public int scoreStar2;
    public int scoreStar3;

    /// <summary>Shares of <see cref="numNote"/>.</summary>
    public int starNoteCount1;
    public int starNoteCount2;
    public int starNoteCount3;

    /// <summary>Beats per minute.</summary>
    public int bpm;

    public string? songName;
    public string? singer;
    public string songId = "";

    /// <summary>Seconds.</summary>
    public float startTime;

    public LevelChartData()
    {
    }

    /// <summary>Reads the stage's own chart for the current difficulty, else a downloaded one, else the one in the package.</summary>
    /// <param name="songId">The song.</param>
    /// <param name="fileName">The song's file name, with "-easy" or "-hard" when it is not played at normal difficulty.</param>
    /// <param name="stageAsset">The stage of the play, if there is one.</param>
    public LevelChartData(string songId, string fileName, MapData? stageAsset)
    {
        Log.Info("Load file name " + fileName);
        Read(songId, FindText(fileName, stageAsset));
    }

    private protected void Read(string songId, string text)
    {
        this.songId = songId;
        scoreStar1 = GameSettings.SCORE_STAR_1_DEFAULT;
        scoreStar2 = GameSettings.SCORE_STAR_2_DEFAULT;
        scoreStar3 = GameSettings.SCORE_STAR_3_DEFAULT;
        ChartReader.Read(text, this);
        starNoteCount1 = (int)(GameSettings.STAR_1_NOTE_FRACTION * numNote);
        starNoteCount2 = (int)(GameSettings.STAR_2_NOTE_FRACTION * numNote);
        starNoteCount3 = (int)(GameSettings.STAR_3_NOTE_FRACTION * numNote);
    }

    /// <summary>A chart that was downloaded into the player's data folder; null when there is none.</summary>
    private protected static string? FindDownloaded(string fileName)
    {
        string file = $"/{fileName}.json";
        return ImageDownloader.isFileExist(file) && !ImageDownloader.IsTooLarge(file, MostBytes) ? ImageDownloader.loadText(file) : null;
    }

    private protected static string? FindPackaged(string path) => Resources.Load<TextAsset>(path)?.Text;

    private static string FindText(string fileName, MapData? stageAsset)
    {
        var level = LevelController.ins;
        if (stageAsset?.noteDatas is { Length: > 0 } own)
        {
            return own.ElementAtOrDefault((int)level!.gameDifficultMode)?.Text ?? "";
        }

        string folder = level?.gameMode == GameMode.CharacterTest ? "LevelCharacterTest/" : "Level/";
        if ((FindDownloaded(fileName) ?? FindPackaged(folder + fileName)) is { } text)
        {
            return text;
        }

        Log.Error("Khong tim thay Level " + fileName);
        if (FindPackaged("Level/tutorial") is { } tutorial)
        {
            return tutorial;
        }

        SceneController.ins?.LoadScene(SceneController.SCENE_HOME);
        return "";
    }
}
