namespace Bopster;

/// <summary>How a singer or a weapon is placed where it is shown.</summary>
public sealed class PlayerProperty : Component
{
    public float scale = 1;
    public Vector3 offsetPosition;
}
