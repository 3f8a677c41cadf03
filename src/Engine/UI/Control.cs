using System.Numerics;

namespace Engine.UI;

/// <summary>How a control shows that the keys stand on it.</summary>
internal enum KeyLight
{
    None,

    /// <summary>One press of Enter would do it; nothing else has been pressed yet.</summary>
    Inviting,

    /// <summary>The <see cref="KeyMark"/> is round it.</summary>
    Marked,
}

/// <summary>What can be clicked, and so reached and pressed with the keys.</summary>
public abstract class Control : Component, IClickHandler
{
    /// <summary>How far inside a corner lies, as a share of the side.</summary>
    private const float Inset = 0.02f;

    private KeyLight light;

    public bool IsInteractable
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = true;

    /// <summary>Escape presses it while nothing covers it: a way back, a cross, a pause. Who answers takes the key.</summary>
    public bool AnswersEscape { get; set; }

    /// <summary>The keys begin here, at the uppermost one that is so marked. Without any they begin at the largest control.</summary>
    public bool IsFirstForKeys { get; set; }

    /// <summary>Its drawing is round, and so is the mark round it.</summary>
    public bool IsRound { get; set; }

    /// <summary>What the player takes for the control, where that isn't its own rectangle.</summary>
    public RectTransform? Face { get; set; }

    /// <summary>All that can be pressed, where that is more than its own rectangle.</summary>
    public RectTransform? Reach { get; set; }

    /// <summary>What the keys use in its place: they stop only once where the mouse finds several ways to one thing.</summary>
    public Control? ForKeys { get; set; }

    /// <summary>Left (-1) and right (1) step through what it offers. In a <see cref="KeyRow"/> they lead on all the same.</summary>
    public Action<int>? Steps { get; set; }

    /// <summary>Its middle, as a pixel of the picture.</summary>
    public Vector2 Middle => MiddleOf(this.Rect());

    /// <summary>A finger could press its middle now: nothing covers it, cuts it off or locks it.</summary>
    public bool IsInReach => IsActiveAndEnabled && IsInteractable && Transform is RectTransform && IsTopmostAt(Middle);

    /// <summary>A finger could press its middle or one of its corners: that is all that shows of the area around a sheet.</summary>
    internal bool IsPartlyInReach => IsInReach || (IsActiveAndEnabled && IsInteractable && Transform is RectTransform rect
        && (IsTopmostAt(PixelAt(rect, Inset, Inset)) || IsTopmostAt(PixelAt(rect, 1 - Inset, Inset))
            || IsTopmostAt(PixelAt(rect, Inset, 1 - Inset)) || IsTopmostAt(PixelAt(rect, 1 - Inset, 1 - Inset))));

    internal KeyLight Light
    {
        get => light;
        set
        {
            if (light != value)
            {
                light = value;
                Show();
            }
        }
    }

    public abstract void OnClick(PointerPress press);

    internal static Vector2 MiddleOf(RectTransform rect) => PixelAt(rect, 0.5f, 0.5f);

    /// <summary>A rectangle as it lies on the picture, in pixels: left, bottom, right, top.</summary>
    internal static Vector4 PixelsOf(RectTransform rect)
    {
        var a = PixelAt(rect, 0, 0);
        var b = PixelAt(rect, 1, 1);
        return new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
    }

    /// <summary>A key is held down on it.</summary>
    internal virtual void Hold(bool isDown)
    {
    }

    /// <summary>A key was pressed on it and let go.</summary>
    internal virtual void Use() => OnClick(default);

    /// <summary>Shows the state it is in.</summary>
    protected abstract void Show();

    private static Vector2 PixelAt(RectTransform rect, float across, float up)
    {
        var box = rect.Box;
        var place = rect.ToWorld(new(box.X + ((box.Z - box.X) * across), box.Y + ((box.W - box.Y) * up), 0));
        return rect.Object.GetInParent<Canvas>(hidden: true)?.Root.ToPixel(place) ?? new(place.X, place.Y);
    }

    private bool IsTopmostAt(Vector2 pixel) =>
        InputState.Shared.Pointers.Topmost(pixel)?.GetInParent<IClickHandler>() is Component clicked && clicked.Object == Object;
}
