using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Gives each press of the mouse or a finger to the topmost thing under it, in drawing order, and from there up to the
/// first that handles it. Nothing below gets it.
/// </summary>
public sealed class PointerRouter
{
    // Many people click twice where once is enough. What has opened under the second click was not meant by it. It counts how long
    // that could be seen: a frame that opens much can take longer than both clicks.
    private const double DoubleClickSeconds = 0.35;
    private const float DoubleClickReach = 12;

    private readonly World world;
    private readonly Press?[] presses = new Press?[Touch.FirstKey];

    // By finger; it outlives the press, so that the frame in which the finger is lifted still knows.
    private readonly bool[] taken = new bool[Touch.FirstKey];
    private (IClickHandler? Clicked, Vector2 Place, double At) lastClick;
    private IHoverHandler? hovered;
    private Vector2 mouse = new(float.NaN);

    internal PointerRouter(World world) => this.world = world;

    /// <summary>The topmost object at a point, in pixels, that takes presses; null when there is none.</summary>
    public SceneObject? Topmost(Vector2 pixel)
    {
        Search search = new(pixel, Camera.Main?.ToWorld(pixel) ?? default);
        search.Look(world.ActiveComponents);
        return search.Found;
    }

    /// <summary>Something here has taken the press of this finger, or that which it has just ended.</summary>
    internal bool HasTaken(int finger) => finger < Touch.FirstKey && taken[finger];

    internal void Run(IReadOnlyList<Touch> touches, InputFrame frame)
    {
        for (int i = 0; i < touches.Count; i++)
        {
            var touch = touches[i];
            if (touch.IsKey)
            {
                continue;
            }

            if (touch.Phase == TouchPhase.Began)
            {
                Begin(touch);
            }
            else if (presses[touch.Finger] is { } press)
            {
                Move(press, touch);
                if (touch.Phase is TouchPhase.Ended or TouchPhase.Cancelled)
                {
                    presses[touch.Finger] = null;
                    End(press, touch);

                    // What the mouse lies over has to hear it again after the press.
                    Hover(null);
                    mouse = new(float.NaN);
                }
            }
        }

        if (frame.Wheel != 0 && HandlerAbove<IWheelHandler>(Topmost(frame.MousePosition)) is { } wheel)
        {
            Tell(wheel, default, new(0, frame.Wheel), static (h, _, notches) => h.OnWheel(notches.Y));
        }

        if (frame.MousePosition != mouse && presses[0] is null)
        {
            mouse = frame.MousePosition;
            Hover(HandlerAbove<IHoverHandler>(Topmost(mouse)));
        }
    }

    private static T? HandlerAbove<T>(SceneObject? o)
        where T : class
    {
        for (; o is not null; o = o.Parent)
        {
            for (int i = 0; i < o.Components.Count; i++)
            {
                // Nothing hears of a pointer before its start.
                if (o.Components[i] is T handler && o.Components[i] is { IsActiveAndEnabled: true, IsStarted: true })
                {
                    return handler;
                }
            }
        }

        return null;
    }

    // An error in one handler ends that call only.
    private static void Tell<T>(T handler, PointerPress press, Vector2 moved, Action<T, PointerPress, Vector2> call)
        where T : class
    {
        if (!handler.IsAlive())
        {
            return;
        }

        try
        {
            call(handler, press, moved);
        }
        catch (Exception e)
        {
            Log.Exception(e, handler);
        }
    }

    private void Begin(Touch touch)
    {
        var target = Topmost(touch.Position);
        Press press = new()
        {
            Start = touch.Position,
            Last = touch.Position,
            Pressed = HandlerAbove<IPressHandler>(target),
            Clicked = HandlerAbove<IClickHandler>(target),
        };
        presses[touch.Finger] = press;
        PointerPress now = new(touch.Finger, touch.Position, touch.Position);
        for (var held = HandlerAbove<IDragHandler>(target); held is not null; held = HandlerAbove<IDragHandler>(((Component)held).Object.Parent))
        {
            press.Held.Add(held);
            Tell(held, now, default, (h, p, _) => press.IsSpent |= h.OnHold(p));
        }

        taken[touch.Finger] = press.Pressed is not null || press.Clicked is not null || press.Held.Count > 0;
        if (press.IsSpent || IsRestOfDoubleClick(press))
        {
            press.Clicked = null;
            press.Pressed = null;
        }

        if (press.Pressed is { } pressed)
        {
            Tell(pressed, now, default, static (h, p, _) => h.OnPress(p));
        }
    }

    private bool IsRestOfDoubleClick(Press press) =>
        press.Clicked is not null && lastClick.Clicked is not null && !ReferenceEquals(press.Clicked, lastClick.Clicked)
        && Time.SeenNow - lastClick.At < DoubleClickSeconds && Vector2.Distance(press.Start, lastClick.Place) < DoubleClickReach;

    private void Move(Press press, Touch touch)
    {
        var moved = touch.Position - press.Last;
        if (moved == Vector2.Zero)
        {
            return;
        }

        press.Last = touch.Position;
        PointerPress now = new(touch.Finger, touch.Position, press.Start);
        if (press.Dragged is null && TakerOf(press, now) is { } taker)
        {
            press.Dragged = taker;
            press.Clicked = null;
            moved = touch.Position - press.Start;
            if (press.Pressed is { } pressed && !ReferenceEquals(pressed, taker))
            {
                press.Pressed = null;
                Tell(pressed, now, default, static (h, p, _) => h.OnRelease(p));
            }
        }

        if (press.Dragged is { } dragged)
        {
            Tell(dragged, now, moved, static (h, p, m) => h.OnDrag(p, m));
        }
        else if (press.Clicked is IHoverHandler hover)
        {
            bool isOver = ReferenceEquals(HandlerAbove<IClickHandler>(Topmost(touch.Position)), press.Clicked);
            Tell(hover, now, new(isOver ? 1 : 0), static (h, _, over) => h.OnHover(over.X > 0));
        }
    }

    // A play may be steered by dragging, so a move takes no memory.
    private static IDragHandler? TakerOf(Press press, in PointerPress now)
    {
        foreach (var held in press.Held)
        {
            if (held.IsAlive() && held.TakesDrag(now))
            {
                return held;
            }
        }

        return null;
    }

    private void End(Press press, Touch touch)
    {
        PointerPress now = new(touch.Finger, touch.Position, press.Start);
        bool isClick = touch.Phase == TouchPhase.Ended && press.Clicked is not null
            && ReferenceEquals(HandlerAbove<IClickHandler>(Topmost(touch.Position)), press.Clicked);
        if (press.Pressed is { } pressed)
        {
            Tell(pressed, now, default, static (h, p, _) => h.OnRelease(p));
        }

        foreach (var held in press.Held)
        {
            Tell(held, now, default, static (h, p, _) => h.OnDrop(p));
        }

        if (isClick)
        {
            lastClick = (press.Clicked, touch.Position, Time.SeenNow);
            if (press.Clicked is Control control)
            {
                world.Input.KeyFocus.GoTo(control);
            }

            Tell(press.Clicked!, now, default, static (h, p, _) => h.OnClick(p));
        }
    }

    private void Hover(IHoverHandler? now)
    {
        if (ReferenceEquals(now, hovered))
        {
            return;
        }

        if (hovered is { } before)
        {
            Tell(before, default, default, static (h, _, _) => h.OnHover(false));
        }

        hovered = now;
        if (now is not null)
        {
            Tell(now, default, default, static (h, _, _) => h.OnHover(true));
        }
    }

    /// <summary>What a finger came down on, kept until it goes.</summary>
    private sealed class Press
    {
        public required Vector2 Start { get; init; }

        /// <summary>Everything that could be dragged, nearest first: a list may let a drag pass that runs across it.</summary>
        public List<IDragHandler> Held { get; } = [];

        /// <summary>The press has stopped a movement, and that was its whole effect.</summary>
        public bool IsSpent { get; set; }

        public Vector2 Last { get; set; }

        public IPressHandler? Pressed { get; set; }

        public IClickHandler? Clicked { get; set; }

        public IDragHandler? Dragged { get; set; }
    }

    /// <summary>Finds the topmost thing at a point in the common order of sprites and canvases.</summary>
    private struct Search(Vector2 pixel, Vector3 point)
    {
        private int order;
        private float z;

        public SceneObject? Found { get; private set; }

        public void Look(List<Component> components)
        {
            foreach (var component in components)
            {
                var o = component.Object;
                switch (component)
                {
                    case Canvas canvas when IsAbove(canvas.SortingOrder, o):
                        Take(canvas.Touched(pixel), canvas.SortingOrder, o);
                        break;
                    case TouchArea area when area.Covers(point) && IsReached(o):
                        int own = o.Get<Renderer>()?.SortingOrder ?? 0;
                        Take(IsAbove(own, o) ? o : null, own, o);
                        break;
                }
            }
        }

        // A sprite among controls can be locked, hidden or cut off with them.
        private readonly bool IsReached(SceneObject o)
        {
            if (o.GetInParent<Canvas>() is not { } canvas)
            {
                return true;
            }

            var state = canvas.StateOf(o);
            return !state.IsUntouchable && state.Alpha > 0 && state.Shows(pixel);
        }

        // What comes later in the hierarchy lies above its equals.
        private readonly bool IsAbove(int otherOrder, SceneObject other) =>
            Found is null || otherOrder > order || (otherOrder == order && other.Transform.Position.Z <= z);

        private void Take(SceneObject? touched, int itsOrder, SceneObject o)
        {
            if (touched is not null)
            {
                Found = touched;
                order = itsOrder;
                z = o.Transform.Position.Z;
            }
        }
    }
}
