using System.Numerics;
using Engine.Drawing;

namespace Engine.Motion;

/// <summary>A value between two ends, drawn anew for each particle.</summary>
public readonly record struct Spread(float From, float To)
{
    public static implicit operator Spread(float value) => new(value, value);

    public static implicit operator Spread((float From, float To) ends) => new(ends.From, ends.To);
}

/// <summary>
/// Throws small pictures from its object: all at once, or so many a second. Lengths are in world units and seconds,
/// angles in degrees from the right, against the clock. A negative scale of the object mirrors all of it.
/// </summary>
public sealed class ParticleSystem : Renderer, IAnimated
{
    private Particle[] particles = [];
    private int count;
    private float emitted;
    private float age;
    private Chance chance = null!;

    /// <summary>One is drawn for each particle; without any they are plain squares.</summary>
    public IReadOnlyList<Sprite> Sprites { get; set; } = [];

    /// <summary>How many come at the start.</summary>
    public int Burst { get; set; }

    /// <summary>How many more come each second.</summary>
    public float Rate { get; set; }

    /// <summary>How long they come; endless when null.</summary>
    public float? Seconds { get; set; }

    public Spread Life { get; set; } = 1;

    public Spread Speed { get; set; } = 1;

    public Spread Direction { get; set; } = (0, 360);

    /// <summary>The box around the object in which they begin.</summary>
    public Vector2 Area { get; set; }

    /// <summary>What the speed gains each second.</summary>
    public Vector2 Gravity { get; set; }

    /// <summary>The share of the speed that the air takes each second, roughly.</summary>
    public float Drag { get; set; }

    /// <summary>Height at the beginning; at the end of its life a particle has <see cref="EndSize"/> times that.</summary>
    public Spread Size { get; set; } = 0.2f;

    public float EndSize { get; set; } = 1;

    public Spread Angle { get; set; }

    /// <summary>Degrees a second.</summary>
    public Spread Spin { get; set; }

    /// <summary>The colour of new particles; those that live keep theirs.</summary>
    public Color StartColor { get; set; } = Color.White;

    /// <summary>When set, each new particle has a colour somewhere between the two.</summary>
    public Color? OtherStartColor { get; set; }

    /// <summary>Multiplies the own colour more and more until the end of a particle's life.</summary>
    public Color EndColor { get; set; } = Color.Clear;

    public Blend Blend { get; set; }

    public bool PlaysOnEnable { get; set; } = true;

    /// <summary>Begins as if it had run for one life already, for rain and snow.</summary>
    public bool StartsFull { get; set; }

    /// <summary>True while new particles come.</summary>
    public bool IsPlaying { get; private set; }

    public int Count => count;

    /// <summary>Starts here and on everything below. What still flies goes on.</summary>
    public void Play() => ForAll(static p => p.Begin());

    /// <summary>No new particles come, here and below; those that live end their way.</summary>
    public void Stop() => ForAll(static p => p.IsPlaying = false);

    /// <summary>Starts from nothing, here and below.</summary>
    public void Restart() => ForAll(static p =>
    {
        p.count = 0;
        p.Begin();
    });

    public override void Draw(DrawList list)
    {
        if (count == 0)
        {
            return;
        }

        var matrix = Transform.WorldMatrix;
        for (int i = 0; i < count; i++)
        {
            ref var p = ref particles[i];
            float share = p.Age / p.Life;
            var color = p.Color * Color.Lerp(Color.White, EndColor, share);
            if (color.A <= 0)
            {
                continue;
            }

            var sprite = p.Sprite;
            float height = p.Size * (1 + ((EndSize - 1) * share));
            float width = sprite is null ? height : height * sprite.TrimmedSize.X / sprite.TrimmedSize.Y;
            var (sin, cos) = MathF.SinCos(p.Angle * MathF.PI / 180);
            Vector2 right = new Vector2(cos, sin) * (width / 2);
            Vector2 up = new Vector2(-sin, cos) * (height / 2);
            var part = sprite?.PagePart ?? new Vector4(0, 1, 1, 0);
            list.Quad(
                sprite?.Page.Value ?? Texture.White,
                new(Place(p.Position - right + up, matrix), new(part.X, part.W), color),
                new(Place(p.Position + right + up, matrix), new(part.Z, part.W), color),
                new(Place(p.Position + right - up, matrix), new(part.Z, part.Y), color),
                new(Place(p.Position - right - up, matrix), new(part.X, part.Y), color),
                Blend);
        }
    }

    void IAnimated.Animate(float seconds)
    {
        if (count > 0 || IsPlaying)
        {
            Advance(seconds);
        }
    }

    protected internal override void OnEnable()
    {
        Object.World!.Animations.Add(this);

        // A source of its own, so that an effect more or less changes nothing in the game.
        chance ??= new Chance(Object.World!.Animations.NextSeed());
        MakeRoomForAll();
        if (PlaysOnEnable)
        {
            Begin();
        }
    }

    protected internal override void OnDisable()
    {
        Object.World!.Animations.Remove(this);
        IsPlaying = false;
        count = 0;
    }

    private static Vector3 Place(Vector2 point, in Matrix4x4 matrix) => Vector3.Transform(new Vector3(point, 0), matrix);

    private void ForAll(Action<ParticleSystem> action)
    {
        var systems = ListPool<ParticleSystem>.Take();
        Object.CollectInChildren(systems, hidden: false);
        foreach (var system in systems)
        {
            action(system);
        }

        ListPool<ParticleSystem>.Return(systems);
    }

    private void Begin()
    {
        MakeRoomForAll();
        IsPlaying = true;
        age = 0;
        emitted = 0;
        for (int i = 0; i < Burst; i++)
        {
            Emit(0);
        }

        const float Step = 0.1f;
        for (float passed = 0; StartsFull && passed < Life.To; passed += Step)
        {
            Advance(Step);
        }
    }

    private void Advance(float seconds)
    {
        float kept = MathF.Exp(-Drag * seconds);
        for (int i = count - 1; i >= 0; i--)
        {
            ref var p = ref particles[i];
            p.Age += seconds;
            if (p.Age >= p.Life)
            {
                particles[i] = particles[--count];
                continue;
            }

            p.Velocity = (p.Velocity * kept) + (Gravity * seconds);
            p.Position += p.Velocity * seconds;
            p.Angle += p.Spin * seconds;
        }

        if (!IsPlaying)
        {
            return;
        }

        age += seconds;
        emitted += Rate * seconds;
        while (emitted >= 1)
        {
            emitted--;
            Emit(emitted / Rate);
        }

        IsPlaying = Rate > 0 && !(age >= Seconds);
    }

    private void Emit(float seconds)
    {
        if (count == particles.Length)
        {
            MakeRoom(count * 2);
        }

        var (sin, cos) = MathF.SinCos(Draw(Direction) * MathF.PI / 180);
        var velocity = new Vector2(cos, sin) * Draw(Speed);
        particles[count++] = new Particle
        {
            Sprite = Sprites.Count == 0 ? null : Sprites[chance.Range(0, Sprites.Count)],
            Position = (new Vector2(chance.Range(-0.5f, 0.5f), chance.Range(-0.5f, 0.5f)) * Area) + (velocity * seconds),
            Velocity = velocity,
            Life = Math.Max(0.001f, Draw(Life)),
            Age = seconds,
            Size = Draw(Size),
            Angle = Draw(Angle),
            Spin = Draw(Spin),
            Color = OtherStartColor is { } other ? Color.Lerp(StartColor, other, chance.Range(0f, 1f)) : StartColor,
        };
    }

    // As many as fly at once when it plays alone. Most effects are shown before they play, so that nothing grows in the middle
    // of a song.
    private void MakeRoomForAll() => MakeRoom((int)(Burst + (Rate * Life.To)) + 2);

    private void MakeRoom(int most)
    {
        if (most > particles.Length)
        {
            Array.Resize(ref particles, most);
        }
    }

    private float Draw(Spread spread) => spread.From == spread.To ? spread.From : chance.Range(spread.From, spread.To);

    private struct Particle
    {
        public Sprite? Sprite;
        public Vector2 Position;
        public Vector2 Velocity;
        public float Life;
        public float Age;
        public float Size;
        public float Angle;
        public float Spin;
        public Color Color;
    }
}
