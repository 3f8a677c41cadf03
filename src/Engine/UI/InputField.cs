using System.Globalization;
using Engine.Drawing;

namespace Engine.UI;

/// <summary>A line or several that the player writes.</summary>
public sealed class InputField : Component, IClickHandler
{
    private const double BlinkSeconds = 0.53;

    private ChangeReport<string> report = new("");
    private int caret;
    private double caretMovedAt;
    private bool isAllSelected;

    public string Content
    {
        get;
        set
        {
            field = TextMeasure.Join(value ?? "");
            caret = Math.Min(caret, field.Length);
            Show();
            report.Tell(field, Changed);
        }
    } = "";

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

    /// <summary>Keys write here, and nowhere else, while it is true.</summary>
    public bool HasFocus { get; private set; }

    /// <summary>Shows the content or the placeholder; a child of the field.</summary>
    public Text? Label { get; set; }

    /// <summary>Stands where the next letter will go; a child of the label, at its left.</summary>
    public Image? Caret { get; set; }

    /// <summary>Lies behind the letters while all of them are selected; a child of the label's parent.</summary>
    public Image? Selection { get; set; }

    public Color ContentColor { get; set; } = Color.Hex("#1B1633");

    public Color PlaceholderColor { get; set; } = Color.Hex("#B08D66");

    public event Action<string>? Changed;

    /// <summary>The player pressed Enter in a field of one line.</summary>
    public event Action<string>? Submitted;

    public void OnClick(PointerPress press)
    {
        Focus();
        isAllSelected = false;
        if (Label is { } label && !HasManyLines)
        {
            caret = TextMeasure.Fit(Content, label.Font, label.Size, label.Rect.FromPixel(press.Position).X - label.Rect.Box.X - label.Shift + (label.Size / 5));
            Show();
        }
    }

    public void Focus()
    {
        HasFocus = true;
        InputState.Shared.IsTyping = true;
        caret = Content.Length;
        Show();
    }

    public void Blur()
    {
        if (HasFocus)
        {
            HasFocus = isAllSelected = false;
            InputState.Shared.IsTyping = false;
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

        var input = InputState.Shared;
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
        switch (key)
        {
            case Key.SelectAll:
                isAllSelected = Content.Length > 0;
                MoveCaret(Content.Length);
                return;
            case Key.Backspace or Key.Delete when isAllSelected:
                Replace(0, Content.Length, "");
                break;
            case Key.Backspace when caret > 0:
                int before = Step(-1);
                Replace(before, caret, "");
                break;
            case Key.Delete when caret < Content.Length:
                Replace(caret, Step(1), "");
                break;
            case Key.Left:
                MoveCaret(Step(-1));
                break;
            case Key.Right:
                MoveCaret(Step(1));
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
            case Key.Enter:
                Blur();
                Submitted.Raise(Content);
                break;
            case Key.Escape:
                Blur();
                break;
        }

        if (isAllSelected)
        {
            isAllSelected = false;
            Show();
        }
    }

    private void Insert(string typed)
    {
        string clean = string.Concat(typed.Where(c => !char.IsControl(c) || (c == '\n' && HasManyLines)));
        var (from, to) = isAllSelected ? (0, Content.Length) : (caret, caret);
        int room = LongestContent > 0 ? LongestContent - Content.Length + to - from : int.MaxValue;
        if (clean.Length > 0 && clean.Length <= room)
        {
            isAllSelected = false;
            Replace(from, to, clean);
        }
    }

    private void Replace(int from, int to, string with)
    {
        string before = TextMeasure.Join(Content[..from] + with);
        caret = before.Length;
        Content = before + Content[to..];
    }

    private void MoveCaret(int to)
    {
        caret = to;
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

    private void Show()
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
        if (Selection is { } selection)
        {
            selection.Enabled = isAllSelected;
            selection.Rect.SizeDelta = new(Math.Min(label.PreferredSize.X, label.Rect.Size.X), label.Size * 1.2f);
        }

        if (Caret is not { } mark)
        {
            return;
        }

        mark.Enabled = HasFocus;
        mark.Rect.AnchorMin = mark.Rect.AnchorMax = mark.Rect.Pivot = HasManyLines ? Anchor.TopLeft : Anchor.Left;
        var (x, line) = isEmpty ? (0, 0) : label.PenAfter(caret);
        mark.Rect.AnchoredPosition = new(x, -line * label.Size);

        // A line longer than the field is moved so far that the caret can be seen.
        float hidden = HasFocus && !HasManyLines ? Math.Max(0, x - label.Rect.Size.X) : 0;
        label.Shift = -hidden;
        mark.Rect.AnchoredPosition -= new System.Numerics.Vector2(hidden, 0);
    }
}
