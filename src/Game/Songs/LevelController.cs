namespace Bopster;

/// <summary>
/// Knows what is being played: the catalogues, the song list of the game mode, the chosen song, week, difficulty, and the
/// scores of the run. It lives as long as the game; menus, plays and results read and write it.
/// </summary>
public sealed partial class LevelController : Component
{
    private const string ChosenDifficultyKey = "chosen_difficulty";

    private static readonly PerRun<LevelController?> Current = new(() => null);

    /// <summary>The songs of the game; the packaged catalogue unless another one is set before this object wakes.</summary>
    public SongData songData = null!;

    /// <summary>The list of the character test; null when the package has none.</summary>
    public SongData? songDataCharacterTest;

    /// <summary>The songs of the built-in event, and the event itself; null while there is none.</summary>
    public SongData? eventSongData;

    /// <summary>The songs of the current mode; <see cref="currentSongId"/> points into it.</summary>
    public List<Song> listSong = [];

    /// <summary>Every song of the catalogue in the order of the story.</summary>
    public List<Song> orderedSongs = [];

    public int currentSongId;
    public GameMode gameMode = GameMode.FreePlay;

    /// <summary>Of what is sung now. A challenge level or an event may have its own.</summary>
    public DifficultyMode gameDifficultMode = DifficultyMode.normal;

    /// <summary>Summed over the run.</summary>
    public int currentScore;

    /// <summary>The story week that is shown or played.</summary>
    public int currentWeek;

    /// <summary>The player sings the opponent's side.</summary>
    public bool isSwapCharacter;

    /// <summary>What is heard in the player's own song; while it is set, it is played in place of the chosen song's music and chart.</summary>
    public BeatAnalysis? customSongData;

    public AudioClip? customAudioClip;

    /// <summary>Revivals used in the current song.</summary>
    public int numRevival;

    /// <summary>The stage that was loaded ahead for the week menu.</summary>
    public Template? mapPreload;

    public string mapPreloadId = "";

    /// <summary>Summed over the story week <see cref="scoredWeek"/>.</summary>
    public int weekScore;

    public int scoredWeek;

    /// <summary>The song list was changed for the running play only; the next menu builds it anew.</summary>
    public bool needUpdateListSong;

    /// <summary>The side that the first player takes in the battle of two.</summary>
    public bool isSelectPlayer1 = true;

    public int currentCharacterIndex;

    public static LevelController? ins => Current.Value;

    /// <summary>The current story week is only tried: it opens nothing.</summary>
    public bool IsTryWeek { get; private set; }

    /// <summary>What the player has chosen last, kept as settings are; nobody else changes it.</summary>
    public DifficultyMode ChosenDifficulty
    {
        get => Known(Prefs.GetInt(ChosenDifficultyKey, GameSettings.DEFAULT_DIFFICULTY));
        set => Prefs.SetInt(ChosenDifficultyKey, (int)value);
    }

    /// <summary>The name of what is being sung, which may be a file of the player's own.</summary>
    public string CurrentSongName => customAudioClip?.Name ?? GetCurrentSong().songName;

    /// <summary>
    /// The prefix under which scores and weeks are kept now: "", "note-up", "shotting-", "skyrail-", "ctest-" and who sings, or the id of
    /// the event, which is also the name of its scene.
    /// </summary>
    public string eventId
    {
        get => LoadoutStore.RecordPrefix;
        private set => LoadoutStore.RecordPrefix = value;
    }

    /// <summary>The event of this package; null while there is none.</summary>
    public EventData? Event => eventSongData?.eventData;

    /// <summary>"-easy" or "-hard", with which the names of files end that are for one difficulty only; nothing for normal.</summary>
    internal string DifficultySuffix => gameDifficultMode == DifficultyMode.normal ? "" : "-" + gameDifficultMode;

    public bool IsStoryMode() => gameMode is GameMode.StoryMode or GameMode.StoryModeNoteUp;

    /// <summary>No event is being played, and no mode keeps its records apart.</summary>
    public bool IsDefaultEventID() => eventId is "" or "note-up";

    /// <summary>
    /// The player's own music borrows the name of another song, and any voice never misses: neither is anything to be proud of.
    /// </summary>
    public bool EarnsBadges => this is { customSongData: null, gameMode: not GameMode.CharacterTest };

    /// <summary>The row of the current mode.</summary>
    public PlayMode PlayMode => PlayMode.Of(gameMode);

    /// <summary>The scene in which the current mode is played.</summary>
    public static string GetSceneGameName() => ins!.PlayMode.Scene;

    /// <summary>Under which a song's records of the current mode are kept.</summary>
    public string GetSongIdKey(string songId) => PlayMode.RecordKey(songId);

    public bool HasGhostTappingItem() => PlayMode.HasGhostTaps;

    public bool HasLuckyStarBoostItem() => PlayMode.HasLuckyStars && ObjectEnableController.IsOn(RemoteSwitch.LUCKY_STAR_BOOST_ITEM);

    /// <summary>From now on scores and weeks are kept apart from the others, until <see cref="CloseRecords"/>.</summary>
    public void OpenRecords(string prefix) => eventId = prefix;

    public void CloseRecords() => eventId = "";

    /// <summary>Forgets the player's own song.</summary>
    public void ResetCustomSong()
    {
        customSongData = null;
        customAudioClip = null;
    }

    protected override void OnWake()
    {
        if (ins is { } other)
        {
            other.eventSongData = eventSongData ?? other.eventSongData;
            Object.Destroy();
            return;
        }

        Current.Value = this;
        Object.KeepAcrossScenes();
        AdsManager.IsInGame = static () => World.Current.Scenes.Active.Name == GetSceneGameName();
        BannerAds.KnownWeeks = GetListWeekName;
        songData ??= Resources.Load<SongData>("songs/catalogue") ?? new SongData();
        songDataCharacterTest = Resources.Load<SongData>("SongDataCharacterTest");
        eventSongData ??= Resources.Load<SongData>("songs/event");
        PrepareListSong();
        OpenEarnedWeek();
        ApplyDefaultDifficulty();
        if (RemoteConfig.ins is { } config)
        {
            config.onRemoteConfigLoad += PrepareListSong;
            config.onRemoteConfigLoad += ApplyDefaultDifficulty;
        }
    }

    private void ApplyDefaultDifficulty() => gameDifficultMode = Known(GameSettings.DEFAULT_DIFFICULTY);

    // A number that is none would look for charts that nobody has written.
    private static DifficultyMode Known(int number) => Enum.IsDefined((DifficultyMode)number) ? (DifficultyMode)number : DifficultyMode.normal;
}
