using System.Collections;

namespace Bopster;

/// <summary>The root of a week's picture in the picker: its track names, the stars that each has brought, and its singer.</summary>
public sealed class WeekSelectItem : Component
{
    public Text[] listTrack = [];
    public SceneObject[][] listStar = [];
    public Character? character;

    protected override void OnEnable() => Object.GetInParent<HangingPaper>()?.Swing();
}

/// <summary>
/// Shows one story week at a time, with its songs, its singer, its score and its lock, and steps through the weeks.
/// The scene around it starts the shown week.
/// </summary>
public sealed partial class WeekSelect : Component
{
    private static readonly PerRun<WeekSelect?> Current = new(static () => null);

    /// <summary>Tells which of the stories it is.</summary>
    public Text? title;
    public HighScore? highScore;
    public Text? currentWeek;
    public SceneObject? gLockWeek;
    public SceneObject? gStartGame;
    public BannerAds? bannerAds;
    public SceneObject? tWeekItemHolder;
    public BPMTick? bPMTick;
    public SelectMode? selectMode;

    // By week number: a week without songs has no picture, and then numbers and places in a list would differ.
    private readonly SortedDictionary<int, WeekSelectItem> items = [];
    private bool hasStarted;
    private bool isLoading;

    public static WeekSelect? ins => Current.Value;

    private static LevelController Level => LevelController.ins!;

    /// <summary>A week was started and is on its way; the play needs to know which.</summary>
    private static bool IsLeaving => SceneController.ins is { isLoading: true };

    private static bool IsHardOpen => Level.IsWeekUnlockHardMode(Level.gameMode, Level.currentWeek);

    /// <summary>Shows the chosen week. False when there is nothing to show for it.</summary>
    public bool UpdateWeek()
    {
        int week = Level.currentWeek;
        var songs = Level.GetWeekSong(week);
        if (songs.Count == 0)
        {
            return ShowPromoWeek(week);
        }

        bannerAds?.Object.SetActive(false);
        foreach (var (number, item) in items)
        {
            item.Object.SetActive(number == week);
        }

        if (items.TryGetValue(week, out var shown))
        {
            ShowTracks(shown, songs);
        }

        highScore?.RefreshInfo(Level.WeekScoreKey(week));
        SetTitle(songs[0].singer);
        bool isOpen = week <= LevelController.GetCurrentWeekUnlock();
        gLockWeek?.SetActive(!isOpen);
        gStartGame?.SetActive(isOpen);
        if (selectMode is not null)
        {
            selectMode.SetStatus(IsHardOpen);
            selectMode.onClickCurrentMode = IsHardOpen ? null : () => HardModeOffers.OfferUnlock("week", () =>
            {
                Level.SetWeekUnlockHardMode(Level.gameMode, week);
                selectMode.SetStatus(IsHardOpen);
            });
        }

        WeekProgressionUI.ins?.ScrollToWeek(week, 0.5f);
        return true;
    }

    public void PrevWeek() => Step(-1);

    public void NextWeek() => Step(1);

    public void SelectWeek(int week)
    {
        if (week != Level.currentWeek && !IsLeaving)
        {
            Level.currentWeek = week;
            if (!UpdateWeek())
            {
                PrevWeek();
            }
        }
    }

    /// <summary>Makes the missing pictures behind the loading overlay, and then shows the week.</summary>
    public IEnumerator LoadWeekSelect()
    {
        yield return MakeWeeks();
        isLoading = false;
        SceneLoading.Instance.EndLoading();
        UpdateWeek();
    }

    /// <summary>
    /// Makes the pictures of all weeks that have none yet, one in a frame. Whoever runs it before the picker is opened spares
    /// the player the wait.
    /// </summary>
    public IEnumerator MakeWeeks()
    {
        for (int week = 0; tWeekItemHolder is not null && week <= Level.GetMaxWeek(); week++)
        {
            if (MakeWeek(week))
            {
                yield return null;
            }
        }
    }

    protected override void OnWake()
    {
        Current.Value = this;
        // The song that was sung last may belong to no week of a story.
        if (Level.currentWeek <= 0 || Level.currentWeek > Level.GetMaxWeekLocal())
        {
            Level.currentWeek = Math.Min(LevelController.GetCurrentWeekUnlock(), Level.GetMaxWeek());
        }
    }

    protected override void OnEnable()
    {
        title?.Content = Level.PlayMode.Title.ToUpperInvariant();

        // The others are made later, one in a frame.
        MakeWeek(Level.currentWeek);
        if (!UpdateWeek())
        {
            // The week was chosen in the other story, and this one lacks it.
            NextWeek();
        }

        if (hasStarted)
        {
            LoadMissingWeeks();
        }
    }

    protected override void Start()
    {
        hasStarted = true;
        LoadMissingWeeks();
    }

    protected override void OnDisable()
    {
        AudioManager2.Instance.StopBGM();
        if (isLoading)
        {
            isLoading = false;
            SceneLoading.Instance.EndLoading();
        }
    }

    protected override void OnDestroy()
    {
        if (Current.Value == this)
        {
            Current.Value = null;
        }
    }

    // Pictures are missing at first, after the panel was closed while they were made, and when the other story has more weeks.
    private void LoadMissingWeeks()
    {
        int last = Level.GetMaxWeekLocal();
        if (Level.listSong.TrueForAll(s => s.week > last || items.ContainsKey(s.week)))
        {
            return;
        }

        isLoading = true;
        SceneLoading.Instance.StartLoading();
        StartRoutine(LoadWeekSelect());
    }

    private bool MakeWeek(int week)
    {
        var songs = Level.GetWeekSong(week);
        if (tWeekItemHolder is null || songs.Count == 0 || items.ContainsKey(week))
        {
            return false;
        }

        var template = Resources.Load<Template>("weekselect/" + songs[0].weekId) ?? Resources.Load<Template>("weekselect/Default");
        if (template?.Create<WeekSelectItem>(tWeekItemHolder) is not { } item)
        {
            Log.Error("The week picker has no picture for week " + week);
            return false;
        }

        if (item.character is { } singer && bPMTick is not null)
        {
            bPMTick.onTick += singer.Tick;
        }

        ShowTracks(item, songs);
        items[week] = item;
        item.Object.SetActive(false);
        return true;
    }

    private static void ShowTracks(WeekSelectItem item, List<Song> songs)
    {
        for (int i = 0; i < item.listTrack.Length; i++)
        {
            item.listTrack[i].Object.SetActive(i < songs.Count);
            if (i < songs.Count)
            {
                item.listTrack[i].Content = songs[i].songName;
                SongUI.ShowStars(item.listStar.ElementAtOrDefault(i) ?? [], GameStatic.getHighScoreStar(songs[i].id));
            }
        }
    }

    private void SetTitle(string title) => currentWeek?.Content = title.ToUpperInvariant();

    // Weeks after the last story week show a banner instead of songs; there is nothing to start in them.
    private bool ShowPromoWeek(int week)
    {
        int entry = week - Level.GetMaxWeekLocal() - 1;
        if (bannerAds is null || entry < 0 || entry >= BannerAds.listWeekBanner.Count || BannerAds.listWeekBanner[entry] is not { } banner)
        {
            return false;
        }

        Log.Info("Show banner " + GameUtils.ToJson(banner));
        bannerAds.SetData(banner);
        bannerAds.Object.SetActive(true);
        SetTitle(StringUtils.Shorten(banner.week ?? ""));
        gLockWeek?.SetActive(false);
        gStartGame?.SetActive(false);
        return true;
    }

    // Goes on until a week can be shown; after one full circle it stays.
    private void Step(int by)
    {
        if (IsLeaving)
        {
            return;
        }

        int count = Level.GetMaxWeek() + 1;
        int start = Level.currentWeek;
        for (int i = 1; i <= count; i++)
        {
            Level.currentWeek = ((((start + (by * i)) % count) + count) % count);
            if (UpdateWeek())
            {
                return;
            }
        }
    }
}
