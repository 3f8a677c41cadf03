namespace Engine.Audio;

/// <summary>The start of a sound that stands out; times in seconds of the clip. An ordinary one has a strength of 10.</summary>
public readonly record struct Onset(float Time, float Length, float Strength);

/// <summary>One beat of the music and the tempo there, in beats per minute.</summary>
public readonly record struct Beat(float Time, float Tempo);

/// <summary>Finds out, beside the frames, where the sounds and the beats of a clip are. Both lists are in the order of time.</summary>
public sealed class BeatAnalysis : Operation
{
    public IReadOnlyList<Onset> Onsets { get; set; } = [];

    public IReadOnlyList<Beat> Beats { get; set; } = [];

    /// <summary>Seconds of silence before the first sound.</summary>
    public float Silence { get; set; }

    /// <summary>The sound broke off, so nothing is known of it.</summary>
    public bool IsUnreadable { get; private set; }

    /// <summary>Starts the analysis of a clip; routines can wait for it.</summary>
    public static BeatAnalysis Start(AudioClip clip)
    {
        BeatAnalysis analysis = new();
        World world = World.Current;
        world.Sources.RunAside(() =>
        {
            List<Onset> onsets = [];
            List<Beat> beats = [];
            float silence = 0;
            try
            {
                Novelty novelty = Novelty.Of(clip);
                onsets = novelty.FindOnsets();
                beats = BeatTracker.Find(novelty);
                silence = novelty.FindFirstSound();
            }
            catch (Exception e)
            {
                Log.Exception(e, clip.Name);
                analysis.IsUnreadable = true;
            }

            world.Post(() =>
            {
                (analysis.Onsets, analysis.Beats, analysis.Silence) = (onsets, beats, silence);
                (analysis.Progress, analysis.HasFailed, analysis.IsDone) = (1, beats.Count == 0, true);
            });
        });
        return analysis;
    }

    /// <summary>Adds the onsets from a time up to but not including another to a list.</summary>
    public void GetOnsets(double from, double to, List<Onset> found)
    {
        foreach (var onset in Onsets)
        {
            if (onset.Time >= from && onset.Time < to)
            {
                found.Add(onset);
            }
        }
    }

    /// <summary>Where a time lies among the beats, the first of which is 0; halfway to the next one it is 0.5.</summary>
    public double PlaceOf(double time)
    {
        int after = 0;
        for (int end = Beats.Count; after < end;)
        {
            int middle = (after + end) / 2;
            (after, end) = Beats[middle].Time <= time ? (middle + 1, end) : (after, middle);
        }

        if (Beats.Count == 0)
        {
            return 0;
        }

        int before = Math.Max(0, after - 1);
        var beat = Beats[before];
        double length = after > 0 && after < Beats.Count ? Beats[after].Time - beat.Time : 60 / Math.Max(1, beat.Tempo);
        return before + ((time - beat.Time) / length);
    }

    public void GetBeats(double from, double to, List<Beat> found)
    {
        foreach (var beat in Beats)
        {
            if (beat.Time >= from && beat.Time < to)
            {
                found.Add(beat);
            }
        }
    }
}
