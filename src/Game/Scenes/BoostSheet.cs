namespace Bopster;

/// <summary>What can be packed before a song: a round button wherever songs are chosen, and the sheet that it opens.</summary>
internal static class BoostSheet
{
    /// <summary>Above menus and what is opened over them, below message boxes and loading overlays.</summary>
    private const int Order = 950;

    private const float Width = 536;
    private const float RowWidth = 478;
    private const float RowHeight = 126;

    /// <summary>Middle of the icon and of what packs it, from that of the row, and where the words begin.</summary>
    private const float IconX = -174;
    private const float PackX = 178;
    private const float WordsX = 136;

    /// <summary>Left, bottom, right and top of the rows.</summary>
    private static readonly Vector4 Margin = new(29, 44, 29, 70);

    private static readonly Color Gold = Color.Hex("#FFD98A") with { A = 0.6f };
    private static readonly Color Brown = Color.Hex("#7A4A52");

    private static readonly Row[] Rows =
    [
        new(BoostType.Health, "boosts/health", "More breath", "Twice the health", HasFactor: true),
        new(BoostType.SpeedDown, "boosts/slow", "Snail post", "Notes take their time", HasFactor: true),
        new(BoostType.SpeedUp, "boosts/fast", "Quick boots", "Fast notes pay double", HasFactor: true),
        new(BoostType.GhostTap, "boosts/ghost", "Ghost taps", "Stray taps cost nothing"),
        new(BoostType.LuckyStar, "boosts/lucky-star", "A star of your own", "Double points, no harm"),
    ];

    private static readonly Template Template = new("Boosts", Build);

    /// <summary>The round button; in modes without boosts it isn't seen.</summary>
    public static Button AddButton(SceneObject parent)
    {
        var button = MenuParts.Round(parent, "menus/boosts", "Boosts", static () => Template.Create());
        button.Object.Add<BoostItemUI>(b =>
        {
            b.picture = button.Get<Image>()!;
            (b.empty, b.packed) = (b.picture.Sprite, Resources.Sprite("menus/boosts-packed"));
        });
        return button;
    }

    private static SceneObject Build()
    {
        var canvas = Ui.Canvas("Boosts", Order).Object;
        var arrival = MenuParts.Arrive(canvas, 0, 0);
        var around = Ui.Button(canvas, null, clicked: Close, name: "Around").Stretch();
        around.Get<Image>()!.Color = Palette.Ink with { A = 0.85f };
        around.Depth = 0;
        var place = Ui.Holder(canvas, "Place");
        var sheet = Ui.Image(place, "menus/popup", "Sheet").Place(Anchor.Center, 0, 0, Width, RowHeight).Object;
        MenuParts.Arrive(sheet, 0, -160, turn: -4);
        sheet.Add<LayoutGroup>(column =>
        {
            (column.Kind, column.FitsContent) = (LayoutKind.Vertical, true);
            column.Padding = Margin;
        });
        foreach (var row in Rows)
        {
            AddRow(sheet, row);
        }

        var title = MenuParts.Loose(Ui.Image(sheet, "menus/board", "Title")).Place(Anchor.Top, 0, 40, 370, 82);
        Ui.Text(title, "PACK SOMETHING", 33, Palette.Paper).Outlined(5).Heavy().Place(Anchor.Center, 0, -6);
        MenuParts.Loose(Ui.Text(sheet, Notices.WatchCard + " to pack one for the next song", 21, Palette.Paper).Outlined(3)).Place(Anchor.Bottom, 0, -56);
        MenuParts.Loose(MenuParts.Round(sheet, "menus/close", "CloseBoosts", Close)).Place(Anchor.TopRight, 40, 36);
        Arrangement.Of(canvas, wide => place.Transform.LocalScale = new(wide ? 1.2f : 1));
        return canvas;

        void Close() => arrival.Leave(canvas.Destroy);
    }

    // The whole row is the button; what is drawn on it shows whether there is something to do.
    private static void AddRow(SceneObject sheet, Row row)
    {
        BoostItem item = new() { boostType = row.Boost, title = row.Title };
        var button = MenuParts.Area(sheet, row.Boost.ToString(), item.OnBtnClick).Place(Anchor.Center, 0, 0, RowWidth, RowHeight);
        var packed = Ui.Holder(button, "Packed");
        var gold = Ui.Image(packed, "menus/plate").Stretch(8, 5, 8, 5);
        (gold.Color, gold.IsTouchable) = (Gold, false);
        var check = Ui.Image(packed, "boosts/packed").Place(Anchor.Center, PackX, 0);
        check.IsTouchable = false;
        check.Object.Add<PopIn>();
        var offer = Ui.Image(button, "menus/button-teal-rest", "Offer").Place(Anchor.Center, PackX, 0, 106, 68);
        offer.IsTouchable = false;
        Ui.Text(offer, "PACK", 24, Palette.Ink).Heavy().Place(Anchor.Center, 0, 4);
        if (row.Boost != Rows[0].Boost)
        {
            Ui.Image(button, "menus/dashes", "Line").Place(Anchor.Top, 0, 3).IsTouchable = false;
        }

        var icon = Ui.Image(button, row.Icon, "Icon").Place(Anchor.Center, IconX, 0);
        icon.Transform.LocalScale = new(0.76f);
        icon.IsTouchable = false;
        MenuParts.Label(button, row.Title, 28, Palette.Ink).Heavy().Place(Anchor.Left, WordsX, 12, 240, 36);
        MenuParts.Label(button, row.Words, 19, Brown).Place(Anchor.Left, WordsX, -18, 240, 28);
        (item.gInUse, item.gOffer, item.txtInfo) = (packed, offer, row.HasFactor ? AddTag(button) : null);
        button.Object.Add(item);
    }

    private static Text AddTag(SceneObject row)
    {
        var tag = Ui.Image(row, "menus/pill", "Factor").Place(Anchor.Center, IconX + 21, -36, 62, 35);
        (tag.Color, tag.IsTouchable) = (Palette.Violet, false);
        return Ui.Text(tag, "", 20, Palette.Paper).Heavy().Place(Anchor.Center, 0, 1);
    }

    private sealed record Row(BoostType Boost, string Icon, string Title, string Words, bool HasFactor = false);
}
