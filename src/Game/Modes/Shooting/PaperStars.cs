namespace Bopster;

/// <summary>Paper stars that burst where a shot lands, and leave scraps that flutter down. Several can burst at once.</summary>
public sealed class PaperStars : Component
{
    private const int Most = 4;
    private const int Frames = 3;
    private const int Scraps = 6;
    private const float FrameSeconds = 0.06f;
    private const float ScrapSeconds = 0.5f;
    private const int BurstOrder = 106;
    private const int ScrapOrder = 108;

    private readonly Sprite[] frames = [.. Enumerable.Range(0, Frames).Select(static i => Resources.Sprite($"shooting/burst-{i}")!)];
    private readonly Sprite[] scraps = [.. Enumerable.Range(0, 5).Select(static i => Resources.Sprite($"shooting/scrap-{i}")!)];
    private readonly List<(SpriteRenderer Burst, ParticleSystem Scraps)> stars = [];
    private readonly float[] ages = new float[Most];
    private int next;

    public void Play(Vector3 place)
    {
        var (burst, flutter) = stars[next];
        burst.Transform.Position = place;
        flutter.Restart();
        ages[next] = 0;
        Show(next);
        next = (next + 1) % Most;
    }

    protected override void OnWake()
    {
        for (int i = 0; i < Most; i++)
        {
            var burst = Object.AddChild("burst").Add<SpriteRenderer>(r => r.SortingOrder = BurstOrder);
            stars.Add((burst, burst.Object.AddChild("scraps").Add<ParticleSystem>(p =>
            {
                (p.SortingOrder, p.Sprites, p.Burst, p.PlaysOnEnable, p.Seconds) = (ScrapOrder, scraps, Scraps, false, 0);
                (p.Life, p.Speed, p.Gravity) = ((0.8f * ScrapSeconds, ScrapSeconds), (2, 5), new(0, -14));
                (p.Size, p.Spin, p.Area) = ((0.2f, 0.34f), (-500, 500), new(0.6f, 0.4f));
            })));
            ages[i] = Frames * FrameSeconds;
        }
    }

    protected override void Update()
    {
        for (int i = 0; i < Most; i++)
        {
            if (ages[i] < Frames * FrameSeconds)
            {
                ages[i] += Time.FrameSeconds;
                Show(i);
            }
        }
    }

    private void Show(int star) => stars[star].Burst.Sprite = frames.ElementAtOrDefault((int)(ages[star] / FrameSeconds));
}
