namespace Bopster;

/// <summary>The appearance of an object of the stage.</summary>
public sealed class ShowAnimationTranform : ShowAnimationBase
{
    protected override Vector2 Position
    {
        get => new(Transform.LocalPosition.X, Transform.LocalPosition.Y);
        set => Transform.LocalPosition = new(value, Transform.LocalPosition.Z);
    }
}
