using System.Buffers;
using Engine.Drawing;
using Microsoft.Xna.Framework.Graphics;

namespace Engine.Platform;

/// <summary>
/// A texture on its way from its file to the device: another thread reads some rows, then the device takes them, and so on. So it
/// needs no more memory than those rows, however large it is.
/// </summary>
internal sealed class TextureTransfer : IDisposable
{
    private const int BytesAtATime = 512 * 1024;

    private readonly Texture2D made;
    private readonly byte[] rows;
    private Stream? file;
    private int level;
    private int top;
    private int count;
    private bool isComplete;

    public TextureTransfer(GraphicsDevice device, Texture texture)
    {
        Texture = texture;
        made = new Texture2D(device, texture.Width, texture.Height, mipmap: texture.LevelCount > 1, SurfaceFormat.Color);

        // The last level has to lie in it as a whole: the smallest copies are made of it.
        rows = ArrayPool<byte>.Shared.Rent(Math.Max(BytesAtATime, texture.BytesOf(texture.LevelCount - 1)));
        Reading = Task.Run(ReadRows);
    }

    public Texture Texture { get; }

    /// <summary>The next rows; when it is done they can be sent.</summary>
    public Task Reading { get; private set; }

    private int Width => Math.Max(1, made.Width >> level);

    private int Height => Math.Max(1, made.Height >> level);

    /// <summary>Gives the device what was read. The answer is the texture when it is complete, and null while more is to come.</summary>
    public Texture2D? SendRows()
    {
        made.SetData(level, new(0, top, Width, count), rows, 0, count * Width * 4);
        top += count;
        if (top == Height)
        {
            (top, level) = (0, level + 1);
        }

        if (level < Texture.LevelCount)
        {
            Reading = Task.Run(ReadRows);
            return null;
        }

        SendSmallest();
        isComplete = true;
        return made;
    }

    /// <summary>Ends the transfer. A texture that is not complete goes with it.</summary>
    public void Dispose()
    {
        file?.Dispose();
        ArrayPool<byte>.Shared.Return(rows);
        if (!isComplete)
        {
            made.Dispose();
        }
    }

    private void ReadRows()
    {
        file ??= Texture.Open();
        int row = Width * 4;
        count = Math.Min(Height - top, rows.Length / row);
        file.ReadExactly(rows, 0, count * row);
    }

    // What the file leaves out.
    private void SendSmallest()
    {
        byte[] pixels = rows;
        for (; level < made.LevelCount; level++)
        {
            pixels = Mipmaps.Halve(pixels, Math.Max(1, made.Width >> (level - 1)), Math.Max(1, made.Height >> (level - 1)));
            made.SetData(level, null, pixels, 0, pixels.Length);
        }
    }
}
