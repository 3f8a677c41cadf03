namespace Bopster;

/// <summary>Moves a layer of the stage by a share of the stage's own movement, on top of it: below 0 it lags behind, as if it were farther away.</summary>
public sealed class ParallaxBackground : Component
{
    public float parallaxEffectMultiplier;

    private Vector3 shift;

    /// <summary>The layer was put back to where it began.</summary>
    public void Reset() => shift = Vector3.Zero;

    // Counted from where the stage stands when the camera looks at its middle, which is another place in a wide window.
    protected override void LateUpdate()
    {
        if (GameController.THIS is not { } controller)
        {
            return;
        }

        var wanted = controller.StageTurn * parallaxEffectMultiplier;
        if (wanted != shift)
        {
            Transform.Position += wanted - shift;
            shift = wanted;
        }
    }
}
