namespace Bopster;

/// <summary>
/// A setting that is on or off; on until it is first written. The fields are the rows of the settings screen, from top to
/// bottom. A new switch needs one line among them: its label, the key that it is kept under, and what a change sets off at
/// once. All others ask it for <see cref="IsOn"/> whenever they need to know.
/// </summary>
public sealed class SettingSwitch
{
    private static readonly List<SettingSwitch> Rows = [];

    public static readonly SettingSwitch BackgroundMusic = new("Music in the menus", "isBgMusicOn", static on => AudioManager2.Instance.MusicOn(on));
    public static readonly SettingSwitch Sounds = new("Sounds", "isSfxOn", static on => AudioManager2.Instance.EffectOn(on));
    public static readonly SettingSwitch SlingshotSounds = new("Slingshot sounds", "isGunSFXOn");
    public static readonly SettingSwitch Rumble = new("Controller rumble", "isVibration", static _ => SettingController.ApplySetting());
    public static readonly SettingSwitch OpponentNotes = new("The other singer's notes", "isDisplayOpNote");
    public static readonly SettingSwitch Sparks = new("Sparks when you hit", "is_show_note_splash");
    public static readonly SettingSwitch Flashes = new("Flashes of light", "IsFlashLightEnable");
    public static readonly SettingSwitch Display = new("Health and score", "is_show_hud");
    public static readonly SettingSwitch Ratings = new("PERFECT, GOOD, COOL", "is_show_rating");
    public static readonly SettingSwitch Combo = new("Hits in a row", "is_show_combo");
    public static readonly SettingSwitch TimeLeft = new("Time left in the song", "is_show_song_length");
    public static readonly SettingSwitch FrameRate = new("Frames per second (FPS)", "is_show_fps");

    private readonly string key;
    private readonly Action<bool>? changed;

    private SettingSwitch(string label, string key, Action<bool>? changed = null)
    {
        (Label, this.key, this.changed) = (label, key, changed);
        Rows.Add(this);
    }

    public static IReadOnlyList<SettingSwitch> All => Rows;

    public string Label { get; }

    public bool IsOn
    {
        get => Prefs.GetInt(key, 1) > 0;
        set => Prefs.SetInt(key, value ? 1 : 0);
    }

    /// <summary>The player turns it to its other side.</summary>
    public void Flip()
    {
        IsOn = !IsOn;
        changed?.Invoke(IsOn);
    }
}
