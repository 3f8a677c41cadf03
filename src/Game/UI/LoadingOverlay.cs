namespace Bopster;

/// <summary>
/// What both loading overlays show: a percentage that runs by itself, leaps ahead where a measured one is further, waits at 99 and
/// jumps to 100 at the end; or a text in its place. As long as an overlay can be seen, its number never falls.
/// </summary>
public abstract class LoadingOverlay : Component
{
    private const int HighestWhileWaiting = 99;

    // Most frames add nothing: 99 is reached after about two seconds.
    private static readonly int[] progressSteps = [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 2, 3, 4, 5];

    public Text loadingText = null!;

    /// <summary>Shows the percentage too, if there is one.</summary>
    public Slider? rope;

    public int percent;

    public string percentSuffix = "%";

    /// <summary>While set, the text stays as it is and the percentage runs on unseen.</summary>
    public bool isCustomText;

    private string doing = "";
    private (int Percent, string Doing)? shown;

    public void ShowCustomLoadingText(string text)
    {
        isCustomText = true;
        loadingText.Content = text;
    }

    /// <summary>Tells how far a load is that can be measured.</summary>
    /// <param name="share">0 to 1.</param>
    /// <param name="doing">Stands before the number.</param>
    public void ShowProgress(float share, string doing = "")
    {
        percent = Math.Max(percent, Math.Min((int)(share * 100), HighestWhileWaiting));
        this.doing = doing;
        isCustomText = false;
    }

    protected override void Start() => ResetView();

    protected override void Update()
    {
        if (percent < HighestWhileWaiting)
        {
            int step = progressSteps[Chance.Shared.Range(0, progressSteps.Length)];
            percent = Math.Min(percent + step, HighestWhileWaiting);
        }

        ShowPercent();
    }

    protected virtual void ResetView() => ShowPercent();

    /// <summary>Begins another wait.</summary>
    /// <param name="goesOn">The player still sees the number of the one before.</param>
    protected void Restart(bool goesOn)
    {
        percent = goesOn ? Math.Min(percent, HighestWhileWaiting) : 0;
        isCustomText = false;
        doing = "";
    }

    // The overlay of the scenes lives on while it is hidden: a text is only made when it has changed.
    private void ShowPercent()
    {
        if (!isCustomText && shown != (percent, doing))
        {
            shown = (percent, doing);
            loadingText.Content = doing + percent + percentSuffix;
            rope?.Value = percent / 100f;
        }
    }
}
