namespace Bopster;

/// <summary>All slingshots, in the order in which they can be chosen. The play finds each by its id.</summary>
public sealed class GunsConfig
{
    public const string Path = "GunsConfig";

    private const string Folder = "Prefabs/Guns/";

    private const int SweepOrder = 104;
    private const int SightOrder = 110;
    private const int GunOrder = 112;
    private const int StarOrder = 113;

    /// <summary>A star is drawn large, for where it lands.</summary>
    private const float StarScale = 0.42f;

    /// <summary>Each sounds a little higher than the one before.</summary>
    public static readonly IReadOnlyList<(string Id, string Name, float Pitch)> Guns =
    [
        ("gun-1", "Driftwood", 1),
        ("gun-2", "Dock blue", 1.12f),
        ("gun-3", "Market bamboo", 1.26f),
        ("gun-4", "Comet violet", 1.41f),
    ];

    public List<Template> listGuns = [.. Guns.Select(static gun => new Template(gun.Id, () => Build(gun.Id, gun.Pitch)))];

    /// <summary>Teaches the resources of a game to find the slingshots.</summary>
    public static void Register(World world)
    {
        GunsConfig config = new();
        world.Resources.Register(Path, config);
        foreach (var gun in config.listGuns)
        {
            world.Resources.Register(Folder + gun.Name, gun);
        }
    }

    /// <summary>The slingshot with an id, or everybody's first when there is none of that name.</summary>
    public static Template? Find(string id) =>
        Resources.Load<Template>(Folder + id) ?? Resources.Load<Template>(Folder + GameSettings.DEFAULT_GUN_ID);

    private static SceneObject Build(string id, float pitch)
    {
        SceneObject root = new(id);
        var restingSight = Resources.Sprite("shooting/sight")!;
        var sight = root.AddChild("sight").AddChild("ring").AddSprite(restingSight, SightOrder);
        var joint = root.AddChild("gun");
        var drawing = joint.AddChild("slingshot");
        drawing.AddSprite("shooting/" + id, GunOrder);
        var loaded = AddStar(drawing);
        loaded.Transform.LocalY = SlingshotLook.PouchHeight;
        var flying = AddStar(root);
        flying.AddSprite("shooting/trail", StarOrder);
        var gun = root.Add<GunController>(g =>
        {
            (g.gunID, g.gunSightTrans, g.gunTrans) = (id, sight.Transform.Parent!, joint.Transform);
            g.gunShotEff = root.AddChild("stars").Add<PaperStars>();
            g.audioSource = root.Add<AudioSource>(a => (a.Clip, a.Pitch) = (Resources.Load<AudioClip>("Audio/shot"), pitch));
        });
        root.Add(new SlingshotLook
        {
            gun = gun,
            drawing = drawing.Transform,
            loadedStar = loaded,
            flyingStar = flying,
            sight = sight,
            sweep = root.AddChild("sweep").AddSprite("shooting/sweep", SweepOrder),
            restingSight = restingSight,
            hitSight = Resources.Sprite("shooting/sight-hit")!,
        });
        return root;
    }

    private static SceneObject AddStar(SceneObject parent)
    {
        var star = parent.AddChild("star");
        star.Transform.LocalScale = new(StarScale, StarScale, 1);
        star.AddSprite("shooting/shot", StarOrder);
        return star;
    }
}
