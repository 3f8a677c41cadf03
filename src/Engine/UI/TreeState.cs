using System.Numerics;

namespace Engine.UI;

/// <summary>What a part of a tree of controls takes over from everything above it.</summary>
internal struct TreeState(Canvas root)
{
    public readonly Canvas Root = root;

    public Matrix4x4 View = root.View;

    public float Alpha = 1;

    /// <summary>In pixels: left, bottom, right, top.</summary>
    public Vector4? Clip;

    public bool IsUntouchable;

    public readonly bool Shows(Vector2 pixel) =>
        Clip is not { } box || (pixel.X >= box.X && pixel.Y >= box.Y && pixel.X <= box.Z && pixel.Y <= box.W);

    /// <summary>Hides what lies outside a rectangle, and outside those that clip already.</summary>
    public void ClipTo(RectTransform rect)
    {
        var box = rect.Box;
        var a = Root.ToPixel(rect.ToWorld(new(box.X, box.Y, 0)));
        var b = Root.ToPixel(rect.ToWorld(new(box.Z, box.W, 0)));
        var low = Vector2.Min(a, b);
        var high = Vector2.Max(a, b);
        if (Clip is { } outer)
        {
            low = Vector2.Max(low, new(outer.X, outer.Y));
            high = Vector2.Max(low, Vector2.Min(high, new(outer.Z, outer.W)));
        }

        Clip = new(low.X, low.Y, high.X, high.Y);
    }
}

/// <summary>A component that changes how its object and everything below it is drawn and touched.</summary>
internal interface ITreeEffect
{
    void Apply(ref TreeState state);
}

/// <summary>Fades its object with everything below it, controls and sprites alike, and can let presses through it.</summary>
public sealed class Group : Component, ITreeEffect, IColored
{
    /// <summary>At 0 the tree is neither drawn nor touched.</summary>
    public float Alpha { get; set; } = 1;

    public bool IsTouchable { get; set; } = true;

    /// <summary>Only its alpha counts; so a group fades like any picture.</summary>
    public Color Color
    {
        get => Color.White with { A = Alpha };
        set => Alpha = value.A;
    }

    void ITreeEffect.Apply(ref TreeState state)
    {
        state.Alpha *= Alpha;
        state.IsUntouchable |= !IsTouchable;
    }
}

/// <summary>Shows what lies below its object only inside its rectangle.</summary>
public sealed class Mask : Component, ITreeEffect
{
    void ITreeEffect.Apply(ref TreeState state) => state.ClipTo((RectTransform)Transform);
}
