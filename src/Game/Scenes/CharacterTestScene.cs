namespace Bopster;

/// <summary>The scene in which one singer sings a tune, note by note, as the player touches the lanes.</summary>
internal static class CharacterTestScene
{
    /// <summary>What is said of a hit stands in the middle of the lanes, since below them it is told which ones are lower and higher.</summary>
    private const float WordsY = -0.45f;
    private const float WordsScale = 0.85f;

    public static void Build(Scene scene)
    {
        var play = GameScene.Build<CharacterTestSimulatorGameController, CharacterSimulatorMusicController, CharacterTestHealthBar, CharacterTestGameUI>(
            scene, hasLanes: true, static play => play.mapData = Resources.Load<Template>("maps/character-test")!.Create<MapData>(play.background));
        play.worldGame.AddChild("waiting").Add<WaitingMarks>(marks => (marks.play, marks.shine) = (play, play.worldGame.GetInChildren<LaneShine>(hidden: true)));
        play.Object.Add<LaneKeyCaps>();
        play.defaultTextScoreBonusEffect = new("judgement", static () => Judgement.Build(new(0, WordsY), WordsScale));
        play.tones = play.worldGame.AddChild("tones").Add<FlyingTones>();

        // A bar that never moves looks broken.
        foreach (var bar in play.gameUI.listStartGame.FindAll(static group => group.Get<HealthBar>() is not null || group.Get<MusicTimeBar>() is not null))
        {
            play.gameUI.listStartGame.Remove(bar);
            bar.SetActive(false);
        }
    }
}
