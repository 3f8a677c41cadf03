namespace Bopster;

/// <summary>
/// The badges that a song has brought. They fall over the singers, the last row lowest, and take no press: panels and their buttons,
/// the lit lanes and the sign after a song stay free.
/// </summary>
internal static class BadgeNotice
{
    public const int Order = 210;

    /// <summary>One stands alone and large; more go into two columns.</summary>
    private const float Width = 526;
    private const float WidthAlone = 620;
    private const float ScaleAlone = 1.25f;
    private const float Height = 190;
    private const float Gap = 4;

    private const float SecondsBetween = 0.12f;

    private static readonly Color Gold = Color.Hex("#FFD35C");

    /// <summary>Tells what is earned here.</summary>
    public static void Add(Scene scene)
    {
        var notice = Build(scene, new(Anchor.Center, new(0, 94), 0.59f), new(Anchor.Left + new Vector2(0.33f, 0), new(-100, -372), 0.95f));
        scene.Add("achievements").Add<AchievementEventHandler>(h =>
        {
            h.achievementNotificationController = notice;
            h.achievementCollection = AchievementCollection.Load();
        });
    }

    /// <summary>Tells what was earned when the game was last played, if nobody has told it: above the cards of the menu.</summary>
    public static void AddBelated(Scene scene)
    {
        var notice = Build(scene, new(Anchor.Top, new(0, -228), 0.59f), new(Anchor.Top, new(0, -263), 0.8f));
        scene.Add("belated badges").Add(new BelatedAchievements { Notification = notice });
    }

    private static AchievementNotificationController Build(Scene scene, WindowRect.Place upright, WindowRect.Place wide)
    {
        var picture = Ui.Canvas("badges", Order);
        var canvas = picture.Object;
        canvas.Group().IsTouchable = false;
        var place = PlayDisplay.Group(canvas, "place", upright, wide);
        var rows = Ui.Layout(place, LayoutKind.Grid, Gap, "rows").Place(Anchor.Bottom, 0, 0, (2 * Width) + Gap, 0);
        int fallen = 0, expected = 0;
        var notice = place.Add<AchievementNotificationController>(n =>
        {
            n.collectedAchievementContainer = rows.Transform;
            n.collectedAchievementTemplate = new Template("badge", BuildNext);
            n.makeRoom = MakeRoom;
        });
        scene.Add(canvas);
        return notice;

        SceneObject BuildNext()
        {
            int number = fallen++;
            return Build(SecondsBetween * number, isInMiddle: number > 0 && number == expected - 1 && number % 2 == 0);
        }

        void MakeRoom(int count)
        {
            (fallen, expected) = (0, count);
            rows.CellSize = new(count == 1 ? WidthAlone : Width, Height);
            rows.Transform.LocalScale = new(count == 1 ? ScaleAlone : Math.Min(1, RoomAbove() / ((count + 1) / 2 * (Height + Gap))));
        }

        // From where the lowest row stands up to the edge of the picture.
        float RoomAbove()
        {
            var stand = place.Rect();
            return ((picture.Size.Y * (1 - stand.AnchorMin.Y)) - stand.AnchoredPosition.Y) / stand.LocalScale.Y;
        }
    }

    /// <param name="isInMiddle">It has the last row for itself.</param>
    private static SceneObject Build(float after, bool isInMiddle)
    {
        var item = Ui.Holder(null, "badge");
        float aside = isInMiddle ? (Width + Gap) / 2 : 0;
        var falling = Ui.Holder(item, "falling").Stretch(aside, 0, -aside, 0);
        MenuParts.Arrive(falling, 0, 80, after);
        var ground = Ui.Image(falling, "achievements/notice").Stretch();
        ground.Object.Add<PopIn>(p => (p.after, p.sound) = (after, "badge"));
        var words = Ui.Layout(ground, LayoutKind.Vertical, 0, "words").Stretch(150, 18, 22, 4);
        (words.FitsContent, words.Stretches, words.Vertical) = (false, true, Align.Middle);
        item.Add<AchievementNotificationItemController>(i =>
        {
            i.icon = Ui.Image(ground, (Sprite?)null, "icon").Place(Anchor.Left, 2, 6, 137, 141);
            i.secondaryIcon = Ui.Image(ground, (Sprite?)null, "singer").Place(Anchor.BottomLeft, 74, 12, 68, 68);
            i.txtTitle = Words(38, Gold).Heavy().Outlined(5);
            i.txtContent = Words(30, Palette.Paper);
        });
        return item;

        Text Words(float size, Color color)
        {
            var text = MenuParts.Label(words.Object, "", size, color);
            text.Wraps = true;
            return text;
        }
    }
}
