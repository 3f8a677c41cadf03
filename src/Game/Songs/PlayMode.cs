namespace Bopster;

/// <summary>
/// What tells a way to play from the others, outside of the play itself: where it is played, where it comes from and leads back
/// to, and what it keeps. Whoever has to know such a thing asks here.
/// </summary>
public sealed record PlayMode
{
    /// <summary>Ball, slingshot and rising notes are learned in the middle of a song: on a usual stage as many misses may come before the first hit as on easy.</summary>
    private const int LongBreath = 2;

    /// <summary>One row for each way to play.</summary>
    public static readonly IReadOnlyList<PlayMode> All =
    [
        new()
        {
            Mode = GameMode.FreePlay,
            Name = "free",
            Title = "Free play",
            Scene = SceneController.SCENE_GAME,
            SongList = SceneController.SCENE_LEVEL_SELECT,
            HasHardKeys = true,
            UnlocksSongs = true,
            EarnsStars = true,
        },
        new()
        {
            Mode = GameMode.StoryMode,
            Name = "story",
            Title = "Story",
            Scene = SceneController.SCENE_GAME,
            SongList = SceneController.SCENE_MODE_SELECT,
            EarnsStars = true,
        },
        new()
        {
            Mode = GameMode.EventMode,
            Name = "event",
            Title = "Event",
            Scene = SceneController.SCENE_GAME,
            SongList = SceneController.SCENE_MODE_SELECT,
            HasDifficulties = false,
            EarnsStars = true,
        },
        new()
        {
            Mode = GameMode.TwoBopster,
            Name = "battle",
            Title = "Two mics",
            Scene = SceneController.SCENE_GAME_TWO_BOPSTER,
            SongList = SceneController.SCENE_LEVEL_SELECT_TWO_BOPSTER,
            ListInStatistics = "TwoBopsterFreePlay",
            SongInStatistics = "2bopster_",
            RecordKey = GameStatic.MakeKeyForTwoBopsterMode,
            HasHardKeys = true,
            KeepsBest = false,
            HasBoosts = false,
            HasFallingStars = false,
            HasLuckyStars = false,
            Card = new("menus/icon-battle", RemoteSwitch.TWO_BOPSTER_MODE, static () => GameSettings.BATTLE_MODE_WEEK, "Two players sing against each other on one screen.") { Notice = "TwoBopsterModeAchievement" },
        },
        new()
        {
            Mode = GameMode.SkyrailFreePlay,
            Name = "hop",
            Title = "Plank hop",
            Scene = SceneController.SCENE_GAME_SKYRAIL,
            SongList = SceneController.SCENE_LEVEL_SELECT_SKYRAIL,
            ListInStatistics = "SkyrailFreePlay",
            SongInStatistics = "skyrail_",
            HealthOnNormal = LongBreath,
            ScorePrefix = GameStatic.PREFIX_SKYRAIL,
            RecordKey = GameStatic.MakeKeyForSkyrailMode,
            HasHardKeys = true,
            UnlocksSongs = true,
            HasGhostTaps = false,
            HasFallingStars = false,
            HasLuckyStars = false,
            Card = new("menus/icon-hop", RemoteSwitch.SKYRAIL_MODE, static () => GameSettings.HOP_MODE_WEEK, "Hop the ball from plank to plank to the music.") { Notice = "SkyrailModeAchievement" },
        },
        new()
        {
            Mode = GameMode.FreePlayShottingGame,
            Name = "shooting",
            Title = "Slingshot",
            Scene = SceneController.SCENE_GAME_SHOTTING_GAME,
            SongList = SceneController.SCENE_LEVEL_SELECT_SHOTTING_GAME,
            ListInStatistics = "ShootingGameFreePlay",
            SongInStatistics = "shooting_",
            HealthOnNormal = LongBreath,
            ScorePrefix = GameStatic.PREFIX_SHOTTING_GAME,
            RecordKey = GameStatic.MakeKeyForShottingGameMode,
            HasHardKeys = true,
            UnlocksSongs = true,
            HasGhostTaps = false,
            HasFallingStars = false,
            Card = new("menus/icon-shooting", RemoteSwitch.SHOOTING_GAME_MODE, static () => GameSettings.SHOOTING_MODE_WEEK, $"Aim and click in time with the music, or press {string.Join(' ', LaneKeys.Letters)}.") { Notice = "ShottingModeAchievement" },
        },
        new()
        {
            Mode = GameMode.StoryModeNoteUp,
            Name = "story-note-up",
            Title = "Rising notes",
            Scene = SceneController.SCENE_GAME_NOTE_UP,
            SongList = SceneController.SCENE_MODE_SELECT,
            SongInStatistics = "noteup_",
            HealthOnNormal = LongBreath,
            ScorePrefix = GameStatic.PREFIX_NOTE_UP,
            EarnsStars = true,
            Card = new("menus/icon-note-up", RemoteSwitch.NOTE_UP_MODE, static () => GameSettings.NOTE_UP_MODE_WEEK, "The notes move from the bottom to the top.") { Notice = "NodeUpModeAchievement" },
        },
        new()
        {
            Mode = GameMode.FreePlayNoteUp,
            Name = "note-up",
            Title = "Rising notes",
            Scene = SceneController.SCENE_GAME_NOTE_UP,
            SongList = SceneController.SCENE_LEVEL_SELECT,
            SongInStatistics = "noteup_",
            HealthOnNormal = LongBreath,
            HasHardKeys = true,
            UnlocksSongs = true,
            EarnsStars = true,
        },
        new()
        {
            Mode = GameMode.CharacterTest,
            Name = "character-test",
            Title = "Any voice",
            Scene = SceneController.SCENE_GAME_CHARACTER_TEST,
            SongList = SceneController.SCENE_LEVEL_SELECT_CHARACTER_TEST,
            ListInStatistics = "CharacterTestFreePlay",
            ScorePrefix = GameStatic.PREFIX_CHARACTER_TEST,
            HasBoosts = false,
            HasFallingStars = false,
            HasLuckyStars = false,
            Card = new("menus/icon-character-test", RemoteSwitch.CHARACTER_TEST_MODE, static () => GameSettings.CHARACTER_TEST_WEEK, "Try out how your singer sounds."),
        },
        new()
        {
            Mode = GameMode.Challenge,
            Name = "challenge",
            Title = "Challenge",
            Scene = SceneController.SCENE_GAME_CHALLENGE,
            SongList = SceneController.SCENE_CHALLENGE,
            WayOutOfResult = SceneController.SCENE_MODE_SELECT,
            HasDifficulties = false,
            EarnsStars = true,
            Card = new("menus/icon-challenge", RemoteSwitch.CHALLENGE_MODE, static () => GameSettings.CHALLENGE_MODE_WEEK, "Hard songs with several goals. Do you dare to play?") { Notice = "ChallengeAchievement" },
        },
    ];

    private static readonly Dictionary<GameMode, PlayMode> ByMode = All.ToDictionary(static m => m.Mode);

    public required GameMode Mode { get; init; }

    /// <summary>One word for command lines.</summary>
    public required string Name { get; init; }

    /// <summary>As the player reads it.</summary>
    public required string Title { get; init; }

    /// <summary>The scene in which it is played.</summary>
    public required string Scene { get; init; }

    /// <summary>The scene in which its songs are chosen.</summary>
    public required string SongList { get; init; }

    /// <summary>How the statistics call its song list, and with what the names of its songs begin there.</summary>
    public string ListInStatistics { get; init; } = "FreePlay";
    public string SongInStatistics { get; init; } = "";

    /// <summary>Where a result leads back to: usually to the list, as a song does that is left before its end.</summary>
    public string WayOutOfResult { get => field ?? SongList; init; }

    /// <summary>With it the keys of the best scores begin, and those of a story's weeks.</summary>
    public string ScorePrefix { get; init; } = "";

    /// <summary>The key under which a song's unlock, its cards and its hard chart are kept, by the song's id.</summary>
    public Func<string, string> RecordKey { get; init; } = static id => id;

    /// <summary>The player chooses how hard it is, and not who wrote the level.</summary>
    public bool HasDifficulties { get; init; } = true;

    /// <summary>Hard charts are opened song by song; otherwise all are open, or a story's week opens them.</summary>
    public bool HasHardKeys { get; init; }

    /// <summary>Locked songs are offered for cards, on the result too.</summary>
    public bool UnlocksSongs { get; init; }

    /// <summary>A song that is sung to its end stores its stars.</summary>
    public bool EarnsStars { get; init; }

    /// <summary>Its best scores are kept.</summary>
    public bool KeepsBest { get; init; } = true;

    /// <summary>On normal the player has at least so many times the usual health; 0 leaves it to the stage.</summary>
    public int HealthOnNormal { get; init; }

    /// <summary>Something can be packed before a song.</summary>
    public bool HasBoosts { get; init; } = true;

    /// <summary>A star may fall between the notes.</summary>
    public bool HasFallingStars { get; init; } = true;

    /// <summary>The boosts that help in this mode, beside those that help in every one.</summary>
    public bool HasGhostTaps { get; init; } = true;
    public bool HasLuckyStars { get; init; } = true;

    /// <summary>The mode's card in the hub; null for those that have a larger one, or are reached in another way.</summary>
    public ModeCard? Card { get; init; }

    public static PlayMode Of(GameMode mode) => ByMode[mode];

    /// <summary>One of the modes that share a scene; what the play itself has, they share as well.</summary>
    public static PlayMode PlayedIn(string scene) => All.First(m => m.Scene == scene);
}

/// <summary>The small card of a mode in the hub.</summary>
/// <param name="UnlockWeek">The story week that opens the mode; below 0 it always is.</param>
/// <param name="Description">What a locked card promises.</param>
public sealed record ModeCard(string Icon, RemoteSwitch Switch, Func<int> UnlockWeek, string Description)
{
    /// <summary>The id of the badge that announces the mode; null for one that has always been open.</summary>
    public string? Notice { get; init; }
}
