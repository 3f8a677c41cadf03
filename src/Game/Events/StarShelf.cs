namespace Bopster;

/// <summary>
/// Where lucky stars stand in the display: below the pause button, wherever that is. Only when it lies in the lower corner they stand
/// above it, smaller, between the button, a lane and a face.
/// </summary>
[RunOrder(-10)]
public sealed class StarShelf : Component
{
    /// <summary>From the button to a star, and from one star to that beside it or below it, in canvas units.</summary>
    private const float Step = 94;
    private const float StepDown = 114;

    /// <summary>In a wide window the button nearly touches the lanes. A star is larger and keeps this much away.</summary>
    private const float AwayFromLanes = 40;

    private const float CornerStep = 48;
    private const float CornerY = 70;
    private const float CornerScale = 0.55f;

    private readonly List<Transform> places = [];
    private readonly List<CatchableStar> stars = [];

    /// <summary>There is room beside the stars only, neither below nor above.</summary>
    public bool IsInCorner { get; private set; }

    /// <summary>The first place that is free.</summary>
    public Transform PlaceFor(CatchableStar star)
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

    private void Arrange()
    {
        IsInCorner = Transform.Parent!.Object.Get<Button>()!.Middle.Y < Screen.Shared.Height / 2f;
        for (int i = 0; i < places.Count; i++)
        {
            places[i].LocalScale = new(IsInCorner ? CornerScale : 1);
            places[i].LocalPosition = IsInCorner ? new(CornerStep * (0.5f - i), CornerY, 0)
                : PlayLayout.IsWide ? new(-AwayFromLanes, -Step - (StepDown * i), 0)
                : new(-Step * i, -Step, 0);
        }
    }
}
