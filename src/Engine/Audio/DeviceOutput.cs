using System.Diagnostics;

namespace Engine.Audio;

/// <summary>
/// The sound of this machine, on whatever device it has. One is looked for from the start, while the game goes on, and again whenever it
/// is lost. Until there is one, the sound runs on unheard, with the frames.
/// </summary>
public sealed class DeviceOutput : IAudioOutput
{
    internal const int Rate = 44100;

    /// <summary>Between two looks for a device. A server that starts anew is back by then.</summary>
    private const double SecondsBetweenTries = 1.5;

    private readonly LogBook log;
    private readonly Func<DevicePull, ISoundDevice?> open;
    private readonly SilentOutput silence = new();
    private readonly Lock gate = new();
    private volatile ISoundDevice? device;
    private Task search = Task.CompletedTask;
    private double sinceTry;
    private string? told;
    private AudioPull? pull;
    private long taken;
    private double heardSeconds;
    private double secondsLeft;
    private long takenAt;

    public DeviceOutput(LogBook log)
        : this(log, static pull => PulseDevice.TryOpen(pull) ?? (ISoundDevice?)SdlDevice.TryOpen(pull))
    {
    }

    internal DeviceOutput(LogBook log, Func<DevicePull, ISoundDevice?> open) => (this.log, this.open) = (log, open);

    public int SampleRate => Rate;

    public bool IsHeard => device is { IsGone: false };

    public bool IsLost { get; private set; }

    public double Seconds
    {
        get
        {
            lock (gate)
            {
                // What the device has been given sounds on, at most to its end.
                return heardSeconds + Math.Min(Stopwatch.GetElapsedTime(takenAt).TotalSeconds, secondsLeft);
            }
        }
    }

    public void Start(AudioPull pull)
    {
        this.pull = pull;
        silence.Start(samples => Fill(samples, -SecondsOf(samples)));
        search = Task.Run(FindDevice);
    }

    /// <summary>Looks after the device.</summary>
    public void Advance(double seconds)
    {
        if (IsHeard)
        {
            return;
        }

        silence.Advance(seconds);
        sinceTry += seconds;
        if (search.IsCompleted && sinceTry >= SecondsBetweenTries)
        {
            sinceTry = 0;
            search = Task.Run(FindDevice);
        }
    }

    public void Dispose()
    {
        // A sound server that doesn't answer must not keep the program from ending.
        search.ContinueWith(_ => device?.Dispose(), TaskScheduler.Default).Wait(TimeSpan.FromSeconds(2));
    }

    private static double SecondsOf(Span<float> samples) => samples.Length / 2 / (double)Rate;

    private void FindDevice()
    {
        var before = device;
        bool hadOne = before is not null || IsLost;
        device = null;
        before?.Dispose();
        device = open(Fill);
        var (level, news) = (device, hadOne) switch
        {
            (not null, false) => (LogLevel.Info, "A sound device is open."),
            (not null, true) => (LogLevel.Info, "The sound device was lost; another one is open."),
            (null, false) => (LogLevel.Info, "There is no sound device."),
            (null, true) => (LogLevel.Warning, "The sound device is lost, and there is no other."),
        };
        IsLost = hadOne && device is null;
        if (device is not null || news != told)
        {
            told = news;
            log.Write(level, news);
        }
    }

    private void Fill(Span<float> samples, double secondsAhead)
    {
        long now = Stopwatch.GetTimestamp();
        try
        {
            pull!(samples);
        }
        catch (Exception e)
        {
            // An exception must not reach native code.
            samples.Clear();
            Log.Exception(e, "sound");
        }

        lock (gate)
        {
            heardSeconds = ((double)taken / Rate) - secondsAhead;
            secondsLeft = secondsAhead + SecondsOf(samples);
            taken += samples.Length / 2;
            takenAt = now;
        }
    }
}
