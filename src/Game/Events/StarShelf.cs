namespace Bopster;

/// <summary>
/// Where lucky stars stand in the display: next to the pause button, on the side where the picture goes on, wherever that
/// button is.
/// </summary>
[RunOrder(-10)]
public sealed class StarShelf : Component
{
    /// <summary>From the button to a star, and from one star to that beside it or below it, in canvas units.</summary>
    private const float Step = 94;
    private const float StepDown = 114;

    /// <summary>In a wide window the button nearly touches the lanes. A star is larger and keeps this much away.</summary>
    private const float AwayFromLanes = 40;

    private readonly List<Transform> places = [];
    private readonly List<LuckyStar> stars = [];

    /// <summary>The first place that is free.</summary>
    public Transform PlaceFor(LuckyStar star)
    {
        if (!stars.Contains(star))
        {
            stars.Add(star);
            places.Add(Ui.Holder(Object, $"star {places.Count}").Place(Anchor.Center, 0, 0, 0, 0).Transform);
            Arrange();
        }

        return places.Find(place => !stars.Exists(other => other != star && other.IsAt(place)))!;
    }

    protected override void LateUpdate() => Arrange();

    // In a wide window there is little room beside the lanes: there they stand in a column.
    private void Arrange()
    {
        var button = Transform.Parent!.Object.Get<Button>()!;
        int side = button.Middle.Y > Screen.Shared.Height / 2f ? -1 : 1;
        for (int i = 0; i < places.Count; i++)
        {
            places[i].LocalPosition = PlayLayout.IsWide ? new(-AwayFromLanes, side * (Step + (StepDown * i)), 0) : new(-Step * i, side * Step, 0);
        }
    }
}
