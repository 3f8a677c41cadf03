namespace Bopster;

/// <summary>The way of the ferry beside the list of an event: the dots behind it are lit, and it goes on when a week was finished.</summary>
public sealed class FerryRoute : Component
{
    private const float SecondsForDot = 0.04f;

    private static readonly Color Lit = Color.Hex("#FFD54A");
    private static readonly Color Unlit = Color.Hex("#6F7BC8");

    /// <summary>How far the player has seen the ferry come since the game was opened.</summary>
    private static readonly PerRun<int?> SeenAt = new(static () => null);

    /// <summary>Lies among the dots, whatever its place in the list.</summary>
    public Transform ferry = null!;

    private readonly List<Image> dots = [];

    /// <summary>How many dots lie before each landing.</summary>
    private readonly List<int> landings = [];
    private float passed;
    private int goal;

    public void AddLanding(WeekEventItem landing)
    {
        int before = dots.Count;
        AddWay(landing);
        landings.Add((before + dots.Count) / 2);
    }

    public void AddWay(WeekEventItem row)
    {
        if (row.gNext.ActiveSelf)
        {
            dots.AddRange(row.gNext.GetAllInChildren<Image>());
        }
    }

    /// <summary>Brings the ferry to the landing of a week, or to the end of the way.</summary>
    public void SailTo(int week)
    {
        goal = PlaceOf(week);
        passed = SeenAt.Value < week ? PlaceOf(SeenAt.Value.Value) : goal;
        SeenAt.Value = week;
        Show();
    }

    protected override void Update()
    {
        if (passed < goal)
        {
            passed = Math.Min(goal, passed + (Time.FrameSeconds / SecondsForDot));
            Show();
        }
    }

    private int PlaceOf(int week) => week < landings.Count ? landings[week] : dots.Count - 1;

    private void Show()
    {
        for (int i = 0; i < dots.Count; i++)
        {
            dots[i].Color = i <= passed ? Lit : Unlit;
        }

        int at = (int)passed;
        var (here, next) = (dots[at].Transform.Position, dots[Math.Min(at + 1, dots.Count - 1)].Transform.Position);
        ferry.Position = Vector3.Lerp(here, next, passed - at);
    }
}
