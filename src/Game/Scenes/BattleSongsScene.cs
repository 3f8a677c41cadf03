namespace Bopster;

/// <summary>The song browser for two, with the sheet on which they choose who sings whom.</summary>
internal static class BattleSongsScene
{
    private const int SheetOrder = 200;

    /// <summary>The card is drawn so much larger than its picture.</summary>
    private const float CardScale = 1.78f;

    private const float CardWidth = 466;

    /// <summary>From the card's middle up to the rope on which it hangs.</summary>
    private const float RopeAbove = 362;

    public static void Build(Scene scene)
    {
        SongsScene.Build<TwoBopsterSongUI>(scene, GameMode.TwoBopster);
        var canvas = Ui.Canvas(scene, "Sides", SheetOrder);
        var detail = canvas.Object.Add<TwoBopsterSongUIDetail>();
        var sheet = detail.container = Ui.Holder(canvas, "Sheet");
        MenuParts.Arrive(sheet, 0, 0);
        var around = Ui.Button(sheet, null, clicked: detail.Hide, name: "Around").Stretch();
        around.Get<Image>()!.Color = Palette.Ink with { A = 0.88f };
        around.Depth = 0;
        var rope = MenuParts.Rope(sheet, 0);
        var words = Ui.Holder(sheet, "Words");
        var title = Ui.Text(words, "WHO'S WHO?", 54, Palette.Paper, "Title").Outlined(7).Heavy();
        title.Wraps = true;
        var mode = Ui.Text(words, PlayMode.Of(GameMode.TwoBopster).Title, 25, Palette.Lilac, "Mode").Outlined(4).Heavy();
        detail.songName = Ui.Text(words, "", 27, Palette.Lantern, "Song").Outlined(4).Heavy();
        var card = BuildCard(sheet, detail);
        var play = MenuParts.Click(Ui.Button(sheet, "menus/button-teal-rest", "SING!", detail.PlaySong, "Sing")).Lettered(50);
        play.IsFirstForKeys = true;
        var close = MenuParts.Round(sheet, "menus/close", "CloseSides", detail.Hide);
        Arrangement.Of(sheet, wide =>
        {
            const float WideCard = 1.4f, SideWidth = 350;
            float width = canvas.Size.X;

            // What stands at the sides of the card in a wide window has the middle of its room.
            float side = (width + (CardWidth * WideCard)) / 4;
            float zoom = wide ? Math.Min(1.5f, (width - (CardWidth * WideCard)) / 2 / SideWidth) : 1;
            float middle = wide ? -16 : 18;
            float ropeY = middle + (RopeAbove * (wide ? WideCard : 1));
            rope.Place(Anchor.Center, 0, ropeY, 0, 0);
            words.Place(wide ? Anchor.Center : Anchor.Top, wide ? -side : 0, wide ? 60 : -64, 0, 0);
            title.Place(Anchor.Center, 0, 0, wide ? 330 : 620, wide ? 130 : 66);
            mode.Place(Anchor.Center, 0, wide ? 86 : 44);
            detail.songName.Place(Anchor.Center, 0, wide ? -92 : -52);
            card.Place(Anchor.Center, 0, middle, 0, 0);
            play.Place(wide ? Anchor.Center : Anchor.Bottom, wide ? side : 0, wide ? 0 : 84, 300, 104);
            close.Place(Anchor.Right, wide ? -40 : -14, ropeY - 12);
            card.Transform.LocalScale = new(wide ? WideCard : 1);
            words.Transform.LocalScale = play.Transform.LocalScale = new(zoom);
        });
        sheet.SetActive(false);
    }

    // From back to front: the card, the upper head, the lower half of the card, the lower head, and all that frames them.
    private static SceneObject BuildCard(SceneObject sheet, TwoBopsterSongUIDetail detail)
    {
        const float WindowWidth = 392, WindowHeight = 590, Tilt = -1.5f;
        var place = Ui.Holder(sheet, "Card");
        var card = Ui.Holder(place, "Hung").Place(Anchor.Center, 0, 0, 0, 0);
        Piece(card, "battle/card");
        var window = Ui.Make<Mask>(card, "Window").Place(Anchor.Center, 0, 5, WindowWidth, WindowHeight).Object;
        detail.character2 = Head(window, "Upper", 180);
        Piece(window, "battle/card-lower").Place(Anchor.Center, 0, -5);
        detail.character1 = Head(window, "Lower", 0);
        Button[] singers =
        [
            MenuParts.Area(card, "UpperSinger", detail.ChangePlaces).Place(Anchor.Center, 0, 160, WindowWidth, 270),
            MenuParts.Area(card, "LowerSinger", detail.ChangePlaces).Place(Anchor.Center, 0, -135, WindowWidth, 320),
        ];
        Piece(card, "battle/card-frame");
        Piece(card, "battle/card-band").Place(Anchor.Center, 0, 5);
        var upperMark = Mark("battle/mark-second", 156, 274);
        upperMark.Transform.Angle = 180;
        Mark("battle/mark-first", -156, -258);
        var swap = MenuParts.Round(card, "battle/swap", "ChangePlaces", detail.ChangePlaces).Place(Anchor.Center, -190, -30, 84, 89);
        Array.ForEach(singers, singer => singer.ForKeys = swap);
        for (int lane = 0; lane < 4; lane++)
        {
            const float KeySize = 46, KeyGap = 55;
            LaneKeyCaps.Picture(card, LaneKeys.Arrows[lane], KeySize).Place(Anchor.Center, -134 + (lane * KeyGap), 326);
            LaneKeyCaps.Picture(card, LaneKeys.Letters[lane], KeySize).Place(Anchor.Center, -31 + (lane * KeyGap), -312);
        }

        foreach (float x in (float[])[-168, 168])
        {
            Ui.Image(card, "menus/peg").Place(Anchor.Center, x, 346, 54, 61).IsTouchable = false;
        }

        MenuParts.Sway(card.Transform, Tilt, 0.6f);
        return place;

        Image Mark(string sprite, float x, float y)
        {
            const float Scale = 1.42f;
            var mark = Ui.Image(card, sprite).Place(Anchor.Center, x, y);
            mark.Rect.SizeDelta *= Scale;
            mark.IsTouchable = false;
            return mark;
        }
    }

    private static Image Piece(SceneObject parent, string sprite)
    {
        var piece = Ui.Image(parent, sprite).Place(Anchor.Center);
        piece.Rect.SizeDelta *= CardScale;
        piece.IsTouchable = false;
        return piece;
    }

    private static Image Head(SceneObject window, string name, float angle)
    {
        var half = Ui.Holder(window, name).Place(Anchor.Center, 0, 0, 0, 0);
        half.Transform.Angle = angle;
        var head = Ui.Image(Ui.Holder(half, "Head").Place(Anchor.Center, 0, 0, 0, 0), (Sprite?)null, "Singer");
        head.IsTouchable = false;
        return head;
    }
}
