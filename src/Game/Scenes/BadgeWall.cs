namespace Bopster;

/// <summary>The wall of badges, a panel of the hub: one row for each achievement, in a wide window two side by side.</summary>
internal static class BadgeWall
{
    private const float RowWidth = 576;
    private const float RowHeight = 106;

    /// <summary>Beside the words: the badge at the left, lock and bar at the right.</summary>
    private const float WordsLeft = 132;
    private const float WordsRight = 84;

    /// <summary>Adds the wall, closed, with the trophy that opens it. Answers what must stay above the strip at the bottom.</summary>
    public static SceneObject Add(Scene scene, SceneObject hubCanvas, ModeSelectController hub, SceneObject cards)
    {
        var canvas = Ui.Canvas(scene, "Badges", MenuParts.CanvasOrder + 1);
        var panel = Ui.Holder(canvas, "BadgeWall");
        hub.achievement = panel;
        MenuParts.Wall(panel, "walls/songs");
        var front = Ui.Holder(panel, "Front");
        var body = Ui.Holder(front, "Body");
        var list = Ui.Scroll(body, LayoutKind.Grid, 0, "List").Stretch(14, 0, 46, 0);
        MenuParts.Arrive(list, 60, 0);
        var rows = list.Content!.Object.Get<LayoutGroup>()!;
        (rows.CellSize, rows.Spacing, rows.Padding) = (new(RowWidth, RowHeight), new(8, 0), new(0, 10, 0, 10));
        var rope = MenuParts.ListRope(body);
        rope.Value = 1;
        rope.Changed += place => list.Position = place;
        list.Moved += place => rope.Value = place;
        MenuParts.Sign(panel, "BADGES");
        MenuParts.Round(panel, "menus/back", "CloseBadges", () => panel.SetActive(false)).Sounding(ButtonSoundType.se_bt_cancel).Place(Anchor.TopLeft, 10, -20);
        var wall = panel.Add<AchievementCenterController>(c => c.achievementListController = list.Object.Add<AchievementListController>(l =>
        {
            l.achievementCollection = AchievementCollection.Load();
            l.achievementContainer = rows.Transform;
            l.achievementItemTemplate = new Template("Badge", BuildRow);
        }));

        // The first rows take long, because their code is new. Here they are made while the hub is still on its way.
        wall.achievementListController.Show();
        MenuParts.ArriveAfter(panel, cards);
        Arrangement.Of(panel, wide =>
        {
            MenuParts.Enlarge(front, MenuParts.Zoom(front, wide, most: 1.66f, width: (2 * RowWidth) + 70));
            body.Stretch(0, 0, 0, wide ? 82 : 130);
        });
        panel.SetActive(false);
        HubScene.HangBesideSign(hubCanvas, -1, "Badges", "Badges", "menus/icon-achievements", wall.ShowAchievementList);
        return front;
    }

    private static SceneObject BuildRow()
    {
        AchievementItemController badge = new();
        badge.button = Ui.Button(null, "menus/row", clicked: badge.OnClick, name: "Badge");
        var row = badge.button.Object;
        badge.blur = Ui.Image(row, "menus/row-locked", "Dark").Stretch().Object;
        badge.icon = Ui.Image(row, (Sprite?)null, "Icon").Place(Anchor.Left, 17, 2, 92, 95);
        badge.secondaryIcon = Ui.Image(row, (Sprite?)null, "Singer").Place(Anchor.BottomLeft, 76, 6, 46, 46);
        var texts = Ui.Layout(row, LayoutKind.Vertical, 0, "Texts").Stretch(WordsLeft, 14, WordsRight, 6);
        (texts.FitsContent, texts.Horizontal, texts.Vertical) = (false, Align.Start, Align.Middle);
        badge.txtTitle = MenuParts.Label(texts.Object, "", 29, Palette.Ink, name: "Title").Heavy();
        badge.txtContent = MenuParts.Label(texts.Object, "", 20, Palette.Ink, name: "Text");
        (badge.txtContent.WidestLine, badge.txtContent.OutlineWidth, badge.txtContent.OutlinesTagsOnly) = (RowWidth - WordsLeft - WordsRight, 2, true);

        badge.done = Ui.Image(row, "challenge/done").Place(Anchor.Right, -22, 2, 48, 48).Object;
        var side = Ui.Layout(row, LayoutKind.Vertical, 0, "Side").Place(Anchor.Right, -10, 2, 74, 90);
        (side.FitsContent, side.Vertical) = (false, Align.Middle);
        badge.locked = Ui.Image(side, "menus/lock").Place(Anchor.Center, 0, 0, 44, 44).Object;
        badge.progressContainer = Ui.Holder(side, "Progress").Place(Anchor.Center, 0, 0, 78, 40);
        badge.txtProgressDetail = Ui.Text(badge.progressContainer, "", 18, Palette.Ink, "Count").Place(Anchor.Top);
        var bar = Ui.Image(badge.progressContainer, "menus/slider-track", "Bar").Place(Anchor.Bottom, 0, 0, 78, 22);
        badge.progress = Ui.Image(bar, "menus/slider-fill").Stretch();
        badge.progress.Fill = FillWay.LeftToRight;
        row.Add(badge);
        return row;
    }
}
