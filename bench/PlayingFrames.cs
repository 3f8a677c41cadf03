using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>
/// One frame of a song with 200 notes on their way, two singers and the whole display. It may take 1 ms, and no memory
/// while no note is made, hit or missed.
/// </summary>
[MemoryDiagnoser]
public class PlayingFrames : GameBench
{
    private const int Notes = 200;

    /// <summary>The notes arrive so much later, in seconds, that none comes near the line while frames are measured.</summary>
    private const float FarAway = 1000;

    [GlobalSetup]
    public void SetUp()
    {
        StartGame();
        var level = LevelController.ins!;
        level.StartGame(LevelController.GameMode.FreePlay, "noodle-neon", false);
        World.Scenes.Load(SceneController.SCENE_GAME);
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
        Frames(Notes);

        List<BoxBase> coming = [.. play.Notes];
        if (coming.Count < Notes)
        {
            throw new InvalidOperationException("The notes did not come.");
        }
    }

    [Benchmark]
    public void Frame() => NextFrame();

    protected override void CheckAtEnd()
    {
        if (GameController.THIS is not { gameState: GameState.PLAYING })
        {
            throw new InvalidOperationException("The song ended while it was measured.");
        }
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
