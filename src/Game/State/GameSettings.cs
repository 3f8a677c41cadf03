using System.Reflection;

namespace Bopster;

/// <summary>
/// The tuning values of the game: times in seconds, places and sizes in world units, switches as 0 and 1. Everybody
/// reads them here at the moment of use. <see cref="RemoteConfig"/> replaces those that have a remote key.
/// </summary>
public static class GameSettings
{
    // Notes, timing and camera

    public static float NOTE_SPEED = 6.25f;
    public static float BATTLE_NOTE_SPEED = 5;
    public static float NOTE_SIZE = 1.6f;

    /// <summary>Upper bound of the length count of a held note.</summary>
    public static int HOLD_LENGTH_MAX = 3;

    /// <summary>A note is on the line while it is no farther away than this.</summary>
    public static float HIT_LINE_TOLERANCE = 1.5f;

    /// <summary>Fast notes widen the touch area at most this much.</summary>
    public static float TOUCH_AREA_FACTOR_MAX = 2;

    public static float TAP_LINE_Y = -2.9f;

    /// <summary>The line of notes that rise.</summary>
    public static float SECOND_TAP_LINE_Y = 3.8f;

    public static float SHOOTING_TAP_LINE_Y = -2.2f;

    /// <summary>The two players' lines lie this far below and above the middle.</summary>
    public static float BATTLE_TAP_LINE_Y = 4.2f;

    public static float CAMERA_ASPECT_CAP = 0.6f;

    /// <summary>Added to every note's time, together with <see cref="TIMING_OFFSET"/> and the player's own offset.</summary>
    public static float MUSIC_START_DELAY = 0.05f;

    public static float TIMING_OFFSET = 0.175f;

    /// <summary>Notes and beats come this long after their time in the chart.</summary>
    public static float ChartDelay => MUSIC_START_DELAY + TIMING_OFFSET;

    /// <summary>A note that follows one in the same lane faster than this is left out.</summary>
    public static float LANE_NOTE_MIN_GAP = 0.01f;

    /// <summary>The opponent's notes are shown only this long after the player's last.</summary>
    public static float OPPONENT_NOTE_MIN_GAP = 0.5f;

    /// <summary>The first lesson sets it to 0 when it starts and to 1 at the player's first hit.</summary>
    public static int SHOW_OPPONENT_NOTES_IN_TUTORIAL = 1;

    /// <summary>Least time between two turns of the camera from singer to singer.</summary>
    public static float FOCUS_MIN_INTERVAL = 1;

    public static float FOCUS_MIN_DISTANCE = 1;
    public static float BATTLE_FOCUS_MIN_INTERVAL = 0.5f;
    public static float BATTLE_FOCUS_MIN_DISTANCE = 0.5f;

    /// <summary>After so many beats without a turn or a hit the camera looks at the other singer.</summary>
    public static int FOCUS_SWITCH_BEATS = 4;

    /// <summary>In songs made from the player's own music the singers take turns after so many beats.</summary>
    public static int TURN_BEATS = 16;

    public static int CHARACTER_TEST_PITCH_STEP = 6;

    // Health and revival

    public static int BASE_MAX_HEALTH = 30;
    public static int HEALTH_GAIN_FACTOR = 1;

    /// <summary>Health lost by a missed note, and by a press that meets none, where the difficulty doesn't say.</summary>
    public static int MISS_DAMAGE = 2;

    /// <summary>Revivals in one song.</summary>
    public static int REVIVAL_LIMIT = 2;

    /// <summary>So many launches of the game begin with a free revival.</summary>
    public static int FREE_REVIVAL_LAUNCHES = 3;

    /// <summary>Who fails this early revives for free.</summary>
    public static int FREE_REVIVAL_EARLY_SECONDS = 10;

    public static float REVIVAL_REWIND_SECONDS = 2;

    /// <summary>After a revival misses cost no health for so long.</summary>
    public static float REVIVAL_GRACE_SECONDS = 3;

    /// <summary>0 lets the revival screen start a card by itself; anything else asks first.</summary>
    public static int REVIVAL_DIALOG_TYPE = 1;

    public static float BOOST_HEALTH_FACTOR = 2;
    public static float BOOST_SPEED_DOWN_FACTOR = 0.8f;
    public static float BOOST_SPEED_UP_FACTOR = 2;

    // Advertisements and promotion

    /// <summary>Least seconds between full-screen advertisements at the end of songs.</summary>
    public static int ADS_INTERVAL = 5;

    /// <summary>The same for scene changes and menus.</summary>
    public static int ADS_INTERVAL_OTHER = 60;

    /// <summary>Songs that are played before the first one.</summary>
    public static int ADS_MIN_SONGS;

    /// <summary>Below this launch of the game, scene changes and song starts ask for none.</summary>
    public static int GATE_FREE_LAUNCHES = 2;

    public static int IN_GAME_BANNER;
    public static int IN_GAME_BANNER_MIN_SONGS = 20;

    /// <summary>Least seconds between any advertisement and one shown when the player comes back.</summary>
    public static int APP_OPEN_AD_GAP = 10;

    /// <summary>How long the home scene waits for an advertisement at start.</summary>
    public static int APP_OPEN_AD_WAIT = 5;

    public static int APP_OPEN_AD_LIMIT = 1;
    public static int PROMO_BANNERS = 1;
    public static int LEGACY_BANNERS;
    public static int ENGINE_CONFIG_BANNERS;

    /// <summary>Above 0 the game may use its web services.</summary>
    public static int ONLINE_SERVICES;

    public static int BACKUP_SERVER;

    /// <summary>Country codes, separated by commas.</summary>
    public static string NOTICE_COUNTRIES = "CN";

    /// <summary>At 1 the network is checked before a song starts.</summary>
    public static int CheckNetworkOnPlay;

    /// <summary>Starts the second advertising network in its test mode, and counts cards for songs without showing any.</summary>
    public static bool IsTestMode;

    // Unlocks and progression

    /// <summary>What a song costs when no row of <see cref="ADS_UNLOCK_TABLE"/> applies.</summary>
    public static int ADS_TO_UNLOCK_SONG = 3;

    public static int STARS_TO_UNLOCK_SONG = 3;

    /// <summary>Rows of a count of unlocked songs and a price: the first row with a larger count holds.</summary>
    public static (int Threshold, int Price)[] ADS_UNLOCK_TABLE = [(1, 1), (1, 2), (99999, 3)];

    public static (int Threshold, int Price)[] STAR_UNLOCK_TABLE = [(1, 1), (99999, 3)];

    public static int RECENT_UNLOCKS_MAX = 2;
    public static int SONG_UNLOCK_BY_ADS;

    /// <summary>The difficulty chosen at the start: 0 easy, 1 normal, 2 hard.</summary>
    public static int DEFAULT_DIFFICULTY = 1;

    /// <summary>The last story week that is offered.</summary>
    public static int MAX_WEEK = 100000;

    /// <summary>Each decimal digit d puts week d - 1 next; the other weeks follow.</summary>
    public static int WEEK_ORDER = 123456789;

    public static int BATTLE_MODE_WEEK;
    public static int NOTE_UP_MODE_WEEK;
    public static int CHALLENGE_MODE_WEEK;
    public static int HOP_MODE_WEEK;
    public static int SHOOTING_MODE_WEEK;

    /// <summary>-1 leaves the character test always open.</summary>
    public static int CHARACTER_TEST_WEEK = -1;

    /// <summary>At 1 the very first launch goes straight into a song.</summary>
    public static int FIRST_LAUNCH_TO_GAME = 1;

    public static int CHARACTER_BUTTON = 1;
    public static int SHOW_SINGER_SPRITES = 1;

    /// <summary>Singers of the character test that are open from the start, separated by commas.</summary>
    public static string DEFAULT_UNLOCKED_CHARACTERS = "pip,juno,brine";

    public static string DEFAULT_GUN_ID = "gun-1";

    // Defaults of stored values, charts and scores

    public static string LAST_SONG_DEFAULT = "";
    public static int SONG_DATA_VERSION_DEFAULT = 5;
    public static int CLIENT_SONG_COUNT_DEFAULT = 40;
    public static int NOTE_DIRECTION_DEFAULT;
    public static int SCORE_STAR_1_DEFAULT = 10;
    public static int SCORE_STAR_2_DEFAULT = 20;
    public static int SCORE_STAR_3_DEFAULT = 1000;
    public static float STAR_1_NOTE_FRACTION = 0.25f;
    public static float STAR_2_NOTE_FRACTION = 0.5f;
    public static float STAR_3_NOTE_FRACTION = 1;
    public static int BATTLE_SCORE_BASE = 200;
    public static int BATTLE_BALANCE_BIAS = 50;

    // Looks and links

    public static Color MAIN_COLOR = Color.Hex("#A0DDFF");
    public static string VERSION_TEXT = typeof(GameSettings).Assembly.GetName().Version!.ToString(3);
    public static string STORE_LINK = "https://bopster.example/get";
    public static string SUPPORT_DISCORD_LINK = "";
    public static string SUPPORT_FACEBOOK_LINK = "";
    public static string SUPPORT_TIKTOK_LINK = "";
    public static string SUPPORT_YOUTUBE_LINK = "";

    // Served and kept, but not read by anything yet

    public static Color DISABLED_COLOR = Color.Hex("#6B6B6B");
    public static Color BRIGHT_COLOR = new(300 / 255f, 291 / 255f, 365 / 255f);
    public static Color BU_COLOR = Color.Black;
    public static Color DARK_COLOR = Color.Hex("#149791");
    public static int NTPGCS_RATE = 2;
    public static int MNB_GEN = 16;
    public static float MTS_MN = 0.035f;
    public static float MT_MN_CL = 0.08f;

    private static readonly (FieldInfo Field, object? Value)[] Defaults =
        [.. typeof(GameSettings).GetFields(BindingFlags.Public | BindingFlags.Static).Select(f => (f, f.GetValue(null)))];

    /// <summary>Puts every value back to its default, for a game that begins in a process where another one ran.</summary>
    public static void Reset()
    {
        foreach (var (field, value) in Defaults)
        {
            field.SetValue(null, value);
        }
    }
}
