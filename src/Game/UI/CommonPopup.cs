namespace Bopster;

/// <summary>
/// The message box of a scene: a title, a message and up to four buttons. A button only runs its action, which closes the
/// box itself when it is done. Showing another message replaces the one that is open.
/// </summary>
public sealed partial class CommonPopup : Component
{
    private static readonly PerRun<CommonPopup?> Current = new(() => null);

    /// <summary>The root of the box; active means shown.</summary>
    public SceneObject container = null!;

    public Text titleText = null!;
    public Text messageText = null!;

    public Text button1Text = null!;
    public Text button2Text = null!;
    public Text button3Text = null!;
    public Text button4Text = null!;

    public Action? button1Action;
    public Action? button2Action;
    public Action? button3Action;
    public Action? button4Action;

    public Button button1 = null!;
    public Button button2 = null!;
    public Button button3 = null!;
    public Button button4 = null!;

    /// <summary>The area around the box.</summary>
    public Button buttonClose = null!;

    /// <summary>A tap beside the box hides it.</summary>
    public bool closeWhenTouchOut;

    /// <summary>The box of the current scene, if it has one.</summary>
    public static CommonPopup? ins => Current.Value;

    /// <summary>Changes the texts of the box and leaves its buttons as they were.</summary>
    public void Show(string title, string message, bool closeWhenTouchOut)
    {
        titleText.Content = title;
        messageText.Content = message;
        this.closeWhenTouchOut = closeWhenTouchOut;

        // Escape does what a tap beside the box does. Where that does nothing, the only button is the way back.
        buttonClose.AnswersEscape = closeWhenTouchOut;
        button1.AnswersEscape = !closeWhenTouchOut && !button2.Object.ActiveSelf;
        container.SetActive(true);
    }

    public void Show(string title, string message, string button1Label, Action? button1Action, bool closeWhenTouchOut) =>
        Show(title, message, closeWhenTouchOut, [(button1Label, button1Action)]);

    public void Show(
        string title, string message, string button1Label, Action? button1Action, string button2Label, Action? button2Action, bool closeWhenTouchOut) =>
        Show(title, message, closeWhenTouchOut, [(button1Label, button1Action), (button2Label, button2Action)]);

    public void Show(
        string title, string message, string button1Label, Action? button1Action, string button2Label, Action? button2Action,
        string button3Label, Action? button3Action, bool closeWhenTouchOut) =>
        Show(title, message, closeWhenTouchOut, [(button1Label, button1Action), (button2Label, button2Action), (button3Label, button3Action)]);

    public void Hide() => container.SetActive(false);

    public void OnClickButton1() => button1Action?.Invoke();

    public void OnClickButton2() => button2Action?.Invoke();

    public void OnClickButton3() => button3Action?.Invoke();

    public void OnClickButton4() => button4Action?.Invoke();

    public void OnClickOutContainer()
    {
        if (closeWhenTouchOut)
        {
            Hide();
        }
    }

    protected override void OnWake() => Current.Value = this;

    protected override void Start()
    {
        button1.Added.Add(OnClickButton1);
        button2.Added.Add(OnClickButton2);
        button3.Added.Add(OnClickButton3);
        button4.Added.Add(OnClickButton4);
        buttonClose.Added.Add(OnClickOutContainer);
    }

    private void Show(string title, string message, bool closeWhenTouchOut, ReadOnlySpan<(string Label, Action? Action)> buttons)
    {
        (button1Text.Content, button1Action) = buttons[0];
        if (buttons.Length > 1)
        {
            (button2Text.Content, button2Action) = buttons[1];
        }

        if (buttons.Length > 2)
        {
            (button3Text.Content, button3Action) = buttons[2];
        }

        if (buttons.Length > 3)
        {
            (button4Text.Content, button4Action) = buttons[3];
        }

        button1.Object.SetActive(true);
        button2.Object.SetActive(buttons.Length > 1);
        button3.Object.SetActive(buttons.Length > 2);
        button4.Object.SetActive(buttons.Length > 3);
        Show(title, message, closeWhenTouchOut);
    }
}
