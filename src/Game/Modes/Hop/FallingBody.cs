namespace Bopster.Skyrail;

/// <summary>Flies on when it is let go, falls, and splashes into the water.</summary>
public sealed class FallingBody : Component
{
    private const float Gravity = 30;

    /// <summary>It goes under so far before it comes up again and floats.</summary>
    private const float Depth = -0.9f;

    /// <summary>It stands still, or others move it.</summary>
    public bool isKinematic = true;

    public BallLook look = null!;

    private Vector3 velocity;

    public void Throw(Vector3 velocity)
    {
        this.velocity = velocity;
        isKinematic = false;
    }

    protected override void Update()
    {
        if (isKinematic)
        {
            return;
        }

        velocity.Y -= Gravity * Time.FrameSeconds;
        Transform.LocalPosition += velocity * Time.FrameSeconds;
        if (Transform.LocalY < Depth)
        {
            Transform.LocalY = 0;
            isKinematic = true;
            look.Splash();
        }
    }
}
