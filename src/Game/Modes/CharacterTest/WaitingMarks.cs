namespace Bopster;

/// <summary>
/// Shows for which note the song waits: a ring breathes around its button, its lane shines, and the other notes are dim. Under the
/// other buttons stands what they would do to it. All of it comes slowly, so that who plays on in time sees hardly any of it.
/// </summary>
public sealed class WaitingMarks : Component
{
    /// <summary>Seconds of waiting after which each thing begins to come, and how long it takes.</summary>
    private const float RingSeconds = 0.08f;
    private const float BendSeconds = 0.7f;
    private const float HandSeconds = 3;
    private const float FadeSeconds = 0.25f;

    private const float OthersLight = 0.5f;

    /// <summary>The glow lies under the buttons, the ring over the notes.</summary>
    private const int GlowOrder = 93;
    private const int RingOrder = 106;
    private const float GlowScale = 1.4f;
    private const float RingScale = 1.27f;

    /// <summary>Degrees a second.</summary>
    private const float RingSpeed = 30;

    /// <summary>From the button.</summary>
    private const float BendY = -1.28f;
    private const float BendScale = 0.7f;

    /// <summary>Between the button and what stands under it.</summary>
    private const float WordAbove = 0.46f;

    public CharacterTestSimulatorGameController play = null!;
    public LaneShine? shine;

    private readonly SpriteRenderer[] bends = new SpriteRenderer[4];
    private readonly Text[] words = new Text[4];

    /// <summary>By how many lanes the touch is away.</summary>
    private readonly Sprite?[] higher = [null, .. Sprites("higher")];
    private readonly Sprite?[] lower = [null, .. Sprites("lower")];
    private SpriteRenderer ring = null!;
    private SpriteRenderer glow = null!;
    private HintHand hand = null!;
    private float waited;
    private bool isLearnt;

    protected override void OnWake()
    {
        glow = Object.AddChild("glow").AddSprite("voice/wait-glow", GlowOrder);
        ring = Object.AddChild("ring").AddSprite("voice/wait-ring", RingOrder);
        ring.Transform.LocalScale = new(RingScale, RingScale, 1);
        ring.Object.Add<BeatBounce>(b => b.reach = 0.08f);
        for (int lane = 0; lane < bends.Length; lane++)
        {
            bends[lane] = Object.AddChild($"bend {lane}").Add<SpriteRenderer>(r => r.SortingOrder = RingOrder);
            bends[lane].Transform.LocalScale = new(BendScale);
            words[lane] = Ui.Text(bends[lane].Object.AddCanvas("word", new(0, WordAbove), RingOrder), "", 28, Palette.Paper).Outlined(4).Heavy();
        }

        glow.Transform.LocalScale = new(GlowScale, GlowScale, 1);
        hand = Resources.Load<Template>(HintHand.Name)!.Create<HintHand>(Object);
        hand.ShowKey();
        Hide();
    }

    protected override void Start() => play.onTouchBox += _ => isLearnt = true;

    protected override void Update()
    {
        if (play is not { IsWaiting: true, WaitsFor: { } note })
        {
            if (waited > 0)
            {
                Hide();
            }

            return;
        }

        if (waited == 0)
        {
            Mark(note);
        }

        waited += Time.FrameSeconds;
        shine?.Keep(note.lane);
        float light = LightAfter(RingSeconds);
        ring.Transform.Angle += RingSpeed * Time.FrameSeconds;
        Show(ring, light);
        Show(glow, light);
        for (int lane = 0; lane < bends.Length; lane++)
        {
            Show(bends[lane], LightAfter(BendSeconds));
            words[lane].Object.Group().Alpha = LightAfter(BendSeconds);
        }

        hand.IsShown = !isLearnt && waited > HandSeconds;
        DimOthers(note, 1 - (light * (1 - OthersLight)));
    }

    private static IEnumerable<Sprite?> Sprites(string kind) => Enumerable.Range(1, 3).Select(lanes => Resources.Sprite($"voice/{kind}-{lanes}"));

    private static void Show(SpriteRenderer mark, float light)
    {
        mark.Object.SetActive(light > 0);
        mark.Color = mark.Color with { A = light };
    }

    private float LightAfter(float seconds) => Math.Clamp((waited - seconds) / FadeSeconds, 0, 1);

    private void Mark(BoxBase note)
    {
        var line = play.perfectArea.Position;
        Vector3 place = new(NoteSkin.LaneX(note.lane), line.Y, 0);
        ring.Transform.Position = glow.Transform.Position = place;
        hand.PointAt(place, note.lane);
        shine?.Light(note.lane);
        for (int lane = 0; lane < bends.Length; lane++)
        {
            int away = lane - note.lane;
            bends[lane].Sprite = away > 0 ? higher[away] : lower[-away];
            words[lane].Content = away > 0 ? "HIGHER" : away < 0 ? "LOWER" : "";
            bends[lane].Transform.Position = new(NoteSkin.LaneX(lane), line.Y + BendY, 0);
        }
    }

    // When the song goes on, each note finds its own light again.
    private void DimOthers(BoxBase waiting, float light)
    {
        foreach (var box in play.Notes)
        {
            if (box != waiting)
            {
                box.ShowLight(light);
            }
        }
    }

    private void Hide()
    {
        waited = 0;
        hand.IsShown = false;
        Show(ring, 0);
        Show(glow, 0);
        Array.ForEach(bends, static bend => Show(bend, 0));
    }
}
