using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>
/// One frame of a song with 200 notes on their way, two singers and the whole display. It may take 1 ms, and no memory
/// while no note is made, hit or missed.
/// </summary>
[MemoryDiagnoser]
public class PlayingFrames : IDisposable
{
    private const int Notes = 200;
    private const double FrameSeconds = 1.0 / 60;

    /// <summary>The notes arrive so much later, in seconds, that none comes near the line while frames are measured.</summary>
    private const float FarAway = 1000;

    private readonly ScriptedClock clock = new();
    private World world = null!;

    [GlobalSetup]
    public void SetUp()
    {
        world = BopsterGame.Start(HeadlessSources.Make(clock, package: Folders.Content()), firstScene: null);
        var level = LevelController.ins!;
        level.StartGame(LevelController.GameMode.FreePlay, "noodle-neon", false);
        world.Scenes.Load(SceneController.SCENE_GAME);
        while (GameController.THIS is not { gameState: GameState.PLAYING })
        {
            Frame();
        }

        // A song without end, whose notes never arrive.
        var play = GameController.THIS;
        play.musicController.currentSong = new Song { endTime = FarAway };
        play.musicController.musicPlayer.instSource.Loop = true;
        play.musicController.levelData = Chart();
        play.musicController.resetData();
        play.ChangeSpeed(play.distanceMoving / FarAway);
        for (int i = 0; i < Notes; i++)
        {
            Frame();
        }

        if (play.NotePools.Sum(static pool => pool.usedObjects.Count) < Notes)
        {
            throw new InvalidOperationException("The notes did not come.");
        }
    }

    [Benchmark]
    public void Frame()
    {
        clock.Seconds += FrameSeconds;
        world.Frame();
    }

    [GlobalCleanup]
    public void Dispose()
    {
        if (GameController.THIS is not { gameState: GameState.PLAYING })
        {
            throw new InvalidOperationException("The song ended while it was measured.");
        }

        world.Dispose();
        GC.SuppressFinalize(this);
    }

    private static LevelChartData Chart() => new()
    {
        numNote = Notes,
        bpm = 120,
        segments = [new ChartSegment { notes = [.. Enumerable.Range(0, Notes).Select(Row)] }],
    };

    private static List<NoteGroup> Row(int i) =>
        [new NoteGroup { note_id = i % 4, mustHitSection = i % 8 < 4, start_time = 900 + (i * 0.1f), notes = [new NoteInfo(i % 4, 1, 900 + (i * 0.1f), 0, 0, 0)] }];
}
