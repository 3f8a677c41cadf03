namespace Bopster;

/// <summary>A number that counts from one value to another. It moves by the same whole amount each frame.</summary>
public sealed partial class NumberRunning : Component
{
    /// <summary>The text on the same object when none is set.</summary>
    public Text? text;

    /// <summary>Shows the number in place of a text.</summary>
    public Action<string>? show;

    /// <summary>The value now shown.</summary>
    public double numFrom;
    public double numTo;
    public string prefix = "";
    public string suffix = "";

    /// <summary>Groups thousands and leaves out decimals.</summary>
    public bool isDotFormat;

    public Action? onDone;
    public int step;
    public bool isRunning;

    /// <summary>Counts in about so many seconds; a short way takes one frame for each whole number.</summary>
    public void startRun(double from, double to, float duration, Action? onDone)
    {
        numFrom = from;
        numTo = to;
        double frames = duration / Time.FrameSeconds;
        step = frames > 0 ? (int)((to - from) / frames) : 0;
        if (step == 0 || frames <= 0)
        {
            step = from > to ? -1 : 1;
        }

        isRunning = true;
        this.onDone = onDone;
    }

    public void setText(string value)
    {
        if (show is not null)
        {
            show(value);
        }
        else
        {
            (text ??= Get<Text>()!).Content = value;
        }
    }

    protected override void Update()
    {
        if (!isRunning)
        {
            return;
        }

        double next = numFrom + step;
        bool isOver = step > 0 ? next >= numTo : next <= numTo;
        numFrom = isOver ? numTo : next;
        setText(prefix + (isDotFormat ? MiscUtils.FormatThousands(numFrom) : numFrom.ToString()) + suffix);
        if (isOver)
        {
            isRunning = false;
            onDone?.Invoke();
        }
    }
}
