using System.Buffers.Binary;
using System.Numerics;
using Engine.Audio;

namespace Engine.Tests;

[Collection("game")]
public sealed class AudioTests
{
    private const int Rate = 44100;

    private readonly Random random = new(8);

    /// <summary>A clip and its inverse cancel each other out as long as not one sample lies between them.</summary>
    [Fact]
    public void SourcesThatAreMovedTogetherStayTogetherToTheSample()
    {
        using UnevenDevice device = new(random);
        using TestWorld test = new(device);
        short[] noise = [.. Enumerable.Range(0, 2 * 4 * Rate).Select(_ => (short)random.Next(-9000, 9000))];
        var clip = AudioClip.FromSamples("noise", Rate, 2, noise);
        AudioSource[] sources =
            [Speaker(test, clip), Speaker(test, AudioClip.FromSamples("inverse", Rate, 2, [.. noise.Select(n => (short)-n)]))];

        for (int step = 0; step < 200; step++)
        {
            int kind = random.Next(4);
            double value = random.NextDouble();
            foreach (var source in sources)
            {
                switch (kind)
                {
                    case 0:
                        source.Pause();
                        break;
                    case 1:
                        source.Position = value * clip.Seconds;
                        break;
                    case 2:
                        source.Pitch = (float)Math.Pow(2, (4 * value) - 2);
                        break;
                    default:
                        source.Play();
                        break;
                }
            }

            for (int frame = random.Next(6); frame >= 0; frame--)
            {
                double before = sources[0].Position;
                test.Frames();
                Assert.True(sources[0].Position >= before, $"step {step}: from {before} back to {sources[0].Position}");
                Assert.Equal(sources[0].Position, sources[1].Position);
            }
        }

        Assert.Equal(0, device.Loudest);
        sources[1].IsMuted = true;
        sources[0].Position = 1;
        sources[0].Play();
        test.Seconds(20);
        Assert.True(device.Loudest > 0.1, "the device heard nothing at all");
        Assert.False(sources[0].IsPlaying);
        Assert.Equal(clip.Seconds, sources[0].Position);
    }

    [Fact]
    public void ThePositionRunsAsEvenlyAsTheFramesAndSurvivesALongOne()
    {
        using UnevenDevice device = new(random);
        using TestWorld test = new(device);
        var source = Speaker(test, AudioClip.FromSamples("silence", Rate, 1, new short[20 * Rate]));
        source.Pitch = 1.5f;
        source.Play();
        test.Seconds(1);
        double lead = source.Position - (1.5 * device.Seconds);
        for (int frame = 0; frame < 300; frame++)
        {
            double before = source.Position, length = frame == 150 ? 0.5 : TestWorld.FrameSeconds;
            test.Clock.Seconds += length - TestWorld.FrameSeconds;
            test.Frames();
            Assert.InRange(source.Position - before, 1.5 * (length - 0.002), 1.5 * (length + 0.002));
        }

        // Two blocks of the device is what its own clock jumps by.
        Assert.InRange(source.Position - (1.5 * device.Seconds) - lead, -0.06, 0.06);
    }

    [Fact]
    public void OneShotsSoundBesideTheClipAndEndWithTheSource()
    {
        using UnevenDevice device = new(random);
        using TestWorld test = new(device);
        var beep = AudioClip.FromSamples("beep", Rate, 1, [.. Enumerable.Repeat((short)8000, Rate / 2)]);
        var source = Speaker(test, clip: null);
        source.Volume = 0.5f;
        source.PlayOneShot(beep);
        source.PlayOneShot(beep, 0.5f);
        test.Seconds(0.2);
        Assert.True(source.IsPlaying);
        Assert.Equal(0.75 * 8000 / 32768, device.Loudest, 3);

        source.Object.SetActive(false);
        test.Seconds(0.1);
        device.Loudest = 0;
        test.Seconds(0.1);
        Assert.Equal(0, device.Loudest);
        source.Object.SetActive(true);
        Assert.False(source.IsPlaying);

        source.PlayOneShot(beep);
        test.Seconds(0.7);
        Assert.False(source.IsPlaying);
    }

    /// <summary>Drums with hats between the beats, under a loud steady chord; the tempo changes in the middle.</summary>
    [Fact]
    public void BeatsAndTempoAreFoundUnderOtherSounds()
    {
        using TestWorld test = new();
        short[] samples = new short[40 * Rate];
        List<(double Time, double Tempo)> beats = [];
        for (double time = 0.225, tempo = 104; time < 39.5; time += 60 / tempo)
        {
            tempo = time < 20 ? 104 : 138;
            beats.Add((time, tempo));
            Strike(samples, time, beats.Count % 2 == 0 ? 0.09 : 0.04, 9000);
            Strike(samples, time + (30 / tempo), 0.02, 5000);
        }

        for (int i = (int)(beats[0].Time * Rate); i < samples.Length; i++)
        {
            samples[i] += (short)(5000 * (Math.Sin(i * 0.031) + Math.Sin(i * 0.039) + Math.Sin(i * 0.047)));
        }

        var analysis = BeatAnalysis.Start(AudioClip.FromSamples("drums", Rate, 1, samples));
        test.Frames();
        Assert.True(analysis.IsDone);
        int found = beats.Count(beat => analysis.Beats.Any(b => Math.Abs(b.Time - beat.Time) < 0.04));
        Assert.True(found >= 0.9 * beats.Count, $"{found} of {beats.Count} beats found");
        Assert.InRange(analysis.Beats.First(b => b.Time > 8).Tempo, 103, 105);
        Assert.InRange(analysis.Beats.First(b => b.Time > 30).Tempo, 136.6, 139.4);
        Assert.Equal(0.225, analysis.Silence, 0.02);
        int heard = beats.Count(beat => analysis.Onsets.Any(o => Math.Abs(o.Time - beat.Time) < 0.01));
        Assert.True(heard >= 0.9 * beats.Count, $"{heard} of {beats.Count} strokes heard");
    }

    /// <summary>At so low a rate each frame of the file borrows from many before it. Names stand in front of them, and noise between them.</summary>
    [Fact]
    public async Task ASongDecodedInPartsIsTheSameSong()
    {
        using TestWorld test = new();
        byte[] frames = ReadSong(), noise = new byte[700];
        random.NextBytes(noise);
        var data = test.World.Sources.Data;
        data.WriteBytes("song.mp3", [.. "ID3\x04\0\0\0\0\x01\x05"u8, .. new byte[133], .. frames[..5000], .. noise, .. frames[5000..]]);

        var clip = AudioClip.Open(data.PathOf("song.mp3")!);
        await clip.Load();
        Assert.Null(clip.Error);
        Assert.InRange(clip.Seconds, 9.8, 10.4);
        float[] whole = new float[clip.Frames];
        clip.ReadMono(0, 1, whole);
        Assert.True(whole.Max() > 0.1);

        var open = clip.OpenViews();
        foreach (int parts in (int[])[1, 3, 8])
        {
            float[] heard = new float[clip.Frames];
            Parallel.For(0, parts, part =>
            {
                int from = part * clip.Frames / parts, to = (part + 1) * clip.Frames / parts;
                var view = open();
                view.Decode(from, to);
                view.ReadMono(from, 1, heard.AsSpan(from, to - from));
            });
            Assert.Equal(whole, heard);
        }
    }

    /// <summary>It is longer than what is kept of it.</summary>
    [Fact]
    public async Task ASongDecodedWhileItIsHeardIsTheSameSongWhereverItGoesOn()
    {
        using TestWorld test = new();
        byte[] part = ReadSong();
        var data = test.World.Sources.Data;
        data.WriteBytes("song.mp3", [.. part, .. part, .. part]);
        var whole = AudioClip.Open(data.PathOf("song.mp3")!);
        await whole.Load();
        var song = AudioClip.Open(data.PathOf("song.mp3")!);
        song.LoadAsSong();

        float[] expected = new float[song.SampleRate], heard = new float[song.SampleRate];
        foreach (double place in (double[])[0, 1.5, 6, 11.7, 13, 25, 12, 0, song.Seconds - 0.5])
        {
            song.Follow(place);
            Assert.True(SpinWait.SpinUntil(() => song.IsReady, 10_000), $"nothing comes at {place} seconds");
            whole.ReadMono((int)(place * song.SampleRate), 1, expected);
            song.ReadMono((int)(place * song.SampleRate), 1, heard);
            Assert.Equal(expected, heard);
        }

        Assert.True(expected.Max() > 0);
        Assert.Null(song.Error);

        // Who plays it again finds its beginning ready.
        whole.ReadMono(0, 1, expected);
        Speaker(test, song);
        Assert.True(SpinWait.SpinUntil(() => { song.ReadMono(0, 1, heard); return heard.SequenceEqual(expected); }, 10_000));
    }

    /// <summary>Such as programs leave behind that cut and join files: pages are missing, or the last one says that it ended long ago.</summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(1000, 4000, 0)]
    [InlineData(0, 0, 9000)]
    public async Task AnOggFileIsExactWhereverItGoesOn(int missing, int from, int tooEarly)
    {
        byte[] file = ReadSong("rain-check.ogg");
        int lastTime = file.AsSpan().LastIndexOf("OggS"u8) + 6;
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(lastTime), BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(lastTime)) - tooEarly);
        file = [.. file[..from], .. file[(from + missing)..]];

        // Names and pictures in a file may hold the letters with which each page begins.
        "OggS"u8.CopyTo(file.AsSpan(file.AsSpan().IndexOf("encoder"u8)));
        SignSecondPage(file);

        using var reader = SoundReader.Open(file);
        Assert.InRange(reader.Frames, 1.9 * reader.SampleRate, 3 * reader.SampleRate);
        float[] whole = new float[reader.Frames];
        Assert.Equal(whole.Length, await Read(whole));
        Assert.True(whole.Max() > 0.1);
        Assert.Equal(0, await Read(new float[1]));

        foreach (int place in (int[])[whole.Length / 2, 1, 0, 50, 500, 5000, whole.Length - 1])
        {
            reader.SeekTo(place);
            float[] part = new float[Math.Min(3000, whole.Length - place)];
            Assert.Equal(part.Length, await Read(part));
            Assert.Equal(whole[place..(place + part.Length)], part);
        }

        Task<int> Read(float[] into) => Task.Run(() => reader.Read(into)).WaitAsync(TimeSpan.FromSeconds(10));
    }

    /// <summary>The decoder would make room for as many names as the file says.</summary>
    [Fact]
    public void AnOggFileWithADamagedBeginningIsRefused()
    {
        byte[] file = ReadSong("rain-check.ogg");
        int program = file.AsSpan().IndexOf("\x03vorbis"u8) + 7;
        int names = program + 4 + BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(program));
        BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(names), int.MaxValue);
        Assert.Throws<InvalidDataException>(() => SoundReader.Open(file));
    }

    [Fact]
    public async Task ADamagedSongGoesOnInItsTime()
    {
        using TestWorld test = new();
        for (int damage = 0; damage < 20; damage++)
        {
            byte[] frames = ReadSong();
            for (int i = 0; i < 30; i++)
            {
                frames[random.Next(1000, frames.Length)] = (byte)random.Next(256);
            }

            test.World.Sources.Data.WriteBytes("song.mp3", frames);
            var clip = AudioClip.Open(test.World.Sources.Data.PathOf("song.mp3")!);
            await clip.Load();
            Assert.Null(clip.Error);
            Assert.InRange(clip.Seconds, 7.5, 10.4);
        }
    }

    [Fact]
    public void AListenerTellsTheBassDrumFromTheTuneAboveIt()
    {
        using TestWorld test = new();
        short[] samples = [.. Enumerable.Range(0, 6 * Rate).Select(i =>
            (short)((12000 * Math.Sin(i * 0.009) * Math.Exp(-(i % (Rate / 2)) / (0.05 * Rate))) + (3000 * Math.Sin(i * 0.3))))];
        var source = Speaker(test, AudioClip.FromSamples("drum", Rate, 1, samples));
        var listener = source.Object.Add<SoundListener>();
        int beats = 0, loudest = 0;
        listener.Beat += () => beats++;
        listener.Spectrum += bands => loudest = Array.IndexOf(bands, bands.Max());
        source.Play();
        test.Seconds(5.4);
        Assert.InRange(beats, 10, 11);
        Assert.InRange(loudest, 8, 12);
    }

    [Fact]
    public void AFrozenGameIsSilentButForTheTuneOfItsSurface()
    {
        using UnevenDevice device = new(random);
        using TestWorld test = new(device);
        var song = Speaker(test, Level("song", 0.5f));
        song.Play();
        Assert.Equal(0.2f, LoudestWhileFrozen(Level("tune", 0.4f)), 0.01f);
        Assert.Equal(0, LoudestWhileFrozen(null));

        float LoudestWhileFrozen(AudioClip? tune)
        {
            test.Seconds(0.2);
            double position = song.Position;
            test.World.Freeze(new Still(), tune, volume: 0.5f);
            device.Loudest = 0;
            test.Seconds(0.9);
            float loudest = device.Loudest;
            Assert.Equal(position, song.Position);

            test.Seconds(0.2);
            device.Loudest = 0;
            test.Seconds(0.2);
            Assert.Equal(0.5f, device.Loudest, 0.01f);
            return loudest;
        }

        static AudioClip Level(string name, float level) =>
            AudioClip.FromSamples(name, Rate, 1, [.. Enumerable.Repeat((short)(level * short.MaxValue), 5 * Rate)]);
    }

    // The first page has 58 bytes in every file.
    private static void SignSecondPage(byte[] file)
    {
        const int Page = 58, Lengths = Page + 27;
        int end = Lengths + file[Lengths - 1] + file.AsSpan(Lengths, file[Lengths - 1]).ToArray().Sum(static length => length);
        BinaryPrimitives.WriteUInt32LittleEndian(file.AsSpan(Page + 22), OggPackets.Checksum(file.AsSpan(Page..end)));
    }

    private static byte[] ReadSong(string name = "rain-check.mp3")
    {
        using MemoryStream song = new();
        typeof(AudioTests).Assembly.GetManifestResourceStream(name)!.CopyTo(song);
        return song.ToArray();
    }

    private void Strike(short[] samples, double time, double ring, double loud)
    {
        for (int i = 0; i < Rate / 4 && (int)(time * Rate) + i < samples.Length; i++)
        {
            samples[(int)(time * Rate) + i] += (short)(loud * ((2 * random.NextDouble()) - 1) * Math.Exp(-i / (ring * Rate)));
        }
    }

    private static AudioSource Speaker(TestWorld test, AudioClip? clip)
    {
        var source = test.Scene.Add("speaker").Add<AudioSource>();
        source.Clip = clip;
        return source;
    }

    /// <summary>Holds the game for a second.</summary>
    private sealed class Still : IFreezingSurface
    {
        private float left = 1;

        public bool Run(float seconds) => (left -= seconds) > 0;

        public void Press(Vector2 position)
        {
        }
    }

    /// <summary>Keeps step with the frames on the whole, but asks for what it needs at odd times and in odd amounts.</summary>
    private sealed class UnevenDevice(Random random) : IAudioOutput
    {
        private AudioPull? pull;
        private double due;
        private long taken;

        public int SampleRate => Rate;

        public double Seconds => (double)taken / Rate;

        public float Loudest { get; set; }

        public void Start(AudioPull pull) => this.pull = pull;

        public void Advance(double seconds)
        {
            due += seconds * Rate;
            float[] samples = new float[4096];
            for (int block = random.Next(1, 1500); due >= block; block = random.Next(1, 1500))
            {
                pull?.Invoke(samples.AsSpan(0, 2 * block));
                Loudest = Math.Max(Loudest, samples.Take(2 * block).Max(Math.Abs));
                taken += block;
                due -= block;
            }
        }

        public void Dispose() => pull = null;
    }
}
