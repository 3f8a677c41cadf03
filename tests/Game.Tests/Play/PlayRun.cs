namespace Bopster.Game.Tests.Play;

/// <summary>A small song in play: a bare stage, a chart written in the test, and music of silence.</summary>
internal sealed class PlayRun : GameRun
{
    private const string SongId = "test-song";

    /// <param name="chart">Rows as "seconds:notes", each note a lane with "o" for the opponent's, "+seconds" for a held one and "#tag".</param>
    /// <param name="isLesson">Plays it as the first song of the story, in which the game is taught.</param>
    public PlayRun(string chart, float musicSeconds = 30, Action<MapData>? stage = null, Action<Song>? song = null, bool isLesson = false,
        GameMode mode = GameMode.FreePlay, IRemoteValues? remote = null, IAudioOutput? sound = null)
        : base(remote: remote, sound: sound)
    {
        Frame();
        World.Resources.Register("maps/" + SongId, new Template(SongId, () => MakeStage(chart, musicSeconds, stage)));
        Song played = new() { id = SongId, hasVocal = false };
        song?.Invoke(played);
        var level = LevelController.ins!;
        level.listSong = isLesson ? [played] : [new Song { id = "another" }, played];
        level.currentSongId = isLesson ? 0 : 1;
        level.gameMode = isLesson ? GameMode.StoryMode : mode;
        World.Scenes.Load(LevelController.GetSceneGameName());
        Frames(2);
    }

    /// <summary>A finger comes down on a lane, at a height in world units.</summary>
    public void Press(int finger, int lane, float y)
    {
        Input.Press(finger, PlaceOf(lane, y));
        Frame();
    }

    public void Move(int finger, int lane, float y)
    {
        Input.Move(finger, PlaceOf(lane, y));
        Frame();
    }

    public void Release(int finger, int lane, float y)
    {
        Input.Release(finger, PlaceOf(lane, y));
        Frame();
    }

    /// <summary>A finger taps a lane.</summary>
    public void Touch(int finger, int lane, float y)
    {
        Press(finger, lane, y);
        Release(finger, lane, y);
    }

    private Vector2 PlaceOf(int lane, float y) => Game.mainCamera.ToScreen(new(Game.defaulBoxPos[lane].Position.X, y, 0));

    private static SceneObject MakeStage(string chart, float musicSeconds, Action<MapData>? setUp)
    {
        SceneObject root = new(SongId);
        root.Add<MapData>(stage =>
        {
            stage.musicInst = AudioClip.FromSamples("silence", 8000, 1, new short[(int)(musicSeconds * 8000)]);
            stage.noteDatas = [.. Enumerable.Repeat(new TextAsset("chart", ChartText.Write(chart)), 3)];
            setUp?.Invoke(stage);
        });
        return root;
    }
}
