namespace Bopster;

/// <summary>
/// Builds the boxes in which people talk: a paper on a rope, with a picture of who speaks. The one before a song lies at the
/// bottom and takes taps everywhere; a lesson hangs at the top, where no tap can be meant for a lane.
/// </summary>
internal static class DialogBox
{
    private const int Order = 190;
    private const int LessonOrder = 210;

    /// <summary>Seconds that each picture of a talking face stays.</summary>
    private const float TalkSeconds = 0.13f;

    /// <summary>A colour for each name tag.</summary>
    private static readonly Dictionary<string, string> Tags = new()
    {
        ["pip"] = "yellow", ["juno"] = "violet", ["brine"] = "coral", ["saffron"] = "teal", ["orrin"] = "violet",
    };

    /// <summary>The box of a stage. The first name is the player's singer; the second one gives the others their voice.</summary>
    public static SceneObject Build(params string[] singers)
    {
        var canvas = Ui.Canvas("dialogue", Order).Object;
        Ui.Fill(canvas, Color.Clear, "everywhere");
        var place = PlayDisplay.Group(canvas, "box", new(Anchor.Bottom, new(0, 226)), new(Anchor.BottomRight, new(-356, 330), 1.09f));
        Fill(canvas, place, singers).Object.GetInChildren<Button>(hidden: true)!.AnswersEscape = true;
        canvas.SetActive(false);
        return canvas;
    }

    /// <summary>The box of the first lesson's hints, all told by Juno.</summary>
    public static SceneObject BuildLesson()
    {
        var canvas = Ui.Canvas("lesson", LessonOrder).Object;
        var place = PlayDisplay.Group(canvas, "box", new(Anchor.Top, new(0, -270)), new(Anchor.TopLeft + new Vector2(0.394f, 0), new(0, -420), 1.35f));
        Fill(canvas, place, [SingerIds.DefaultPlayer, "juno"]).dialogTextId = "tutorial-opponent-note";
        canvas.SetActive(false);
        return canvas;
    }

    private static Dialog Fill(SceneObject canvas, SceneObject place, string[] singers)
    {
        place.Add<PopIn>(p => p.from = 0.9f);
        var paper = Ui.Image(place, "menus/panel-hung").Place(Anchor.Center, 0, 0, 590, 330);
        var text = Ui.Text(paper.Object, "", 36, Palette.Ink, "words").Heavy().Place(Anchor.TopLeft, 250, -114, 316, 172).Aligned(Align.Start, Align.End);
        text.Wraps = true;
        text.ShrinksToFit = true;
        var dialog = canvas.Add<Dialog>(d =>
        {
            d.dialogText = text;
            d.isUseCustomCharacter = true;
            d.listCustomPlayer = [.. singers.Skip(1).Distinct().Select(id => Portrait(paper.Object, id, id)), Portrait(paper.Object, singers[0], Dialog.Player)];
            d.myPlayerSound = Resources.Load<AudioClip>("Audio/blip-" + singers[0]);
            d.opPlayerSound = Resources.Load<AudioClip>("Audio/blip-" + singers[1]);
        });
        var next = Ui.Button(paper.Object, "menus/next-teal", null, dialog.OnSkip).Place(Anchor.BottomRight, 20, -24, 108, 108);
        next.IsFirstForKeys = next.IsRound = true;
        canvas.Add<MenuKeys>();
        return dialog;
    }

    private static SceneObject Portrait(SceneObject paper, string singer, string speaker)
    {
        var portrait = Ui.Holder(paper, speaker);
        var frame = Ui.Image(portrait, "menus/portrait").Place(Anchor.Left, 4, -6);
        frame.Transform.Angle = 2.5f;
        var silent = Resources.Sprite($"portraits/{singer}")!;
        var face = Ui.Image(frame.Object, silent, "face").Place(Anchor.Center, 0, 3, silent.Size.X, silent.Size.Y);
        face.Object.Add<ImageAnimate>(talk =>
        {
            talk.autoPlay = false;
            talk.timeChange = TalkSeconds;
            talk.spriteList = [Resources.Sprite($"portraits/{singer}-talks")!, silent];
        });
        var tag = Ui.Image(portrait, "menus/tag-" + Tags.GetValueOrDefault(singer, "teal")).Place(Anchor.TopLeft, 244, -56);
        Ui.Text(tag.Object, char.ToUpperInvariant(singer[0]) + singer[1..], 30, Palette.Ink).Heavy().Place(Anchor.Center, -12, 2);
        portrait.SetActive(false);
        return portrait;
    }
}
