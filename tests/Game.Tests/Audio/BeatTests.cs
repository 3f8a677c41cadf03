using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Audio;

public class BeatTests
{
    /// <summary>A beat comes with the first frame after it; charts write tempos as whole numbers.</summary>
    private const double Early = 0.015, Late = GameRun.FrameSeconds + 0.015;

    /// <summary>
    /// The clockwork of this song runs down and is wound up again. From its score: so many beats, in which the tempo goes evenly from
    /// one value to another.
    /// </summary>
    private static readonly (int Beats, double From, double To)[] WindUpTheSky =
        [(120, 140, 140), (8, 140, 58), (12, 72, 148), (64, 144, 144), (8, 144, 90)];

    [Fact]
    public void SingersMoveOnTheBeatsOfTheMusicThroughChangesOfTempoJumpsAndPauses()
    {
        string chart = File.ReadAllText(Path.Combine(Folders.Content().Root, "Level", "wind-up-the-sky.json"));
        using PlayRun run = new("1:0", musicSeconds: 100, stage: s => s.noteDatas = [.. Enumerable.Repeat(new TextAsset("chart", chart), 3)]);
        double[] beats = [.. BeatsOf(WindUpTheSky)];
        List<double> ticks = [];
        run.Player = new Robot(run).Play;
        run.Game.musicController.onBPMTick += _ =>
        {
            if (run.SongTime > 0)
            {
                ticks.Add(run.SongTime - GameRun.HitDelay);
            }
        };

        run.Until(() => run.SongTime > 20.1f);
        run.Game.SkipTime(13.3f);
        run.Until(() => run.SongTime > 59);
        Assert.Equal(beats.Count(b => b is < 20 or (> 33.3 and < 58.7)), ticks.Count, 1.0);
        run.Game.musicController.SetTimePlayMusic(54);
        run.Until(() => run.SongTime > 67);
        run.Game.PauseGame();
        run.Frame();
        run.Game.ResumeGame();
        run.Until(() => run.SongTime > 87);

        Assert.All(ticks, tick => Assert.Contains(beats, beat => tick - beat is > -Early and < Late));
        Assert.All(beats.Where(b => b is > 34 and < 86), beat => Assert.Contains(ticks, tick => tick - beat is > -Early and < Late));
    }

    /// <summary>Nobody who plays in a room keeps a whole number of beats a minute, or begins on the first sample.</summary>
    [Fact]
    public void SingersKeepToTheBeatsThatWereHeardInASongOfOnesOwn()
    {
        double[] beats = [.. Enumerable.Range(0, 40).Select(i => 0.31 + (i * 0.487) + (0.01 * Math.Sin(i)))];
        using PlayRun run = new("", musicSeconds: 20, song: _ => LevelController.ins!.customSongData = new()
        {
            Beats = [.. beats.Select(beat => new Beat((float)beat, 60 / 0.487f))],
        });
        List<double> ticks = [];
        run.Game.musicController.onBPMTick += _ => ticks.Add(run.SongTime - GameRun.HitDelay);
        run.Until(() => run.SongTime > 18);

        double[] heard = [.. ticks.Where(t => t is > 1 and < 17)];
        Assert.Equal(beats.Count(b => b is > 1 and < 17), heard.Length, 1.0);
        Assert.All(heard, tick => Assert.Contains(beats, beat => tick - beat is > -0.03 and < 0.03));
    }

    private static IEnumerable<double> BeatsOf((int Beats, double From, double To)[] stretches)
    {
        double time = 0;
        foreach (var (beats, from, to) in stretches)
        {
            for (int beat = 0; beat < beats; beat++)
            {
                yield return time;
                const int Steps = 100;
                for (int i = 0; i < Steps; i++)
                {
                    time += 60.0 / Steps / (from + ((to - from) * (beat + ((i + 0.5) / Steps)) / beats));
                }
            }
        }
    }
}
