using System.Globalization;
using System.Numerics;
using Engine.Drawing;

namespace Engine.UI;

/// <summary>A line or several that the player writes.</summary>
public sealed class InputField : Control, IDragHandler
{
    private const double BlinkSeconds = 0.53;

    private ChangeReport<string> report = new("");
    private int caret;

    // The other end of what is selected; without a selection it stands at the caret.
    private int anchor;
    private double caretMovedAt;

    public string Content
    {
        get;
        set
        {
            field = TextMeasure.Join(value ?? "");
            (caret, anchor) = (Math.Min(caret, field.Length), Math.Min(anchor, field.Length));
            Show();
            report.Tell(field, Changed);
        }
    } = "";

    /// <summary>Says what belongs here until somebody writes.</summary>
    public string Placeholder
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = "";

    public bool HasManyLines { get; set; }

    /// <summary>How many characters may be written; 0 for any number.</summary>
    public int LongestContent { get; set; }

    /// <summary>Letters that are typed while no field has the focus go here, and replace the old content.</summary>
    public bool IsWaiting { get; set; }

    /// <summary>Keys write here, and nowhere else, while it is true.</summary>
    public bool HasFocus { get; private set; }

    /// <summary>Shows the content or the placeholder; a child of the field.</summary>
    public Text? Label { get; set; }

    /// <summary>Stands where the next letter will go; a child of the label, at its left.</summary>
    public Image? Caret { get; set; }

    /// <summary>Lies behind the letters that are selected.</summary>
    public TextMark? Selection { get; set; }

    public Color ContentColor { get; set; } = Color.Hex("#1B1633");

    public Color PlaceholderColor { get; set; } = Color.Hex("#B08D66");

    public event Action<string>? Changed;

    /// <summary>The player pressed Enter in a field of one line.</summary>
    public event Action<string>? Submitted;

    private (int From, int To) Selected => (Math.Min(caret, anchor), Math.Max(caret, anchor));

    public override void OnClick(PointerPress press)
    {
        Focus();
        MoveCaret(CharacterAt(press.Position));
    }

    public void OnDrag(PointerPress press, Vector2 moved)
    {
        if (!HasFocus)
        {
            Focus();
        }

        anchor = CharacterAt(press.Start);
        caret = CharacterAt(press.Position);
        Show();
    }

    public void Focus()
    {
        HasFocus = true;
        InputState.Shared.IsTyping = true;
        InputState.Shared.KeyFocus.GoTo(this);
        MoveCaret(Content.Length);
    }

    public void Blur()
    {
        if (HasFocus)
        {
            HasFocus = false;
            InputState.Shared.IsTyping = false;
            MoveCaret(caret);
        }
    }

    internal override void Use() => Focus();

    /// <summary>Takes the letters of this frame, which were written to nobody.</summary>
    internal void Begin()
    {
        Focus();
        if (IsWaiting)
        {
            anchor = 0;
            Show();
        }
    }

    protected internal override void OnEnable() => Show();

    protected internal override void OnDisable() => Blur();

    protected internal override void Update()
    {
        if (!HasFocus)
        {
            return;
        }

        // A new scene has let go of the keys; a field that outlives the scenes takes them again.
        var input = InputState.Shared;
        input.IsTyping = true;
        for (int i = 0; i < input.Typed.Count; i++)
        {
            Insert(input.Typed[i]);
        }

        for (int i = 0; i < input.Keys.Count && HasFocus; i++)
        {
            if (input.Keys[i].IsDown)
            {
                Press(input.Keys[i].Key);
            }
        }

        for (int i = 0; i < input.Touches.Count; i++)
        {
            var touch = input.Touches[i];
            if (touch.Phase == TouchPhase.Began && !this.Rect().CoversPixel(touch.Position))
            {
                Blur();
                return;
            }
        }

        if (Caret is { } mark)
        {
            mark.Enabled = HasFocus && (Time.RealNow - caretMovedAt) % (2 * BlinkSeconds) < BlinkSeconds;
        }
    }

    private void Press(Key key)
    {
        var (from, to) = Selected;
        switch (key)
        {
            case Key.SelectAll:
                (anchor, caret) = (0, Content.Length);
                Show();
                break;
            case Key.Backspace or Key.Delete when from < to:
                Replace(from, to, "");
                break;
            case Key.Backspace when caret > 0:
                Replace(Step(-1), caret, "");
                break;
            case Key.Delete when caret < Content.Length:
                Replace(caret, Step(1), "");
                break;
            case Key.Left:
                MoveCaret(from < to ? from : Step(-1));
                break;
            case Key.Right:
                MoveCaret(from < to ? to : Step(1));
                break;
            case Key.Up or Key.Down when HasManyLines && Label is { } label:
                var (x, line) = label.PenAfter(caret);
                MoveCaret(label.CharacterAt(x, line + (key == Key.Up ? -1 : 1)));
                break;
            case Key.Home:
                MoveCaret(0);
                break;
            case Key.End:
                MoveCaret(Content.Length);
                break;
            case Key.Enter when HasManyLines:
                Insert("\n");
                break;
            case Key.Up or Key.Down or Key.Tab:
                Leave(key);
                break;
            case Key.Enter:
                Leave(key);
                Submitted.Raise(Content);
                break;
            case Key.Escape:
                Blur();
                break;
        }
    }

    private void Leave(Key key)
    {
        // Another field may have the focus before this frame ends.
        InputState.Shared.Take(key);
        Blur();
        InputState.Shared.KeyFocus.LeaveField(key);
    }

    private void Insert(string typed)
    {
        string clean = string.Concat(typed.Where(c => !char.IsControl(c) || (c == '\n' && HasManyLines)));
        var (from, to) = Selected;
        int room = LongestContent > 0 ? LongestContent - Content.Length + to - from : int.MaxValue;
        if (clean.Length > room)
        {
            // Of a pasted text as much as there is room for, but no half letters.
            clean = clean[..(room > 0 && char.IsHighSurrogate(clean[room - 1]) ? room - 1 : Math.Max(0, room))];
        }

        if (clean.Length > 0)
        {
            Replace(from, to, clean);
        }
    }

    private void Replace(int from, int to, string with)
    {
        string before = TextMeasure.Join(Content[..from] + with);
        string after = Content[to..];
        caret = anchor = before.Length;
        Content = before + after;
    }

    private void MoveCaret(int to)
    {
        caret = anchor = to;
        Show();
    }

    // A letter that is made of several characters is passed, and removed, as a whole.
    private int Step(int direction)
    {
        int[] starts = StringInfo.ParseCombiningCharacters(Content);
        int at = Array.BinarySearch(starts, caret);
        int next = (at < 0 ? starts.Length : at) + direction;
        return next < 0 ? 0 : next >= starts.Length ? Content.Length : starts[next];
    }

    private int CharacterAt(Vector2 pixel)
    {
        if (Label is not { } label || Content.Length == 0)
        {
            return 0;
        }

        var point = label.Rect.FromPixel(pixel) - new Vector2(label.Rect.Box.X, label.Rect.Box.W) - label.Shift;
        return label.CharacterAt(point.X, HasManyLines ? (int)(-point.Y / label.Size) : 0);
    }

    protected override void Show()
    {
        if (Label is not { } label)
        {
            return;
        }

        bool isEmpty = Content.Length == 0;
        label.Content = isEmpty && !HasFocus ? Placeholder : Content;
        label.Color = isEmpty ? PlaceholderColor : ContentColor;
        label.Wraps = HasManyLines;
        label.Vertical = HasManyLines ? Align.End : Align.Middle;
        caretMovedAt = Time.RealNow;
        Selection?.Range = Selected;
        var (x, line) = isEmpty ? (0, 0) : label.PenAfter(caret);

        // What is longer than the field is moved so far that the caret can be seen.
        label.Shift = !HasFocus ? Vector2.Zero
            : HasManyLines ? new(0, Math.Max(0, ((line + 1) * label.Size) - label.Rect.Size.Y))
            : new(-Math.Max(0, x - label.Rect.Size.X), 0);
        if (Caret is { } mark)
        {
            mark.Enabled = HasFocus;
            mark.Rect.AnchorMin = mark.Rect.AnchorMax = mark.Rect.Pivot = HasManyLines ? Anchor.TopLeft : Anchor.Left;
            mark.Rect.AnchoredPosition = new Vector2(x, -line * label.Size) + label.Shift;
        }
    }
}

/// <summary>Paints the ground behind some letters of a text.</summary>
public sealed class TextMark : Graphic
{
    public Text? Label { get; set; }

    /// <summary>The first character, and the one after the last.</summary>
    public (int From, int To) Range { get; set; }

    public override void Draw(DrawList list)
    {
        if (Range.From < Range.To)
        {
            Label?.DrawGround(list, Range.From, Range.To, DrawnColor);
        }
    }
}
