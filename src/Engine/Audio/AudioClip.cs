namespace Engine.Audio;

/// <summary>
/// A sound of known length. It is decoded on another thread as soon as somebody wants to hear it, and can be played while that
/// goes on: a short one as a whole, a song a few seconds at a time.
/// </summary>
public sealed class AudioClip
{
    /// <summary>Decoding is many times faster than playing: with this much of a head start, in seconds, it stays ahead.</summary>
    private const double HeadStart = 2;

    /// <summary>An hour with two channels. What is longer is no song.</summary>
    private const long MostSamples = 2L * 48_000 * 3600;

    /// <summary>Of a sound file: an hour in the best quality of MP3 has 140 MB, and 26 minutes of a wave file more than this.</summary>
    private const long MostBytes = 256 << 20;

    /// <summary>No format knows more loudspeakers.</summary>
    private const int MostChannels = 8;

    /// <summary>A damaged file may claim fewer; it would last for days.</summary>
    private const int LeastRate = 1000;

    /// <summary>So much of a large file has to be looked at before it is read: behind it there is sound, or it is something else.</summary>
    private const int HeadBytes = 1 << 20;

    /// <summary>Silence takes more than this, so a file that says it is longer doesn't tell the truth.</summary>
    private const int LeastBytesASecond = 20;

    private readonly Lock gate = new();
    private readonly string? path;
    private DecodedSound? sound;
    private Task? loading;

    private AudioClip(string name, string? path, int rate, int channels, int frames)
    {
        (Name, this.path, SampleRate, Channels, Frames) = (name, path, rate, channels, frames);
    }

    public string Name { get; }

    /// <summary>Length in seconds.</summary>
    public double Seconds => (double)Frames / SampleRate;

    /// <summary>False while its beginning is being decoded: until then it runs on in silence.</summary>
    public bool IsReady => sound is not { } decoded || decoded.HasAhead((int)(HeadStart * SampleRate));

    /// <summary>True from the moment in which somebody has asked for the sound.</summary>
    public bool IsLoaded => sound is not null;

    /// <summary>What was wrong with the file; null when it is sound.</summary>
    public string? Error
    {
        get => field ?? sound?.Error;
        private init;
    }

    /// <summary>The file is sound, but nobody would sing for so long.</summary>
    public bool IsTooLong { get; private init; }

    public int SampleRate { get; }

    public int Channels { get; }

    /// <summary>Samples of each channel.</summary>
    public int Frames { get; private set; }

    /// <summary>The second channel is for the right ear; what surrounds the listener in others is left out.</summary>
    private int Right => Math.Min(1, Channels - 1);

    /// <summary>The packaged sound at a path without its ending: ".ogg" first, then ".mp3", then ".wav". Null when there is none.</summary>
    public static AudioClip? Open(DataFolder folder, string path)
    {
        foreach (string ending in (string[])[".ogg", ".mp3", ".wav"])
        {
            if (folder.Exists(path + ending) && folder.PathOf(path + ending) is { } file)
            {
                return Open(file);
            }
        }

        return null;
    }

    /// <summary>Any sound file. One that can't be read gives a clip without length, whose <see cref="Error"/> says why.</summary>
    public static AudioClip Open(string file)
    {
        string name = Path.GetFileNameWithoutExtension(file);
        try
        {
            if (!CheckLength(file))
            {
                return Broken(name, "it is too large", isTooLong: true);
            }

            byte[] content = File.ReadAllBytes(file);
            using SoundReader reader = SoundReader.Open(content);
            if (reader.Channels > MostChannels)
            {
                return Broken(name, $"it has {reader.Channels} channels");
            }

            if (reader.SampleRate < LeastRate)
            {
                return Broken(name, $"it has {reader.SampleRate} samples a second");
            }

            double seconds = (double)reader.Frames / reader.SampleRate;
            if (seconds <= 0 || seconds >= content.Length / LeastBytesASecond)
            {
                return Broken(name, $"its length of {seconds:0} seconds can't be true");
            }

            return reader.Frames < MostSamples / reader.Channels
                ? new AudioClip(name, file, reader.SampleRate, reader.Channels, (int)reader.Frames)
                : Broken(name, $"it lasts {seconds:0} seconds", isTooLong: true);
        }
        catch (Exception e)
        {
            // The decoders throw whatever the damage leads them to.
            return Broken(name, e.Message);
        }
    }

    /// <summary>A sound made in code; the channels take turns.</summary>
    public static AudioClip FromSamples(string name, int rate, int channels, short[] samples) =>
        new(name, null, rate, channels, samples.Length / channels) { sound = DecodedSound.Of(name, samples, channels) };

    /// <summary>Decodes the whole clip on another thread, unless that is done or under way.</summary>
    public Task Load()
    {
        lock (gate)
        {
            if (sound is not { IsWhole: true } && path is not null)
            {
                DecodedSound whole = new(Name, new short[Frames * Channels], Channels);
                sound = whole;
                loading = Task.Run(() => whole.DecodeAll(path));
            }

            return loading ?? Task.CompletedTask;
        }
    }

    /// <summary>Decodes the clip while it is heard, which takes a tenth of the memory. It should not repeat itself.</summary>
    public void LoadAsSong()
    {
        lock (gate)
        {
            if (sound is null && path is not null)
            {
                sound = new DecodedSound(Name, ReadFile(path), Frames, Channels);
                sound.Follow(0);
            }
        }
    }

    /// <summary>Gives the memory back at once. Whoever wants to hear the clip again loads it again.</summary>
    public void Unload()
    {
        lock (gate)
        {
            if (path is not null)
            {
                (sound, loading) = (null, null);
            }
        }
    }

    /// <summary>
    /// For somebody who goes through the whole sound without hearing it: each call of the answer gives a view of its own, of which
    /// a piece is decoded at a time.
    /// </summary>
    internal Func<DecodedSound> OpenViews()
    {
        LoadAsSong();
        return sound!.View;
    }

    /// <summary>The sound is heard from here on, or will be when it goes on.</summary>
    internal void Follow(double seconds) => sound?.Follow((int)(seconds * SampleRate));

    /// <summary>
    /// The sound at any point between two samples, by a curve through the four around it. Silence outside of the clip and where it
    /// is not decoded yet.
    /// </summary>
    internal void Read(double position, bool loops, out float left, out float right)
    {
        int whole = (int)position;
        float part = (float)(position - whole);
        var data = sound;
        if (data is null)
        {
            (left, right) = (0, 0);
        }
        else if (part == 0)
        {
            (left, right) = (At(data, whole, 0, loops), At(data, whole, Right, loops));
        }
        else
        {
            left = Between(data, whole, 0, part, loops);
            right = Channels == 1 ? left : Between(data, whole, Right, part, loops);
        }
    }

    /// <summary>Every n-th point of the sound from a sample on, each the mean of all that it stands for; for analysis.</summary>
    internal void ReadMono(int from, int thin, Span<float> into) => sound?.ReadMono(from, thin, into);

    // A player may drop anything on the window: a film, a disk, a pipe that never ends. The last two have no length.
    // False for a sound that is too large to be read.
    private static bool CheckLength(string path)
    {
        FileInfo file = new(path);
        long length = ((FileInfo?)file.ResolveLinkTarget(returnFinalTarget: true) ?? file).Length;
        if (length == 0)
        {
            throw new InvalidDataException("it is empty");
        }

        if (length > HeadBytes)
        {
            using var content = file.OpenRead();
            byte[] head = new byte[HeadBytes];
            content.ReadExactly(head);
            if (!SoundReader.IsSound(head))
            {
                throw new InvalidDataException("there is no sound in it");
            }
        }

        return length <= MostBytes;
    }

    // Now and not while it is heard, when the file may have gone. What can't be read is reported as a sound that breaks off.
    private static byte[] ReadFile(string path)
    {
        try
        {
            return File.ReadAllBytes(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return [];
        }
    }

    private static AudioClip Broken(string name, string error, bool isTooLong = false)
    {
        Log.Error($"The sound \"{name}\" can't be read: {error}");
        return new AudioClip(name, null, 44100, 1, 0) { Error = error, IsTooLong = isTooLong };
    }

    private float Between(DecodedSound data, int frame, int channel, float x, bool loops)
    {
        float a = At(data, frame - 1, channel, loops), b = At(data, frame, channel, loops);
        float c = At(data, frame + 1, channel, loops), d = At(data, frame + 2, channel, loops);
        return b + (0.5f * x * (c - a + (x * ((2 * a) - (5 * b) + (4 * c) - d + (x * ((3 * (b - c)) + d - a))))));
    }

    private float At(DecodedSound data, int frame, int channel, bool loops)
    {
        if ((uint)frame >= (uint)Frames)
        {
            if (!loops || Frames == 0)
            {
                return 0;
            }

            frame = (frame + Frames) % Frames;
        }

        return data.At(frame, channel);
    }
}
