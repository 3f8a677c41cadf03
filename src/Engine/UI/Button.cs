using System.Numerics;

namespace Engine.UI;

/// <summary>The colours of a control in its states; they multiply the picture's own.</summary>
public sealed record StateColors
{
    public Color Normal { get; init; } = Color.White;

    public Color Highlighted { get; init; } = Color.White;

    public Color Pressed { get; init; } = new(0.85f, 0.85f, 0.85f);

    public Color Disabled { get; init; } = new(0.6f, 0.6f, 0.6f, 0.8f);
}

/// <summary>
/// A control that is clicked. What the scene binds and what code adds later are two lists, so that one can be emptied
/// without the other. With all that lies on it, it rises under the mouse and sinks when it is pressed.
/// </summary>
public sealed class Button : Control, IPressHandler, IHoverHandler, ITreeEffect
{
    private const double SecondsDown = 0.05;
    private const double SecondsBack = 0.2;

    // Heights above (negative) and below the rest, as shares of the depth.
    private const float Highlighted = -0.35f;
    private const float Inviting = -1.5f;
    private const float Pressed = 1;

    private bool isHeld;
    private bool isOver;
    private float level;
    private float levelBefore;
    private double changedAt = double.NegativeInfinity;

    /// <summary>Bound by the scene; switched off singly by removing.</summary>
    public List<Action> Bound { get; } = [];

    /// <summary>Added by code.</summary>
    public List<Action> Added { get; } = [];

    public StateColors Colors
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = new();

    /// <summary>What changes its colour and sprite; the object's own picture when null.</summary>
    public Image? Target { get; set; }

    /// <summary>Shown while pressed, if set.</summary>
    public Sprite? PressedSprite { get; set; }

    /// <summary>Shown under the mouse, if set.</summary>
    public Sprite? HighlightedSprite { get; set; }

    /// <summary>Shown in place of the disabled colour, if set.</summary>
    public Sprite? DisabledSprite { get; set; }

    /// <summary>How far it sinks when pressed, in canvas units; 0 keeps it still.</summary>
    public float Depth { get; set; } = 5;

    /// <summary>Runs the click actions, as a click does.</summary>
    public void Click()
    {
        foreach (var action in (Action[])[.. Bound, .. Added])
        {
            action.Raise();
        }
    }

    public void OnPress(PointerPress press) => Change(held: true, over: true);

    public void OnRelease(PointerPress press) => Change(held: false, over: false);

    public void OnHover(bool isOver) => Change(isHeld, isOver);

    public override void OnClick(PointerPress press)
    {
        if (IsInteractable)
        {
            Click();
        }
    }

    void ITreeEffect.Apply(ref TreeState state)
    {
        float sunk = LevelNow();
        if (sunk == 0 || Depth == 0 || Transform is not RectTransform rect)
        {
            return;
        }

        // Only what is drawn moves; the place of the button stays free for the game's own movements. It grows by the same
        // width whatever its size, so that a small one is seen to rise as well as a large one.
        const float Smaller = 0.03f;
        const float Wider = 1.5f;
        var box = rect.Box;
        float scale = sunk > 0 ? 1 - (Smaller * sunk) : 1 - (Wider * Depth * sunk / Math.Max(1, Math.Max(rect.Size.X, rect.Size.Y)));
        var world = rect.WorldMatrix;
        var middle = Vector3.Transform(new Vector3((box.X + box.Z) / 2, (box.Y + box.W) / 2, 0), world);
        var down = Vector3.TransformNormal(new Vector3(0, -Depth * Math.Max(sunk, -0.4f), 0), world);
        state.View = Matrix4x4.CreateScale(scale, scale, 1, middle) * Matrix4x4.CreateTranslation(down) * state.View;
    }

    internal override void Hold(bool isDown) => Change(isDown, isDown);

    protected internal override void OnEnable() => Show();

    protected internal override void OnDisable()
    {
        Change(held: false, over: false);
        changedAt = double.NegativeInfinity;
    }

    protected override void Show()
    {
        bool isDown = isHeld && isOver;
        float now = !IsInteractable ? 0 : isDown ? Pressed : Light == KeyLight.Inviting ? Inviting : isOver ? Highlighted : 0;
        if (now != level)
        {
            levelBefore = LevelNow();
            level = now;
            changedAt = Time.RealNow;
        }

        if ((Target ?? Object?.Get<Image>()) is { } picture)
        {
            bool isLit = isOver || Light != KeyLight.None;
            (picture.StateColor, picture.StateSprite) = !IsInteractable ? (DisabledSprite is null ? Colors.Disabled : Colors.Normal, DisabledSprite)
                : isDown ? (PressedSprite is null ? Colors.Pressed : Colors.Normal, PressedSprite)
                : isLit ? (Colors.Highlighted, HighlightedSprite)
                : (Colors.Normal, null);
        }
    }

    private void Change(bool held, bool over)
    {
        (isHeld, isOver) = (held, over);
        Show();
    }

    private float LevelNow()
    {
        float share = (float)((Time.RealNow - changedAt) / (level == Pressed ? SecondsDown : SecondsBack));
        if (share >= 1)
        {
            // What a screen is about breathes, so that the eye finds it.
            return level == Inviting ? level + (0.5f * (float)Math.Sin((Time.RealNow - changedAt - SecondsBack) * 6)) : level;
        }

        return levelBefore + ((level - levelBefore) * EaseCurve.At(level == Pressed ? Ease.OutQuad : Ease.OutBack, share));
    }
}
