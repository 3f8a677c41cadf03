namespace Engine.Audio;

/// <summary>
/// Mixes all sources into one stream, so that what starts together stays together to the sample. What the game asks of its
/// sources in one frame is handed over at the end of that frame, all at once.
/// </summary>
public sealed class AudioMixer : IDisposable
{
    /// <summary>When the device is further away than this, in seconds, it has stumbled, and following it smoothly would take too long.</summary>
    private const double Lost = 0.05;

    /// <summary>The share of its distance from the device by which the clock is corrected in a frame, and the most seconds of it.</summary>
    private const double Correction = 0.1, MostCorrection = 0.001;

    /// <summary>The mix is softly bent from here on, so that a loud moment doesn't crackle.</summary>
    private const float Knee = 0.9f;

    /// <summary>Seconds at the end of a tune that don't fade when the game goes on.</summary>
    private const double LastChord = 2;

    private readonly Lock gate = new();
    private readonly IAudioOutput output;
    private readonly List<Voice> voices = [];
    private readonly List<AudioSource> changed = [];
    private readonly List<AudioSource> playing = [];
    private readonly Dictionary<string, float> parameters = [];
    private long mixedFrames;
    private double heldSeconds;
    private bool isSuspended;
    private bool wasHeard;
    private Voice? meanwhile;

    internal AudioMixer(IAudioOutput output)
    {
        this.output = output;
        output.Start(Mix);
    }

    public static AudioMixer Shared => World.Current.Audio;

    /// <summary>
    /// The output clock: seconds of sound since the game began. It runs as evenly as the frames come, and stands still while the
    /// game is frozen.
    /// </summary>
    public double OutputSeconds { get; private set; }

    /// <summary>There was a sound device, and now there is none.</summary>
    public bool IsLost => output.IsLost;

    internal bool IsHeard => output.IsHeard;

    /// <summary>
    /// Sets a named parameter in decibels: 0 is full, -80 is silent. "Music Volume" is the loudness of all sources of the group
    /// "Music".
    /// </summary>
    public void SetParameter(string name, float decibels)
    {
        parameters[name] = decibels;
        foreach (AudioSource source in playing)
        {
            Changed(source);
        }
    }

    public float GetParameter(string name) => parameters.GetValueOrDefault(name);

    public void Dispose() => output.Dispose();

    /// <summary>Once a frame: lets a silent output run on and takes the positions that count for this frame.</summary>
    internal void Frame(double realSeconds)
    {
        HandOver();
        output.Advance(realSeconds);
        if (output.IsHeard != wasHeard)
        {
            // Where nobody listened, no sound was decoded.
            wasHeard = !wasHeard;
            playing.ForEach(static source => source.Prepare());
        }

        if (isSuspended)
        {
            return;
        }

        lock (gate)
        {
            double expected = OutputSeconds + realSeconds, error = output.Seconds - heldSeconds - expected;
            OutputSeconds = Math.Abs(error) > Lost
                ? Math.Max(OutputSeconds, expected + error)
                : Math.Max(OutputSeconds, expected + Math.Clamp(Correction * error, -MostCorrection, MostCorrection));
            for (int i = playing.Count - 1; i >= 0; i--)
            {
                if (!playing[i].Follow(OutputSeconds))
                {
                    playing.RemoveAt(i);
                }
            }
        }
    }

    /// <summary>Gives all that was asked for in this frame to the device's thread, in one piece.</summary>
    internal void HandOver()
    {
        if (changed.Count == 0)
        {
            return;
        }

        lock (gate)
        {
            foreach (AudioSource source in changed)
            {
                source.HandOver(voices);
                if (source.IsPlaying && !playing.Contains(source))
                {
                    playing.Add(source);
                }
            }
        }

        changed.Clear();
    }

    internal void Changed(AudioSource source)
    {
        if (!changed.Contains(source))
        {
            changed.Add(source);
        }
    }

    /// <summary>Holds every source in its place, for a game that is frozen; only a tune for this time is heard.</summary>
    internal void Suspend(AudioClip? tune, float volume)
    {
        lock (gate)
        {
            isSuspended = true;
            meanwhile = tune is null ? null : new Voice(tune, 0, volume, isOneShot: true);
            meanwhile?.Set(1, 1, false, double.PositiveInfinity);
        }
    }

    internal void Resume()
    {
        lock (gate)
        {
            isSuspended = false;
            if (meanwhile is not null)
            {
                // Among the others its last chord rings out, and anything before that fades, where a sudden end would click.
                if (meanwhile.SecondsLeft > LastChord)
                {
                    meanwhile.End();
                }

                voices.Add(meanwhile);
                meanwhile = null;
            }
        }
    }

    private void Mix(Span<float> samples)
    {
        samples.Clear();
        int frames = samples.Length / 2;
        lock (gate)
        {
            if (isSuspended)
            {
                meanwhile?.Mix(samples, heldSeconds, output.SampleRate, output.IsHeard);
                heldSeconds += (double)frames / output.SampleRate;
                return;
            }

            double now = (double)mixedFrames / output.SampleRate;
            for (int i = voices.Count - 1; i >= 0; i--)
            {
                voices[i].Mix(samples, now, output.SampleRate, output.IsHeard);
                if (voices[i].IsOver)
                {
                    voices.RemoveAt(i);
                }
            }

            mixedFrames += frames;
        }

        foreach (ref float sample in samples)
        {
            if (Math.Abs(sample) > Knee)
            {
                sample = Math.Sign(sample) * (Knee + ((1 - Knee) * MathF.Tanh((Math.Abs(sample) - Knee) / (1 - Knee))));
            }
        }
    }
}
