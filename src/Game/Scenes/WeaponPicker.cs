namespace Bopster;

/// <summary>The panel on which Pip tries things to wave about, over the song list.</summary>
internal static class WeaponPicker
{
    private const int Order = MenuParts.CanvasOrder + 3;
    private const string Folder = "weapons";
    private const float PipScale = 1.5f;

    /// <summary>Between the tail, which is drawn first, and the body.</summary>
    private static readonly Vector3 Paw = new(-0.595f, 0.515f, -0.0005f);

    private static readonly Thing[] Things =
    [
        new("rain-umbrella", "umbrella", -24, 1.07f, "Big enough for one fox and a half"),
        new("pier-oar", "oar", 7, 0.93f, "Nell has been looking for this"),
        new("drum-mallet", "mallet", 9, 0.9f, "Soft, and loud"),
        new("lamp-brush", "brush", 9, 0.9f, "For the lighthouse lamp. It tickles"),
    ];

    /// <summary>Teaches the resources of a game to find what can be held.</summary>
    public static void Register(World world)
    {
        foreach (var thing in Things)
        {
            world.Resources.Register($"{Folder}/{thing.Id}", new Template(thing.Id, () => Build(thing)));
        }
    }

    public static WeaponSelect Add(Scene scene)
    {
        WeaponSelect picker = new() { templateFolder = Folder, listSpriteDefault = [Things[0].Id] };
        var (screen, page) = MenuParts.Screen(scene, "Weapons", "THINGS TO WAVE", 400, picker.Close);
        var view = Ui.Holder(page, "View");
        Ui.Image(view, "menus/glow", "Spotlight").Place(Anchor.Center, 0, 0, 620, 620).IsTouchable = false;
        var pip = Ui.World(view, "Pip").Place(Anchor.Center, 0, -188);
        pip.Transform.LocalScale *= PipScale;
        var figure = pip.AddChild(MenuParts.Figure("pip", Order));
        figure.Find("mic")!.SetActive(false);
        MenuParts.Sway(figure.Find("tail")!.Transform, 7, 0.6f);
        var paw = figure.AddChild("paw");
        paw.Transform.LocalPosition = Paw;
        MenuParts.Sway(paw.Transform, 3, 0.6f);

        picker.tCharacterShow = paw;
        DressingRoom.Furnish(page, picker, view, [.. Things.Select(static t => new DressingRoom.Item(t.Id, t.Name, t.Words, "shooting/" + t.Id))]);
        picker.tParentIcon!.GetAllInChildren<CharacterSelectCell>(hidden: true).ForEach(static c => c.characterName = c.characterModel.Replace('-', ' '));
        screen.Add(picker);
        return picker;
    }

    private static SceneObject Build(Thing thing)
    {
        SceneObject root = new(thing.Id);
        var lies = root.Add<WeaponProperty>(w => (w.scale, w.offsetRotation, w.description) = (thing.Scale, new(0, 0, thing.Angle), thing.Words));
        var held = root.AddChild("held");
        held.AddSprite("shooting/" + thing.Id, Order);
        (held.Transform.LocalPosition, held.Transform.LocalAngles, held.Transform.LocalScale) = (lies.offsetPosition, lies.offsetRotation, lies.offsetScale * lies.scale);
        return root;
    }

    private sealed record Thing(string Id, string Name, float Angle, float Scale, string Words);
}
