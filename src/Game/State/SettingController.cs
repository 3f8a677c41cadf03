namespace Bopster;

/// <summary>
/// The player's settings under the names that the game asks for, each one preference that is read anew every time, so a
/// change is in force at once. The component is what the controls of the settings screen are bound to. A new switch is a line
/// in <see cref="SettingSwitch"/> and needs no name here.
/// </summary>
public sealed partial class SettingController : Component
{
    /// <summary>Milliseconds. Nobody can sing to notes that are further away from their music.</summary>
    private const float LongestDelay = 1000;

    public static bool isVibration
    {
        get => SettingSwitch.Rumble.IsOn;
        set => SettingSwitch.Rumble.IsOn = value;
    }

    /// <summary>Whether the opponent's notes are shown.</summary>
    public static bool isDisplayOpNote
    {
        get => SettingSwitch.OpponentNotes.IsOn;
        set => SettingSwitch.OpponentNotes.IsOn = value;
    }

    public static bool IsShowRating
    {
        get => SettingSwitch.Ratings.IsOn;
        set => SettingSwitch.Ratings.IsOn = value;
    }

    public static bool IsShowCombo
    {
        get => SettingSwitch.Combo.IsOn;
        set => SettingSwitch.Combo.IsOn = value;
    }

    public static bool IsShowNoteSplash
    {
        get => SettingSwitch.Sparks.IsOn;
        set => SettingSwitch.Sparks.IsOn = value;
    }

    public static bool isFlashLightEnable
    {
        get => SettingSwitch.Flashes.IsOn;
        set => SettingSwitch.Flashes.IsOn = value;
    }

    public static bool IsShowFPS
    {
        get => SettingSwitch.FrameRate.IsOn;
        set => SettingSwitch.FrameRate.IsOn = value;
    }

    public static bool IsShowSongLength
    {
        get => SettingSwitch.TimeLeft.IsOn;
        set => SettingSwitch.TimeLeft.IsOn = value;
    }

    /// <summary>The whole display in a song.</summary>
    public static bool IsShowHUD
    {
        get => SettingSwitch.Display.IsOn;
        set => SettingSwitch.Display.IsOn = value;
    }

    public static bool IsGunSFXOn
    {
        get => SettingSwitch.SlingshotSounds.IsOn;
        set => SettingSwitch.SlingshotSounds.IsOn = value;
    }

    public static bool IsShowRatingStatus => IsShowRating && IsShowHUD;

    public static bool IsShowComboStatus => IsShowCombo && IsShowHUD;

    public static bool IsShowFPSStatus => IsShowFPS && IsShowHUD;

    public static bool IsShowSongLengthStatus => IsShowSongLength && IsShowHUD;

    /// <summary>The player's own timing offset in milliseconds; notes come so much later, but never more than <see cref="LongestDelay"/>.</summary>
    public static float timeNoteDelay
    {
        get => Prefs.GetFloat("timeNoteDelay") is >= -LongestDelay and <= LongestDelay and var delay ? delay : 0;
        set => Prefs.SetFloat("timeNoteDelay", Math.Clamp(value, -LongestDelay, LongestDelay));
    }

    /// <summary>How fast the ball of the hop mode follows the finger.</summary>
    public static float PlayerSensitivity
    {
        get => Prefs.GetFloat("player_sensitivity", SkyrailTuning.DEFAULT_PLAYER_SENSITIVITY);
        set => Prefs.SetFloat("player_sensitivity", value);
    }

    /// <summary>Brings the parts of the machine that remember a setting in line with it.</summary>
    public static void ApplySetting() => Haptics.IsOn = isVibration;
}
