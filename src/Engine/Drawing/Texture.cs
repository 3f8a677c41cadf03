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
        : this(name, width, height) => this.levels = levels;

    /// <param name="width">Like the height a multiple of 8, so that the smaller copies can be made of a few rows at a time.</param>
    /// <param name="open">Opens the pixels of the picture alone, on any thread. Called again when the device had to let go of them.</param>
    public Texture(string name, int width, int height, Func<Stream> open)
        : this(name, width, height) => this.open = open;

    private Texture(string name, int width, int height) => (Name, Width, Height) = (name, width, height);

    /// <summary>One white pixel, for plain colours.</summary>
    public static Texture White => WhitePixel.Value;

    public string Name { get; }

    public int Width { get; }

    public int Height { get; }

    /// <summary>What it takes on the device. The smaller copies add a third.</summary>
    public int Bytes => Width * Height * 4 / 3 * 4;

    /// <summary>True when reading the pixels costs nothing.</summary>
    public bool IsInMemory => levels is not null;

    /// <summary>What the device made of it; belongs to the platform.</summary>
    public IDisposable? Device { get; set; }

    public bool IsDisposed { get; private set; }

    /// <summary>The picture, and its smaller copies if it came with them.</summary>
    public byte[][] ReadLevels()
    {
        if (levels is not null)
        {
            return levels;
        }

        using var pixels = Open();
        byte[] picture = new byte[Width * Height * 4];
        pixels.ReadExactly(picture);
        return [picture];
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
