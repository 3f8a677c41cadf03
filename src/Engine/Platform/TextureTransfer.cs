using System.Buffers;
using Engine.Drawing;
using Microsoft.Xna.Framework.Graphics;

namespace Engine.Platform;

/// <summary>
/// A texture on its way from its file to the device: another thread reads some rows and makes their smaller copies, then the device
/// takes them, and so on. So it needs little more memory than those rows, however large it is.
/// </summary>
internal sealed class TextureTransfer : IDisposable
{
    private const int BytesAtATime = 512 * 1024;

    /// <summary>How many times the rows are halved at once. All still smaller copies are made at the end.</summary>
    private const int Halvings = 3;

    private readonly Texture2D made;
    private readonly int mostRows;

    /// <summary>The rows that were read, and their copies. Of the smallest copy all rows stay.</summary>
    private readonly byte[][] rows = new byte[Halvings + 1][];
    private Stream? file;
    private int top;
    private int count;
    private bool isComplete;

    public TextureTransfer(GraphicsDevice device, Texture texture)
    {
        Texture = texture;
        made = new Texture2D(device, texture.Width, texture.Height, mipmap: true, SurfaceFormat.Color);
        mostRows = Math.Max(1, (BytesAtATime / BytesOfRow(0)) >> Halvings) << Halvings;
        for (int i = 0; i <= Halvings; i++)
        {
            rows[i] = ArrayPool<byte>.Shared.Rent(BytesOfRow(i) * ((i == Halvings ? texture.Height : mostRows) >> i));
        }

        Reading = Task.Run(ReadRows);
    }

    public Texture Texture { get; }

    /// <summary>The next rows; when it is done they can be sent.</summary>
    public Task Reading { get; private set; }

    /// <summary>Gives the device what was read. The answer is the texture when it is complete, and null while more is to come.</summary>
    public Texture2D? SendRows()
    {
        for (int i = 0; i < Halvings; i++)
        {
            made.SetData(i, new(0, top >> i, made.Width >> i, count >> i), rows[i], 0, BytesOfRow(i) * (count >> i));
        }

        top += count;
        if (top < made.Height)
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
        foreach (byte[] some in rows)
        {
            ArrayPool<byte>.Shared.Return(some);
        }

        if (!isComplete)
        {
            made.Dispose();
        }
    }

    private int BytesOfRow(int halvings) => (Texture.Width >> halvings) * 4;

    private void ReadRows()
    {
        file ??= Texture.Open();
        count = Math.Min(made.Height - top, mostRows);
        file.ReadExactly(rows[0], 0, BytesOfRow(0) * count);
        for (int i = 0; i < Halvings; i++)
        {
            int place = i + 1 == Halvings ? BytesOfRow(Halvings) * (top >> Halvings) : 0;
            Mipmaps.Halve(rows[i], made.Width >> i, count >> i, rows[i + 1].AsSpan(place));
        }
    }

    private void SendSmallest()
    {
        byte[] pixels = rows[Halvings];
        int width = made.Width >> Halvings;
        int height = made.Height >> Halvings;
        for (int level = Halvings; level < made.LevelCount; level++)
        {
            made.SetData(level, null, pixels, 0, width * height * 4);
            pixels = Mipmaps.Halve(pixels, width, height);
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        }
    }
}
