namespace Bopster.Game.Tests.Songs;

public sealed class ShippedSongsTests
{
    [Fact]
    public void EverySongHasItsStageItsChartsAndItsMusic()
    {
        using GameRun run = new();
        var songs = LevelController.ins!.songData.listSong;
        Assert.Equal(run.World.Sources.Package.Files("Level", "*-hard.json"), songs.Select(static song => $"Level/{song.id}-hard.json").Order(StringComparer.Ordinal));
        foreach (var song in songs)
        {
            if (!song.isIncludeInBuild)
            {
                AssetDeliveryDownload.Instance.LoadPack(song, null, null);
            }

            var stage = song.isIncludeInBuild ? Resources.Load<Template>("maps/" + song.id) : AssetDeliveryDownload.Instance.LoadMap(song.id);
            Assert.True(stage is not null, song.id);
            var map = run.World.Scenes.Active.Add(stage.Build()).Get<MapData>()!;
            Assert.True((map.myPlayer is not null && map.opPlayer is not null) || map.allModLoader is not null, song.id);
            var music = map.musicInst ?? Resources.Load<AudioClip>("Audio/" + song.GetInstFileName())!;
            var voices = map.musicVoice ?? Resources.Load<AudioClip>("Audio/" + song.GetVoicesFileName())!;
            Assert.Equal(music.Seconds, voices.Seconds, 2);

            int[] notes = [.. ((string[])["-easy", "", "-hard"]).Select(level => Check(song, level, music.Seconds))];
            Assert.True(notes[0] > 20 && notes[0] <= notes[1] && notes[1] <= notes[2], $"{song.id}: {string.Join(", ", notes)} notes");
        }

        Assert.Empty(run.Errors);
    }

    /// <summary>The count of the chart's notes, all of them in order and within the music.</summary>
    private static int Check(Song song, string level, double seconds)
    {
        LevelChartData chart = new(song.id, song.GetFileName() + level, null);
        string name = song.id + level;
        Assert.Equal((song.songName, song.singer), (chart.songName, chart.singer));
        var groups = chart.segments.SelectMany(s => s.notes).SelectMany(row => row).ToList();
        Assert.True(groups.Count(g => g.note_id >= 0) == chart.numNote, name);
        Assert.True(groups.Zip(groups.Skip(1)).All(pair => pair.First.start_time <= pair.Second.start_time), name);
        Assert.True(groups[^1].start_time + groups[^1].length + GameRun.HitDelay < seconds, name);

        // In a battle each side is somebody's.
        int[] sides = [groups.Count(g => g.note_id >= 0 && g.mustHitSection), groups.Count(g => g.note_id >= 0 && !g.mustHitSection)];
        Assert.True(sides.Max() < 2.25 * sides.Min(), $"{name}: {sides[0]} notes against {sides[1]}");
        return chart.numNote;
    }
}
