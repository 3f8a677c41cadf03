using Band.Notation;

namespace Band.Sound;

/// <summary>How a part stands in the mix; a song sets it behind the instrument's name. Gain and duck are decibels.</summary>
internal readonly record struct Place(double Gain, double Pan, double Room, double Echo, double Chorus, double Spring, double Duck)
{
    public static Place Of(Part part)
    {
        Settings settings = part.Settings;
        Singer? singer = part.Sings ? Singers.Named(part.Instrument) : null;
        Stand stand = singer is null ? Stand.Of(part.Instrument) : Stand.Of(singer);
        return new Place(settings.Number("gain", 0), settings.Number("pan", stand.Side), settings.Number("room", stand.Room),
            settings.Number("echo", singer?.Echo ?? 0), settings.Number("chorus", stand.Doubled), settings.Number("spring", 0),
            settings.Number("duck", 0));
    }
}

/// <summary>A group of tracks, and what they send into the room and to the echo.</summary>
internal sealed class Bus(int length)
{
    /// <summary>Samples that one thread adds at a time. Each sample is still summed in the same order.</summary>
    private const int Slice = 1 << 18;

    public Stereo Dry { get; } = new(length);
    public float[] Room { get; } = new float[length];
    public float[] Echo { get; } = new float[length];

    public void Add(Stereo track, Place place)
    {
        double gain = Level.FromDecibels(place.Gain);
        float left = (float)(gain * Math.Min(1, 1 - place.Pan)), right = (float)(gain * Math.Min(1, 1 + place.Pan));
        InSlices((from, count) =>
        {
            Add(track.Left, Dry.Left, left, from, count);
            Add(track.Right, Dry.Right, right, from, count);
            Send(Room, place.Room);
            Send(Echo, place.Echo);

            void Send(float[] to, double amount)
            {
                if (amount == 0)
                {
                    return;
                }

                Add(track.Left, to, (float)(0.5 * amount * left), from, count);
                Add(track.Right, to, (float)(0.5 * amount * right), from, count);
            }
        });
    }

    private void InSlices(Action<int, int> add) =>
        Parallel.For(0, (length + Slice - 1) / Slice, slice => add(slice * Slice, Math.Min(Slice, length - slice * Slice)));

    private static void Add(float[] from, float[] to, float gain, int start, int count) =>
        Effects.Add(to.AsSpan(start, count), from.AsSpan(start, count), gain);
}
