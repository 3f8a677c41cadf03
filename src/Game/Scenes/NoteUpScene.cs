namespace Bopster;

/// <summary>The scene in which the notes of a song rise.</summary>
internal static class NoteUpScene
{
    /// <summary>So far above the line, in the picture that the lines were drawn for, that a missed note counts before it leaves.</summary>
    private const float ExitY = 7.6f;

    /// <summary>In front of the stage, behind what is sung there.</summary>
    private const int SkyOrder = 50;

    /// <summary>What is said of a hit stands on the rope, at this share of half the picture's height, between the hooks of the places.</summary>
    private const float WordsY = 0.894f;
    private const float WordsScale = 0.56f;
    private const float WordsApart = 1.71f;

    /// <summary>By how much it was late or early ends there, between two places.</summary>
    private static readonly Vector2 OffsetPlace = new(3.5f, -0.42f);

    public static void Build(Scene scene)
    {
        var play = GameScene.Build<DTUGameController>(scene, static play =>
        {
            play.bottom1Transform.LocalY = ExitY;
            play.gDefaultPerfectArea = UpperLine.Places;
            play.defaultTextScoreBonusEffect = new("judgement", static () =>
                Judgement.Build(new(0, WordsY * PlayLayout.CameraSize), WordsScale, WordsApart, OffsetPlace));
            play.worldGame.GetInChildren<LaneFloor>(hidden: true)!.ropeAbove = UpperLine.RopeAbove;
            PlaceDisplay(play);
        });
        play.Object.Add<LaneKeyCaps>(static caps => (caps.height, caps.scale) = (0, 1.05f));
        scene.Add("hint").Add<PressingHint>();
        scene.Add("night").AddSprite("noteup/night", SkyOrder).Object.Add<NightSky>();
    }

    // In a tall window the notes arrive where bars and figures usually are, so these go below the buttons. In a wide one the pause
    // button keeps off the first place, also when the camera comes nearer.
    private static void PlaceDisplay(GameController play)
    {
        play.gameUI.bottomGroups.Add(play.healthBar.Object.Parent!);
        Move(play.healthBar.Object.Parent!, new(Anchor.BottomLeft, new(0, 166)), toSinger: 0);
        Move(play.gameUI.textInfo!, new(Anchor.Bottom, new(-45, 23), 0.86f), toSinger: 0);
        Move(play.gameUI.pauseButton!, new(Anchor.BottomRight, new(-48, 58)), toSinger: 24);

        static void Move(SceneObject group, WindowRect.Place upright, float toSinger)
        {
            var place = group.Get<WindowRect>()!;
            place.Move(upright, place.Wide with { Position = place.Wide.Position - new Vector2(toSinger, 0) });
        }
    }
}
