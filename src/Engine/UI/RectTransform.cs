using System.Numerics;

namespace Engine.UI;

/// <summary>
/// The rectangle of a control, in canvas units. Two anchors (shares of the parent's rectangle) carry it: its size is
/// what lies between them plus <see cref="SizeDelta"/>, and its pivot stands <see cref="AnchoredPosition"/> away from
/// the same share of the space between them.
/// </summary>
public sealed class RectTransform : Transform
{
    private static readonly Vector2 Middle = new(0.5f, 0.5f);

    private Vector2 anchorMin = Middle;
    private Vector2 anchorMax = Middle;
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100, 100);
    private Vector2 pivot = Middle;
    private Vector2 size;
    private bool isSizeStale = true;
    private float z;

    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Change(ref anchorMin, value);
    }

    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Change(ref anchorMax, value);
    }

    public Vector2 AnchoredPosition
    {
        get
        {
            BringUpToDate();
            return anchoredPosition;
        }

        set
        {
            if (anchoredPosition != value)
            {
                anchoredPosition = value;
                MarkMoved();
            }
        }
    }

    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Change(ref sizeDelta, value);
    }

    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>The size as it is laid out.</summary>
    public Vector2 Size
    {
        get
        {
            BringUpToDate();
            if (isSizeStale)
            {
                size = sizeDelta + (ParentSize * (anchorMax - anchorMin));
                isSizeStale = false;
            }

            return size;
        }
    }

    /// <summary>The rectangle relative to the pivot: left, bottom, right, top.</summary>
    public Vector4 Box => new(-pivot.X * Size.X, -pivot.Y * Size.Y, (1 - pivot.X) * Size.X, (1 - pivot.Y) * Size.Y);

    /// <summary>How far the edges lie inside those of the space between the anchors: left, bottom, right, top.</summary>
    public Vector4 Offsets
    {
        get
        {
            var low = anchoredPosition - (pivot * sizeDelta);
            var high = low + sizeDelta;
            return new(low.X, low.Y, -high.X, -high.Y);
        }

        set
        {
            SizeDelta = new(-value.Z - value.X, -value.W - value.Y);
            AnchoredPosition = new Vector2(value.X, value.Y) + (pivot * sizeDelta);
        }
    }

    public override Vector3 LocalPosition
    {
        get => new(Anchor + AnchoredPosition, z);
        set
        {
            AnchoredPosition = new Vector2(value.X, value.Y) - Anchor;
            if (z != value.Z)
            {
                z = value.Z;
                MarkMoved();
            }
        }
    }

    /// <summary>What lays this rectangle out together with its siblings, if anything does.</summary>
    internal LayoutGroup? Group => Object.Parent?.Get<LayoutGroup>() is { Enabled: true } group ? group : null;

    private Vector2 ParentSize => Parent is RectTransform parent ? parent.Size : Vector2.Zero;

    // The point that the pivot is measured from, relative to the parent's pivot.
    private Vector2 Anchor
    {
        get
        {
            var parentPivot = Parent is RectTransform parent ? parent.pivot : Middle;
            return ParentSize * (anchorMin + ((anchorMax - anchorMin) * pivot) - parentPivot);
        }
    }

    /// <summary>Whether a point of the world lies inside the rectangle.</summary>
    public bool Covers(Vector2 point)
    {
        var m = WorldMatrix;
        float area = (m.M11 * m.M22) - (m.M12 * m.M21);
        if (area == 0)
        {
            return false;
        }

        float x = point.X - m.M41;
        float y = point.Y - m.M42;
        float localX = ((x * m.M22) - (y * m.M21)) / area;
        float localY = ((y * m.M11) - (x * m.M12)) / area;
        var box = Box;
        return localX >= box.X && localX <= box.Z && localY >= box.Y && localY <= box.W;
    }

    /// <summary>A point of the picture, in pixels, as seen from the pivot in the rectangle's own units.</summary>
    public Vector2 FromPixel(Vector2 pixel)
    {
        var local = ToLocal(new Vector3(PlaceOf(pixel), 0));
        return new(local.X, local.Y);
    }

    public bool CoversPixel(Vector2 pixel) => Covers(PlaceOf(pixel));

    /// <summary>A way over the picture, in pixels, in the rectangle's own units.</summary>
    public Vector2 ToUnits(Vector2 pixels) => FromPixel(pixels) - FromPixel(Vector2.Zero);

    /// <summary>Fills the parent, with these distances from its edges.</summary>
    public RectTransform Fill(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        AnchorMin = Vector2.Zero;
        AnchorMax = Vector2.One;
        Offsets = new(left, bottom, right, top);
        return this;
    }

    /// <summary>A fixed size whose pivot stands at a share of the parent, moved by some units.</summary>
    public RectTransform Place(Vector2 anchor, Vector2 position, Vector2 fixedSize, Vector2? ownPivot = null)
    {
        AnchorMin = AnchorMax = anchor;
        Pivot = ownPivot ?? Middle;
        SizeDelta = fixedSize;
        AnchoredPosition = position;
        return this;
    }

    protected internal override void ParentChanged()
    {
        MarkResized();
        base.ParentChanged();
    }

    private Vector2 PlaceOf(Vector2 pixel) => Object.GetInParent<Canvas>(hidden: true)?.ToPlace(pixel) ?? pixel;

    protected internal override void ChildrenChanged() => Object.Get<LayoutGroup>()?.Refresh();

    protected override void BringUpToDate()
    {
        if (World.Current.Layout is { IsUpToDate: false } layout)
        {
            layout.Run();
        }
    }

    private void MarkResized()
    {
        Group?.Refresh();
        if (Object.Get<ILaidOut>() is { } own)
        {
            World.Current.Layout.Add(own);
        }

        MarkMoved();
        if (isSizeStale)
        {
            return;
        }

        isSizeStale = true;
        var children = Object.Children;
        for (int i = 0; i < children.Count; i++)
        {
            (children[i].Transform as RectTransform)?.ParentResized();
        }
    }

    // The group around it has seen to the change already.
    private void ParentResized()
    {
        if (anchorMin != anchorMax)
        {
            MarkResized();
        }
        else
        {
            MarkMoved();
        }
    }

    private void Change(ref Vector2 field, Vector2 value)
    {
        if (field != value)
        {
            field = value;
            MarkResized();
        }
    }
}
