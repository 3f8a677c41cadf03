namespace Bopster.Game.Tests.Stage;

/// <summary>The checks that developers can put into a scene, over all songs, stages and singers of the game.</summary>
public sealed class DeveloperCheckTests
{
    [Fact]
    public void NothingIsMissingInTheGame()
    {
        using GameRun run = new();
        var songs = LevelController.ins!.songData;
        MapData[] stages = [.. songs.listSong.Where(song => song.isIncludeInBuild).Select(song => Build("maps/" + song.id).Get<MapData>()!)];
        List<SceneObject> singers = [.. run.World.Sources.Package.Files("chars", "*.json").Select(file => Build("chars/" + Path.GetFileNameWithoutExtension(file)))];
        Assert.True(stages.Length > 8 && singers.Count > 5);

        run.Add<SongDataUnitTest>(check => check.songData = songs);
        run.Add<MapDataUnitTest>(check => check.listMap = stages);
        run.Add<CharacterDataUnitTest>(check => check.listCharacters = singers);
        run.Frames(2);
        Assert.Contains("Hoan thanh unit test songData", run.Log);
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void WhatIsMissingIsNamed()
    {
        using GameRun run = new();
        SongData songs = new() { listSong = [new Song { id = "nowhere" }] };
        MapData silent = new SceneObject("silent").Add<MapData>();
        MapData lent = new SceneObject("docks").Add<MapData>(map => map.musicInst = AudioClip.FromSamples("rain-check_Inst", 8000, 1, new short[8]));
        run.Add<SongDataUnitTest>(check => check.songData = songs);
        run.Add<MapDataUnitTest>(check => check.listMap = [silent, lent]);
        run.Add<CharacterDataUnitTest>(check => check.listCharacters = [new SceneObject("nobody")]);
        run.Frames(2);
        Assert.Equal(
            [
                "Thieu map trong build nowhere", "Thieu level trong build nowhere", "Chua gan file nhac cho map silent",
                "File nhac inst gan vao map bi sai ten docks", "nobody :: thieu class Character",
            ],
            run.Errors.Select(error => error.Text));
    }

    private static SceneObject Build(string path) => Resources.Load<Template>(path)!.Build();
}
