namespace Bopster;

/// <summary>
/// Lets an object appear with a short movement each time it is switched on, and puts it back into its hidden pose each time
/// it is switched off.
/// </summary>
public abstract partial class ShowAnimationBase : Component
{
    private const float ShakeDegrees = 10;
    private const float ShakeRandomness = 45;

    public ShowAnimType showAnimType = ShowAnimType.ZOOM_OUT;

    /// <summary>Seconds.</summary>
    public float timeAnim = 0.5f;

    /// <summary>Scales of the hidden poses, as factors of the rest scale.</summary>
    public float maxZoom = 5;
    public float minZoom;

    /// <summary>How far from its rest place a hidden object lies, in the units of its position.</summary>
    public float maxWidth = 3000;
    public float maxHeight = 3000;

    public Vector3 originalScale;
    public Vector2 originalPosition;

    private Tween? movement;

    public enum ShowAnimType
    {
        ZOOM_IN = 0,
        ZOOM_OUT = 1,
        SHAKE = 2,
        MOVE_FROM_BOTTOM = 3,
        MOVE_FROM_TOP = 4,
        MOVE_FROM_LEFT = 5,
        MOVE_FROM_RIGHT = 6,

        /// <summary>Only for a control with a picture.</summary>
        FADE = 7,
    }

    /// <summary>False when there is nothing that this component could move.</summary>
    protected virtual bool HasTarget => true;

    protected abstract Vector2 Position { get; set; }

    protected virtual Image? FadedImage => null;

    private Vector3 HiddenScale => originalScale * (showAnimType == ShowAnimType.ZOOM_IN ? maxZoom : minZoom);

    private Vector2 HiddenPosition => originalPosition + showAnimType switch
    {
        ShowAnimType.MOVE_FROM_BOTTOM => new(0, -maxHeight),
        ShowAnimType.MOVE_FROM_TOP => new(0, maxHeight),
        ShowAnimType.MOVE_FROM_LEFT => new(-maxWidth, 0),
        ShowAnimType.MOVE_FROM_RIGHT => new(maxWidth, 0),
        _ => Vector2.Zero,
    };

    protected override void OnWake()
    {
        // The rest pose has to be known before the hidden one is put on.
        originalScale = Transform.LocalScale;
        if (HasTarget)
        {
            originalPosition = Position;
            PutAway();
        }
    }

    protected override void OnEnable()
    {
        if (HasTarget)
        {
            movement = Show();
        }
    }

    protected override void OnDisable()
    {
        if (HasTarget)
        {
            // Going on unseen, it would take the object out of its hidden pose again.
            movement?.Complete();
            PutAway();
        }
    }

    protected virtual Tween? Show() => showAnimType == ShowAnimType.SHAKE
        ? Transform.ShakeAngles(timeAnim, new(ShakeDegrees), ShakeRandomness)
        : Move(originalScale, originalPosition, alpha: 1);

    private Tween? Move(Vector3 scale, Vector2 position, float alpha) => showAnimType switch
    {
        ShowAnimType.ZOOM_IN or ShowAnimType.ZOOM_OUT => Transform.ScaleTo(scale, timeAnim),
        ShowAnimType.MOVE_FROM_BOTTOM or ShowAnimType.MOVE_FROM_TOP =>
            Tween.To(() => Position.Y, y => Position = Position with { Y = y }, position.Y, timeAnim).On(Object),
        ShowAnimType.MOVE_FROM_LEFT or ShowAnimType.MOVE_FROM_RIGHT =>
            Tween.To(() => Position.X, x => Position = Position with { X = x }, position.X, timeAnim).On(Object),
        ShowAnimType.FADE => FadedImage?.FadeTo(alpha, timeAnim),
        _ => null,
    };

    private void PutAway()
    {
        switch (showAnimType)
        {
            case ShowAnimType.ZOOM_IN or ShowAnimType.ZOOM_OUT:
                Transform.LocalScale = HiddenScale;
                break;
            case ShowAnimType.MOVE_FROM_BOTTOM or ShowAnimType.MOVE_FROM_TOP:
                Position = Position with { Y = HiddenPosition.Y };
                break;
            case ShowAnimType.MOVE_FROM_LEFT or ShowAnimType.MOVE_FROM_RIGHT:
                Position = Position with { X = HiddenPosition.X };
                break;
            case ShowAnimType.FADE when FadedImage is { } image:
                image.Color = image.Color with { A = 0 };
                break;
        }
    }
}
