namespace Bopster;

/// <summary>
/// The scene in which a song is played: camera, stage, lanes, song clock, display, and the play that leads them all. Each way to play
/// builds the same scene with what is its own.
/// </summary>
internal static class GameScene
{
    /// <summary>The look of notes and lanes until the player chooses another.</summary>
    public const string NoteArt = "notes/lanterns";

    /// <summary>The stage comes a little closer with every bar.</summary>
    private const int BeatsInBar = 4;

    private const int DangerOrder = 81;

    /// <summary>Below the lanes, in the picture that the lines were drawn for: far enough that a missed note counts before it leaves.</summary>
    private const float BottomY = -6.7f;
    private const float TopY = 5.2f;

    /// <summary>Where the keys touch; anywhere on the lower half is as good.</summary>
    private const float KeysY = -3;

    public static void Build(Scene scene) => Build<GameController>(scene).Object.Add<LaneKeyCaps>();

    /// <summary>The same scene for a play mode with a controller of its own.</summary>
    public static TPlay Build<TPlay>(Scene scene, Action<TPlay>? setUp = null)
        where TPlay : GameController, new() => Build<TPlay, MusicController, HealthBar, GameUI>(scene, hasLanes: true, setUp);

    /// <summary>The same for one with a song clock, a health bar and a display of its own as well, or without the lanes and their keys.</summary>
    /// <param name="bars">Builds what tells how the song stands, for a mode that shows it in another way.</param>
    public static TPlay Build<TPlay, TMusic, THealth, TDisplay>(
        Scene scene, bool hasLanes, Action<TPlay>? setUp = null, Func<SceneObject, PlayDisplay.Bars>? bars = null)
        where TPlay : GameController, new()
        where TMusic : MusicController, new()
        where THealth : HealthBar, new()
        where TDisplay : GameUI, new()
    {
        scene.Add("state").Add<GameStatic>(s => s.currentScreen = GameScreen.GAME_SCREEN);
        var camera = scene.Add("camera place").AddChild("camera").Add<Camera>(c => c.Size = PlayLayout.DesignCameraSize);
        camera.Object.Add<DangerGlow>(g => g.SortingOrder = DangerOrder);
        var background = scene.Add("background");
        background.Add<BeatBounce>(b => (b.beats, b.reach, b.seconds) = (BeatsInBar, 0.022f, 0.5f));
        var world = scene.Add("world");
        var floor = hasLanes ? LaneParts.BuildFloor(world) : null;
        scene.Add("applause").Add<Applause>(a => a.shine = floor?.shine);
        var notes = world.AddChild("notes");
        Transform[] lanes = hasLanes ? [.. Enumerable.Range(0, 4).Select(lane => LaneParts.Line(world, $"lane {lane}", NoteSkin.LaneX(lane), TopY))] : [];
        var clock = scene.Add("song clock");
        var player = clock.Add<MusicPlayer>();
        var music = clock.Add<TMusic>(m => m.musicPlayer = player);
        scene.Add("events").Add<Zorv.EventHandler>();
        var (display, health) = PlayDisplay.Build<TDisplay>(scene, bars ?? PlayDisplay.BuildBars<THealth>);
        Notices.Add(scene);
        BadgeNotice.Add(scene);
        InputState.Shared.TouchKeys = hasLanes ? KeysAt(KeysY, KeysY) : [];
        return scene.Add("play").Add<TPlay>(play =>
        {
            play.worldGame = world;
            play.boxsContainer = notes;
            play.defaulBoxPos = lanes;
            play.canTouchedNote = hasLanes;
            play.mainCamera = camera;
            play.background = background;
            play.musicController = music;
            play.bottom1Transform = LaneParts.Line(world, "bottom", 0, BottomY);
            play.topTransform = LaneParts.Line(world, "top", 0, TopY);
            play.gameUI = display;
            play.healthBar = health;
            play.delayLoadingTime = MenuParts.LoadingSeconds;
            play.luckyItems = LuckyStars.Add(scene, PlayMode.PlayedIn(scene.Name), display.pauseButton!);
            var skin = NoteSkin.Make(SingerIds.DefaultNotes, NoteArt).Build().Get<NoteThemeData>()!;
            play.gDefaultTapArea = skin.tapArea;
            play.boxSquareTemplate = skin.shortNote;
            play.boxSquareLongTemplate = skin.longNote;
            play.touchEffectTemplate = NoteSkin.MakeSplash(NoteArt);
            play.defaultTextScoreBonusEffect = PlayDisplay.JudgementText;
            setUp?.Invoke(play);
        });
    }

    /// <summary>The keys touch their lanes, each row at a height of its own.</summary>
    public static TouchKey[] KeysAt(float lettersY, float arrowsY) =>
    [
        .. LaneKeys.Letters.Select((key, lane) => new TouchKey(key, new(NoteSkin.LaneX(lane), lettersY))),
        .. LaneKeys.Arrows.Select((key, lane) => new TouchKey(key, new(NoteSkin.LaneX(lane), arrowsY))),
    ];

    /// <summary>Opens the sounds of the countdown and the end beside the frames.</summary>
    public static void Read()
    {
        ChartReader.WarmUp();
        GameUI.Read();
        Applause.Read();
        LuckyStars.Read();
    }
}
