namespace Bopster;

/// <summary>One short notice: it rises a little for some seconds and is gone.</summary>
public sealed class Toast : Component
{
    private const float RiseSeconds = 2.5f;
    private const float RiseUnits = 50;
    private const float Margin = 10;

    public Text label = null!;

    /// <summary>The toast's own rectangle, which is its background.</summary>
    public RectTransform rectTransform = null!;

    public string infoText = "";

    /// <summary>The height at which a toast starts, in canvas units.</summary>
    public float startPosition = -400;

    public IToastCache cache = null!;

    public Action? onDone;

    public void showToast(IToastCache cache, string message, Action? onDone)
    {
        this.cache = cache;
        this.onDone = onDone;
        infoText = message;
        label = Object.GetInChildren<Text>()!;
        rectTransform = (RectTransform)Transform;
        rectTransform.AnchoredPosition = new(0, startPosition);
        label.Content = message;
        rectTransform.SizeDelta = label.Rect.Size + new Vector2(Margin);
        Object.MoveToEnd();
        Tween.Stop(Object);
        Tween.To(
            () => rectTransform.AnchoredPosition.Y,
            y => rectTransform.AnchoredPosition = rectTransform.AnchoredPosition with { Y = y },
            startPosition + RiseUnits,
            RiseSeconds).Named(Object).On(this).Then(OnComplete);
    }

    public void OnComplete()
    {
        Object.SetActive(false);
        cache.backToCache(Object);
        onDone?.Invoke();
    }
}
