using System.Numerics;

namespace Engine.UI;

/// <summary>A stick under the thumb: pressed anywhere in its rectangle it leans there, and springs back when it is let go.</summary>
public sealed class Stick : Component, IPressHandler, IDragHandler
{
    /// <summary>How far it leans: each axis from -1 to 1, together never beyond the circle.</summary>
    public Vector2 Value { get; private set; }

    /// <summary>Moves with the thumb; a child of the stick, at its middle.</summary>
    public RectTransform? Knob { get; set; }

    public void OnPress(PointerPress press) => LeanTo(press.Position);

    public void OnRelease(PointerPress press) => Lean(Vector2.Zero);

    public void OnDrag(PointerPress press, Vector2 moved) => LeanTo(press.Position);

    protected internal override void OnDisable() => Lean(Vector2.Zero);

    private void LeanTo(Vector2 pixel)
    {
        var rect = this.Rect();
        var box = rect.Box;
        Vector2 middle = new((box.X + box.Z) / 2, (box.Y + box.W) / 2);
        Lean((rect.FromPixel(pixel) - middle) / (rect.Size / 2));
    }

    private void Lean(Vector2 value)
    {
        Value = value.LengthSquared() > 1 ? Vector2.Normalize(value) : value;
        if (Knob is { } knob)
        {
            knob.AnchoredPosition = Value * this.Rect().Size / 2;
        }
    }
}
