namespace Bopster;

/// <summary>What a button sounds like; the names are those of the effects.</summary>
public enum ButtonSoundType
{
    se_bt = 0,
    se_bt_ok = 1,
    se_bt_cancel = 2,
}

/// <summary>Gives a button its click, to the hand and, unless it has a sound of its own, to the ear.</summary>
[Requires(typeof(Button))]
public sealed class ButtonController : Component
{
    public void PlayClickFeedback()
    {
        if (Get<ButtonSound>() is null)
        {
            AudioManager2.Instance.PlaySFX("clickText");
        }

        if (SettingController.isVibration)
        {
            Haptics.Tap();
        }
    }

    protected override void Start() => Get<Button>()!.Added.Add(PlayClickFeedback);
}

/// <summary>Gives a button the sound of its kind.</summary>
[Single]
[Requires(typeof(Button))]
public sealed class ButtonSound : Component
{
    public ButtonSoundType buttonType;

    public void PlayButtonSound() => AudioManager2.Instance.PlaySFX(buttonType.ToString());

    protected override void Start() => Get<Button>()!.Added.Add(PlayButtonSound);
}
