namespace Bopster;

/// <summary>
/// Gives the buoys of the road their places once all of them hang in each other: each branch of a fork is as wide as what hangs
/// below it, and the road as long as its longest way.
/// </summary>
public sealed class RoadLayout : Component
{
    private const float ColumnWidth = 204;
    private const float RowHeight = 188;

    /// <summary>From a buoy down to the rope from which a fork hangs, and from there to its row.</summary>
    private const float ForkRope = 116;
    private const float ForkHeight = 94;

    /// <summary>Below the last buoy, for its title.</summary>
    private const float Foot = 150;

    private static readonly Color ClosedTitle = Color.Hex("#B0A6E2");

    /// <summary>The parent of the first buoy.</summary>
    public SceneObject road = null!;

    /// <summary>From the upper edge to the first buoy.</summary>
    public float Head
    {
        get;
        set
        {
            field = value;
            Arrange();
        }
    }

    /// <summary>The buoys that hang right below an object, from left to right.</summary>
    public static List<ChallengeItemController> BuoysBelow(SceneObject parent)
    {
        List<ChallengeItemController> found = [];
        foreach (var child in parent.Children)
        {
            if (child.Get<ChallengeItemController>() is { } buoy)
            {
                found.Add(buoy);
            }
            else if (child.Get<RoadFork>() is not null)
            {
                return BuoysBelow(child);
            }
        }

        return found;
    }

    public void Arrange()
    {
        float depth = 0;
        if (BuoysBelow(road) is [var first])
        {
            depth = ArrangeBelow(first, row: 0).Depth;
            first.Object.Place(Anchor.Top, 0, -Head, 0, 0);
        }

        this.Rect().SizeDelta = this.Rect().SizeDelta with { Y = Head + depth + Foot };
    }

    private static (float Width, float Depth) ArrangeBelow(ChallengeItemController buoy, int row)
    {
        buoy.light.row = row;
        SeatLevels(buoy);
        var next = BuoysBelow(buoy.Object);
        if (next is [var single])
        {
            var (width, depth) = ArrangeBelow(single, row + 1);
            single.Object.Place(Anchor.Center, 0, -RowHeight, 0, 0);
            LetDown(buoy.bottom, RowHeight);
            return (width, depth + RowHeight);
        }

        if (next.Count == 0)
        {
            return (ColumnWidth, 0);
        }

        LetDown(buoy.bottom, ForkRope);
        next[0].Object.Parent!.Place(Anchor.Center, 0, -ForkRope, 0, 0);
        var sizes = next.ConvertAll(branch => ArrangeBelow(branch, row + 1));
        float whole = sizes.Sum(static size => size.Width);
        float x = -whole / 2;
        for (int i = 0; i < next.Count; i++)
        {
            float half = sizes[i].Width / 2;
            next[i].Object.Place(Anchor.Center, x + half, -ForkHeight, 0, 0);
            HangInFork(next[i], half, isFirst: i == 0, isLast: i == next.Count - 1);
            x += 2 * half;
        }

        return (whole, sizes.Max(static size => size.Depth) + ForkRope + ForkHeight);
    }

    // Side by side; next to each other their titles are narrow. The tarpaulin covers all of them.
    private static void SeatLevels(ChallengeItemController buoy)
    {
        const float Seat = 90, WidestTitle = 140, NarrowTitle = 84, Aside = 5, CoverMargin = 8;
        var levels = buoy.challengeAchievementContainer.GetAllInChildren<ChallengeAchievementItemController>();
        var cover = buoy.lockObject.Rect();
        cover.SizeDelta = cover.SizeDelta with { X = (levels.Count * Seat) + CoverMargin };
        for (int i = 0; i < levels.Count; i++)
        {
            float fromMiddle = i - ((levels.Count - 1) / 2f);
            bool isAlone = levels.Count == 1;
            levels[i].Rect().AnchoredPosition = levels[i].Rect().AnchoredPosition with { X = fromMiddle * Seat };
            levels[i].txtTitle.WidestLine = isAlone ? WidestTitle : NarrowTitle;
            levels[i].plate.Rect.AnchoredPosition = levels[i].plate.Rect.AnchoredPosition with { X = fromMiddle * 2 * Aside };
            levels[i].plate.Enabled = isAlone;
            levels[i].txtTitle.Color = buoy.Challenge.Locked ? ClosedTitle : Palette.Paper;
        }
    }

    // Its upper end lies behind the buoy.
    private static void LetDown(SceneObject rope, float length) => rope.Rect().AnchoredPosition = new(0, -length);

    // Each buoy holds the rope halfway to its neighbours. At both ends it turns down in a bow.
    private static void HangInFork(ChallengeItemController buoy, float half, bool isFirst, bool isLast)
    {
        const float BowWidth = 47;
        bool isEnd = isFirst || isLast;
        buoy.bow.SetActive(isEnd);
        buoy.bow.Transform.LocalScale = new(isLast ? -1 : 1, 1, 1);
        buoy.top.SetActive(!isEnd);
        buoy.bow.Transform.LocalY = buoy.top.Transform.LocalY = ForkHeight;
        Reach(buoy.left, -1);
        Reach(buoy.right, 1);

        void Reach(Image rope, int side)
        {
            float start = isEnd ? BowWidth : 0;
            float width = Math.Max(rope.Sprite?.Size.X ?? 0, half);
            rope.Rect.SizeDelta = rope.Rect.SizeDelta with { X = width };
            rope.FillAmount = (half - start) / width;
            rope.Rect.AnchoredPosition = new(side * start, ForkHeight);
        }
    }
}

/// <summary>Holds the buoys between which the player chooses a way.</summary>
public sealed class RoadFork : Component;
