namespace Bopster;

/// <summary>
/// One entry of a catalogue: everything the game needs to know of a song before its chart is read. The lists of the game
/// share the records of the catalogue.
/// </summary>
public sealed class Song
{
    public const string TutorialId = "tutorial";

    /// <summary>Songs whose opponent can be played from the start.</summary>
    private static readonly IReadOnlyList<string> defaultUnlockSongIds = [TutorialId, "hold-the-evening"];

    public string songName = "";

    /// <summary>The opponent; the singer of a week's first song also names the week.</summary>
    public string singer = "";

    public string id = "";

    /// <summary>Base name of the chart and the sound files; without one it is the id.</summary>
    public string fileId = "";

    public float speedMultipleEasy = 1;
    public float speedMultiple = 1;
    public float speedMultipleHard = 1;

    /// <summary>The voices are a track of their own.</summary>
    public bool hasVocal = true;

    /// <summary>The story week. The game numbers the weeks anew in the order in which they are played.</summary>
    public int week = 1;

    /// <summary>Names the week, and the pack that holds what is not in the package.</summary>
    public string weekId = "";

    public Sprite? myCharacterIcon;
    public Sprite? opCharacterIcon;

    /// <summary>The chart has the player's notes on the opponent's side and the other way round.</summary>
    public bool isDataSwap;

    /// <summary>The song's stage may be chosen for other songs.</summary>
    public bool isSelectBackground = true;

    /// <summary>Stage and sound are in the package; otherwise they come with the week's pack.</summary>
    public bool isIncludeInBuild = true;

    public bool isFastFollow;
    public bool isInstallTime;
    public bool isMappingNote;
    public bool hasNoteUpMode = true;

    /// <summary>Not part of the story; opens when that is told.</summary>
    public bool isFreePlayOnly;

    /// <summary>Seconds into the music at which play starts.</summary>
    public float startTime;

    /// <summary>Seconds into the music at which the song ends; 0 for the end of the music.</summary>
    public float endTime;

    /// <summary>Open from the start.</summary>
    public bool unlock;

    /// <summary>How the player wanted to sing it last, until the game is closed: with rising notes, and as the opponent.</summary>
    public LevelController.NoteDirection noteDirection;
    public bool isSwapCharacter;

    public bool IsOnline;
    public bool hasSongData = true;

    /// <summary>Rewarded advertisements that open an online song.</summary>
    public int costAds;

    /// <summary>The names in plain letters, for the search.</summary>
    public string songNameUnicode = "";
    public string singerUnicode = "";

    public Song()
    {
    }

    public Song(string id, string fileId, string songName, string singer, bool unlock, bool isOnline, bool hasSongData, bool hasVocal)
    {
        this.id = id;
        this.fileId = fileId;
        this.songName = songName;
        this.singer = singer;
        this.unlock = unlock;
        IsOnline = isOnline;
        this.hasSongData = hasSongData;
        this.hasVocal = hasVocal;
        UpdateSearchNames();
    }

    /// <summary>The week as the catalogue has it, whatever order the weeks are played in.</summary>
    internal int? CatalogueWeek { get; set; }

    private string SwapKey => "IsUnlockChar2" + id;

    private string NoteUpKey => "unlock-note_up-" + id;

    public void UpdateSearchNames()
    {
        singerUnicode = StringUtils.ConvertStringToUnUnicode(singer);
        songNameUnicode = StringUtils.ConvertStringToUnUnicode(songName);
    }

    /// <summary>
    /// The player may sing it in the current mode: it was open from the start, costs nothing, comes after the story, or was unlocked.
    /// Every list asks here.
    /// </summary>
    public bool IsOpen() => IsOpen(SongUnlock.KeyOf(this));

    /// <summary>The same for a list that keeps its unlocks under a key of its own.</summary>
    public bool IsOpen(string recordKey) => unlock || (IsOnline && costAds == 0)
        || (isFreePlayOnly && LevelController.ins is { IsStoryTold: true }) || (GameStatic.ins?.isSongUnlock(recordKey) ?? false);

    public string GetFileName() => fileId.Length == 0 ? id : fileId;

    public string GetInstFileName() => hasVocal ? GetFileName() + "_Inst" : GetFileName();

    public string GetVoicesFileName() => hasVocal ? GetFileName() + "_Voices" : GetFileName();

    public float GetSpeedMultiple(DifficultyMode mode) => mode switch
    {
        DifficultyMode.hard => speedMultipleHard,
        DifficultyMode.easy => speedMultipleEasy,
        _ => speedMultiple,
    };

    /// <summary>The player may sing the opponent's part of this song.</summary>
    public bool IsSwapCharacterUnlocked() => Prefs.GetInt(SwapKey) >= 1 || defaultUnlockSongIds.Contains(id);

    public void UnlockSwapCharacter() => Prefs.SetInt(SwapKey, 1);

    public bool IsNoteUpUnlocked() => Prefs.GetInt(NoteUpKey) > 0;

    public void UnlockNoteUp() => Prefs.SetInt(NoteUpKey, 1);

    public void LogInfo() => Log.Info(
        $"id :: {id} - fileID :: {fileId} - songName :: {songName} - singer :: {singer} - unlock :: {unlock}"
        + $" - isOnline :: {IsOnline} - hasSongData :: {hasSongData}");
}
