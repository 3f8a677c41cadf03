using System.Numerics;
using Bopster;
using Bopster.Skyrail;
using Engine;

namespace Playtest;

/// <summary>What somebody can do. Times in seconds, shares from 0 to 1. Nobody real was measured.</summary>
internal sealed record Person
{
    /// <summary>Standard deviation of a press around its time.</summary>
    public required double Spread { get; init; }

    /// <summary>Notes a second that eyes, head and hands can follow for long.</summary>
    public required double Rate { get; init; }

    /// <summary>Taps a second that one finger can do.</summary>
    public required double Finger { get; init; }

    /// <summary>Share of easy notes that go wrong for no reason: a wrong key, or none.</summary>
    public required double Slips { get; init; }

    /// <summary>After a mistake everything comes so much later.</summary>
    public required double Shock { get; init; }

    /// <summary>Share of held notes that are let go of too early.</summary>
    public required double LetsGo { get; init; }

    /// <summary>From the worst to the best.</summary>
    public static readonly string[] Names = ["beginner", "casual", "good", "expert"];

    public static Person? Called(string name) => name switch
    {
        "beginner" => new() { Spread = 0.070, Rate = 1.5, Finger = 4, Slips = 0.040, Shock = 0.5, LetsGo = 0.25 },
        "casual" => new() { Spread = 0.045, Rate = 2.5, Finger = 5, Slips = 0.020, Shock = 0.35, LetsGo = 0.15 },
        "good" => new() { Spread = 0.025, Rate = 4, Finger = 6, Slips = 0.010, Shock = 0.2, LetsGo = 0.05 },
        "expert" => new() { Spread = 0.012, Rate = 7, Finger = 7.5, Slips = 0.003, Shock = 0.1, LetsGo = 0.01 },
        _ => null,
    };
}

/// <summary>
/// Plays as a person does. Every note is a piece of work, and more of one for another lane or two keys at once. Who is behind with the work
/// presses late; what would come much too late is given up, and that mistake costs time as well, so that misses come in bunches.
/// </summary>
/// <param name="isUpper">Which side this person sings in a battle of two; null in every other mode.</param>
internal sealed class PersonPlayer(Person person, int seed, bool? isUpper = null) : IPlayer
{
    /// <summary>One reads so far ahead, without the time that a press itself takes.</summary>
    private const double Ahead = 0.45;

    /// <summary>A note that would come later than this is given up.</summary>
    private const double TooLate = 0.25;

    /// <summary>Notes are read so long before their time.</summary>
    private const double Horizon = 0.5;

    private const double TapSeconds = 0.09;

    /// <summary>How long one looks at a lesson before doing what it shows, and before trying once more.</summary>
    private const double LookSeconds = 1;
    private const double AgainSeconds = 4;

    private readonly Random chance = new(seed);
    private readonly HashSet<(int Id, float Start)> seen = [];
    private readonly List<BoxBase> coming = [];
    private readonly List<(double At, int Lane, double Until)> plan = [];
    private readonly (Key Key, double Until)?[] held = new (Key, double)?[4];
    private readonly double[] lastPress = new double[4];

    /// <summary>Everybody is late by a constant.</summary>
    private readonly double late = 0.010 + (0.010 * new Random(~seed).NextDouble());

    private double behind;
    private double lastDue;
    private int lastLane = -1;
    private double lastSeconds;
    private double taughtSince = double.NaN;
    private BoxBase? taught;
    private Transform? goal;
    private double aimedX;
    private double moveAt;

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (game.gameState == GameState.PAUSE_TUTORIAL)
        {
            FollowLesson(game, keys);
            return;
        }

        taughtSince = double.NaN;
        if (SkyrailGameManager.ins?.player is { } ball)
        {
            Steer(ball, songSeconds, keys);
            return;
        }

        if (songSeconds < lastSeconds)
        {
            StartAfresh(keys);
        }

        lastSeconds = songSeconds;
        Read(game, songSeconds);
        Act(songSeconds, keys);
    }

    // A new play, or one that goes on a little earlier after a loss.
    private void StartAfresh(Keyboard keys)
    {
        seen.Clear();
        plan.Clear();
        Array.Clear(lastPress);
        for (int lane = 0; lane < held.Length; lane++)
        {
            Lift(lane, 0, keys);
        }

        (behind, lastDue, lastLane, taught) = (0, 0, -1, null);
    }

    // Each platform is a piece of work as a note is, and the mouse goes there when it is done, not quite to the middle.
    private void Steer(Player ball, double now, Keyboard keys)
    {
        const double LaneWidth = 0.5, SlipSeconds = 0.4, AimWidth = 5;
        if (ball.targetPlatform is { } next && next != goal)
        {
            double work = Math.Abs(next.Position.X - aimedX) > LaneWidth ? 1.1 : 0.5;
            behind = Math.Max(0, behind - Math.Max(0, now - lastDue)) + Effort(work);
            (goal, lastDue) = (next, now);
            moveAt = now + Math.Max(0.1, behind - Ahead) + (chance.NextDouble() < person.Slips ? SlipSeconds : 0);
        }

        if (goal is not null && now >= moveAt)
        {
            aimedX = goal.Position.X;
            keys.MoveMouse(ball.mainCamera.ToScreen(goal.Position + new Vector3((float)(AimWidth * person.Spread * Normal()), 0, 0)));
            moveAt = double.PositiveInfinity;
        }
    }

    private bool IsMine(GameController game, BoxBase note) => game.IsForTouch(note) && note.isNoteDownToUp == (isUpper ?? note.isNoteDownToUp);

    private void Read(GameController game, double now)
    {
        coming.Clear();
        foreach (var note in NotePlayer.NotesOnTheWay(game))
        {
            if (IsMine(game, note) && !note.isTouched && note.IsMustTouch() && NotePlayer.DueSeconds(note) <= now + Horizon
                && seen.Add((note.boxID, note.noteStartTime)))
            {
                coming.Add(note);
            }
        }

        foreach (var together in coming.GroupBy(NotePlayer.DueSeconds).OrderBy(static g => g.Key))
        {
            Decide(together.Key, [.. together]);
        }
    }

    private void Decide(double due, BoxBase[] notes)
    {
        behind = Math.Max(0, behind - (due - lastDue));
        lastDue = due;
        bool isChord = notes.Length > 1, isRepeated = !isChord && notes[0].lane == lastLane;
        lastLane = isChord ? -1 : notes[0].lane;
        double delay = Math.Max(0, behind - Ahead);
        if (delay > TooLate)
        {
            // Lost sight of it. Now and then a key is pressed all the same, and seldom the right one.
            behind += person.Shock;
            if (chance.NextDouble() < 0.33)
            {
                Plan(due + TooLate, chance.Next(held.Length), 0);
            }

            return;
        }

        behind += Effort(isChord ? 1.6 : isRepeated ? 0.85 : 1.1);
        bool isSlip = chance.NextDouble() < person.Slips * (isChord ? 2 : isRepeated ? 0.6 : 1.2);
        int wrong = isSlip ? chance.Next(notes.Length) : -1;
        for (int i = 0; i < notes.Length; i++)
        {
            double at = due + delay + late + (person.Spread * Normal());
            double length = notes[i].IsLongNote() ? notes[i].midiLengthNote : 0;
            length *= length > 0 && chance.NextDouble() < person.LetsGo ? 0.5 + (0.45 * chance.NextDouble()) : 1;
            if (i != wrong)
            {
                Plan(at, notes[i].lane, length);
            }
            else if (chance.NextDouble() < 0.5)
            {
                Slip(at, notes[i].lane, length);
            }
        }

        behind += isSlip ? person.Shock : 0;
    }

    // The neighbour's key, and more often than not the right one after it.
    private void Slip(double at, int lane, double length)
    {
        const double SeenAfter = 0.25;
        Plan(at, lane is 0 ? 1 : lane is 3 ? 2 : lane + (chance.Next(2) * 2) - 1, 0);
        if (chance.NextDouble() < 0.6)
        {
            Plan(at + SeenAfter, lane, Math.Max(0, length - SeenAfter));
        }
    }

    private void Plan(double at, int lane, double length)
    {
        at = Math.Max(at, lastPress[lane] + (1 / person.Finger));
        lastPress[lane] = at;
        plan.Add((at, lane, at + Math.Max(TapSeconds, length > 0 ? length + (person.Spread * Normal()) : 0)));
    }

    private void Act(double now, Keyboard keys)
    {
        for (int lane = 0; lane < held.Length; lane++)
        {
            if (held[lane] is { } key && key.Until <= now)
            {
                Lift(lane, now - key.Until, keys);
            }
        }

        plan.Sort(static (a, b) => a.At.CompareTo(b.At));
        while (plan is [var (at, lane, until), ..] && at <= now)
        {
            plan.RemoveAt(0);
            Press(lane, now - at, until, keys);
        }
    }

    private void Press(int lane, double secondsAgo, double until, Keyboard keys)
    {
        Lift(lane, secondsAgo, keys);
        held[lane] = (keys.Press(LaneKeys.Of(isUpper == true)[lane], secondsAgo), until);
    }

    private void Lift(int lane, double secondsAgo, Keyboard keys)
    {
        if (held[lane] is { } key)
        {
            keys.Release(key.Key, secondsAgo);
            held[lane] = null;
        }
    }

    // The song waits: look, and press what the hand points at.
    private void FollowLesson(GameController game, Keyboard keys)
    {
        taughtSince = double.IsNaN(taughtSince) ? Time.RealNow : taughtSince;
        double looked = Time.RealNow - taughtSince;
        if (looked < LookSeconds || World.Current.Scenes.Find<Dialog>() is not null)
        {
            return;
        }

        var next = NotePlayer.NotesOnTheWay(game).Where(n => IsMine(game, n) && !n.isTouched && !n.isTriggerMissed).MinBy(static n => n.noteStartTime);
        if (next is not null && next != taught)
        {
            taught = next;
            seen.Add((next.boxID, next.noteStartTime));
            plan.RemoveAll(p => p.Lane == next.lane);
            Press(next.lane, 0, lastSeconds + Math.Max(TapSeconds, next.IsLongNote() ? next.midiLengthNote : 0), keys);
        }
        else if (looked > AgainSeconds)
        {
            (taught, taughtSince) = (null, double.NaN);
        }
    }

    /// <summary>Seconds that a piece of work takes this time.</summary>
    private double Effort(double work) => work / person.Rate * Math.Exp(0.25 * Normal());

    private double Normal() => Math.Sqrt(-2 * Math.Log(1 - chance.NextDouble())) * Math.Cos(2 * Math.PI * chance.NextDouble());
}
