namespace Bopster;

/// <summary>The panel on which slingshots are looked at and taken, over the song list.</summary>
internal static class GunPicker
{
    private const float ModelScale = 2.05f;

    /// <summary>The neighbours wait at the edges, and the next one comes from its side.</summary>
    private const float NeighbourX = 330;
    private const float NeighbourLight = 0.3f;
    private const float SlideSeconds = 0.25f;

    public static SelectGunController Add(Scene scene)
    {
        SelectGunController picker = new() { gunsConfig = Resources.Load<GunsConfig>(GunsConfig.Path)! };
        var (screen, page) = MenuParts.Screen(scene, "Slingshots", "SLINGSHOTS", 360, picker.Hide);
        var view = Ui.Holder(page, "View");
        Ui.Image(view, "menus/glow", "Spotlight").Place(Anchor.Center, 0, 0, 560, 620).IsTouchable = false;
        Image[] neighbours = [Neighbour(-1), Neighbour(1)];
        picker.container = Ui.World(view, "Model").Place(Anchor.Center, 0, -150);
        picker.container.Transform.LocalScale *= ModelScale;
        MenuParts.Click(Ui.Button(view, "menus/stepper-left", clicked: picker.PrevGun, name: "PreviousGun")).Place(Anchor.Center, -240, 0, 84, 96);
        MenuParts.Click(Ui.Button(view, "menus/stepper-right", clicked: picker.NextGun, name: "NextGun")).Place(Anchor.Center, 240, 0, 84, 96);

        var words = Ui.Holder(page, "Words");
        Image[] dots = [.. GunsConfig.Guns.Select((_, i) => Ui.Image(words, "menus/dot-off").Place(Anchor.Top, (i - ((GunsConfig.Guns.Count - 1) / 2f)) * 34, 0))];
        var name = Ui.Text(words, "", 42, Palette.Paper, "Name").Outlined(4).Heavy().Place(Anchor.Top, 0, -36, 600, 54);
        picker.guideText = Ui.Text(words, "", 23, Palette.Lilac, "Guide").Outlined(3).Place(Anchor.Top, 0, -92, 600, 34);
        var select = MenuParts.Click(Ui.Button(words, "menus/button-lantern-rest", Notices.ShowCard, picker.SelectGun, "SelectGun")).Lettered(25);
        select.Place(Anchor.Bottom, 0, 4, 266, 92).IsFirstForKeys = true;
        select.Object.GetInChildren<Text>(hidden: true)!.Stretch(66, 8, 12, 4);
        Ui.Image(select, "menus/watch").Place(Anchor.Left, 10, 6, 60, 60).IsTouchable = false;
        picker.btnSelectGun = select.Object;
        picker.Turned = Turn;

        Arrangement.Of(screen, wide =>
        {
            MenuParts.Enlarge(page, MenuParts.Zoom(page, wide, 1.3f, 1300));
            view.Place(Anchor.Center, wide ? -300 : 0, wide ? -30 : 96, 640, 640);
            words.Place(wide ? Anchor.Center : Anchor.Bottom, wide ? 330 : 0, wide ? 0 : 96, 640, 230);
        });
        screen.Add(picker);
        return picker;

        Image Neighbour(int side)
        {
            var neighbour = Ui.Image(view, (Sprite?)null, "Neighbour").Place(Anchor.Center, side * NeighbourX);
            neighbour.IsTouchable = false;
            neighbour.Color = Color.White with { A = NeighbourLight };
            neighbour.Transform.LocalScale = new(ModelScale * 0.8f, ModelScale * 0.8f, 1);
            return neighbour;
        }

        void Turn(int step)
        {
            int count = picker.gunCount, now = picker.currentIndex;
            name.Content = GunsConfig.Guns[now].Name;
            for (int i = 0; i < dots.Length; i++)
            {
                dots[i].Sprite = Resources.Sprite(i == now ? "menus/dot-on" : "menus/dot-off");
            }

            for (int side = 0; side < neighbours.Length; side++)
            {
                neighbours[side].Sprite = Resources.Sprite("shooting/" + picker.listGuns[(now + (2 * side) - 1 + count) % count].Name);
                neighbours[side].UseSpriteSize();
            }

            var shown = picker.listGuns[now].Transform;
            shown.LocalX = step * NeighbourX / Sprite.PixelsPerUnit / ModelScale;
            shown.MoveLocalXTo(0, SlideSeconds);
        }
    }
}
