using Band.Notation;
using Band.Sound;

namespace ContentBuilder.Music;

/// <summary>
/// The work of the music room: every song becomes its sound files and its charts, every recipe in the folder of sounds
/// an effect or a piece of menu music. Every singer also lends a long note for each lane, voice-SINGER-LANE, from which the game can let
/// any singer sing any tune.
/// </summary>
internal static class MusicPlan
{
    /// <summary>The sounds that the game asks for by name. A missing one would be silence, which nobody notices in time.</summary>
    private static readonly string[] SoundsOfTheGame =
    [
        "clickText", "confirmMenu", "se_bt", "se_bt_ok", "se_bt_cancel", "blip", "blop", "pixelText", "cheeringppl", "songLost", "gameOverEnd",
        "intro1", "intro2", "intro3", "intro4", "intro5", "home", "hub",
    ];

    /// <summary>
    /// The lanes' long notes, where Pip sings most; who is at home lower takes them there. The game bends them to the tune, and the less it has
    /// to bend, the more they stay a voice.
    /// </summary>
    private static readonly (char Name, int Octave)[] LaneNotes = [('a', 4), ('c', 5), ('d', 5), ('f', 5)];

    public static IEnumerable<BuildItem> Items(string content)
    {
        foreach (SongFolder song in SongFolder.All(content))
        {
            if (!File.Exists(song.Score))
            {
                throw new ContentException(song.Path, "", $"this folder needs the song's score, {Path.GetFileName(song.Score)}");
            }

            yield return SongItem(song.Id, song.Score);
        }

        string sounds = Path.Combine(content, "sounds");
        foreach (string name in SoundsOfTheGame)
        {
            if (!File.Exists(Path.Combine(sounds, name + ".song")))
            {
                throw new ContentException("sounds", name, "the game plays a sound of this name, and there is no recipe for it");
            }
        }

        foreach (string path in Directory.GetFiles(sounds, "*.song").Order(StringComparer.Ordinal))
        {
            yield return SoundItem(Path.GetFileNameWithoutExtension(path), [path], () => SongReader.Read(path));
        }

        foreach (string singer in Singers.Names)
        {
            for (int lane = 0; lane < Lanes.Count; lane++)
            {
                (char tone, int octave) = LaneNotes[lane];
                string name = $"voice-{singer}-{lane}", note = $"{tone}{octave - Singers.Named(singer).OctavesDown}@{lane}";
                yield return SoundItem(name, [], () => SongReader.Read(name,
                [
                    "loudness -18",
                    "tempo 48", // A bar is five seconds: longer than any note of a song.
                    $"voice = {singer} straight 1 room 0 echo 0 chorus 0 pan 0",
                    "section long",
                    $"voice | {note} - - - |",
                    "play long",
                ]));
            }
        }
    }

    private static BuildItem SoundItem(string name, IReadOnlyList<string> inputs, Func<Song> read)
    {
        string sound = $"Audio/{name}.ogg";
        return new BuildItem($"sound {name}", inputs, [sound], output => OggFile.Write(Path.Combine(output, sound), Master.FinishSound(read())));
    }

    private static BuildItem SongItem(string id, string path)
    {
        const string Level = "Level/", Tune = "LevelCharacterTest/";
        (string Name, Charts Hardest)[] charts =
            [($"{id}-easy.json", Charts.All), ($"{id}.json", Charts.NormalAndHard), ($"{id}-hard.json", Charts.HardOnly)];
        // The score itself says whether there is a vocal track, so it is read once more for the names of the files.
        string[] sounds = SongReader.Read(path).HasVocalTrack ? [$"Audio/{id}_Inst.ogg", $"Audio/{id}_Voices.ogg"] : [$"Audio/{id}.ogg"];
        return new BuildItem($"song {id}", [path], [.. sounds, .. charts.SelectMany(chart => new[] { Level + chart.Name, Tune + chart.Name })], output =>
        {
            Song song = SongReader.Read(path);
            foreach ((string name, Charts hardest) in charts)
            {
                File.WriteAllText(Path.Combine(output, Level + name), Chart.Write(song, hardest));
                File.WriteAllText(Path.Combine(output, Tune + name), Chart.WriteTune(song, hardest));
            }

            Stereo[] tracks = Master.FinishSong(song);
            Parallel.For(0, tracks.Length, i => OggFile.Write(Path.Combine(output, sounds[i]), tracks[i]));
        });
    }
}
