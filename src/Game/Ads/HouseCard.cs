namespace Bopster;

/// <summary>
/// A card from Lantern Bay over the whole picture, for which the game stands still. One that pays must run to its end;
/// closed before, it pays nothing. The other kind can be closed after a moment and goes by itself a little later.
/// </summary>
public sealed class HouseCard : Component, IFreezingSurface
{
    /// <summary>Above everything else that the game shows.</summary>
    private const int Order = 30000;

    /// <summary>Its last chord falls on the moment in which the reward is earned.</summary>
    private const string Tune = AudioPrefKeys.SfxFolder + "card";

    private const float Seconds = 5;
    private const float SecondsUntilClosable = 2;
    private const float SecondsToArrive = 0.35f;
    private const float SecondsToLeave = 0.2f;

    private const float CloseRadius = 60;

    /// <summary>The rope's place above the middle of the picture.</summary>
    private const float RopeY = 440;

    private static readonly string[] Digits = ["0", "1", "2", "3", "4", "5"];

    private static readonly PerRun<CardDeck<CardContent>> Deck = new(static () => new("cards/cards"));

    private CardScene? scene;
    private Group veil = null!;
    private Group picture = null!;
    private RectTransform paper = null!;
    private Image ring = null!;
    private Text ringText = null!;
    private Text note = null!;
    private Image close = null!;
    private bool pays;
    private string gift = "";
    private Action<bool> ended = null!;
    private float age;
    private float leaving = -1;
    private bool isClosedEarly;

    /// <summary>A press that comes too early counts as soon as it may.</summary>
    private bool isUnwanted;

    private bool CanClose => pays || age >= SecondsUntilClosable;

    /// <summary>Puts the next card up; false when one is up already.</summary>
    /// <param name="ended">Hears whether it ran to its end, while the game still stands.</param>
    public static bool Show(bool pays, Action<bool> ended)
    {
        var world = World.Current;
        if (world.FrozenBy is not null)
        {
            return false;
        }

        var canvas = Ui.Canvas(world.Scenes.Kept, "HouseCard", Order);
        var card = canvas.Object.Add<HouseCard>(c =>
        {
            c.pays = pays;
            c.gift = "Stay for " + (AdsManager.ins?.Gift ?? "your gift");
            c.ended = ended;
        });
        card.Build(Deck.Value.Next());
        card.Pose();
        world.Freeze(card, Resources.Load<AudioClip>(Tune), SoundManager.IsMusicOn ? AudioManager2.Instance.musicVolume : 0);
        return true;
    }

    public bool Run(float seconds)
    {
        age += seconds;
        if (isUnwanted)
        {
            Close();
        }

        if (leaving < 0 && age >= Seconds)
        {
            leaving = 0;
        }
        else if (leaving >= 0)
        {
            leaving += seconds;
        }

        if (leaving < SecondsToLeave)
        {
            Pose();
            return true;
        }

        Object.DestroyNow();
        ended(!isClosedEarly);
        return false;
    }

    public void Press(Vector2 position)
    {
        bool isOnClose = Vector2.Distance(position, new(close.Transform.Position.X, close.Transform.Position.Y))
            < CloseRadius * Get<Canvas>()!.PixelsPerCanvasUnit;
        if (isOnClose || !pays)
        {
            Close();
        }
    }

    public void Press(Key key)
    {
        if (key == Key.Escape || (!pays && key is Key.Enter or Key.Space))
        {
            Close();
        }
    }

    private void Close()
    {
        isUnwanted = true;
        if (CanClose && leaving < 0)
        {
            isClosedEarly = true;
            leaving = 0;
        }
    }

    private void Build(CardContent? content)
    {
        veil = Object.Group();
        Ui.Fill(Object, Palette.Ink with { A = 0.86f });
        MenuParts.Rope(Object, 0).Place(Anchor.Center, 0, RopeY, 0, 0);
        var sheet = Ui.Image(Object, "menus/panel", "Paper").Place(Anchor.Center, 0, 0, 580, 850);
        paper = sheet.Rect;
        paper.Pivot = Anchor.Top;
        foreach (float x in (float[])[-220, 220])
        {
            Ui.Image(sheet.Object, "menus/peg").Place(Anchor.Top, x, 34);
        }

        var window = Ui.Holder(sheet.Object, "Window");
        window.Rect().Place(Anchor.Top, new(0, -44), new(508, 490), Anchor.Top);
        Ui.Fill(window, Palette.Ink);
        var view = Ui.Holder(window, "View");
        view.Rect().Fill(5, 5, 5, 5);
        view.Add<Mask>();
        picture = view.Group();
        if (content is not null)
        {
            scene = CardScene.Make(view, content);
            var title = Ui.Text(sheet.Object, content.Title, 46, Palette.Ink).Place(Anchor.Top, 0, -552, 500, 56);
            title.Font = "black";
            title.ShrinksToFit = true;
            Ui.Text(sheet.Object, content.Text, 29, Palette.SoftInk).Aligned(Align.Middle, Align.End).Place(Anchor.Top, 0, -618, 500, 110).Wraps = true;
        }

        note = Ui.Text(sheet.Object, "", 28, Palette.Ink).Aligned(Align.End).Place(Anchor.Bottom, -46, 52, 360, 40);
        var track = Ui.Image(sheet.Object, "cards/ring-track").Place(Anchor.BottomRight, -34, 26);
        ring = Ui.Image(track.Object, "cards/ring").Place(Anchor.Top);
        ring.Fill = FillWay.Clockwise;
        ringText = Ui.Text(ring.Object, "", 40, Palette.Ink).Stretch();
        close = Ui.Image(sheet.Object, "menus/close");

        // By its middle, from which a press is measured.
        close.Rect.Place(Anchor.TopRight, new(-23, -61), close.Rect.Size);
    }

    /// <summary>Brings every control to where it is at this age.</summary>
    private void Pose()
    {
        float arrived = Math.Clamp(age / SecondsToArrive, 0, 1);
        float left = Math.Clamp(leaving / SecondsToLeave, 0, 1);
        veil.Alpha = Math.Min(1, arrived * 2) * (1 - left);
        paper.AnchoredPosition = new(0, RopeY - 8 + ((1 - EaseCurve.At(Ease.OutBack, arrived)) * 500) + (left * left * 300));
        scene?.Show(age);

        // It is being read while the paper arrives.
        picture.Alpha = Math.Clamp((age / SecondsToArrive) - 0.5f, 0, 1);

        close.Object.SetActive(CanClose);
        ring.Object.SetActive(age < Seconds);
        ring.FillAmount = 1 - Math.Clamp(age / Seconds, 0, 1);
        ringText.Content = Digits[Math.Clamp((int)MathF.Ceiling(Seconds - age), 1, Digits.Length - 1)];
        note.Content = pays ? gift : CanClose ? "Tap or Enter to go on" : "The night goes on in";
    }
}
