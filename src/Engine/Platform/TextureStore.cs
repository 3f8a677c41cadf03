using System.Diagnostics;
using Microsoft.Xna.Framework.Graphics;

namespace Engine.Platform;

/// <summary>
/// Brings textures to the graphics device when they are first drawn. Their files are read on other threads, so a picture
/// that appears in the middle of a song never stops it. What a press may show next is read before the press, and stays as long
/// as its scene. All else that has not been drawn for long makes room for others.
/// </summary>
/// <param name="room">Bytes that may lie on the device before old textures go.</param>
internal sealed class TextureStore(GraphicsDevice device, long room) : IDisposable
{
    /// <summary>What this scene has drawn in one of the last so many pictures stays in any case: 3 seconds.</summary>
    private const int RecentPictures = 180;

    /// <summary>How many files are read side by side.</summary>
    private const int MostTransfers = 4;

    private readonly List<Held> all = [];
    private readonly List<Texture> wanted = [];
    private readonly List<TextureTransfer> transfers = [];
    private readonly Queue<Lazy<Texture>> ahead = new();
    private readonly HashSet<Texture> kept = [];
    private long bytes;
    private int picture;
    private int firstOfScene;

    /// <summary>True when something that belongs into the current picture could not be drawn yet.</summary>
    public bool IsWaiting { get; private set; }

    public void BeginPicture()
    {
        picture++;
        IsWaiting = false;
        Advance();
        ReadAhead();
        if (bytes > room || picture % RecentPictures == 0)
        {
            MakeRoom(0);
        }
    }

    /// <summary>What only earlier scenes have drawn is the first to make room from now on.</summary>
    public void BeginScene()
    {
        firstOfScene = picture + 1;
        ahead.Clear();
        kept.Clear();
    }

    /// <summary>Names pages that the scene will need sooner or later. They are read when nothing else is.</summary>
    public void Expect(IEnumerable<Lazy<Texture>> pages)
    {
        foreach (var page in pages)
        {
            if (page is { IsValueCreated: true, Value.Device: not null })
            {
                kept.Add(page.Value);
            }
            else
            {
                ahead.Enqueue(page);
            }
        }
    }

    /// <summary>Lets old textures go for all that is still to come. True when any went.</summary>
    public bool MakeRoomForWanted()
    {
        int before = all.Count;
        MakeRoom(wanted.Sum(static t => t.Bytes));
        return all.Count < before;
    }

    /// <summary>The texture on the device, or null while it is being read.</summary>
    public Texture2D? Find(Texture texture)
    {
        if (texture.Device is not Held held)
        {
            if (!texture.IsInMemory)
            {
                if (!wanted.Contains(texture) && !transfers.Exists(t => t.Texture == texture))
                {
                    wanted.Add(texture);
                }

                IsWaiting = true;
                return null;
            }

            texture.Device = held = Send(texture);
        }

        held.LastPicture = picture;
        return held.Pixels;
    }

    /// <summary>Returns when everything that was asked for is on the device. False when that takes longer than the time given.</summary>
    public bool Wait(TimeSpan longest)
    {
        long start = Stopwatch.GetTimestamp();
        for (Advance(); transfers.Count > 0; Advance())
        {
            var left = longest - Stopwatch.GetElapsedTime(start);
            if (left <= TimeSpan.Zero)
            {
                return false;
            }

            Task.WaitAny([.. transfers.Select(static t => t.Reading)], left);
        }

        return true;
    }

    public void Dispose()
    {
        foreach (var held in all)
        {
            held.Texture.Release();
        }
    }

    // Sends what was read, and begins with what is wanted next.
    private void Advance()
    {
        for (int i = transfers.Count - 1; i >= 0; i--)
        {
            var transfer = transfers[i];
            Texture2D? made = null;
            while (made is null && transfer.Reading.IsCompletedSuccessfully)
            {
                made = transfer.SendRows();
            }

            if (transfer.Reading.IsFaulted)
            {
                Log.Error($"\"{transfer.Texture.Name}\" can't be drawn: {transfer.Reading.Exception.GetBaseException().Message}");
                made = new Texture2D(device, 1, 1);
            }

            if (made is not null)
            {
                transfer.Texture.Device = Keep(transfer.Texture, made);
                transfer.Dispose();
                transfers.RemoveAt(i);
            }
        }

        while (wanted.Count > 0 && transfers.Count < MostTransfers)
        {
            MakeRoom(wanted[0].Bytes + transfers.Sum(static t => t.Texture.Bytes));
            transfers.Add(new TextureTransfer(device, wanted[0]));
            wanted.RemoveAt(0);
        }
    }

    // One page after another, so that it never holds up what has to be seen now.
    private void ReadAhead()
    {
        if (transfers.Count > 0 || !ahead.TryDequeue(out var page))
        {
            return;
        }

        try
        {
            var texture = page.Value;
            kept.Add(texture);
            if (texture is { IsInMemory: false, Device: null })
            {
                wanted.Add(texture);
            }
        }
        catch (Exception e) when (e is IOException or FormatException)
        {
            Log.Warning($"A page of sprites can't be read ahead: {e.Message}");
        }
    }

    private Held Send(Texture texture)
    {
        MakeRoom(texture.Bytes);
        byte[][] levels = texture.ReadLevels();
        Texture2D made = new(device, texture.Width, texture.Height, mipmap: levels.Length > 1, SurfaceFormat.Color);
        for (int i = 0; i < levels.Length; i++)
        {
            made.SetData(i, null, levels[i], 0, levels[i].Length);
        }

        return Keep(texture, made);
    }

    private Held Keep(Texture texture, Texture2D pixels)
    {
        Held held = new(texture, pixels, picture);
        all.Add(held);
        bytes += held.Bytes;
        return held;
    }

    private void MakeRoom(long more)
    {
        all.Sort(static (a, b) => a.LastPicture.CompareTo(b.LastPicture));
        foreach (var held in all)
        {
            if (bytes + more > room && held.LastPicture < Math.Max(firstOfScene, picture - RecentPictures) && !kept.Contains(held.Texture))
            {
                held.Texture.Release();
            }

            if (held.Pixels.IsDisposed)
            {
                bytes -= held.Bytes;
            }
        }

        all.RemoveAll(static held => held.Pixels.IsDisposed);
    }

    /// <summary>A texture that lies on the device.</summary>
    private sealed class Held(Texture texture, Texture2D pixels, int picture) : IDisposable
    {
        public Texture Texture { get; } = texture;

        public Texture2D Pixels { get; } = pixels;

        public int Bytes => Texture.Bytes;

        public int LastPicture { get; set; } = picture;

        public void Dispose() => Pixels.Dispose();
    }
}
