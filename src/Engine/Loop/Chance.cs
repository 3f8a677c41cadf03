using System.Numerics;

namespace Engine;

/// <summary>The one shared source of random values; seeded, so that a run can be repeated.</summary>
public sealed class Chance(int seed)
{
    private const int Steps = 1 << 24;

    private readonly Random random = new(seed);

    public static Chance Shared => World.Current.Chance;

    /// <summary>A whole number from a up to but not including b; (a, a) gives a.</summary>
    public int Range(int from, int to) => to <= from ? from : random.Next(from, to);

    /// <summary>A number from one end to the other, both of them included.</summary>
    public float Range(float from, float to) => from + ((to - from) * random.Next(Steps + 1) / Steps);

    public Vector3 InUnitSphere()
    {
        while (true)
        {
            Vector3 point = new(Range(-1f, 1f), Range(-1f, 1f), Range(-1f, 1f));
            if (point.LengthSquared() <= 1)
            {
                return point;
            }
        }
    }

    /// <summary>36 lower-case characters.</summary>
    public string NewGuid()
    {
        Span<byte> bytes = stackalloc byte[16];
        random.NextBytes(bytes);
        return new Guid(bytes).ToString();
    }
}
