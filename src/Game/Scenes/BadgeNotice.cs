namespace Bopster;

/// <summary>
/// The badges that a song has brought. They fall over the singers and leave their faces free: the last row comes down on the coats, the
/// others stay above the heads. They take no press: panels and their buttons, the lit lanes and the sign after a song stay free.
/// </summary>
internal static class BadgeNotice
{
    public const int Order = 210;

    /// <summary>One stands alone and is wider; more go into two columns.</summary>
    private const float Width = 526;
    private const float WidthAlone = 620;
    private const float Height = 190;
    private const float Gap = 4;

    /// <summary>
    /// Where the last row stands, from the middle of the picture, and how much higher than usual the others do. After a song that was lost
    /// somebody sits there alone, and is larger.
    /// </summary>
    private const float CoatsY = 41;
    private const float AboveBattleResultY = 94;
    private const float Faces = 282;
    private const float LoserCoatY = -98;
    private const float LoserFace = 554;
    private const float WideCoatsY = -504;
    private const float WideFaces = 525;

    private const float SecondsBetween = 0.12f;

    private static readonly Color Gold = Color.Hex("#FFD35C");

    /// <summary>Tells what is earned here.</summary>
    public static void Add(Scene scene, bool isAfterLoss = false)
    {
        var notice = Build(
            scene,
            new(Anchor.Center, new(0, isAfterLoss ? LoserCoatY : scene.Name == SceneController.SCENE_GAME_TWO_BOPSTER ? AboveBattleResultY : CoatsY), 0.59f),
            new(Anchor.Left + new Vector2(0.33f, 0), new(-100, WideCoatsY), 0.95f),
            isAfterLoss ? LoserFace : Faces,
            WideFaces);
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

    /// <param name="uprightFaces">How much higher than usual all rows but the last stand in an upright window.</param>
    /// <param name="wideFaces">The same in a wide one.</param>
    private static AchievementNotificationController Build(
        Scene scene, WindowRect.Place upright, WindowRect.Place wide, float uprightFaces = 0, float wideFaces = 0)
    {
        var picture = Ui.Canvas("badges", Order);
        var canvas = picture.Object;
        canvas.Group().IsTouchable = false;
        var place = PlayDisplay.Group(canvas, "place", upright, wide);
        var rows = Ui.Holder(place, "rows").Place(Anchor.Center, 0, 0, 0, 0).Transform;
        int fallen = 0, expected = 0;
        float faces = 0;
        var notice = place.Add<AchievementNotificationController>(n =>
        {
            n.collectedAchievementContainer = rows;
            n.collectedAchievementTemplate = new Template("badge", BuildNext);
            n.makeRoom = MakeRoom;
        });
        scene.Add(canvas);
        return notice;

        SceneObject BuildNext()
        {
            int number = fallen++;
            int rowsBelow = ((expected + 1) / 2) - 1 - (number / 2);
            bool isInMiddle = number % 2 == 0 && number == expected - 1;
            float x = isInMiddle ? 0 : (number % 2 == 0 ? -1 : 1) * (Width + Gap) / 2;
            float y = (rowsBelow * (Height + Gap)) + (rowsBelow > 0 ? faces : 0) + (Height / 2);
            return Build(SecondsBetween * number).Place(Anchor.Center, x, y, expected == 1 ? WidthAlone : Width, Height);
        }

        void MakeRoom(int count)
        {
            (fallen, expected) = (0, count);
            faces = count <= 2 ? 0 : PlayLayout.IsWide ? wideFaces : uprightFaces;
            float scale = Math.Min(1, (RoomAbove() - faces) / ((count + 1) / 2 * (Height + Gap)));
            faces /= scale;
            rows.LocalScale = new(scale);
        }

        // From where the lowest row stands up to the edge of the picture.
        float RoomAbove()
        {
            var stand = place.Rect();
            return ((picture.Size.Y * (1 - stand.AnchorMin.Y)) - stand.AnchoredPosition.Y) / stand.LocalScale.Y;
        }
    }

    private static SceneObject Build(float after)
    {
        var item = Ui.Holder(null, "badge");
        var falling = Ui.Holder(item, "falling").Stretch();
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
