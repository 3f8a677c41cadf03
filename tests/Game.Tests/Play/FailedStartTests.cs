/*
 * Starts songs that are broken in different ways and checks that the player is not left stuck.
 * Enter selects a song and loads the game scene, while PlayRun is used where the breakage happens
 * inside a running stage. LeavesByEscape then checks the common ending: a popup, a logged error,
 * no loading cover, and a way out by Escape. The remaining tests cover bad values that must not
 * stop the song or the stage at all.
 */
using System.Text;

namespace Bopster.Game.Tests.Play;

/// <summary>Whatever is wrong with a song: the player is told, finds the way back, and the log says why.</summary>
public class FailedStartTests
{
    private const string SongId = "broken";

    [Theory]
    [InlineData("a stage that can't be read", """{"scenery": 5}""")]
    [InlineData("a talk with an unknown singer", """{"scenery": "observatory", "opponent": "nobody", "start": [{"dialogue": true}]}""")]
    [InlineData("an event that never comes", """{"scenery": "observatory", "opponent": "juno", "events": [{"at": 1e39, "name": "Lyric"}]}""")]
    public void ABrokenStageLeadsBack(string what, string stage)
    {
        using GameRun run = new();
        run.Frame();
        // The stage is parsed inside the template's delegate, so a broken one fails when the game
        // builds it, not here. Other paths get null, which leaves them to the other loaders.
        run.World.Resources.AddLoader(path => path == "maps/" + SongId
            ? new Template(SongId, () => StageBuilder.Build(SongId, DataFile.Parse<StageData>(Encoding.UTF8.GetBytes(stage))))
            : null);
        Enter(run, new() { id = SongId, hasVocal = false });
        LeavesByEscape(run, what);
    }

    [Fact]
    public void APackWithoutTheStageLeadsBack()
    {
        using GameRun run = new();
        run.Frame();
        // The song belongs to a week that is not in the build, and the test supplies no stage for
        // it.
        Enter(run, new() { id = SongId, weekId = "week", isIncludeInBuild = false });
        LeavesByEscape(run, "a pack without the stage");
    }

    [Fact]
    public void ASceneThatCanNotBeBuiltLeadsToTheTitle()
    {
        using GameRun run = new();
        // Replaces the game scene by one whose building breaks off after the controller was added,
        // so that half a scene is left behind.
        run.World.Scenes.Register(SceneController.SCENE_GAME, static scene => scene.Add("half").Add<GameController>().musicController.PlayMusic());
        // The loading cover is already up when the scene fails, as it would be on the usual way
        // into a song.
        SceneLoading.Instance.StartLoading();
        Enter(run, new() { id = SongId });
        run.Until(() => CommonPopup.ins is { container.IsActive: true });
        run.Seconds(1);
        run.Input.KeyDown(Key.Escape);
        run.Until(() => run.World.Scenes.Active.Name == SceneController.SCENE_HOME, within: 1);
    }

    [Fact]
    public void ARowOfCandlesFitsIntoThePicture()
    {
        using GameRun run = new();
        var stage = StageBuilder.Build(SongId, new() { Scenery = "pier", Opponent = "juno", Candles = 1_000_000 });
        // A million candles are asked for; the row must be cut to what the picture holds, yet not
        // vanish.
        Assert.InRange(stage.Find("view/candles")!.Children.Count, 5, 20);
    }

    /// <summary>An error in a routine of the play, one in a routine of another component, and none at all: the song just never comes.</summary>
    [Theory]
    [InlineData("lanes")]
    [InlineData("music")]
    [InlineData("silence")]
    public void WhateverBreaksWhileThePlayStartsLeadsBack(string what)
    {
        using PlayRun run = new("3:0", stage: stage =>
        {
            switch (what)
            {
                case "lanes":
                    GameController.THIS!.gDefaultTapArea = null!;
                    break;
                case "music":
                    GameController.THIS!.musicController.musicPlayer.voiceSource = null!;
                    break;
                default:
                    // A disabled loader throws nothing, so this case has no error of its own and
                    // must be noticed by the waiting alone.
                    stage.allModLoader = stage.Object.Add<AllModLoader>(m => m.Enabled = false);
                    break;
            }
        });
        LeavesByEscape(run, what);
    }

    [Theory]
    [InlineData("DTPMUSIC", "1e38")]
    [InlineData("DTCDEF", "-70")]
    [InlineData("MAXHLNC", "-3")]
    [InlineData("DBSIZE", "0")]
    [InlineData("DBSPEED", "0")]
    [InlineData("MAXHEL", "0")]
    public void WithAnImpossibleRemoteValueTheSongIsPlayed(string key, string value)
    {
        using PlayRun run = new("3:0 4:1+1 6:2", remote: new RemoteTable(new Dictionary<string, string> { [key] = value }));
        Robot robot = new(run);
        run.Player = robot.Play;
        // One judged note is enough to prove that the song runs, whether it was hit or missed.
        run.Until(() => run.Game.perfectCount + run.Game.missCount > 0);
        Assert.DoesNotContain(run.Errors, e => e.Level == LogLevel.Exception);
        // The bad value must be reported in the log under its key, while no exception may be
        // logged.
        Assert.Contains(run.Log, line => line.StartsWith(key, StringComparison.Ordinal) && line.Contains("makes no sense", StringComparison.Ordinal));
    }

    private static void Enter(GameRun run, Song song)
    {
        var level = LevelController.ins!;
        // The broken song is second in the list, and currentSongId 1 is its index.
        level.listSong = [new Song { id = "another" }, song];
        level.currentSongId = 1;
        level.gameMode = GameMode.StoryMode;
        run.World.Scenes.Load(SceneController.SCENE_GAME);
    }

    /// <summary>A card may stand on the way, as on every other.</summary>
    private static void LeavesByEscape(GameRun run, string what)
    {
        // The limit is generous because a song that silently never comes must first be given up by
        // the game; what names the case if the wait fails.
        run.Until(() => CommonPopup.ins is { container.IsActive: true }, what, within: 25);
        Assert.NotEmpty(run.Errors);
        run.Seconds(1);
        Assert.False(SceneLoading.Instance.bg.IsActive);
        Assert.False(run.Game.isPlaying());

        run.Input.KeyDown(Key.Escape);
        // Escape may lead out of the game scene at once or first to a HouseCard that freezes the
        // world; either counts as leaving.
        run.Until(() => run.World.Scenes.Active.Name != SceneController.SCENE_GAME || run.World.FrozenBy is HouseCard, what, within: 5);
    }
}
