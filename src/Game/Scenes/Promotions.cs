namespace Bopster;

/// <summary>
/// Places for promotions from outside, each in a frame of our own: a sheet over the whole screen, a cloth that a gull tows through the
/// air, a card on the wall. All of them are hidden until there is something to show.
/// </summary>
internal static class Promotions
{
    /// <summary>Above a menu, below its notices.</summary>
    private const int Order = 300;

    private const float ClothWidth = 380;

    /// <summary>Everything that the title screen can show, on a canvas of its own.</summary>
    public static SceneObject AddToTitle(Scene scene)
    {
        var canvas = Ui.Canvas(scene, "Promotions", Order).Object;
        HomeAdsBannerItemController home = new();
        var cloth = Cloth(canvas, out var poster);
        Serve(home, poster);
        cloth.Add(home);
        FullscreenAdsBannerItemController full = new();
        Sheet(canvas, "Banner", out poster).Add(full);
        Serve(full, poster);
        canvas.Add(new CloudAdsBannerController { homeAdsBanner = home, fullScreenAdsBanner = full });

        BannerAds slot = new() { id = "home-fullscreen", isLoadFromServer = true };
        slot.gShow = Sheet(canvas, "Promotion", out poster, slot.Close);
        Serve(slot, poster);
        canvas.Add(slot);
        Arrangement.Of(canvas, wide =>
        {
            cloth.Transform.LocalScale = new(wide ? 1.7f : 1);
            cloth.Place(wide ? Anchor.TopRight : Anchor.Right, wide ? -460 : 6 - (ClothWidth / 2), wide ? -260 : 70);
        });
        return canvas;
    }

    /// <summary>A cloth over the result of a song. Its slot sleeps until it is told for which week it is.</summary>
    public static BannerAds AddToResult(SceneObject panel)
    {
        var place = PlayDisplay.Group(panel, "banner", new(Anchor.Top, new(-120, -190), 0.9f), new(Anchor.BottomRight, new(-420, 110), 1.2f));
        BannerAds slot = new() { isLoadFromServer = true };
        slot.gShow = Cloth(place, out var poster);
        Serve(slot, poster);
        place.SetActive(false);
        place.Add(slot);
        return slot;
    }

    /// <summary>A card on the wall, for a banner of the support screen.</summary>
    public static SupportAdsBannerItemController AddCard(SceneObject parent)
    {
        var card = MenuParts.Click(Ui.Button(parent, "menus/card", name: "Banner")).Place(Anchor.Center, 0, 0, 216, 290);
        card.Transform.Angle = 3;
        Ui.Image(card, "menus/peg").Place(Anchor.Top, 0, 18).IsTouchable = false;
        SupportAdsBannerItemController view = new();
        Serve(view, Poster.On(card, new(26, 40, 26, 30), 20));
        card.Object.SetActive(false);
        card.Object.Add(view);
        return view;
    }

    /// <summary>Lets a promotion be shown on a sheet that is a button as a whole.</summary>
    public static void Serve(BannerAds slot, Poster poster)
    {
        (slot.image, slot.imageBg, slot.text) = (poster.Picture, poster.Ground, poster.Words);
        slot.button = poster.Object.GetInParent<Button>(hidden: true);
        slot.button!.Bound.Add(slot.OnClick);
    }

    // Over the dimmed screen. Enter closes it: nobody shall be led away by a key that was meant for the menu.
    private static SceneObject Sheet(SceneObject canvas, string name, out Poster poster, Action? closed = null)
    {
        var (panel, sheet) = MenuParts.Note(canvas, name, 760, closed);
        sheet.GetInChildren<Button>(hidden: true)!.IsFirstForKeys = true;
        var open = MenuParts.Click(Ui.Button(sheet, null, name: "Open" + name)).Stretch(56, 60, 56, 60);
        open.Get<Image>()!.Color = Color.Clear;
        poster = Poster.On(open, default, 36);
        return panel;
    }

    // Towed through the air by a gull, hidden at first.
    private static SceneObject Cloth(SceneObject parent, out Poster poster)
    {
        var place = Ui.Holder(parent, "Cloth").Place(Anchor.Center, 0, 0, 0, 0);
        var flight = Ui.Holder(place, "Flight").Place(Anchor.Center, 0, 0, ClothWidth, 116);
        Ui.Image(flight, "promo/gull").Place(Anchor.Left).IsTouchable = false;
        var cloth = MenuParts.Click(Ui.Button(flight, "promo/cloth", name: "OpenCloth")).Place(Anchor.Right, 0, 0, 256, 116);
        poster = Poster.On(cloth, new(36, 28, 44, 28), 23, isWide: true);
        MenuParts.Drift(flight.Transform, new(0, 7, 0), 1.6f);
        place.SetActive(false);
        return place;
    }

    private static void Serve(CloudAdsBannerItemController view, Poster poster)
    {
        view.iconLoader = poster.Picture.Object.Add<ImageLoader>(l => l.rawImage = poster.Picture);
        view.backgroundLoader = poster.Ground.Object.Add<ImageLoader>(l => l.rawImage = poster.Ground);
        view.content = poster.Words;
        poster.Object.GetInParent<Button>(hidden: true)!.Bound.Add(view.OnClick);
    }
}
