namespace Bopster;

/// <summary>Moves a layer of the stage by a share of the stage's own movement, as if it were farther away.</summary>
public sealed class ParallaxBackground : Component
{
    public float parallaxEffectMultiplier;

    private Transform? followed;
    private Vector3 lastPosition;

    protected override void Start() => Follow();

    protected override void LateUpdate()
    {
        if (followed is null || followed.Object.IsDestroyed)
        {
            Follow();
            return;
        }

        var moved = followed.Position - lastPosition;
        if (moved != Vector3.Zero)
        {
            lastPosition = followed.Position;
            Transform.Position += new Vector3(moved.X, moved.Y, 0) * parallaxEffectMultiplier;
        }
    }

    private void Follow()
    {
        if (GameController.THIS is { } controller)
        {
            followed = controller.background.Transform;
            lastPosition = followed.Position;
        }
    }
}
