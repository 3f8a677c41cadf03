using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Shows a part of something longer and lets it be moved: it follows the finger, glides on, gives a little at the ends
/// and turns with the wheel. It shows nothing outside its rectangle.
/// </summary>
public abstract class ScrollArea : Component, IDragHandler, IWheelHandler, ITreeEffect
{
    // A press has to move this far, in canvas units, before it scrolls.
    private const float DragThreshold = 10;

    // What is left of the speed after a second of gliding is e to the power of minus this.
    private const float Friction = 2.2f;
    private const float LowestSpeed = 8;

    // A touch that stops a faster glide than this was meant for that and clicks nothing.
    private const float CatchSpeed = 120;

    // How fast the content comes back from beyond its ends, and follows the wheel; a share of the way a second.
    private const float Pull = 16;

    // What a notch of the wheel moves by, as a share of what is seen.
    private const float WheelShare = 0.18f;

    // Names the movement of the area itself; the game may tween its position too.
    private readonly object way = new();
    private ChangeReport<float> report = new(1);
    private float offset;
    private float speed;
    private float draggedNow;
    private float? goal;
    private int fingers;
    private float lastView;
    private float lastContent;

    public bool IsVertical
    {
        get;
        set
        {
            field = value;
            report = new(value ? 1 : 0);
        }
    } = true;

    /// <summary>
    /// The share of the way: vertical 1 at the top and 0 at the bottom, horizontal 0 at the left. Reports as a slider does.
    /// </summary>
    public float Position
    {
        get
        {
            float range = Range;
            float share = range <= 0 ? 0 : Math.Clamp(offset / range, 0, 1);
            return IsVertical ? 1 - share : share;
        }

        set
        {
            // A slider that shows the position tells it back while the content still moves.
            if (value != Position)
            {
                Rest();
                Offset = Range * (IsVertical ? 1 - value : value);
            }
        }
    }

    /// <summary>Units from the start of the content to the edge of what is seen.</summary>
    public float Offset
    {
        get => offset;
        set
        {
            offset = value;
            Refresh();
        }
    }

    public event Action<float>? Moved;

    /// <summary>How far the content can be moved.</summary>
    protected float Range => Math.Max(0, ContentLength - ViewLength);

    protected float ViewLength => Along(this.Rect().Size);

    protected abstract float ContentLength { get; }

    /// <summary>Moves to an offset over some real seconds, at once when they are 0. A touch ends the way.</summary>
    public void ScrollTo(float target, float seconds, Ease ease = Ease.OutQuad)
    {
        Rest();
        target = Math.Clamp(target, 0, Range);
        if (seconds <= 0)
        {
            Offset = target;
        }
        else
        {
            Tween.To(() => offset, v => Offset = v, target, seconds).With(ease).On(this).Named(way).InRealTime();
        }
    }

    /// <summary>The same to a share of the way, as <see cref="Position"/> tells it.</summary>
    public void ScrollToPosition(float position, float seconds) => ScrollTo(Range * (IsVertical ? 1 - position : position), seconds);

    /// <summary>Moves just so far that a control inside the area stands well within it, with what comes before and after it.</summary>
    public void Reveal(RectTransform control, float seconds = 0.15f)
    {
        const float FreeShare = 1 / 3f;
        var rect = this.Rect();
        var box = control.Box;
        var low = rect.ToLocal(control.ToWorld(new(box.X, box.Y, 0)));
        var high = rect.ToLocal(control.ToWorld(new(box.Z, box.W, 0)));
        var (start, end) = IsVertical
            ? (rect.Box.W - high.Y, rect.Box.W - low.Y)
            : (low.X - rect.Box.X, high.X - rect.Box.X);
        float free = Math.Min(ViewLength * FreeShare, (ViewLength - (end - start)) / 2);
        float way = Math.Min(0, start - free) + Math.Max(0, end + free - ViewLength);
        if (way != 0)
        {
            ScrollTo(offset + way, seconds);
        }
    }

    public bool OnHold(PointerPress press)
    {
        fingers++;
        bool catches = Math.Abs(speed) > CatchSpeed;
        Rest();
        return catches;
    }

    public bool TakesDrag(PointerPress press)
    {
        var way = this.Rect().ToUnits(press.Position - press.Start);
        float along = Math.Abs(Along(way));
        return along > DragThreshold && along >= Math.Abs(IsVertical ? way.X : way.Y);
    }

    public void OnDrag(PointerPress press, Vector2 moved)
    {
        var way = this.Rect().ToUnits(moved);
        float step = IsVertical ? way.Y : -way.X;

        // Beyond an end the content follows ever less.
        float beyond = offset < 0 ? -offset : Math.Max(0, offset - Range);
        step *= 1 - Math.Min(0.9f, beyond / Math.Max(1, ViewLength) * 2);
        draggedNow += step;
        Offset += step;
    }

    public void OnDrop(PointerPress press) => fingers = Math.Max(0, fingers - 1);

    public void OnWheel(float notches)
    {
        float target = Math.Clamp((goal ?? offset) - (notches * WheelShare * ViewLength), 0, Range);
        Rest();
        goal = target;
    }

    void ITreeEffect.Apply(ref TreeState state) => state.ClipTo(this.Rect());

    /// <summary>Shows the content at the present offset.</summary>
    protected abstract void Arrange();

    protected internal override void OnDisable()
    {
        fingers = 0;
        Rest();
    }

    protected internal override void Update()
    {
        float seconds = Math.Max(Time.RealFrameSeconds, 0.001f);
        if (fingers > 0)
        {
            speed += ((draggedNow / seconds) - speed) * (1 - MathF.Exp(-25 * seconds));
            draggedNow = 0;
            return;
        }

        float end = Math.Clamp(offset, 0, Range);
        float pull = 1 - MathF.Exp(-Pull * seconds);
        if (offset != end)
        {
            speed = 0;
            goal = null;
            Offset = Math.Abs(end - offset) < 0.3f ? end : offset + ((end - offset) * pull);
        }
        else if (goal is { } target)
        {
            goal = Math.Abs(target - offset) < 0.3f ? null : target;
            Offset = goal is null ? target : offset + ((target - offset) * pull);
        }
        else if (speed != 0)
        {
            speed *= MathF.Exp(-Friction * seconds);
            speed = Math.Abs(speed) < LowestSpeed ? 0 : speed;
            Offset += speed * seconds;
        }
        else if (ViewLength != lastView || ContentLength != lastContent)
        {
            Refresh();
        }
    }

    /// <summary>Shows the content anew and reports where it stands.</summary>
    protected void Refresh()
    {
        lastView = ViewLength;
        lastContent = ContentLength;
        Arrange();
        report.Tell(Position, Moved);
    }

    protected float Along(Vector2 size) => IsVertical ? size.Y : size.X;

    private void Rest()
    {
        Tween.Stop(way);
        speed = 0;
        draggedNow = 0;
        goal = null;
    }
}

/// <summary>
/// Shows a part of a larger content and lets it be dragged. A press that moves more than 10 units scrolls and clicks nothing.
/// </summary>
public sealed class ScrollView : ScrollArea
{
    /// <summary>What is moved; a child of the view, as long as what it holds.</summary>
    public RectTransform? Content { get; set; }

    /// <summary>A content that is shorter than the view stands in its middle instead of at its start.</summary>
    public bool CentersShort { get; set; }

    protected override float ContentLength => Content is null ? 0 : Along(Content.Size);

    protected override void Arrange()
    {
        if (Content is not { } content)
        {
            return;
        }

        float start = Offset - (CentersShort ? Math.Max(0, ViewLength - ContentLength) / 2 : 0);
        if (IsVertical)
        {
            content.AnchorMin = content.AnchorMin with { Y = 1 };
            content.AnchorMax = content.AnchorMax with { Y = 1 };
            content.Pivot = content.Pivot with { Y = 1 };
            content.AnchoredPosition = content.AnchoredPosition with { Y = start };
        }
        else
        {
            content.AnchorMin = content.AnchorMin with { X = 0 };
            content.AnchorMax = content.AnchorMax with { X = 0 };
            content.Pivot = content.Pivot with { X = 0 };
            content.AnchoredPosition = content.AnchoredPosition with { X = -start };
        }
    }

    protected internal override void OnEnable() => Arrange();
}
