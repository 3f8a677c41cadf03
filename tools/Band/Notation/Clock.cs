namespace Band.Notation;

/// <summary>Turns beats of one played section into seconds. The tempo may move evenly from one value to another.</summary>
internal sealed class Clock(double start, double beats, double from, double to, double swing)
{
    public double End => At(beats);

    public double At(double beat)
    {
        beat = Swung(beat);
        if (Math.Abs(to - from) < 0.001)
        {
            return start + beat * 60 / from;
        }
        // The tempo grows by `slope` a beat, and seconds are the integral of 60 / tempo.
        double slope = (to - from) / beats;
        return start + 60 / slope * Math.Log((from + slope * beat) / from);
    }

    /// <summary>Swing 0.2 brings every second sixteenth a fifth of a sixteenth late; what lies between is bent along.</summary>
    private double Swung(double beat)
    {
        double eighth = Math.Floor(beat * 2) / 2, within = (beat - eighth) * 2;
        double bent = within < 0.5 ? within * (1 + swing) : 1 - (1 - within) * (1 - swing);
        return eighth + bent / 2;
    }
}
