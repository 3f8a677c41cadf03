using System.Numerics;

namespace Engine.UI;

/// <summary>Points of a rectangle, as shares of its size from the bottom left.</summary>
public static class Anchor
{
    public static readonly Vector2 BottomLeft = new(0, 0);
    public static readonly Vector2 Bottom = new(0.5f, 0);
    public static readonly Vector2 BottomRight = new(1, 0);
    public static readonly Vector2 Left = new(0, 0.5f);
    public static readonly Vector2 Center = new(0.5f, 0.5f);
    public static readonly Vector2 Right = new(1, 0.5f);
    public static readonly Vector2 TopLeft = new(0, 1);
    public static readonly Vector2 Top = new(0.5f, 1);
    public static readonly Vector2 TopRight = new(1, 1);
}

/// <summary>
/// Builds the controls of a scene, so that its code reads like the screen from back to front:
/// <code>
/// var canvas = Ui.Canvas(scene, "Home", order: 100);
/// Ui.Image(canvas, "menus/panel-hung").Stretch();
/// Ui.Text(canvas, "Lantern Bay", 64).Place(Anchor.Top, 0, -80);
/// Ui.Button(canvas, "menus/button-teal-rest", "PLAY", Play).Place(Anchor.Bottom, 0, 120, 300, 96);
/// </code>
/// </summary>
public static class Ui
{
    private const string Rest = "-rest";

    private static readonly Color SelectionColor = Color.Hex("#FFB627");

    /// <summary>A canvas as a root of a scene.</summary>
    public static Canvas Canvas(Scene scene, string name, int order, CanvasSpace space = CanvasSpace.Screen)
    {
        var canvas = Canvas(name, order, space);
        scene.Add(canvas.Object);
        return canvas;
    }

    /// <summary>A canvas that sleeps until its object is added to a scene; for templates.</summary>
    public static Canvas Canvas(string name, int order, CanvasSpace space = CanvasSpace.Screen) =>
        new SceneObject(name, new RectTransform()).Add<Canvas>(c =>
        {
            c.SortingOrder = order;
            c.Space = space;
        });

    /// <summary>A rectangle that only holds others; at first it fills its parent.</summary>
    public static SceneObject Holder(SceneObject? parent, string name)
    {
        SceneObject holder = new(name, new RectTransform());
        holder.Rect().Fill();
        return Attach(holder, parent);
    }

    /// <summary>A holder in the middle, as wide as the reference picture and as high as its parent, for menus in a wide window.</summary>
    public static SceneObject Column(SceneObject? parent, string name = "Column", float width = 640)
    {
        var column = Holder(parent, name);
        var rect = column.Rect();
        rect.AnchorMin = Anchor.Bottom;
        rect.AnchorMax = Anchor.Top;
        rect.SizeDelta = new(width, 0);
        return column;
    }

    /// <summary>
    /// A place for sprites, singers and stages inside a canvas that stands before the camera. In it one unit is 100 canvas
    /// units, so that every drawing has the size it has among the controls.
    /// </summary>
    public static SceneObject World(SceneObject? parent, string name)
    {
        SceneObject holder = new(name, new RectTransform());
        holder.Transform.LocalScale = new(Sprite.PixelsPerUnit, Sprite.PixelsPerUnit, 1);
        return Attach(holder, parent);
    }

    /// <summary>A sprite by its full name, in its own size; without a name a plain white rectangle.</summary>
    public static Image Image(SceneObject? parent, string? sprite, string? name = null) =>
        Image(parent, sprite is null ? null : Resources.Sprite(sprite), name ?? ShortName(sprite) ?? "Image");

    public static Image Image(SceneObject? parent, Sprite? sprite, string name = "Image") => Make<Image>(parent, name, image =>
    {
        image.Sprite = sprite;
        image.UseSpriteSize();
    });

    /// <summary>A plain rectangle in one colour; at first it fills its parent.</summary>
    public static Image Fill(SceneObject? parent, Color color, string name = "Fill") => Make<Image>(parent, name, image =>
    {
        image.Color = color;
        image.Rect.Fill();
    });

    public static RawImage RawImage(SceneObject? parent, Texture? texture, string name = "RawImage") =>
        Make<RawImage>(parent, name, image => image.Texture = texture);

    /// <summary>A text as large as it needs to be, until it gets a size. Presses go through it.</summary>
    public static Text Text(SceneObject? parent, string content, float size = 28, Color? color = null, string name = "Text") =>
        Make<Text>(parent, name, text =>
        {
            text.Content = content;
            text.Size = size;
            text.Color = color ?? Color.White;
            text.IsTouchable = false;
            text.FitsContent = true;
        });

    /// <summary>A picture that can be clicked, with a text on it if there is one.</summary>
    public static Button Button(SceneObject? parent, string? sprite, string? label = null, Action? clicked = null, string? name = null)
    {
        var image = Image(null, sprite, name ?? label ?? ShortName(sprite) ?? "Button");
        var button = image.Object.Add<Button>(b =>
        {
            if (clicked is not null)
            {
                b.Bound.Add(clicked);
            }

            // "button-teal-rest" has "button-teal-down", "button-teal-hover" and "button-off" beside it, where they are drawn.
            if (sprite?.EndsWith(Rest, StringComparison.Ordinal) == true)
            {
                string kind = sprite[..^Rest.Length];
                b.PressedSprite = Resources.Load<Sprite>(kind + "-down");
                b.HighlightedSprite = Resources.Load<Sprite>(kind + "-hover");
                b.DisabledSprite = kind.Contains('-') ? Resources.Load<Sprite>(kind[..kind.LastIndexOf('-')] + "-off") : null;
            }
        });
        if (label is not null)
        {
            var text = Text(image, label, 34, Color.Hex("#1B1633"), "Label").Stretch(16, 8, 16, 4);
            (text.Font, text.ShrinksToFit) = ("black", true);
        }

        Attach(image.Object, parent);
        return button;
    }

    /// <summary>A track with a part that fills it and a knob on it, each a sprite or left out.</summary>
    public static Slider Slider(SceneObject? parent, string? track, string? fill = null, string? knob = null, string name = "Slider")
    {
        var image = Image(null, track, name);
        var slider = image.Object.Add<Slider>();
        if (fill is not null)
        {
            slider.FillImage = Image(image, fill, "Fill").Stretch();
            slider.FillImage.Fill = FillWay.LeftToRight;
        }

        if (knob is not null)
        {
            slider.Knob = Image(image, knob, "Knob").Rect;
        }

        Attach(image.Object, parent);
        return slider;
    }

    /// <summary>A choice between options, on the picture of a button.</summary>
    public static DropDown DropDown(SceneObject? parent, string? sprite, params ReadOnlySpan<string> options)
    {
        var button = Button(null, sprite, "", name: "DropDown");
        var choice = button.Object.Add<DropDown>(d =>
        {
            d.Label = button.Object.GetInChildren<Text>(hidden: true);
            d.OptionSprite = button.Get<Image>()!.Sprite;
        });
        foreach (string option in options)
        {
            choice.Add(option);
        }

        Attach(button.Object, parent);
        return choice;
    }

    /// <summary>Shows a part of a list that grows with what is put into the view's content.</summary>
    public static ScrollView Scroll(SceneObject? parent, LayoutKind kind = LayoutKind.Vertical, float spacing = 0, string name = "Scroll") =>
        Make<ScrollView>(parent, name, view =>
        {
            view.IsVertical = kind != LayoutKind.Horizontal;
            var content = Layout(view, kind, spacing, "Content");
            content.Horizontal = view.IsVertical ? Align.Middle : Align.Start;
            view.Content = content.Rect().Fill();
        });

    /// <summary>A line to write in, on a picture, with what stands there while it is empty.</summary>
    /// <param name="above">Free space above and below the lines, for a field that has many.</param>
    public static InputField Input(
        SceneObject? parent, string? sprite, string placeholder, float size = 28, float left = 20, string name = "Input", float above = 0)
    {
        var image = Image(null, sprite, name);
        var window = Make<Mask>(image, "Window").Stretch(left, above, 20, above);
        var selection = Make<TextMark>(window, "Selection", static m => (m.Color, m.IsTouchable) = (SelectionColor, false)).Stretch();
        var label = Text(window, "", size, null, "Label").Stretch().Aligned(Align.Start);
        selection.Label = label;
        var field = image.Object.Add<InputField>(f =>
        {
            (f.Label, f.Selection) = (label, selection);
            f.Caret = Image(label, (string?)null, "Caret").Place(Anchor.Left, 0, 0, 4, size);
            f.Caret.Color = f.ContentColor;
            f.Placeholder = placeholder;
        });
        Attach(image.Object, parent);
        return field;
    }

    /// <summary>Places its children one after another and grows with them.</summary>
    public static LayoutGroup Layout(SceneObject? parent, LayoutKind kind, float spacing = 0, string name = "Layout") =>
        Make<LayoutGroup>(parent, name, group =>
        {
            group.Kind = kind;
            group.Spacing = new(spacing);
            group.FitsContent = true;
        });

    /// <summary>A control of any kind on an object of its own; it is set up before it wakes.</summary>
    public static T Make<T>(SceneObject? parent, string name, Action<T>? setUp = null)
        where T : Component, new()
    {
        SceneObject made = new(name, new RectTransform());
        var control = made.Add<T>(setUp ?? (static _ => { }));
        Attach(made, parent);
        return control;
    }

    /// <summary>The rectangle of the control's object.</summary>
    public static RectTransform Rect(this Component control) => (RectTransform)control.Transform;

    /// <summary>The rectangle of an object on a canvas.</summary>
    public static RectTransform Rect(this SceneObject holder) => (RectTransform)holder.Transform;

    /// <summary>
    /// Puts a point of the control (its top left, its middle) some units right of and above the same point of its parent.
    /// Without a size it keeps the one it has.
    /// </summary>
    public static T Place<T>(this T control, Vector2 anchor, float x = 0, float y = 0, float? width = null, float? height = null)
        where T : Component
    {
        if (control is Text text && width is not null)
        {
            text.FitsContent = false;
        }

        control.Object.Place(anchor, x, y, width, height);
        return control;
    }

    /// <summary>The same for a holder.</summary>
    public static SceneObject Place(this SceneObject holder, Vector2 anchor, float x = 0, float y = 0, float? width = null, float? height = null)
    {
        var rect = holder.Rect();
        var size = rect.AnchorMin == rect.AnchorMax ? rect.SizeDelta : rect.Size;
        rect.Place(anchor, new(x, y), new(width ?? size.X, height ?? size.Y), anchor);
        return holder;
    }

    /// <summary>Fills the parent, with these distances from its edges.</summary>
    public static T Stretch<T>(this T control, float left = 0, float bottom = 0, float right = 0, float top = 0)
        where T : Component
    {
        if (control is Text text)
        {
            text.FitsContent = false;
        }

        control.Rect().Fill(left, bottom, right, top);
        return control;
    }

    /// <summary>The same for a holder.</summary>
    public static SceneObject Stretch(this SceneObject holder, float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        holder.Rect().Fill(left, bottom, right, top);
        return holder;
    }

    /// <summary>Lets the text stand at the left, the middle or the right of its rectangle, and above or below.</summary>
    public static Text Aligned(this Text text, Align horizontal, Align vertical = Align.Middle)
    {
        text.Horizontal = horizontal;
        text.Vertical = vertical;
        return text;
    }

    public static Text Outlined(this Text text, float width, Color? color = null)
    {
        text.OutlineWidth = width;
        text.Outline = color ?? text.Outline;
        return text;
    }

    /// <summary>A group over the object with which all of it fades.</summary>
    public static Group Group(this SceneObject o) => o.GetOrAdd<Group>();

    private static string? ShortName(string? sprite) => sprite?[(sprite.LastIndexOf('/') + 1)..];

    private static SceneObject Attach(SceneObject made, SceneObject? parent)
    {
        if (parent is not null)
        {
            made.SetParent(parent, keepWorld: false);
        }

        return made;
    }
}
