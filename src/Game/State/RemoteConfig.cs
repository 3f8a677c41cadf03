using System.Globalization;

namespace Bopster;

/// <summary>
/// Fills <see cref="GameSettings"/> with values from outside the program: first with those kept from the last run, and
/// again when the service has its answers. A missing or malformed value leaves the setting as it is.
/// </summary>
[RunOrder(-100)]
public sealed class RemoteConfig : Component
{
    private const int LongestKey = 12;

    /// <summary>Seconds by which a note may be shifted against the music. Nobody can sing to one that is further away.</summary>
    private const float LongestDelay = 1;

    /// <summary>World units a second: through the whole picture in 20 seconds, and in a tenth of one.</summary>
    private const float SlowestNotes = 0.5f, FastestNotes = 100;

    /// <summary>World units from the middle.</summary>
    private const float PictureEdge = 5;

    private static readonly PerRun<RemoteConfig?> Current = new(static () => null);

    /// <summary>The one instance; it survives changes of scene.</summary>
    public static RemoteConfig? ins => Current.Value;

    /// <summary>True once the service's own values are in force.</summary>
    public bool isLoad { get; private set; }

    /// <summary>Raised after each load.</summary>
    public event Action? onRemoteConfigLoad;

    private static IRemoteValues Service => World.Current.Sources.Remote;

    /// <summary>The value of a key, or the empty text.</summary>
    public static string GetRemoteString(string key) => Find(key, "", keepsAbsence: true);

    public static string GetRemoteString(string key, string otherwise) => Find(key, otherwise, keepsAbsence: false);

    public static int GetRemoteInt(string key, int otherwise) =>
        int.TryParse(GetRemoteString(key), NumberStyles.Integer, CultureInfo.InvariantCulture, out int value) ? value : otherwise;

    public static float GetRemoteFloat(string key, float otherwise)
    {
        const NumberStyles Style = NumberStyles.Float | NumberStyles.AllowThousands;
        if (!float.TryParse(GetRemoteString(key), Style, CultureInfo.InvariantCulture, out float value) || !float.IsFinite(value))
        {
            return otherwise;
        }

        Log.Info(string.Create(CultureInfo.InvariantCulture, $"{key} = {value}"));
        return value;
    }

    /// <summary>"#" with 3, 4, 6 or 8 hexadecimal digits, or the name of a colour.</summary>
    public static Color GetRemoteColor(string key, Color otherwise) =>
        HtmlColor.TryParse(GetRemoteString(key), out var color) ? color : otherwise;

    /// <summary>Reads every remote key into its setting.</summary>
    public static void LoadNewConfig()
    {
        Load("maColor", ref GameSettings.MAIN_COLOR);
        Load("disColor", ref GameSettings.DISABLED_COLOR);
        Load("brColor", ref GameSettings.BRIGHT_COLOR);
        Load("buColor", ref GameSettings.BU_COLOR);
        Load("daColor", ref GameSettings.DARK_COLOR);
        Load("NATUSONG", ref GameSettings.ADS_TO_UNLOCK_SONG);
        Load("NSTUSONG", ref GameSettings.STARS_TO_UNLOCK_SONG);
        Load("NTPGCSADS", ref GameSettings.ADS_MIN_SONGS);
        Load("TBTAVIDEO", ref GameSettings.ADS_INTERVAL);
        Load("TBTAVIDEO2", ref GameSettings.ADS_INTERVAL_OTHER);
        Load("NTPGCSRATE", ref GameSettings.NTPGCS_RATE);
        Load("MNBGEN", ref GameSettings.MNB_GEN);
        Load("TPGSCSA", ref GameSettings.GATE_FREE_LAUNCHES);
        Load("MAXHEL", ref GameSettings.BASE_MAX_HEALTH, least: 1);
        Load("MAXHLNC", ref GameSettings.HOLD_LENGTH_MAX, 1, 100);
        Load("HINSAM", ref GameSettings.HEALTH_GAIN_FACTOR);
        Load("HDCSAM", ref GameSettings.MISS_DAMAGE);
        Load("ISOPNINTU", ref GameSettings.SHOW_OPPONENT_NOTES_IN_TUTORIAL);
        Load("ISSHADSPU", ref GameSettings.PROMO_BANNERS);
        Load("ISSHOWCHAR", ref GameSettings.SHOW_SINGER_SPRITES);
        Load("ISBINGAME", ref GameSettings.IN_GAME_BANNER);
        Load("ISUSEBSER", ref GameSettings.BACKUP_SERVER);
        Load("NUMBCFCHAR", ref GameSettings.FOCUS_SWITCH_BEATS);
        Load("MAXWSIGAME", ref GameSettings.MAX_WEEK);
        Load("ISSHCHSELEC", ref GameSettings.CHARACTER_BUTTON);
        Load("ISCLLAPI", ref GameSettings.ONLINE_SERVICES);
        Load("SDWEEKSRT", ref GameSettings.WEEK_ORDER);
        Load("CTSBTCHPL", ref GameSettings.TURN_BEATS);
        Load("NUMLVSBING", ref GameSettings.IN_GAME_BANNER_MIN_SONGS);
        Load("NUMREVIVAL", ref GameSettings.REVIVAL_LIMIT);
        Load("REPLDLGTYPE", ref GameSettings.REVIVAL_DIALOG_TYPE);
        Load("ISGBANNERFU", ref GameSettings.ENGINE_CONFIG_BANNERS);
        Load("DGDMODE", ref GameSettings.DEFAULT_DIFFICULTY);
        Load("DBSPEED", ref GameSettings.NOTE_SPEED, SlowestNotes, FastestNotes);
        Load("DBSIZE", ref GameSettings.NOTE_SIZE, 0.1f, 10);
        Load("DTPMUSIC", ref GameSettings.MUSIC_START_DELAY, -LongestDelay, LongestDelay);
        Load("DTCDEF", ref GameSettings.TIMING_OFFSET, -LongestDelay, LongestDelay);
        Load("MINTCF", ref GameSettings.FOCUS_MIN_INTERVAL);
        Load("MINDCF", ref GameSettings.FOCUS_MIN_DISTANCE);
        Load("OBOXT", ref GameSettings.HIT_LINE_TOLERANCE);
        Load("LINEPOSY", ref GameSettings.TAP_LINE_Y, -PictureEdge, PictureEdge);
        Load("PLINEPOSY", ref GameSettings.SECOND_TAP_LINE_Y, -PictureEdge, PictureEdge);
        Load("MINTSOAMN", ref GameSettings.OPPONENT_NOTE_MIN_GAP);
        Load("MAXMTTAREA", ref GameSettings.TOUCH_AREA_FACTOR_MAX);
        Load("TIMEPGFR", ref GameSettings.FREE_REVIVAL_LAUNCHES);
        Load("TIMEPSFR", ref GameSettings.FREE_REVIVAL_EARLY_SECONDS);
        Load("TIMEUDAR", ref GameSettings.REVIVAL_GRACE_SECONDS);
        Load("TIMEMRBAR", ref GameSettings.REVIVAL_REWIND_SECONDS);
        Load("COUNTRYNCA", ref GameSettings.NOTICE_COUNTRIES);
        Load("TBNAAAOA", ref GameSettings.APP_OPEN_AD_GAP);
        Load("TIMEWLAOA", ref GameSettings.APP_OPEN_AD_WAIT, 0, 30);
        Load("TIMEB2NCI", ref GameSettings.LANE_NOTE_MIN_GAP);
        Load("CUSWPSM", ref GameSettings.SONG_UNLOCK_BY_ADS);
        Load("UNAB", ref GameSettings.LEGACY_BANNERS);
        Load("TBDBSPEED", ref GameSettings.BATTLE_NOTE_SPEED, SlowestNotes, FastestNotes);
        Load("TBLINEPY", ref GameSettings.BATTLE_TAP_LINE_Y);
        Load("TBMINTCF", ref GameSettings.BATTLE_FOCUS_MIN_INTERVAL);
        Load("TBMINDCF", ref GameSettings.BATTLE_FOCUS_MIN_DISTANCE);
        Load("TBMUW", ref GameSettings.BATTLE_MODE_WEEK);
        Load("NUMUW", ref GameSettings.NOTE_UP_MODE_WEEK);
        Load("CHMUW", ref GameSettings.CHALLENGE_MODE_WEEK);
        Load("IGTSGIFT", ref GameSettings.FIRST_LAUNCH_TO_GAME);
        Load("NTSAOD", ref GameSettings.APP_OPEN_AD_LIMIT);
        Load("MTSMN", ref GameSettings.MTS_MN);
        Load("MTMNCL", ref GameSettings.MT_MN_CL);
        Load("SKMUW", ref GameSettings.HOP_MODE_WEEK);
        Load("SGMUW", ref GameSettings.SHOOTING_MODE_WEEK);
        Load("OMNIW", ref GameSettings.CHARACTER_TEST_PITCH_STEP);
        Load("UNLOCKCID", ref GameSettings.DEFAULT_UNLOCKED_CHARACTERS);
        Load("CTMUW", ref GameSettings.CHARACTER_TEST_WEEK);
        Load("CSDISU", ref GameSettings.SUPPORT_DISCORD_LINK);
        Load("CSFBU", ref GameSettings.SUPPORT_FACEBOOK_LINK);
        Load("CSTTU", ref GameSettings.SUPPORT_TIKTOK_LINK);
        Load("CSYTU", ref GameSettings.SUPPORT_YOUTUBE_LINK);
    }

    protected override void OnWake()
    {
        if (ins is not null)
        {
            Object.Destroy();
            return;
        }

        Current.Value = this;
        Object.KeepAcrossScenes();
        LoadNewConfig();
        onRemoteConfigLoad?.Invoke();
    }

    protected override void Update()
    {
        if (!isLoad && Service.IsReady)
        {
            isLoad = true;
            LoadNewConfig();
            onRemoteConfigLoad?.Invoke();
        }
    }

    private static void Load(string key, ref int setting, int least = int.MinValue, int most = int.MaxValue) =>
        setting = Hold(key, GetRemoteInt(key, setting), least, most);

    private static void Load(string key, ref float setting, float least = float.MinValue, float most = float.MaxValue) =>
        setting = Hold(key, GetRemoteFloat(key, setting), least, most);

    /// <summary>A value with which no song could be played counts as the nearest one with which it can.</summary>
    private static T Hold<T>(string key, T value, T least, T most)
        where T : INumber<T>
    {
        var held = T.Clamp(value, least, most);
        if (held != value)
        {
            Log.Warning(string.Create(CultureInfo.InvariantCulture, $"{key} = {value} makes no sense; it counts as {held}."));
        }

        return held;
    }

    private static void Load(string key, ref Color setting) => setting = GetRemoteColor(key, setting);

    private static void Load(string key, ref string setting) => setting = GetRemoteString(key, setting);

    /// <summary>
    /// The service's value when it has answered, otherwise the one kept from an earlier run. What the service says is
    /// kept for the next run; that it has no value is kept only when asked, as the empty text. Otherwise a link that a
    /// later release changes would never take effect.
    /// </summary>
    private static string Find(string key, string otherwise, bool keepsAbsence)
    {
        if (key.Length > LongestKey)
        {
            Log.Error("ERROR : KEY IS NOT ALLOW THAN 12");
        }

        string? kept = Prefs.GetText(key, null);
        if (!Service.IsReady)
        {
            return kept ?? otherwise;
        }

        string? served = Service.Get(key);
        string? toKeep = served ?? (keepsAbsence ? otherwise : null);
        if (toKeep is not null && toKeep != kept)
        {
            Prefs.SetText(key, toKeep);
        }

        return served ?? otherwise;
    }
}
