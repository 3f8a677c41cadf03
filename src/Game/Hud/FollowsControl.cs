namespace Bopster;

/// <summary>
/// Keeps an object of the world where a place among the controls is seen, whatever the window's shape, and as large as what is
/// drawn there: a hundred units of the place are one of the world.
/// </summary>
public sealed class FollowsControl : Component
{
    private const float UnitsInOne = 100;

    public Transform place = null!;

    /// <summary>Goes there now; otherwise it does so at the end of each frame.</summary>
    public void Follow()
    {
        var foot = SeenAt(0);
        float scale = (SeenAt(UnitsInOne).Y - foot.Y) / (Object.Parent?.Transform.Scale.Y ?? 1);
        Transform.Position = foot;
        Transform.LocalScale = new(scale, scale, 1);
    }

    protected override void LateUpdate() => Follow();

    private Vector3 SeenAt(float height) =>
        Camera.Main!.ToWorld(place.Object.GetInParent<Canvas>()!.ToPixel(place.ToWorld(new(0, height, 0))));
}
