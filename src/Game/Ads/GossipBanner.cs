using System.Collections;

namespace Bopster;

/// <summary>The strip at the bottom of the menus, with what the town talks about.</summary>
public sealed class GossipBanner : IBannerAd
{
    /// <summary>Above the menus, below popups and loading overlays.</summary>
    private const int Order = 900;

    private const float Height = 40;

    private readonly Canvas canvas = Ui.Canvas(World.Current.Scenes.Kept, "Gossip", Order);

    public GossipBanner()
    {
        var strip = Ui.Fill(canvas.Object, Palette.Ink, "Strip");
        strip.Rect.AnchorMax = new(1, 0);
        strip.Rect.Offsets = new(0, 0, 0, -Height);
        var text = Ui.Text(strip.Object, "", 20, Palette.Paper).Stretch(16, 0, 16, 0);
        strip.Object.Add<GossipLine>(line => line.text = text);
        Arrangement.Of(strip.Object, wide => text.Size = wide ? 27 : 20);
        Hide();
    }

    public Vector2 Size => new(Screen.Shared.Width, Height * canvas.PixelsPerCanvasUnit);

    public void Show() => canvas.Object.SetActive(true);

    public void Hide() => canvas.Object.SetActive(false);

    public void Destroy() => canvas.Object.Destroy();
}

/// <summary>Says one line after another.</summary>
public sealed class GossipLine : Component
{
    private const float SecondsOfLine = 9;
    private const float Fade = 0.3f;

    private static readonly PerRun<Func<string?>?> Source = new(static () => null);

    public Text text = null!;

    private readonly CardDeck<string> lines = new("cards/gossip");

    /// <summary>What the town talks about most, as long as there is anything: it comes between all other lines.</summary>
    public static Func<string?>? News
    {
        get => Source.Value;
        set => Source.Value = value;
    }

    protected override void OnEnable() => StartRoutine(Talk());

    private IEnumerator Talk()
    {
        for (bool isNews = true; ; isNews = !isNews)
        {
            text.Content = (isNews ? News?.Invoke() : null) ?? lines.Next() ?? "";
            text.FadeTo(1, Fade);
            yield return Wait.Seconds(SecondsOfLine);
            text.FadeTo(0, Fade);
            yield return Wait.Seconds(Fade);
        }
    }
}
