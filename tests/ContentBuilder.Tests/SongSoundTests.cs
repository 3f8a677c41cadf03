using System.Reflection;
using System.Text.Json;
using Band.Check;
using Band.Notation;
using Band.Sound;
using NVorbis;

namespace ContentBuilder.Tests;

/// <summary>Listens to the finished sound files of all songs, and compares them with the finished charts.</summary>
public sealed class SongSoundTests
{
    /// <summary>How far, in seconds, a syllable may begin from where its note is to be hit.</summary>
    private const double Tolerance = 0.015;

    private static readonly string Content = typeof(SongSoundTests).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>()
        .First(entry => entry.Key == "Content").Value!;

    [Fact]
    public void EverySongIsAsLoudAsTheOthersAndSungWhenItsNotesAreHit()
    {
        List<string> faults = [];
        Parallel.ForEach(Directory.GetFiles(Path.Combine(Content, "Level"), "*-hard.json"), path =>
        {
            string id = Path.GetFileName(path)[..^"-hard.json".Length];
            Stereo sound = Read(Find(id) ?? Find(id + "_Inst")!);
            List<double> heard = [];
            if (Find(id + "_Voices") is { } sung)
            {
                Stereo voices = Read(sung);
                heard = Onsets.Find(voices);
                sound.Add(voices, 0, 1, 1);
            }

            double loudness = Loudness.Integrated(sound), peak = sound.Left.Concat(sound.Right).Max(Math.Abs);
            double[] notes = [.. NoteTimes(path).Distinct()];
            int found = notes.Count(note => heard.Any(onset => Math.Abs(onset - note - Song.LeadIn) < Tolerance));
            lock (faults)
            {
                // All within half a unit of the same value are within one of each other.
                Report(Math.Abs(loudness + 14) > 0.5, $"{id} has {loudness:0.0} LUFS");
                Report(peak >= 1, $"{id} clips at {Level.ToDecibels(peak):0.0} dB");
                Report(heard.Count > 0 && found < 0.9 * notes.Length, $"{id}: only {found} of {notes.Length} notes are heard in the voices");
                Report(notes.Length == 0 || notes[^1] + Song.LeadIn > (double)sound.Length / Stereo.Rate, $"{id}: the last note lies behind the end");
            }
        });
        Assert.Empty(faults);

        void Report(bool isFault, string text)
        {
            if (isFault)
            {
                faults.Add(text);
            }
        }
    }

    /// <summary>The game plays menu music at a volume of 0.3. Whoever comes from a song should not have to reach for the volume.</summary>
    [Theory]
    [InlineData("home")]
    [InlineData("hub")]
    [InlineData("film-first-light")]
    [InlineData("card")]
    public void MenuMusicIsHeardALittleBelowASong(string name)
    {
        Stereo sound = Read(Find(name)!);
        Assert.InRange(Loudness.Integrated(sound) + Level.ToDecibels(0.3), -21.5, -19.5);
        Assert.InRange(sound.Left.Concat(sound.Right).Max(Math.Abs), 0, 0.999f);
    }

    /// <summary>A sound of the package, or of one of the packs beside it.</summary>
    private static string? Find(string name) =>
        Directory.EnumerateFiles(Path.Combine(Content, ".."), name + ".ogg", SearchOption.AllDirectories).FirstOrDefault();

    private static IEnumerable<double> NoteTimes(string chart)
    {
        using JsonDocument json = JsonDocument.Parse(File.ReadAllText(chart));
        return [.. json.RootElement.GetProperty("track_1").EnumerateArray().SelectMany(segment => segment.GetProperty("notes").EnumerateArray())
            .Where(row => row[0].GetProperty("note_id").GetInt32() >= 0) // Changes of tempo are rows too, and silent.
            .Select(row => row[0].GetProperty("start_time").GetDouble())];
    }

    private static Stereo Read(string path)
    {
        using VorbisReader reader = new(path);
        Stereo sound = new((int)reader.TotalSamples);
        float[] samples = new float[1 << 14];
        for (int at = 0, count; (count = reader.ReadSamples(samples)) > 0;)
        {
            for (int i = 0; i < count && at < sound.Length; i += 2, at++)
            {
                (sound.Left[at], sound.Right[at]) = (samples[i], samples[i + 1]);
            }
        }

        return sound;
    }
}
