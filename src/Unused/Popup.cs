using System.Collections;

namespace Bopster;

/// <summary>A panel that jumps between a shown place and a hidden one; two markers in the scene say where they are.</summary>
public class Popup : Component
{
    private const float BlinkSeconds = 0.2f;

    /// <summary>Switched on by the first show; this object itself when none is set.</summary>
    public SceneObject? popup;
    public RectTransform? rectTransform;
    public bool shown;
    public RectTransform hidePos = null!;
    public RectTransform showPos = null!;

    public void init()
    {
        rectTransform = (RectTransform)Transform;
        shown = false;
    }

    /// <summary>Hides the panel for a blink, so that the player sees that its content is new.</summary>
    public void ReShow() => StartRoutine(ReShowRoutine());

    public bool isShow() => shown;

    public void showPopup()
    {
        popup?.SetActive(true);
        MoveGuiElement(showPos.AnchoredPosition);
        shown = true;
    }

    /// <summary>Moves the panel away; its object stays switched on.</summary>
    public void hidePopup()
    {
        MoveGuiElement(hidePos.AnchoredPosition);
        shown = false;
    }

    public void MoveGuiElement(Vector2 position)
    {
        rectTransform ??= (RectTransform)Transform;
        rectTransform.AnchoredPosition = position;
    }

    protected override void Start()
    {
        init();
        popup ??= Object;
    }

    private IEnumerator ReShowRoutine()
    {
        hidePopup();
        yield return Wait.Seconds(BlinkSeconds);
        showPopup();
    }
}
