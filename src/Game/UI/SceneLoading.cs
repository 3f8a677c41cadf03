using System.Collections;

namespace Bopster;

/// <summary>
/// Covers the picture while scenes change. It is made on first use, lives through all scenes, and is hidden by the scene
/// that has started.
/// </summary>
public sealed class SceneLoading : LoadingOverlay
{
    private static readonly PerRun<SceneLoading?> Current = new(() => null);

    public SceneObject bg = null!;

    public SceneObject content = null!;

    /// <summary>Takes every press from the start of a wait to its own end, also while the end of an earlier one has hidden the rest.</summary>
    public SceneObject shield = null!;

    /// <summary>Runs when the overlay is shown.</summary>
    public Action? onShow;

    /// <summary>Runs when hiding starts.</summary>
    public Action? onHide;

    /// <summary>Scaled seconds between the start of hiding and the end of it.</summary>
    public float animTime = 0.2f;

    public Image? loadingImage;

    /// <summary>Never shown, but read beforehand like all that is hidden: it holds what comes next.</summary>
    public Image? nextImage;

    /// <summary>One of these is shown at random, and stays as long as the overlay does.</summary>
    public Sprite[] loadingSprites = [];

    private int waits;

    public static SceneLoading Instance =>
        Current.Value ??= OverlayTemplates.MakeKept<SceneLoading>(OverlayTemplates.SceneLoadingCanvas);

    /// <summary>Nothing can be seen of the scene yet.</summary>
    public static bool IsCovering => Current.Value is { bg.ActiveSelf: true, percent: < 100 };

    /// <summary>No press reaches anything yet.</summary>
    public static bool IsWaiting => Current.Value is { shield.ActiveSelf: true };

    public void StartLoading()
    {
        bool wasShown = bg.ActiveSelf;
        Restart(goesOn: wasShown);
        waits++;
        ResetView();
        shield.SetActive(true);
        bg.SetActive(true);
        content.SetActive(true);
        onShow?.Invoke();
        if (!wasShown && loadingImage is not null && loadingSprites.Length > 0)
        {
            loadingImage.Sprite = nextImage?.Sprite ?? loadingImage.Sprite;
            nextImage?.Sprite = loadingSprites[Chance.Shared.Range(0, loadingSprites.Length)];
        }
    }

    /// <summary>
    /// Keeps a scene that has only begun from being seen, when nothing covers it yet. That takes a moment, so it is dark without
    /// a picture.
    /// </summary>
    public void CoverBeginning()
    {
        if (!bg.ActiveSelf)
        {
            StartLoading();
            content.SetActive(false);
        }
    }

    /// <summary>Hides the overlay after <see cref="animTime"/>, also one that was started again meanwhile.</summary>
    public void EndLoading()
    {
        percent = 100;
        isCustomText = false;
        StartRoutine(HideRoutine(waits));
    }

    protected override void OnWake() => Current.Value ??= this;

    private IEnumerator HideRoutine(int ended)
    {
        // What it covered has been built in this frame and is then drawn for the first time. That may take longer than the
        // hiding, which is to be seen.
        yield return Wait.EndOfFrame;
        World.Current.Clock.ForgetLastFrame();
        if (onHide is not null)
        {
            onHide();
            Log.Info("On hide sceneloading");
        }

        yield return Wait.Seconds(animTime);
        bg.SetActive(false);
        content.SetActive(false);
        if (ended == waits)
        {
            shield.SetActive(false);
        }
    }
}
