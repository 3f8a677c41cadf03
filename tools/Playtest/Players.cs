using System.Globalization;
using System.Numerics;
using Bopster;
using Engine;

namespace Playtest;

/// <summary>Somebody who plays: asked once a frame of a running song what to press now.</summary>
internal interface IPlayer
{
    void Play(GameController game, double songSeconds, Keyboard keys);

    /// <summary>Adds what only this player knows.</summary>
    Report Tell(Report report) => report;
}

/// <summary>Who plays: what the command line asks for, in the way that the mode is played.</summary>
internal static class Players
{
    public static IPlayer Of(Options options) => options.Player switch
    {
        "perfect" => Of(options.Mode.Mode, 0),
        "absent" => new AbsentPlayer(),
        "clumsy" => new ClumsyPlayer(),
        "drag" => new DragPlayer(),
        "pointing" => new HopPlayer(),
        "keys" => new HopKeysPlayer(),
        "first" or "second" => new BattlePlayers(0, options.Player == "second"),
        Options.Comeback => new ComebackPlayer(Of(options.Mode.Mode, 0)),
        _ when options.Person is { } person => options.Mode.Mode == GameMode.TwoBopster
            ? new Duo(new PersonPlayer(person, options.Seed, isUpper: false), new PersonPlayer(person, -options.Seed, isUpper: true))
            : new PersonPlayer(person, options.Seed),
        var p when p.StartsWith("offset:", StringComparison.Ordinal) => Of(options.Mode.Mode, double.Parse(p["offset:".Length..]) / 1000),
        var file => new WrittenPlayer(file),
    };

    private static IPlayer Of(GameMode mode, double offsetSeconds) => mode switch
    {
        GameMode.TwoBopster => new BattlePlayers(offsetSeconds),
        GameMode.SkyrailFreePlay => new HopPlayer(),
        GameMode.CharacterTest => new VoicePlayer(offsetSeconds),
        _ => new NotePlayer(offsetSeconds),
    };
}

/// <summary>The keys of the four lanes, pressed at exact times.</summary>
internal sealed class Keyboard(ScriptedInput input)
{
    private readonly bool[] usesArrow = new bool[4];

    /// <summary>Presses a lane and answers which key it was. A lane has two, so that the next press never waits for a release.</summary>
    public Key Press(int lane, double secondsAgo)
    {
        usesArrow[lane] = !usesArrow[lane];
        var key = (usesArrow[lane] ? LaneKeys.Arrows : LaneKeys.Letters)[lane];
        input.KeyDown(key, (float)Math.Max(0, secondsAgo));
        return key;
    }

    public void Release(Key key, double secondsAgo = 0) => input.KeyUp(key, (float)Math.Max(0, secondsAgo));

    public Key Press(Key key, double secondsAgo)
    {
        input.KeyDown(key, (float)Math.Max(0, secondsAgo));
        return key;
    }

    /// <summary>It lies beside the keyboard.</summary>
    public ScriptedInput Mouse => input;

    /// <summary>Moves the mouse, with no button down.</summary>
    public void MoveMouse(Vector2 place) => input.MousePosition = place;
}

/// <summary>Watches the notes that are on their way and presses each at its time, or always as much too late.</summary>
/// <param name="leavesOut">Every so manieth note is forgotten; 0 for none.</param>
internal class NotePlayer(double offsetSeconds, int leavesOut = 0) : IPlayer
{
    private const double TapSeconds = 0.05;

    private readonly List<Held> held = [];
    private readonly HashSet<(int Id, float Start)> pressed = [];
    private double lastSeconds;
    private int seen;

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (songSeconds < lastSeconds)
        {
            // A new play, perhaps of the same notes.
            pressed.Clear();
        }

        lastSeconds = songSeconds;
        ReleaseDone(songSeconds, keys);

        // A lesson may hold a note just before its time.
        double early = game.gameState == GameState.PAUSE_TUTORIAL ? GameSettings.NOTE_SIZE / game.boxSpeed : 0;
        foreach (var note in NotesOnTheWay(game))
        {
            double due = DueSeconds(note) + offsetSeconds;
            if (!IsMine(game, note) || note.isTouched || !note.IsMustTouch() || due > songSeconds + early
                || !pressed.Add((note.boxID, note.noteStartTime)) || (leavesOut > 0 && ++seen % leavesOut == 0))
            {
                continue;
            }

            held.Add(new(Press(keys, note, songSeconds - due), note, note.noteStartTime, due + TapSeconds));
        }
    }

    /// <summary>When a note reaches the line, in seconds of song time.</summary>
    public static double DueSeconds(BoxBase note) => note.noteStartTime + GameController.ArrivalDelay;

    public static IEnumerable<BoxBase> NotesOnTheWay(GameController game)
    {
        foreach (var note in game.Notes)
        {
            if (note.IsAlive() && note.Object.IsActive)
            {
                yield return note;
            }
        }
    }

    protected virtual bool IsMine(GameController game, BoxBase note) => game.IsForTouch(note);

    protected virtual Key Press(Keyboard keys, BoxBase note, double secondsAgo) => keys.Press(note.lane, secondsAgo);

    private void ReleaseDone(double songSeconds, Keyboard keys)
    {
        for (int i = held.Count - 1; i >= 0; i--)
        {
            var (key, note, start, tapEnd) = held[i];
            bool isSameNote = note.IsAlive() && note.noteStartTime == start && note.Object.IsActive;
            if (isSameNote && note.IsLongNote() ? note.isTouchEnded : songSeconds >= tapEnd)
            {
                keys.Release(key);
                held.RemoveAt(i);
            }
        }
    }

    private sealed record Held(Key Key, BoxBase Note, float Start, double TapEnd);
}

/// <summary>Never touches a key.</summary>
internal sealed class AbsentPlayer : IPlayer
{
    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
    }
}

/// <summary>Sleeps until the song is lost for good, and sings it again without a fault.</summary>
internal sealed class ComebackPlayer(IPlayer awake) : IPlayer
{
    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        if (DataTransaction.Instance.matchRecorder is not null)
        {
            awake.Play(game, songSeconds, keys);
        }
    }
}

/// <summary>Presses what a file says: lines of "seconds lane down|up" on the song clock.</summary>
internal sealed class WrittenPlayer : IPlayer
{
    private readonly Queue<(double Seconds, int Lane, bool IsDown)> steps;

    public WrittenPlayer(string file) => steps = new(File.ReadLines(file)
        .Select((line, i) => (Words: line.Split('#')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries), Number: i + 1))
        .Where(l => l.Words.Length > 0)
        .Select(l => l.Words is [var time, var lane, "down" or "up"]
            && double.TryParse(time, CultureInfo.InvariantCulture, out double seconds)
            && int.TryParse(lane, out int number) && number is >= 0 and <= 3
                ? (seconds, number, l.Words[2] == "down")
                : throw new FormatException($"{file}, line {l.Number}: not \"seconds lane down|up\"."))
        .OrderBy(s => s.Item1));

    public void Play(GameController game, double songSeconds, Keyboard keys)
    {
        while (steps.TryPeek(out var step) && step.Seconds <= songSeconds)
        {
            steps.Dequeue();
            if (step.IsDown)
            {
                keys.Press(LaneKeys.Letters[step.Lane], songSeconds - step.Seconds);
            }
            else
            {
                keys.Release(LaneKeys.Letters[step.Lane], songSeconds - step.Seconds);
            }
        }
    }
}
