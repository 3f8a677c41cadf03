namespace Bopster;

/// <summary>The sheet of a level: in an upright window it lies over the road, in a wide one beside it.</summary>
internal static class ChallengeSheet
{
    private const float Width = 516;
    private const float LineHeight = 33;

    /// <summary>Adds the sheet, closed.</summary>
    public static ChallengeAchievementDetail Add(SceneObject canvas)
    {
        var panel = Ui.Holder(canvas, "Panel");
        var arrival = MenuParts.Arrive(panel, 0, 0);
        var detail = new ChallengeAchievementDetail();
        var around = Ui.Button(panel, null, clicked: Close, name: "Around").Stretch();
        around.Get<Image>()!.Color = Palette.Ink with { A = 0.8f };
        around.Depth = 0;
        var place = Ui.Holder(panel, "Place");
        var sheet = Ui.Image(place, "menus/popup", "Sheet").Place(Anchor.Center, 0, 0, Width, 560);
        MenuParts.Arrive(sheet, 0, 40, scale: 0.85f);
        sheet.Object.Add<LayoutGroup>(column =>
        {
            (column.Kind, column.FitsContent) = (LayoutKind.Vertical, true);
            (column.Spacing, column.Padding) = (new(8), new(30, 52, 30, 132));
        });
        detail.txtTitle = Line(44, 46, Palette.Ink).Heavy();
        detail.txtSong = Line(26, 40, Palette.SoftInk).Aligned(Align.Middle, Align.End);
        detail.txtDescription = AddConditions(sheet, detail);
        var row = Ui.Holder(sheet, "Row").Place(Anchor.Top, 0, 0, Width - 60, 116);
        detail.btnPlay = MenuParts.Click(Ui.Button(row, "menus/button-coral-rest", "PLAY", detail.OnPlayButtonClicked, "Play")).Lettered(48).Place(Anchor.Bottom, 52, 0, 300, 96);
        BoostSheet.AddButton(row).Place(Anchor.BottomLeft, 12, 2);
        detail.btnPlay.IsFirstForKeys = true;
        detail.adsIcon = Ui.Image(detail.btnPlay, "menus/tag-yellow", "Card").Place(Anchor.TopRight, 42, 26, 168, 44).Object;
        Ui.Text(detail.adsIcon, Notices.ShowCard, 18, Palette.Ink).Heavy().Stretch(10, 2, 22, 0).ShrinksToFit = true;
        detail.imgIcon = MenuParts.Loose(Ui.Image(sheet, "singers/juno/icon", "Opponent")).Place(Anchor.Top, 0, 60, 180, 180);
        detail.btnClose = MenuParts.Loose(MenuParts.Round(sheet, "menus/close", "CloseSheet", Close)).Place(Anchor.TopRight, 36, 36);
        panel.Add(detail);
        panel.SetActive(false);
        Arrangement.Of(canvas, wide =>
        {
            around.Object.SetActive(!wide);
            place.Place(wide ? new(0.8f, 0.5f) : Anchor.Center, 0, wide ? 20 : -10, 0, 0);
            place.Transform.LocalScale = new(MenuParts.Zoom(place, wide, most: 1.4f, width: 1440));
        });
        return detail;

        // Once the song is loading, a tap beside the sheet doesn't close it either.
        void Close()
        {
            if (detail.btnClose.IsInteractable)
            {
                arrival.Leave(detail.Close);
            }
        }

        Text Line(float size, float height, Color color)
        {
            var line = Ui.Text(sheet, "", size, color).Place(Anchor.Top, 0, 0, Width - 80, height);
            line.ShrinksToFit = true;
            return line;
        }
    }

    // One line for each condition, with a dot before it.
    private static Text AddConditions(SceneObject sheet, ChallengeAchievementDetail detail)
    {
        var slate = Ui.Holder(sheet, "Slate").Place(Anchor.Top, 0, 0, Width - 90, 100);
        ChallengeSlate.AddGround(slate, 0.75f);
        slate.Add<LayoutGroup>(column =>
        {
            (column.Kind, column.FitsContent, column.Horizontal) = (LayoutKind.Vertical, true, Align.Start);
            column.Padding = new(60, 28, 20, 24);
        });
        var conditions = Ui.Text(slate, "", LineHeight, Palette.Paper, "Conditions").Heavy().Aligned(Align.Start);
        var dots = MenuParts.Loose(Ui.Text(slate, "", LineHeight, Color.Hex("#8E84C4"), "Dots")).Heavy().Place(Anchor.TopLeft, 38, -24);
        detail.Shown += () => dots.Content = string.Join('\n', conditions.Content.Split('\n').Select(static _ => "•"));
        return conditions;
    }
}
