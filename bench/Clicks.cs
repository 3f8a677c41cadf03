using System.Diagnostics;
using System.Runtime.InteropServices;
using Engine;
using Engine.Audio;
using Engine.Platform;

namespace Bopster.Bench;

/// <summary>
/// Plays a click every half second and listens at the sound server: where does the game's clock stand when one is heard? The sound server
/// is PulseAudio, or one that speaks like it, and everything goes to its usual device.
/// </summary>
internal static class Clicks
{
    private const int Rate = 44100;
    private const double Seconds = 30, SecondsBetween = 0.5;

    /// <summary>A click that is further away than this wasn't found.</summary>
    private const double Lost = 0.2;

    public static int Measure()
    {
        LogBook log = new();
        log.Written += static line => Console.WriteLine(line.Text);
        using World world = new(HeadlessSources.Make(new RealClock(), new DeviceOutput(log)));
        var source = world.Scenes.Active.Add("clicks").Add<AudioSource>();
        source.Clip = MakeClip();

        Recording recording = new();
        Thread listener = new(recording.Run);
        listener.Start();
        List<(double Now, double Position)> clock = [];
        while (Time.RealNow < Seconds)
        {
            double now = recording.Now;
            world.Frame();
            clock.Add((now, source.Position));
            if (Time.RealNow > 2 && source.Position == 0)
            {
                source.Play();
            }

            Thread.Sleep(15);
        }

        recording.IsOver = true;
        listener.Join();

        // The first second is left to the clock to find its pace.
        double[] late = [.. recording.Clicks.Select(heard => 1000 * Late(clock, heard)).OfType<double>().Skip(2).Order()];
        if (late.Length < Seconds / 2 / SecondsBetween)
        {
            Console.WriteLine($"Only {late.Length} clicks were heard.");
            return 1;
        }

        double median = late[late.Length / 2];
        int few = late.Length / 20;
        Console.WriteLine($"{late.Length} clicks, heard {median:0.0} ms after the game's clock says so (9 of 10 from {late[few]:0.0} to {late[^(1 + few)]:0.0})");
        return Math.Abs(median) <= 10 ? 0 : 1;
    }

    private static AudioClip MakeClip()
    {
        short[] samples = new short[(int)(Seconds * Rate)];
        for (int i = Rate; i < samples.Length; i++)
        {
            samples[i] = i % (int)(SecondsBetween * Rate) < 20 ? (short)30000 : (short)0;
        }

        return AudioClip.FromSamples("clicks", Rate, 1, samples);
    }

    /// <summary>How far the game's clock was behind the nearest click when a click was heard.</summary>
    private static double? Late(List<(double Now, double Position)> clock, double heard)
    {
        int next = clock.FindIndex(frame => frame.Now > heard);
        if (next <= 0 || clock[next - 1].Position == 0)
        {
            return null;
        }

        var (before, after) = (clock[next - 1], clock[next]);
        double position = before.Position + ((after.Position - before.Position) * (heard - before.Now) / (after.Now - before.Now));
        double late = position - (Math.Round(position / SecondsBetween) * SecondsBetween);
        return Math.Abs(late) < Lost ? late : null;
    }

    /// <summary>What the sound server plays, and when.</summary>
    private sealed class Recording
    {
        private readonly long began = Stopwatch.GetTimestamp();
        private readonly List<long> clicks = [];
        private readonly List<(long Sample, double Came)> pieces = [];

        public double Now => Stopwatch.GetElapsedTime(began).TotalSeconds;

        public volatile bool IsOver;

        /// <summary>When each click was heard. A piece comes when its first sample is heard, or later: the quickest around the click counts.</summary>
        public IEnumerable<double> Clicks => clicks.Select(click => pieces
            .Where(piece => Math.Abs(piece.Sample - click) < Rate).Min(piece => piece.Came + ((double)(click - piece.Sample) / Rate)));

        public void Run()
        {
            string options = $"--device=@DEFAULT_MONITOR@ --format=float32le --rate={Rate} --channels=1 --latency-msec=10 --raw";
            using var recorder = Process.Start(new ProcessStartInfo("parec", options) { RedirectStandardOutput = true })!;
            byte[] buffer = new byte[1 << 16];
            long read = 0;
            int rest = 0;
            while (!IsOver && recorder.StandardOutput.BaseStream.Read(buffer, rest, buffer.Length - rest) is > 0 and int count)
            {
                pieces.Add((read, Now));
                var samples = MemoryMarshal.Cast<byte, float>(buffer.AsSpan(0, rest + count));
                foreach (float sample in samples)
                {
                    if (sample > 0.4f && (clicks.Count == 0 || read - clicks[^1] > Rate / 10))
                    {
                        clicks.Add(read);
                    }

                    read++;
                }

                rest = (rest + count) % sizeof(float);
                buffer.AsSpan(samples.Length * sizeof(float), rest).CopyTo(buffer);
            }

            recorder.Kill();
        }
    }
}
