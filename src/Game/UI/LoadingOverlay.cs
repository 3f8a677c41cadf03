namespace Bopster;

/// <summary>
/// What both loading overlays show: a percentage that is not measured but runs by itself, waits at 99 and jumps to 100
/// at the end; or a text in its place.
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

    private int? shownPercent;

    public void ShowCustomLoadingText(string text)
    {
        isCustomText = true;
        shownPercent = null;
        loadingText.Content = text;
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

    // The overlay of the scenes lives on while it is hidden: a text is only made when the number has changed.
    private void ShowPercent()
    {
        if (!isCustomText && shownPercent != percent)
        {
            shownPercent = percent;
            loadingText.Content = percent + percentSuffix;
            rope?.Value = percent / 100f;
        }
    }
}
