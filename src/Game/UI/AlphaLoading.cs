using System.Collections;

namespace Bopster;

/// <summary>
/// A veil over the picture for short waits: advertisements, downloads, the analysis of a song. It fades in and out, and each
/// use has an overlay of its own, which is gone at the end.
/// </summary>
public sealed class AlphaLoading : LoadingOverlay
{
    private const float TimeOutFade = 0.5f;

    private static readonly PerRun<AlphaLoading?> Current = new(() => null);

    private Routine? ending;

    /// <summary>Seconds after which the overlay ends by itself.</summary>
    public int maxTimeDestroy = 999999;

    public Image bg = null!;

    /// <summary>What stands on the veil; it fades with it.</summary>
    public Group? content;

    /// <summary>Seconds since the overlay was last reset.</summary>
    public float elapsedTime;

    public static AlphaLoading Instance =>
        Current.Value ??= OverlayTemplates.MakeKept<AlphaLoading>(OverlayTemplates.AlphaLoadingCanvas);

    /// <summary>Fades in. One that is still fading out comes back, so that nothing can be pressed between two waits.</summary>
    public void StartLoading(float fadeTime)
    {
        if (ending is null)
        {
            ResetView();
        }
        else
        {
            ending.Stop();
            ending = null;
            Tween.Stop(bg);
            Restart(goesOn: true);
            elapsedTime = 0;
        }

        bg.FadeTo(1, fadeTime);
    }

    public void EndLoading(float fadeTime) => FinishLoading(fadeTime);

    /// <summary>Ends the overlay that is up. Without one nothing is made only to be ended.</summary>
    public static void EndIfShown(float fadeTime) => Current.Value?.EndLoading(fadeTime);

    public void FinishLoading(float fadeTime)
    {
        bg.FadeTo(0, fadeTime);
        percent = 100;
        isCustomText = false;
        ending ??= StartRoutine(DestroyRoutine(fadeTime));
    }

    protected override void OnWake()
    {
        if (Current.Value is not null)
        {
            Object.Destroy();
        }
        else
        {
            Current.Value = this;
        }
    }

    protected override void Update()
    {
        base.Update();
        elapsedTime += Time.FrameSeconds;
        if (elapsedTime > maxTimeDestroy)
        {
            FinishLoading(TimeOutFade);
        }
    }

    protected override void LateUpdate() => content?.Alpha = bg.Color.A;

    protected override void ResetView()
    {
        base.ResetView();
        elapsedTime = 0;
        bg.Color = bg.Color with { A = 0 };
    }

    private IEnumerator DestroyRoutine(float seconds)
    {
        yield return Wait.Seconds(seconds);
        Object.Destroy();
    }
}
