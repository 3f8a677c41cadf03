namespace Engine;

/// <summary>
/// Tweens, waits and actions one after another or side by side. It repeats and completes as a whole.
/// </summary>
public sealed class Sequence : Tween
{
    private readonly List<Part> parts = [];
    private double end;
    private double lastStart;

    internal override double RoundSeconds => end;

    // One that repeats for ever ends when nothing is left that it could move.
    internal override bool HasLostTarget =>
        base.HasLostTarget || (IsEndless && parts.Exists(static p => p.Tween is not null) && parts.TrueForAll(static p => p.Tween is null or { HasLostTarget: true }));

    /// <summary>Starts a tween when everything before it is over.</summary>
    public Sequence Append(Tween tween) => Insert((float)end, tween);

    /// <summary>Starts a tween together with the one appended last.</summary>
    public Sequence Join(Tween tween) => Insert((float)lastStart, tween, isJoined: true);

    public Sequence Insert(float seconds, Tween tween) => Insert(seconds, tween, isJoined: false);

    public Sequence Wait(float seconds)
    {
        lastStart = end;
        end += seconds;
        return this;
    }

    public Sequence Do(Action action)
    {
        lastStart = end;
        parts.Add(new Part { At = end, Action = action });
        return this;
    }

    internal override void Rewind()
    {
        base.Rewind();
        RewindParts();
    }

    private protected override void Begin()
    {
    }

    private protected override void NextRound() => RewindParts();

    private protected override void Apply(float share, double seconds)
    {
        for (int i = 0; i < parts.Count && IsRunning; i++)
        {
            var part = parts[i];
            if (part.IsDone || seconds < part.At - FrameClock.Rounding)
            {
                continue;
            }

            if (part.Action is { } action)
            {
                part.IsDone = true;
                Guard.Call(action);
            }
            else
            {
                part.IsDone = !part.Tween!.Step(seconds - part.At);
            }
        }
    }

    private Sequence Insert(float seconds, Tween tween, bool isJoined)
    {
        tween.IsPart = true;
        parts.Add(new Part { At = seconds, Tween = tween });
        if (!isJoined)
        {
            lastStart = seconds;
        }

        end = Math.Max(end, seconds + tween.TotalSeconds);
        return this;
    }

    private void RewindParts()
    {
        foreach (var part in parts)
        {
            part.IsDone = false;
            part.Tween?.Rewind();
        }
    }

    private sealed class Part
    {
        public double At { get; init; }

        public Tween? Tween { get; init; }

        public Action? Action { get; init; }

        public bool IsDone { get; set; }
    }
}
