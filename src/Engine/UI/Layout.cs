using System.Numerics;

namespace Engine.UI;

/// <summary>Something that gives rectangles their place or size from what they hold.</summary>
internal interface ILaidOut
{
    void LayOut();
}

/// <summary>
/// What has to be laid out anew. It is done before the next rectangle is read, or at the end of the frame, so nobody
/// ever sees a place that is out of date.
/// </summary>
internal sealed class LayoutQueue
{
    // Layouts that keep changing each other would never end.
    private const int MostRounds = 1000;

    private readonly Queue<ILaidOut> waiting = new();
    private bool isRunning;

    public bool IsUpToDate => waiting.Count == 0 || isRunning;

    public void Add(ILaidOut changed)
    {
        if (!waiting.Contains(changed))
        {
            waiting.Enqueue(changed);
        }
    }

    public void Run()
    {
        isRunning = true;
        try
        {
            for (int i = 0; i < MostRounds && waiting.TryDequeue(out var next); i++)
            {
                if (next is Component { Enabled: true, IsDestroyed: false, Object: not null })
                {
                    next.LayOut();
                }
            }
        }
        finally
        {
            isRunning = false;
        }
    }
}

public enum LayoutKind
{
    Vertical,
    Horizontal,
    Grid,
}

/// <summary>Asks a layout for a size other than the rectangle's own, or to be passed over.</summary>
public sealed class LayoutElement : Component
{
    public float? PreferredWidth
    {
        get;
        set
        {
            field = value;
            TellGroup();
        }
    }

    public float? PreferredHeight
    {
        get;
        set
        {
            field = value;
            TellGroup();
        }
    }

    /// <summary>The element stays where it is, and the others close up.</summary>
    public bool IsIgnored
    {
        get;
        set
        {
            field = value;
            TellGroup();
        }
    }

    private void TellGroup() => (Object?.Transform as RectTransform)?.Group?.Refresh();
}

/// <summary>
/// Places its active children one after another, in child order: from the top, from the left, or in rows of a grid.
/// </summary>
[RunOrder(-900)]
public sealed class LayoutGroup : Component, ILaidOut
{
    // A smaller difference is no change of size, or groups would answer each other's rounding for ever.
    private const float Rounding = 0.001f;

    public LayoutKind Kind
    {
        get;
        set => Change(ref field, value);
    }

    public Vector2 Spacing
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Left, bottom, right, top.</summary>
    public Vector4 Padding
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The cells of a grid.</summary>
    public Vector2 CellSize
    {
        get;
        set => Change(ref field, value);
    } = new(100, 100);

    public Align Horizontal
    {
        get;
        set => Change(ref field, value);
    } = Align.Middle;

    public Align Vertical
    {
        get;
        set => Change(ref field, value);
    } = Align.End;

    /// <summary>Children get the whole width (vertical) or height (horizontal) of the group.</summary>
    public bool Stretches
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The group itself grows with its children, along the way in which they follow each other.</summary>
    public bool FitsContent
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The group is also as broad as its broadest child.</summary>
    public bool FitsBreadth
    {
        get;
        set => Change(ref field, value);
    }

    private RectTransform Rect => (RectTransform)Transform;

    /// <summary>Has the places worked out anew: before the next one is read, or at the end of the frame.</summary>
    public void Refresh() => World.Current.Layout.Add(this);

    void ILaidOut.LayOut()
    {
        // A group that grows changes the one around it.
        if ((FitsContent || FitsBreadth) && Rect.Group is { } outer)
        {
            ((ILaidOut)outer).LayOut();
            return;
        }

        Arrange();
    }

    protected internal override void OnEnable() => Refresh();

    private static float Start(Align align, float room) => align switch
    {
        Align.Start => 0,
        Align.Middle => room / 2,
        _ => room,
    };

    private static float FromTop(Align align, float room) => room - Start(align, room);

    private void Change<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            Refresh();
        }
    }

    private void Arrange()
    {
        var children = ListPool<RectTransform>.Take();
        foreach (var child in Object.Children)
        {
            if (child.ActiveSelf && child.Transform is RectTransform rect && child.Get<LayoutElement>() is not { IsIgnored: true })
            {
                children.Add(rect);
            }
        }

        if (Kind == LayoutKind.Grid)
        {
            ArrangeGrid(children);
        }
        else
        {
            ArrangeLine(children, Kind == LayoutKind.Horizontal);
        }

        ListPool<RectTransform>.Return(children);
    }

    private void ArrangeLine(List<RectTransform> children, bool isHorizontal)
    {
        var inner = Inner();
        float spacing = isHorizontal ? Spacing.X : Spacing.Y;
        float length = spacing * Math.Max(0, children.Count - 1);
        float breadth = 0;
        foreach (var child in children)
        {
            Settle(child, Stretches ? (isHorizontal ? inner with { X = 0 } : inner with { Y = 0 }) : Vector2.Zero);
            length += isHorizontal ? child.Size.X : child.Size.Y;
            breadth = Math.Max(breadth, isHorizontal ? child.Size.Y : child.Size.X);
        }

        Grow(isHorizontal ? new(length, breadth) : new(breadth, length), isHorizontal);
        inner = Inner();
        float at = isHorizontal
            ? Start(Horizontal, inner.X - length)
            : FromTop(Vertical, inner.Y - length);
        foreach (var child in children)
        {
            var size = child.Size;
            if (isHorizontal)
            {
                Put(child, at, FromTop(Vertical, inner.Y - size.Y));
                at += size.X + spacing;
            }
            else
            {
                Put(child, Start(Horizontal, inner.X - size.X), at);
                at += size.Y + spacing;
            }
        }
    }

    private void ArrangeGrid(List<RectTransform> children)
    {
        var inner = Inner();
        int columns = Math.Max(1, (int)((inner.X + Spacing.X + 0.01f) / (CellSize.X + Spacing.X)));
        int rows = (children.Count + columns - 1) / columns;
        int widest = Math.Min(columns, children.Count);
        var step = CellSize + Spacing;
        var used = (step * new Vector2(widest, rows)) - Spacing;
        Grow(Vector2.Max(Vector2.Zero, used), isHorizontal: false);
        inner = Inner();
        float left = Start(Horizontal, inner.X - used.X);
        float top = FromTop(Vertical, inner.Y - used.Y);
        for (int i = 0; i < children.Count; i++)
        {
            Settle(children[i], CellSize);
            Put(children[i], left + (i % columns * step.X), top + (i / columns * step.Y));
        }
    }

    private Vector2 Inner() => Rect.Size - new Vector2(Padding.X + Padding.Z, Padding.Y + Padding.W);

    /// <summary>Gives a child the size that it asks for or that is given (0 leaves it) and lets it arrange what it holds.</summary>
    private static void Settle(RectTransform child, Vector2 given)
    {
        var element = child.Object.Get<LayoutElement>();
        float width = given.X > 0 ? given.X : element?.PreferredWidth ?? child.Size.X;
        float height = given.Y > 0 ? given.Y : element?.PreferredHeight ?? child.Size.Y;
        child.AnchorMin = child.AnchorMax = new(0, 1);
        child.SizeDelta = new(width, height);
        if (child.Object.Get<LayoutGroup>() is { Enabled: true } group)
        {
            group.Arrange();
        }
        else if (child.Object.Get<Text>() is { FitsContent: true } text)
        {
            ((ILaidOut)text).LayOut();
        }
    }

    private void Grow(Vector2 content, bool isHorizontal)
    {
        var padded = content + new Vector2(Padding.X + Padding.Z, Padding.Y + Padding.W);
        var missing = padded - Rect.Size;
        bool growsX = (isHorizontal ? FitsContent : FitsBreadth) && Math.Abs(missing.X) > Rounding;
        bool growsY = (isHorizontal ? FitsBreadth : FitsContent) && Math.Abs(missing.Y) > Rounding;
        Rect.SizeDelta += new Vector2(growsX ? missing.X : 0, growsY ? missing.Y : 0);
    }

    // From the top left of the room inside the padding to the top left of the child.
    private void Put(RectTransform child, float right, float down)
    {
        var size = child.Size;
        child.AnchoredPosition = new(
            Padding.X + right + (child.Pivot.X * size.X),
            -Padding.W - down - ((1 - child.Pivot.Y) * size.Y));
    }
}
