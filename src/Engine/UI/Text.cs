using System.Numerics;
using Engine.Drawing;

namespace Engine.UI;

/// <summary>Where something stands in the room that it has. Start is left or bottom, End is right or top.</summary>
public enum Align
{
    Start,
    Middle,
    End,
}

/// <summary>
/// A text in its rectangle. It knows <c>&lt;color=#RRGGBB&gt;</c> and <c>&lt;/color&gt;</c>; every other "&lt;" is a character.
/// </summary>
public sealed class Text : Graphic, ILaidOut
{
    private const float SmallestShare = 0.5f;

    private readonly TextLines lines = new();
    private float fontShare = 1;
    private float laidOutWidth = -1;
    private Vector2 laidOutRoom;
    private bool isStale = true;

    public string Content
    {
        get;
        set => Change(ref field, value ?? "");
    } = "";

    /// <summary>"bold", "regular" or "black".</summary>
    public string Font
    {
        get;
        set => Change(ref field, value);
    } = "bold";

    /// <summary>Height of a line in canvas units.</summary>
    public float Size
    {
        get;
        set => Change(ref field, value);
    } = 28;

    public Color Outline { get; set; } = Color.Hex("#1B1633");

    /// <summary>In canvas units; 0 for none.</summary>
    public float OutlineWidth { get; set; }

    /// <summary>Only what a tag colours gets the outline: so it can be read on any ground.</summary>
    public bool OutlinesTagsOnly { get; set; }

    public Align Horizontal { get; set; } = Align.Middle;

    public Align Vertical { get; set; } = Align.Middle;

    /// <summary>Breaks lines at the rectangle's width.</summary>
    public bool Wraps
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>Makes the letters smaller until the text fits, down to half.</summary>
    public bool ShrinksToFit
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The rectangle takes the height that the text needs, and its width too unless the text wraps.</summary>
    public bool FitsContent
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>With <see cref="FitsContent"/>: lines break at this width, and the rectangle is as wide as the longest. 0 for no limit.</summary>
    public float WidestLine
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>How many characters are shown, tags not counted; null shows all.</summary>
    public int? VisibleCharacters { get; set; }

    /// <summary>How many characters there are to show, tags not counted.</summary>
    public int CharacterCount
    {
        get
        {
            LayOut();
            return lines.CharacterCount;
        }
    }

    /// <summary>The size that the text needs; exact without a window too.</summary>
    public Vector2 PreferredSize
    {
        get
        {
            LayOut();
            return fontShare == 1 ? lines.Extent : TextLines.Measure(Content, Font, Size, BreakWidth);
        }
    }

    /// <summary>Moves what is drawn, so that a field can show the end of a long text.</summary>
    internal Vector2 Shift { get; set; }

    private float BreakWidth => WidestLine > 0 ? WidestLine : Wraps ? Rect.Size.X : float.PositiveInfinity;

    public override void Draw(DrawList list)
    {
        var color = DrawnColor;
        if (color.A <= 0 || Content.Length == 0)
        {
            return;
        }

        LayOut();
        float size = Size * fontShare;
        var matrix = Transform.WorldMatrix;
        var outline = Outline with { A = Outline.A * color.A };
        int visible = VisibleCharacters ?? int.MaxValue;
        foreach (var piece in lines.Pieces)
        {
            string text = lines.Visible(piece, visible);
            if (text.Length == 0)
            {
                continue;
            }

            var place = PlaceOf(piece);
            Matrix4x4 turned = new(1, 0, 0, 0, 0, -1, 0, 0, 0, 0, 1, 0, place.X, place.Y, 0, 1);
            var own = piece.Color is { } tagged ? tagged with { A = color.A } : color;
            float outlineWidth = OutlinesTagsOnly && piece.Color is null ? 0 : OutlineWidth;
            list.Text(new(text, Font, size, own, outline, outlineWidth), turned * matrix);
        }
    }

    void ILaidOut.LayOut()
    {
        if (!FitsContent)
        {
            return;
        }

        LayOut();
        var size = Rect.SizeDelta;
        bool keepsWidth = WidestLine <= 0 && Wraps;
        Rect.SizeDelta = new(keepsWidth ? size.X : lines.Extent.X, lines.Extent.Y);
    }

    protected internal override void OnEnable() => MarkStale();

    /// <summary>Where the pen stands after some characters, from the left end of the text's own line, and the line itself.</summary>
    internal (float X, int Line) PenAfter(int characters)
    {
        LayOut();
        return lines.PenAfter(characters);
    }

    /// <summary>The character before which the pen stands at a place of a line, in a text without tags.</summary>
    internal int CharacterAt(float x, int line)
    {
        LayOut();
        return lines.CharacterAt(x, line);
    }

    /// <summary>Paints the ground behind some characters.</summary>
    internal void DrawGround(DrawList list, int from, int to, Color color)
    {
        LayOut();
        float size = Size * fontShare;
        foreach (var piece in lines.Pieces)
        {
            int first = Math.Clamp(from - piece.First, 0, piece.Text.Length);
            int end = Math.Clamp(to - piece.First, 0, piece.Text.Length);
            if (first < end)
            {
                var place = PlaceOf(piece);
                float left = place.X + TextMeasure.Width(piece.Text.AsSpan(0, first), Font, size);
                float right = place.X + TextMeasure.Width(piece.Text.AsSpan(0, end), Font, size);
                list.Box(Texture.White, new(left, place.Y - size, right, place.Y), new(0, 1, 1, 0), Transform.WorldMatrix, color);
            }
        }
    }

    // Its upper left corner.
    private Vector2 PlaceOf(in TextPiece piece)
    {
        var box = Rect.Box;
        float room = box.Z - box.X - piece.LineWidth;
        float x = box.X + piece.X + (Horizontal switch
        {
            Align.Start => 0,
            Align.Middle => room / 2,
            _ => room,
        });
        float top = Vertical switch
        {
            Align.Start => box.Y + lines.Extent.Y,
            Align.Middle => (box.Y + box.W + lines.Extent.Y) / 2,
            _ => box.W,
        };
        return new Vector2(x, top - (piece.Line * Size * fontShare)) + Shift;
    }

    private void Change<T>(ref T field, T value)
    {
        if (!EqualityComparer<T>.Default.Equals(field, value))
        {
            field = value;
            MarkStale();
        }
    }

    private void MarkStale()
    {
        isStale = true;
        if (FitsContent)
        {
            World.Current.Layout.Add(this);
        }
    }

    private void LayOut()
    {
        float width = BreakWidth;
        var room = ShrinksToFit ? Rect.Size : Vector2.Zero;
        if (!isStale && width == laidOutWidth && room == laidOutRoom)
        {
            return;
        }

        isStale = false;
        laidOutWidth = width;
        laidOutRoom = room;
        fontShare = 1;
        lines.Set(Content, Font, Size, width);
        while (ShrinksToFit && fontShare > SmallestShare && (lines.Extent.X > room.X + 0.01f || lines.Extent.Y > room.Y + 0.01f))
        {
            // A single line needs exactly this share; one that wraps anew is tried in small steps.
            float needed = float.IsInfinity(width) ? fontShare * Math.Min(room.X / lines.Extent.X, room.Y / lines.Extent.Y) : fontShare - 0.05f;
            fontShare = Math.Max(SmallestShare, Math.Min(needed, fontShare - 0.001f));
            lines.Set(Content, Font, Size * fontShare, width);
        }
    }
}
