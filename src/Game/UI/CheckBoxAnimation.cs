namespace Bopster;

/// <summary>An on/off switch drawn by two frame animations, which sounds like a yes or a no. Its owner keeps the setting itself.</summary>
public sealed class CheckBoxAnimation : Component
{
    /// <summary>Plays when the switch turns on; its last frame is the look of "on".</summary>
    public ImageAnimate enable = null!;
    public ImageAnimate disable = null!;
    public bool isEnable = true;

    /// <summary>Shows a state at once.</summary>
    public void Init(bool state)
    {
        isEnable = state;
        ShowState(isAnimated: false);
    }

    public void Toggle()
    {
        isEnable = !isEnable;
        ShowState(isAnimated: true);
    }

    private void ShowState(bool isAnimated)
    {
        var (shown, hidden) = isEnable ? (enable, disable) : (disable, enable);
        if (isAnimated)
        {
            shown.Play();
        }
        else
        {
            shown.UpdateSprite(shown.spriteList.Length - 1);
        }

        shown.Object.SetActive(true);
        hidden.Object.SetActive(false);
        hidden.UpdateSprite(0);
        Get<ButtonSound>()?.buttonType = isEnable ? ButtonSoundType.se_bt_ok : ButtonSoundType.se_bt_cancel;
    }
}
