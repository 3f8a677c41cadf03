namespace Engine.UI;

/// <summary>Shows the chosen one of several options; a click opens the others below it.</summary>
[Requires(typeof(Button))]
public sealed class DropDown : Component
{
    private ChangeReport<int> report = new(0);
    private SceneObject? opened;

    public List<string> Options { get; } = [];

    /// <summary>The index of the chosen option.</summary>
    public int Chosen
    {
        get;
        set
        {
            field = value;
            Show();
            report.Tell(field, Changed);
        }
    }

    public Text? Label { get; set; }

    /// <summary>The picture of each option while the list is open.</summary>
    public Sprite? OptionSprite { get; set; }

    public event Action<int>? Changed;

    /// <summary>Adds an option; the first one is chosen until the player chooses.</summary>
    public void Add(string option)
    {
        Options.Add(option);
        Show();
    }

    public void Open()
    {
        if (opened.IsAlive() || Object.GetInParent<Canvas>() is not { } canvas)
        {
            return;
        }

        // Over everything else of the canvas; a press beside the options closes them.
        var veil = Ui.Button(canvas, null, clicked: Close, name: "Options").Stretch();
        veil.Get<Image>()!.Color = Color.Clear;
        (veil.Depth, veil.AnswersEscape) = (0, true);
        opened = veil.Object;
        var size = this.Rect().Size;
        var list = Ui.Layout(opened, LayoutKind.Vertical);
        list.Rect().Pivot = Anchor.Top;
        list.Rect().SizeDelta = new(size.X, 0);
        var box = this.Rect().Box;
        list.Transform.Position = Transform.ToWorld(new((box.X + box.Z) / 2, box.Y, 0));
        for (int i = 0; i < Options.Count; i++)
        {
            int index = i;
            var option = Ui.Button(list, null, Options[i], () => Choose(index)).Place(Anchor.Center, 0, 0, size.X, size.Y);
            option.Get<Image>()!.Sprite = OptionSprite;
        }
    }

    public void Close()
    {
        opened.Live()?.Destroy();
        opened = null;
    }

    protected internal override void OnWake()
    {
        Get<Button>()!.Bound.Add(Open);
        Show();
    }

    protected internal override void OnDisable() => Close();

    private void Choose(int index)
    {
        Close();
        Chosen = index;
    }

    private void Show()
    {
        if (Label is { } label)
        {
            label.Content = Chosen >= 0 && Chosen < Options.Count ? Options[Chosen] : "";
        }
    }
}
