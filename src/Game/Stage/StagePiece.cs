namespace Bopster;

/// <summary>Makes one piece of what a stage plays before a song, after it, or when it is lost.</summary>
internal static class StagePiece
{
    private const int TitleOrder = 195;

    /// <summary>Above the singers, below notes and display.</summary>
    private const int PictureOrder = 30;
    private const float TitleSeconds = 2.6f;

    public static SceneObject Build(StageData stage, StageAnimationData piece)
    {
        var made = piece.Dialogue ? DialogBox.Build([PlayersFace(stage), stage.Opponent, "juno"])
            : piece.Title is { } title ? BuildTitle(title)
            : piece.Film is { } film ? StageBuilder.BuildFilm(film, PictureOrder)
            : BuildClip(piece);
        made.Add<InGameAnimationControl>(c => c.canIgnore = piece.CanSkip);
        made.SetActive(false);
        return made;
    }

    // The chosen singer also has the player's lines in the talk, unless that is the opponent, who would talk to itself.
    private static string PlayersFace(StageData stage)
    {
        string chosen = StorageRegistry.Instance.GetLoadoutStore().GetInUseCharacter();
        return stage.AllowsOtherSingers && chosen != stage.Opponent && Resources.Load<Sprite>("portraits/" + chosen) is not null ? chosen : stage.Player;
    }

    private static SceneObject BuildClip(StageAnimationData piece)
    {
        var clip = (piece.Clip ?? new ClipData { Seconds = 0 }).ToClip("scene");
        AnimationTool.Prepare(clip);
        SceneObject root = new("scene");
        if (piece.Sprite is not null)
        {
            root.AddChild("picture").AddSprite(piece.Sprite, PictureOrder);
        }

        root.Transform.LocalPosition = new(piece.X, piece.Y, 0);
        root.Add<AnimationTool>();
        root.Add<SoftLight>().Watch(clip);
        root.Add<Animator>(a => a.Controller = Playing(clip));
        return root;
    }

    // A wooden sign that swings down, stays to be read, and goes up again.
    private static SceneObject BuildTitle(IReadOnlyList<string> lines)
    {
        const float Hidden = 160, Shown = -205;
        var canvas = Ui.Canvas("title", TitleOrder).Object;
        var place = PlayDisplay.Group(canvas, "place", new(Anchor.Top, Vector2.Zero), new(Anchor.TopLeft + new Vector2(0.33f, 0), Vector2.Zero, 1.3f));
        var sign = Ui.Image(place, "menus/sign", "sign").Place(Anchor.Center, 0, Hidden, 520, 190);
        Ui.Text(sign.Object, lines[0], 42, Palette.Paper).Outlined(4).Place(Anchor.Center, 0, 8);
        Ui.Text(sign.Object, lines.Count > 1 ? lines[1] : "", 25, Color.Hex("#FFD27A")).Outlined(3).Place(Anchor.Center, 0, -38);
        Clip swing = new()
        {
            Name = "title",
            Seconds = TitleSeconds,
            Tracks =
            [
                new("place/sign", Animated.Y, [new(0, Hidden), new(0.45f, Shown, Ease.OutBack), new(TitleSeconds - 0.35f, Shown), new(TitleSeconds, Hidden, Ease.InBack)]),
                new("place/sign", Animated.Angle, [new(0, -5), new(0.5f, 3.5f, Ease.InOutSine), new(0.95f, -2, Ease.InOutSine), new(1.4f, 0.8f, Ease.InOutSine), new(1.9f, 0, Ease.InOutSine)]),
            ],
        };
        canvas.Add<Animator>(a => a.Controller = Playing(swing));
        return canvas;
    }

    private static AnimatorController Playing(Clip clip) => new() { Name = clip.Name, States = [new(clip.Name, clip)] };
}
