using System.Numerics;

namespace Engine.UI;

/// <summary>A value from 0 to 1. It reports a real change only, also one made by code, and never from within its own report.</summary>
public sealed class Slider : Component, IPressHandler, IDragHandler
{
    private ChangeReport<float> report = new(0);

    public float Value
    {
        get;
        set
        {
            field = float.IsNaN(value) ? 0 : Math.Clamp(value, 0, 1);
            Show();
            report.Tell(field, Changed);
        }
    }

    /// <summary>From bottom to top instead of from left to right. A rope that is drawn lying can be turned by 90 degrees instead.</summary>
    public bool IsVertical { get; set; }

    public bool IsInteractable { get; set; } = true;

    /// <summary>Shows the value by its fill amount.</summary>
    public Image? FillImage
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Stands at the value; a child of the slider.</summary>
    public RectTransform? Knob
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    public event Action<float>? Changed;

    public void OnPress(PointerPress press) => MoveTo(press.Position);

    public void OnRelease(PointerPress press)
    {
    }

    public bool TakesDrag(PointerPress press)
    {
        var way = Vector2.Abs(this.Rect().ToUnits(press.Position - press.Start));
        return IsVertical ? way.Y > way.X : way.X > way.Y;
    }

    public void OnDrag(PointerPress press, Vector2 moved) => MoveTo(press.Position);

    private void MoveTo(Vector2 pixel)
    {
        if (!IsInteractable)
        {
            return;
        }

        var rect = this.Rect();
        var box = rect.Box;
        var at = rect.FromPixel(pixel);
        Value = IsVertical ? (at.Y - box.Y) / (box.W - box.Y) : (at.X - box.X) / (box.Z - box.X);
    }

    private void Show()
    {
        if (FillImage is { } fill)
        {
            fill.FillAmount = Value;
        }

        if (Knob is { } knob)
        {
            knob.AnchorMin = knob.AnchorMax = IsVertical ? new(0.5f, Value) : new(Value, 0.5f);
        }
    }
}
