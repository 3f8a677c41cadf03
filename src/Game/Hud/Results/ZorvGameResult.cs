using System.Collections;

namespace Bopster;

/// <summary>The panel of a song that was sung to its end: tells how it went, line by line, and offers what comes next.</summary>
public class ZorvGameResult : Component
{
    private const float LineSeconds = 1;
    private const int ScoreLine = 1;

    /// <summary>A place among the best so many percent of players is worth a line.</summary>
    private const int WorstShownPercent = 90;

    public ResultTable? txtResult;

    /// <summary>Counts up to the score while nothing is told yet.</summary>
    public NumberRunning? score;
    public BannerAds? banner;

    /// <summary>Everything was told; showing the panel again doesn't start over.</summary>
    public bool isInfoShown;
    public SceneObject? btnHome;
    public SceneObject? btnNext;
    public SceneObject? btnUnlockAndNext;
    public SceneObject? btnReplay;
    public SceneObject? btnUnlockAndReplay;
    public Text? txtNumAdsRemainCurrentSong;
    public Text? txtNumAdsRemainNextSong;

    /// <summary>Shown beside the points when nobody had more before.</summary>
    public SceneObject? newBest;

    protected static GameResultSceneController? Scene => GameResultSceneController.ins;

    private static bool IsNewBest =>
        LevelController.ins!.currentScore > DataTransaction.Instance.bestBefore && LevelController.ins.currentScore == BestScore();

    public virtual void OnClickBtnReplay() => Scene?.ReplayFrom(this);

    public virtual void OnClickBtnNext() => Scene?.OnBtnNextClick();

    public virtual void OnClickBtnUnlockAndNext()
    {
        if (LevelController.ins!.GetNextSong() is { } next)
        {
            SongUnlock.Watch(next, () => Scene?.NextLevel());
        }
    }

    public void OnClickBtnUnlockAndReplay() => SongUnlock.Watch(LevelController.ins!.GetCurrentSong(), OnClickBtnReplay);

    public void OnClickBtnHome() => Scene?.OnBtnHomeClick();

    /// <summary>The reveal: one line a second, each with its sound.</summary>
    protected virtual IEnumerator UpdateInfo()
    {
        var play = DataTransaction.Instance;
        var rows = Rows(play);
        txtResult?.Show();
        score?.startRun(0, LevelController.ins!.currentScore, LineSeconds, null);
        yield return Wait.Seconds(LineSeconds);
        for (int i = 0; i < rows.Length; i++)
        {
            AudioManager2.Instance.PlaySFX("confirmMenu");
            txtResult?.Show(rows.AsSpan(0, i + 1));
            newBest?.SetActive(i >= ScoreLine && IsNewBest);
            yield return Wait.Seconds(LineSeconds);
        }

        isInfoShown = true;
    }

    protected virtual void UpdateButtons()
    {
        var level = LevelController.ins!;
        bool hasSongButtons = level.PlayMode.UnlocksSongs;

        // A story goes on with its next song; when that can't be fetched, there must be another way.
        bool isNextMissing = level.GetNextSong() is { isIncludeInBuild: false } && AssetDeliveryDownload.Instance.HasFailed;
        btnHome?.SetActive(hasSongButtons || isNextMissing);
        if (!hasSongButtons)
        {
            btnNext?.SetActive(true);
            btnReplay?.SetActive(false);
            btnUnlockAndNext?.SetActive(false);
            btnUnlockAndReplay?.SetActive(false);
            return;
        }

        Offer(level.GetCurrentSong(), btnReplay, btnUnlockAndReplay, txtNumAdsRemainCurrentSong);
        Offer(level.GetNextSong(), btnNext, btnUnlockAndNext, txtNumAdsRemainNextSong);
    }

    protected override void OnEnable()
    {
        if (!isInfoShown)
        {
            StartRoutine(UpdateInfo());
        }
    }

    protected override void Start()
    {
        var level = LevelController.ins!;
        var first = level.GetWeekSong(level.GetCurrentSong().week)[0];
        if (banner is not null)
        {
            banner.id = "result-" + first.singer;
            banner.Object.SetActive(true);
        }

        // No other advertisement opens by itself on top of a result.
        AppOpenAdsManager.Instance.lastTimeShowAppOpenAd = (float)Time.RealNow;
        if (first.id != Song.TutorialId)
        {
            Log.Info("Here a player would be asked for a review; this program has no store to ask.");
        }

        UpdateButtons();
    }

    /// <summary>Null for a song of the player's own: the record belongs to the song whose stage it uses.</summary>
    private static int? BestScore()
    {
        var level = LevelController.ins!;
        return level.customSongData is null ? Math.Max(level.currentScore, GameStatic.getHighScore(level.HighScoreKey)) : null;
    }

    private static string[][] Rows(DataTransaction play)
    {
        var level = LevelController.ins!;

        // The card shows the score already; beside a new best stands what it has beaten.
        string best = (IsNewBest ? play.bestBefore : BestScore()) switch
        {
            null => "",
            0 when IsNewBest => "your first",
            { } points => (IsNewBest ? "before " : "") + StringUtils.getNumberDot(points),
        };
        string[][] rows =
        [
            [$"{level.GetCurrentSong().singer} - {level.CurrentSongName} - {level.gameDifficultMode}"],
            [best],
            [$"{play.perfectCount}", $"{play.goodCount}", $"{play.coolCount}", $"{play.badCount}", $"{play.missCount}", $"{play.gameAccuracy:G7}%"],
            [$"Top {play.topPercent}% player"],
        ];
        return play.topPercent <= WorstShownPercent ? rows : rows[..^1];
    }

    private static void Offer(Song? song, SceneObject? plain, SceneObject? locked, Text? remaining)
    {
        bool isLocked = song is not null && !SongUnlock.IsOpen(song);
        plain?.SetActive(!isLocked);
        locked?.SetActive(isLocked);
        if (isLocked)
        {
            SongUnlock.ShowRemaining(song!, remaining);
        }
    }
}
