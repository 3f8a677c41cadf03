using System.Globalization;

namespace Bopster;

/// <summary>
/// Decides which songs are the rows of a song list, in which order, and fills the rows that can be seen. It also
/// searches and brings the list to the right row after each load.
/// </summary>
public sealed partial class ListSongController : Component, IRowSource, ISongList
{
    public const int ALL_SONGS = 1;
    public const int FAVOURITE_SONGS = 2;
    public const int SEARCH_SONGS = 3;
    public const int YOUTUBE_SONGS = 4;
    public const int NEWS_SONGS = 5;
    public const int WEEK_SONGS = 6;

    private const string NoticeId = "text_notice";
    private const int NoNotice = 9999;
    private const float NoticeHeight = 120;
    private const float SongHeight = 300;

    private static readonly PerRun<List<Song>> All = new(static () => []);
    private static readonly PerRun<List<Song>> Online = new(static () => []);

    public RecyclingList? scroller;
    public Template? songTemplate;
    public Template? textNoticeTemplate;
    public Slider? verticalSlider;
    public InputField? searchInputField;
    public Text? informText;
    public SongData? songData;
    public List<Song> listSongs = [];
    public List<Song> listSongsSearched = [];
    public List<Song> listSongsNew = [];
    public string lastSearchText = "";
    public int noticeRowIndex = NoNotice;
    public int selectedWeek = -1;
    public int savedStartIndex;

    private readonly List<string> rowNumbers = [];

    public static List<Song> listSongsAll
    {
        get => All.Value;
        set => All.Value = value;
    }

    public static List<Song> listSongsOnline => Online.Value;

    public int currentTab { get; set; }

    int IRowSource.Count => listSongs.Count;

    private static List<Song> ModeSongs => LevelController.ins!.listSong;

    /// <summary>Builds the rows of a tab and shows them. With <paramref name="jump"/> the full list opens at the first locked song.</summary>
    public void loadListSong(int tab, bool jump)
    {
        if (tab == SEARCH_SONGS && string.IsNullOrEmpty(searchInputField?.Content))
        {
            tab = currentTab;
        }

        ChooseRows(tab);
        if (tab is >= ALL_SONGS and <= WEEK_SONGS and not SEARCH_SONGS)
        {
            currentTab = tab;
        }

        if (scroller is null)
        {
            return;
        }

        scroller.Source = this;
        scroller.Reload();
        if (tab != SEARCH_SONGS)
        {
            // While the player types, the rows must not move.
            scroller.Get<Arrival>()?.Play();
        }

        if (Prefs.GetInt(GameStatic.RecentlyAddedKey) == 1)
        {
            Prefs.Delete(GameStatic.RecentlyAddedKey);
            if (currentTab == ALL_SONGS)
            {
                scroller.JumpTo(0);
                ToastManager.Instance.showToast("New songs update!!!");
                return;
            }
        }

        // Down to where the locked songs begin, unless they can be seen from the top.
        scroller.JumpTo(0);
        int lastOpen = tab == ALL_SONGS && jump ? GameStatic.ins!.getFirstSongLock() : 0;
        if (lastOpen + 2 > scroller.LastVisible)
        {
            scroller.JumpTo(lastOpen - 2);
        }
    }

    public void LoadListSongWeek(int week)
    {
        selectedWeek = week;
        loadListSong(WEEK_SONGS, true);
    }

    /// <summary>Fills the rows again without choosing them anew.</summary>
    public void reload() => scroller?.Reload();

    /// <summary>Tells the rows what their songs cost now; an unlocked song makes the others dearer. Each row keeps its song.</summary>
    public void ShowPrices()
    {
        foreach (var row in scroller?.Object.GetAllInChildren<SongUI>() ?? [])
        {
            if (row.song is { } song && !song.IsOpen(row.RecordKeyOf(song.id)))
            {
                row.ShowPrice(SongUnlock.CostOf(song));
            }
        }
    }

    public void searchSongValueChange() => loadListSong(SEARCH_SONGS, false);

    public void OnScrollRect(float position) => verticalSlider!.Value = position;

    public void OnVerticalSlide(float value) => scroller!.Position = value;

    float IRowSource.HeightOf(int row) => row == noticeRowIndex ? NoticeHeight : SongHeight;

    Template IRowSource.TemplateOf(int row) => row == noticeRowIndex ? textNoticeTemplate! : songTemplate!;

    void IRowSource.Bind(int row, SceneObject cell)
    {
        var song = listSongs[row];
        if (song.id == NoticeId)
        {
            return;
        }

        cell.Name = song.id;
        var songRow = cell.Get<SongUI>()!;
        string key = songRow.RecordKeyOf(song.id);
        songRow.SetInfo(
            RowNumber(row < noticeRowIndex ? row + 1 : row),
            song,
            GameStatic.getHighScoreStar(song.id),
            SongUnlock.Remaining(song, key),
            GameStatic.ins!.isFavoriteSong(song.id),
            song.IsOpen(key),
            SongUnlock.CostOf(song));
    }

    protected override void Start()
    {
        songData ??= LevelController.ins!.songData;
        if (verticalSlider is { } slider && scroller is { } list)
        {
            slider.Value = list.Position;
            list.Moved += OnScrollRect;
            slider.Changed += OnVerticalSlide;
        }

        foreach (var song in ModeSongs)
        {
            song.UpdateSearchNames();
        }

        listSongsAll = ModeSongs.FindAll(s => s.week <= GameSettings.MAX_WEEK);
        if (LevelController.ins!.SongAfterStory is { } latest)
        {
            listSongsNew.Add(latest);
        }

        foreach (string id in songData.listNewSongsID)
        {
            if (songData.listSong.Find(s => s.id == id) is { } song)
            {
                listSongsNew.Add(song);
            }
        }

        reloadData();
    }

    protected override void OnDisable() => savedStartIndex = scroller?.FirstVisible ?? 0;

    private void reloadData()
    {
        if (currentTab == 0)
        {
            // The scene opens the first tab itself, and that load must find the news of added songs.
            return;
        }

        bool hasNewSongs = Prefs.GetInt(GameStatic.RecentlyAddedKey) == 1;
        loadListSong(currentTab, false);
        if (!hasNewSongs && savedStartIndex > 0 && savedStartIndex + 1 <= scroller?.LastVisible)
        {
            scroller.JumpTo(savedStartIndex + 1);
        }
    }

    private void ChooseRows(int tab)
    {
        informText?.Object.SetActive(false);
        listSongs.Clear();
        noticeRowIndex = NoNotice;
        switch (tab)
        {
            case ALL_SONGS:
                AddAllWithNotice();
                break;
            case FAVOURITE_SONGS:
                listSongs.AddRange(listSongsAll.Where(s => GameStatic.ins!.isFavoriteSong(s.id)).Distinct());
                break;
            case SEARCH_SONGS:
                listSongs.AddRange(SearchSongs(searchInputField!.Content));
                informText?.Object.SetActive(listSongs.Count == 0);
                break;
            case YOUTUBE_SONGS:
                ToastManager.Instance.showToast("You need a network to play the songs in this area!!!");
                listSongs.AddRange(listSongsOnline);
                break;
            case NEWS_SONGS:
                listSongs.AddRange(listSongsNew);
                break;
            case WEEK_SONGS:
                listSongs.AddRange(LevelController.ins!.GetWeekSong(selectedWeek));
                break;
        }
    }

    // A short word to the player stands before the first song that is locked and far from being unlocked.
    private void AddAllWithNotice()
    {
        for (int i = 0; i < listSongsAll.Count; i++)
        {
            var song = listSongsAll[i];
            if (noticeRowIndex == NoNotice && i >= 1 && GameSettings.SONG_UNLOCK_BY_ADS >= 1
                && !song.IsOpen()
                && GameSettings.ADS_TO_UNLOCK_SONG - GameStatic.ins!.getNumberAdsOfSong(SongUnlock.KeyOf(song)) >= 1
                && GameStatic.getHighScoreStar(song.id) < GameSettings.STARS_TO_UNLOCK_SONG
                && GameStatic.getHighScoreStar(listSongsAll[i - 1].id) < GameSettings.STARS_TO_UNLOCK_SONG)
            {
                listSongs.Add(new Song(NoticeId, "", "", "", false, false, true, true));
                noticeRowIndex = i;
            }

            listSongs.Add(song);
        }
    }

    private List<Song> SearchSongs(string text)
    {
        string wanted = StringUtils.ConvertStringToUnUnicode(text);
        bool narrows = lastSearchText.Length > 0 && wanted.Contains(lastSearchText, StringComparison.Ordinal);
        var from = narrows ? listSongsSearched : ModeSongs;
        var found = from.FindAll(s => Contains(s.songNameUnicode, wanted));
        found.AddRange(from.Where(s => Contains(s.singerUnicode, wanted) && !Contains(s.songNameUnicode, wanted)));
        listSongsSearched = found;
        lastSearchText = wanted;
        return found;
    }

    private static bool Contains(string? name, string wanted) => name?.Contains(wanted, StringComparison.OrdinalIgnoreCase) ?? false;

    private string RowNumber(int number)
    {
        while (rowNumbers.Count <= number)
        {
            rowNumbers.Add(rowNumbers.Count.ToString(CultureInfo.InvariantCulture));
        }

        return rowNumbers[number];
    }
}
