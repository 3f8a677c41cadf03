/*
 * Plays real tunes into a recorder that stands in for the sound device, then measures the recorded
 * samples. For each singer the test waits until the song stops for a note, taps its lane, lets it
 * sound, and compares pitch and loudness with what the note asks for. Recorder.Seconds is the
 * clock for these measurements: a start time taken from it points directly into the recorded
 * samples.
 */
namespace Bopster.Game.Tests.Modes;

/// <summary>What is heard when somebody sings.</summary>
public sealed class VoiceSoundTests
{
    /// <summary>
    /// The deviation must stay below this; 100 cents are a semitone, so the limit is a tenth of
    /// one.
    /// </summary>
    private const double LeastCents = 10;

    /// <summary>A phrase of every singer: the long notes are on their pitch, and sound to their end.</summary>
    [Theory]
    [InlineData("pip", "hold-the-evening", 0)]
    [InlineData("juno", "hold-the-evening", 1)]
    [InlineData("brine", "slow-freight", 2)]
    [InlineData("saffron", "rain-check", 1)]
    [InlineData("orrin", "wind-up-the-sky", 1)]
    public async Task EverybodySingsInTune(string singer, string tune, int octavesDown)
    {
        Recorder recorder = new();
        using VoiceRun run = new(singer, tune, sound: recorder);
        // Voices are loaded up front, so that no note starts late or silent because its clip is
        // still on the way.
        await Task.WhenAll(PianoSoundController.Instance.customInstruments.Select(static voice => voice!.Load()));
        int measured = 0;
        while (measured < 6)
        {
            run.Until(() => run.Game.IsWaiting);
            run.Seconds(0.5);
            var note = run.Next;
            float length = note.midiLengthNote;
            double start = recorder.Seconds;
            run.Tap(note.lane);
            // Notes under 0.3 seconds are sung to move the song on, but they do not count towards
            // the six measured.
            if (length < 0.3f)
            {
                continue;
            }

            run.Seconds(length + 0.1);
            // MIDI note 69 is 440 Hz and twelve steps double it. Note 57 sung one octave down
            // gives 440 * 2^(-1 - 1) = 110 Hz.
            double pitch = 440 * Math.Pow(2, ((note.midi - 69) / 12.0) - octavesDown);
            double cents = 1200 * Math.Log2(recorder.PitchNear(pitch, start + (length / 2)) / pitch);
            // Looks at a slice every 0.03 seconds, leaving out the attack and the very end. A note
            // of 0.5 seconds gives i from 2 to 15, so slices start between 0.06 and 0.45 seconds.
            double quietest = Enumerable.Range(2, (int)(length / 0.03) - 2).Min(i => recorder.Loudness(start + (i * 0.03)));
            Assert.True(Math.Abs(cents) < LeastCents, $"Note {measured} is off by {cents:0.0} cents.");
            Assert.True(quietest > 0.01, $"Note {measured} falls silent: {quietest:0.0000}.");
            measured++;
        }
    }

    private sealed class Recorder : IAudioOutput
    {
        /// <summary>
        /// Holds one channel only; index divided by SampleRate is the time in seconds.
        /// </summary>
        private readonly List<float> left = [];
        private readonly float[] buffer = new float[4096];
        private AudioPull? pull;
        /// <summary>
        /// Frames owed but not yet pulled. The fraction is carried over: 1/64 second asks for
        /// 689.0625 frames, so 689 are pulled and 0.0625 waits for the next call.
        /// </summary>
        private double due;

        public int SampleRate => 44100;

        public double Seconds => (double)left.Count / SampleRate;

        public void Start(AudioPull pull) => this.pull = pull;

        public void Advance(double seconds)
        {
            for (due += seconds * SampleRate; due >= 1;)
            {
                // The buffer interleaves two channels, so one pull brings at most 2048 frames;
                // longer steps go round the loop again.
                int count = (int)Math.Min(due, buffer.Length / 2);
                pull!(buffer.AsSpan(0, count * 2));
                for (int i = 0; i < count; i++)
                {
                    left.Add(buffer[2 * i]);
                }

                due -= count;
            }
        }

        /// <summary>
        /// Root mean square over a fiftieth of a second, 882 samples. GetRange throws if the
        /// recording ends before that slice does.
        /// </summary>
        public double Loudness(double seconds) =>
            Math.Sqrt(left.GetRange((int)(seconds * SampleRate), SampleRate / 50).Average(static sample => sample * sample));

        /// <summary>How fast the sound repeats itself around a moment: over many periods, and an even number of them, because some voices growl.</summary>
        public double PitchNear(double pitch, double seconds)
        {
            const int Window = 3000;
            // For 220 Hz this is 2 * (int)4.4 = 8 periods, a lag of about 1603.6 samples. Shifts
            // from 1503 on, 200 of them, are tried, half a period to each side. The sum reads up
            // to a window plus the largest shift from its start, so the sound must already be
            // recorded past the moment asked for.
            int periods = 2 * (int)Math.Max(1, pitch * 0.02), from = (int)(seconds * SampleRate) - Window;
            double lag = periods * SampleRate / pitch, half = SampleRate / pitch / 2;
            int low = (int)(lag - half), count = (int)(2 * half);
            double[] likeness = [.. Enumerable.Range(low, count).Select(shift => Enumerable.Range(from, Window).Sum(i => left[i] * left[i + shift]))];
            // The maximum leaves out both ends because the next step reads a neighbour on each
            // side.
            int best = Array.IndexOf(likeness, likeness[1..^1].Max());
            double before = likeness[best - 1], at = likeness[best], after = likeness[best + 1];
            // A parabola through the three values places the peak between whole samples. With 2, 4
            // and 3 the shift is -1 / -6, about 0.17 towards the higher neighbour.
            return periods * SampleRate / (low + best + ((before - after) / (2 * (before - (2 * at) + after))));
        }

        public void Dispose() => pull = null;
    }
}
