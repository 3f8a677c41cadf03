using System.Numerics;

namespace Engine;

/// <summary>
/// Moves a value to an end over some seconds. It takes its first step at the next tween phase; only then is the start
/// value read. Several tweens on one value run side by side, and the one started last wins.
/// </summary>
public abstract class Tween
{
    private const int Endless = -1;
    private const int SwingsPerSecond = 10;

    private Ease ease = Ease.OutQuad;
    private float delay;
    private int rounds = 1;
    private Action? completed;
    private bool hasBegun;
    private double startedAt;
    private int roundsDone;
    private bool isCompleting;

    /// <summary>True while it still has steps to take.</summary>
    public bool IsRunning { get; private protected set; } = true;

    /// <summary>Seconds of one round.</summary>
    public float Seconds { get; private protected init; }

    internal bool IsEndless => rounds == Endless;

    internal bool IsInRealTime { get; private set; }

    internal object? Id { get; private set; }

    internal object? Target { get; private set; }

    internal virtual double RoundSeconds => Seconds;

    /// <summary>A step of a sequence, which runs it.</summary>
    internal bool IsPart { get; set; }

    internal virtual bool HasLostTarget => Target is EngineObject { IsDestroyed: true };

    internal double TotalSeconds => delay + (RoundSeconds * Math.Max(1, rounds));

    public static Tween To(Func<float> get, Action<float> set, float end, float seconds) =>
        To(new Access(get, set), static a => a.Get(), static (a, v) => a.Set(v), end, seconds);

    /// <summary>With static functions it takes less memory, for what begins in the middle of a song.</summary>
    public static Tween To<TOwner>(TOwner owner, Func<TOwner, float> get, Action<TOwner, float> set, float end, float seconds)
        where TOwner : class =>
        Started(new ValueTween<TOwner, float>(owner, get, set, end, static (a, b, t) => a + ((b - a) * t)) { Seconds = seconds });

    public static Tween To<TOwner>(TOwner owner, Func<TOwner, Vector3> get, Action<TOwner, Vector3> set, Vector3 end, float seconds)
        where TOwner : class =>
        Started(new ValueTween<TOwner, Vector3>(owner, get, set, end, static (a, b, t) => a + ((b - a) * t)) { Seconds = seconds });

    public static Tween To<TOwner>(TOwner owner, Func<TOwner, Color> get, Action<TOwner, Color> set, Color end, float seconds)
        where TOwner : class =>
        Started(new ValueTween<TOwner, Color>(owner, get, set, end, Color.Lerp) { Seconds = seconds });

    /// <summary>Runs an action after some seconds; stop it like any tween.</summary>
    public static Tween Call(float seconds, Action action) =>
        To(action, static _ => 0, static (_, _) => { }, 0f, seconds).Then(action);

    /// <summary>
    /// Swings place, angles or scale about their start, in random directions and ever less, and leaves them exactly at the start.
    /// </summary>
    /// <param name="strength">The largest distance on each axis.</param>
    /// <param name="randomness">Degrees by which one swing may deviate from turning straight back.</param>
    internal static Tween Shake(
        Transform t, Func<Transform, Vector3> get, Action<Transform, Vector3> set, float seconds, Vector3 strength, float randomness = 90) =>
        Started(new ShakeTween(t, get, set, strength, randomness, Math.Max(2, (int)(SwingsPerSecond * seconds))) { Seconds = seconds });

    /// <summary>Steps that follow each other.</summary>
    public static Sequence Sequence()
    {
        Sequence sequence = new();
        World.Current.Tweens.Add(sequence);
        return sequence;
    }

    /// <summary>Stops all tweens with this id or target where they are, without their completion actions.</summary>
    public static int Stop(object idOrTarget) => World.Current.Tweens.Stop(idOrTarget);

    /// <summary>Brings all tweens with this id or target to their end, with their completion actions; endless ones go on.</summary>
    public static int Complete(object idOrTarget) => World.Current.Tweens.Complete(idOrTarget);

    public static void CompleteAll() => World.Current.Tweens.Complete(null);

    public static bool IsAnyRunning(object idOrTarget) => World.Current.Tweens.IsAnyRunning(idOrTarget);

    public Tween With(Ease value)
    {
        ease = value;
        return this;
    }

    /// <summary>Waits before the first step, in seconds.</summary>
    public Tween After(float seconds)
    {
        delay = seconds;
        return this;
    }

    /// <summary>Runs several rounds, each from the first value; without a count it never ends by itself.</summary>
    public Tween Repeat(int count = Endless)
    {
        rounds = count;
        return this;
    }

    /// <summary>Adds an action for the end. A tween that is stopped, or whose target is destroyed, doesn't run it.</summary>
    public Tween Then(Action action)
    {
        completed += action;
        return this;
    }

    /// <summary>A text or any object by which this tween can be found.</summary>
    public Tween Named(object id)
    {
        Id = id;
        return this;
    }

    /// <summary>What the tween works on: it ends silently with it, and can be found by it.</summary>
    public Tween On(object target)
    {
        Target = target;
        return this;
    }

    /// <summary>Follows the real clock, which neither time scale nor pause touch.</summary>
    public Tween InRealTime()
    {
        IsInRealTime = true;
        startedAt = World.Current.Clock.RealNow;
        return this;
    }

    public void Stop() => IsRunning = false;

    public void Complete()
    {
        if (!IsRunning || isCompleting || IsEndless || HasLostTarget)
        {
            return;
        }

        isCompleting = true;
        Guard.Call(this, static t =>
        {
            t.BeginOnce();
            t.Apply(1, t.RoundSeconds);
        });
        isCompleting = false;
        Finish();
    }

    public override string ToString() => $"{GetType().Name} of {Target ?? Id ?? "nothing named"}";

    internal bool Matches(object idOrTarget) => Equals(Id, idOrTarget) || ReferenceEquals(Target, idOrTarget);

    internal void StartAt(double now) => startedAt = now;

    internal void StepAtTime(double now) => Step(now - startedAt);

    /// <summary>Brings the tween to a time since its start. False when that was its end; an error ends it too.</summary>
    internal bool Step(double elapsed)
    {
        try
        {
            IsRunning &= !HasLostTarget;
            return IsRunning && StepTo(elapsed - delay);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
            return IsRunning = false;
        }
    }

    private bool StepTo(double elapsed)
    {
        if (elapsed < -FrameClock.Rounding)
        {
            return true;
        }

        BeginOnce();
        double round = RoundSeconds;
        bool isOver = !IsEndless && elapsed >= (round * rounds) - FrameClock.Rounding;

        // Rounds that a long frame has passed over happen all the same. One without length and end takes a frame each.
        int current = isOver ? rounds - 1 : round <= 0 ? roundsDone + 1 : (int)((elapsed + FrameClock.Rounding) / round);
        while (roundsDone < current && IsRunning)
        {
            Apply(1, round);
            roundsDone++;
            NextRound();
        }

        if (!IsRunning)
        {
            return false;
        }

        if (isOver)
        {
            Apply(1, round);
            Finish();
        }
        else if (round > 0)
        {
            double within = Math.Max(0, elapsed - (current * round));
            Apply(EaseCurve.At(ease, (float)(within / round)), within);
        }

        return IsRunning;
    }

    /// <summary>Makes the tween run once more, as part of a sequence that starts anew.</summary>
    internal virtual void Rewind()
    {
        IsRunning = true;
        roundsDone = 0;
        NextRound();
    }

    /// <summary>Reads the start value.</summary>
    private protected abstract void Begin();

    /// <summary>Shows the state at an eased share of the way; the seconds are those of the round.</summary>
    private protected abstract void Apply(float share, double seconds);

    private protected virtual void NextRound()
    {
    }

    private static T Started<T>(T tween)
        where T : Tween
    {
        World.Current.Tweens.Add(tween);
        return tween;
    }

    private void Finish()
    {
        // It may have been stopped by what its last step set off.
        if (IsRunning)
        {
            IsRunning = false;
            completed.Raise();
        }
    }

    private void BeginOnce()
    {
        if (!hasBegun)
        {
            hasBegun = true;
            Begin();
        }
    }

    private sealed record Access(Func<float> Get, Action<float> Set);

    private sealed class ValueTween<TOwner, T>(TOwner owner, Func<TOwner, T> get, Action<TOwner, T> set, T end, Func<T, T, float, T> mix) : Tween
    {
        private T start = default!;

        private protected override void Begin() => start = get(owner);

        private protected override void Apply(float share, double seconds) => set(owner, share == 1 ? end : mix(start, end, share));
    }

    private sealed class ShakeTween(
        Transform t, Func<Transform, Vector3> get, Action<Transform, Vector3> set, Vector3 strength, float randomness, int swings) : Tween
    {
        private readonly Vector3[] points = new Vector3[swings + 1];
        private Vector3 start;

        private protected override void Begin()
        {
            start = get(t);
            var chance = World.Current.Chance;
            float angle = chance.Range(0f, 360f);
            for (int i = 1; i < swings; i++)
            {
                angle += 180 + chance.Range(-randomness, randomness);
                float fade = 1 - ((float)i / swings);
                var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
                points[i] = new Vector3(cos, sin, sin) * strength * fade;
            }
        }

        private protected override void Apply(float share, double seconds)
        {
            float at = Seconds <= 0 ? swings : (float)(seconds / Seconds) * swings;
            int i = Math.Min((int)at, swings);
            set(t, i >= swings ? start : start + Vector3.Lerp(points[i], points[i + 1], at - i));
        }
    }
}
