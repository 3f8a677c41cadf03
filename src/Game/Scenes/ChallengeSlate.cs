namespace Bopster;

/// <summary>The slate on which conditions are written: their red and green can't be read on paper.</summary>
internal static class ChallengeSlate
{
    public const float LineHeight = 26;

    private const float Left = 24;
    private const float Above = 17;
    private const float Below = 20;

    /// <summary>Beside a song its frame is thinner than it was drawn.</summary>
    private const float Frame = 0.55f;

    /// <summary>A slate that hangs down from the middle of its parent, with room for some lines. The answer is what is written on it.</summary>
    public static Text Build(SceneObject parent, float width, int lines)
    {
        var slate = Ui.Holder(parent, "Slate").Place(Anchor.Top, 0, 0, width, HeightOf(lines));
        AddGround(slate, Frame);
        var text = Ui.Text(slate, "", LineHeight, Palette.Paper, "Conditions").Heavy().Aligned(Align.Start, Align.End).Stretch(Left, 0, Left, Above);
        text.ShrinksToFit = true;
        return text;
    }

    public static float HeightOf(int lines) => (lines * LineHeight) + Above + Below;

    /// <summary>The picture of the slate, as large as what it lies behind.</summary>
    /// <param name="frame">How thick its frame is, as a share of the drawn one.</param>
    public static void AddGround(SceneObject slate, float frame)
    {
        var ground = Ui.Image(slate, "challenge/slate", "Ground").Stretch();
        ground.IsTouchable = false;
        ground.Object.Add<LayoutElement>(e => e.IsIgnored = true);
        MenuParts.Enlarge(ground, frame);
    }

    /// <summary>Hangs a slate on the rope above it.</summary>
    public static void Hang(SceneObject slate)
    {
        const float Thin = 0.8f;
        for (int side = -1; side <= 1; side += 2)
        {
            var rope = Ui.Image(slate.Parent, "challenge/rope-down");
            rope.IsTouchable = false;
            rope.Rect.Place(Anchor.Center, new(side * ((slate.Rect().Size.X / 2) - 35), -8), rope.Rect.Size * Thin, Anchor.Bottom);
            (rope.Fill, rope.FillAmount) = (FillWay.BottomToTop, 0.34f);
            rope.Object.SiblingIndex = 0;
        }
    }

    /// <summary>What stands on the first line once it is broken, hidden at first.</summary>
    public static SceneObject AddMark(SceneObject slate)
    {
        var mark = Ui.Holder(slate, "Broken");
        var rect = mark.Rect();
        (rect.AnchorMin, rect.AnchorMax, rect.Offsets) = (new(0, 1), Vector2.One, new(14, -Above - LineHeight, 14, Above));
        Ui.Fill(mark, Color.Hex("#FF0000") with { A = 0.25f }, "Line");
        Ui.Image(mark, "challenge/broken").Place(Anchor.Right, 20, 0, 44, 46).Object.Add<PopIn>(p => p.after = 0.2f);
        mark.SiblingIndex = 1;
        mark.SetActive(false);
        return mark;
    }
}
