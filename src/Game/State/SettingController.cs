namespace Bopster;

/// <summary>
/// The player's settings, each one preference that is read anew every time, so a change is in force at once. The
/// component is what the controls of the settings screen are bound to.
/// </summary>
public sealed partial class SettingController : Component
{
    /// <summary>Milliseconds. Nobody can sing to notes that are further away from their music.</summary>
    private const float LongestDelay = 1000;

    public static bool isSfxOn
    {
        get => Read("isSfxOn");
        set => Write("isSfxOn", value);
    }

    public static bool isBgMusicOn
    {
        get => Read("isBgMusicOn");
        set => Write("isBgMusicOn", value);
    }

    public static bool isVibration
    {
        get => Read("isVibration");
        set => Write("isVibration", value);
    }

    /// <summary>Whether the opponent's notes are shown.</summary>
    public static bool isDisplayOpNote
    {
        get => Read("isDisplayOpNote");
        set => Write("isDisplayOpNote", value);
    }

    public static bool IsShowRating
    {
        get => Read("is_show_rating");
        set => Write("is_show_rating", value);
    }

    public static bool IsShowCombo
    {
        get => Read("is_show_combo");
        set => Write("is_show_combo", value);
    }

    public static bool IsShowNoteSplash
    {
        get => Read("is_show_note_splash");
        set => Write("is_show_note_splash", value);
    }

    public static bool isFlashLightEnable
    {
        get => Read("IsFlashLightEnable");
        set => Write("IsFlashLightEnable", value);
    }

    public static bool IsShowFPS
    {
        get => Read("is_show_fps");
        set => Write("is_show_fps", value);
    }

    public static bool IsShowSongLength
    {
        get => Read("is_show_song_length");
        set => Write("is_show_song_length", value);
    }

    /// <summary>The whole display in a song.</summary>
    public static bool IsShowHUD
    {
        get => Read("is_show_hud");
        set => Write("is_show_hud", value);
    }

    public static bool IsGunSFXOn
    {
        get => Read("isGunSFXOn");
        set => Write("isGunSFXOn", value);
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

    public static int CurrentNoteDirection
    {
        get => Prefs.GetInt("currentNoteDirection", GameSettings.NOTE_DIRECTION_DEFAULT);
        set => Prefs.SetInt("currentNoteDirection", value);
    }

    /// <summary>Brings the parts of the machine that remember a setting in line with it.</summary>
    public static void ApplySetting() => Haptics.IsOn = isVibration;

    // Every switch is on until it is first written.
    private static bool Read(string key) => Prefs.GetInt(key, 1) > 0;

    private static void Write(string key, bool on) => Prefs.SetInt(key, on ? 1 : 0);
}
