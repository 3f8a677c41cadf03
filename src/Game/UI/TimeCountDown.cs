namespace Bopster;

/// <summary>Counts whole seconds down in real time, which no pause of the game stops, and shows them.</summary>
public sealed partial class TimeCountDown : Component
{
    /// <summary>The steps add up to the whole time only nearly.</summary>
    private const float Rounding = 0.001f;

    /// <summary>The text on the same object when none is set.</summary>
    public Text? text;

    /// <summary>Shows days, hours, minutes and seconds instead of a plain number.</summary>
    public bool isTimeFormat;

    public string prefixTxt = "";
    public string endTxt = "";

    /// <summary>The seconds that are left. Above 0 at the start, the countdown runs by itself.</summary>
    public float time;

    /// <summary>Real seconds between two steps.</summary>
    public float updateInterval = 1;

    public bool isRunning;
    public bool updateTextFlag;
    public int lastWholeSeconds;

    /// <summary>Called with true when the time is up.</summary>
    public Action<bool>? onEnd;

    /// <summary>Called with each new number of whole seconds.</summary>
    public Action<int>? onTick;

    private double lastUpdateTime;

    /// <summary>Starts, or starts over.</summary>
    public void StartRun(int seconds, Action<bool>? onEnd, Action<int>? onTick)
    {
        time = seconds;
        lastUpdateTime = Time.RealNow;
        isRunning = true;
        updateTextFlag = true;
        ShowTime();
        this.onEnd = onEnd;
        this.onTick = onTick;
        lastWholeSeconds = seconds;
    }

    /// <summary>Ends without calling <see cref="onEnd"/>.</summary>
    public void Stop() => isRunning = false;

    public void setText(string value) => Label().Content = value;

    protected override void Start()
    {
        Label();
        if (time > 0)
        {
            StartRun((int)time, onEnd, onTick);
        }
    }

    protected override void Update()
    {
        if (isRunning && time < Rounding)
        {
            isRunning = false;
            onEnd?.Invoke(true);
        }

        double now = Time.RealNow;
        if (!isRunning || now < lastUpdateTime + updateInterval)
        {
            return;
        }

        time -= (float)(now - lastUpdateTime);
        int whole = WholeSeconds();
        if (whole < lastWholeSeconds)
        {
            lastWholeSeconds = whole;
            onTick?.Invoke(whole);
        }

        ShowTime();
        lastUpdateTime = now;
    }

    // As a whole number, because a float would show a little less than 0 as "-0".
    private int WholeSeconds() => (int)MathF.Ceiling(time - Rounding);

    private void ShowTime()
    {
        if (updateTextFlag)
        {
            string value = isTimeFormat ? MiscUtils.FormatDurationUnits(WholeSeconds()) : WholeSeconds().ToString();
            Label().Content = prefixTxt + value + endTxt;
        }
    }

    private Text Label() => text ??= Get<Text>()!;
}
