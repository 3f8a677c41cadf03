namespace Engine;

/// <summary>
/// Pixels that can be drawn, as premultiplied RGBA bytes. The graphics device takes them over when they are first drawn;
/// without a device only the size matters.
/// </summary>
public sealed class Texture : IDisposable
{
    private static readonly PerRun<Texture> WhitePixel = new(static () => new("white", 1, 1, [[255, 255, 255, 255]]));

    private readonly byte[][]? levels;
    private readonly Func<Stream>? open;

    /// <param name="levels">The picture alone, or with all its smaller copies, each half the size of the one before.</param>
    public Texture(string name, int width, int height, byte[][] levels)
        : this(name, width, height, levels.Length) => this.levels = levels;

    /// <param name="levels">How many sizes of the picture there are.</param>
    /// <param name="open">Opens the pixels of all levels, one after another, on any thread. Called again when the device had to let go of them.</param>
    public Texture(string name, int width, int height, int levels, Func<Stream> open)
        : this(name, width, height, levels) => this.open = open;

    private Texture(string name, int width, int height, int levels) => (Name, Width, Height, LevelCount) = (name, width, height, levels);

    /// <summary>One white pixel, for plain colours.</summary>
    public static Texture White => WhitePixel.Value;

    public string Name { get; }

    public int Width { get; }

    public int Height { get; }

    public int LevelCount { get; }

    /// <summary>True when reading the pixels costs nothing.</summary>
    public bool IsInMemory => levels is not null;

    /// <summary>What the device made of it; belongs to the platform.</summary>
    public IDisposable? Device { get; set; }

    public bool IsDisposed { get; private set; }

    public int BytesOf(int level) => Math.Max(1, Width >> level) * Math.Max(1, Height >> level) * 4;

    public byte[][] ReadLevels()
    {
        if (levels is not null)
        {
            return levels;
        }

        using var pixels = Open();
        byte[][] read = new byte[LevelCount][];
        for (int i = 0; i < read.Length; i++)
        {
            read[i] = new byte[BytesOf(i)];
            pixels.ReadExactly(read[i]);
        }

        return read;
    }

    /// <summary>The pixels of a texture that is not in memory.</summary>
    public Stream Open() => open!();

    /// <summary>Frees the device's copy. Drawing the texture again brings it back.</summary>
    public void Release()
    {
        Device?.Dispose();
        Device = null;
    }

    public void Dispose()
    {
        IsDisposed = true;
        Release();
    }
}
