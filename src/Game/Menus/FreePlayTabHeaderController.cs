namespace Bopster;

/// <summary>One tab of the song browser: its label stands beside a picture.</summary>
public sealed class FreePlayTabHeader : TabHeader
{
    public Image? icon;
    public int week;

    public void SetIcon(Sprite? sprite) => ImageUtils.Show(icon, sprite);
}

/// <summary>
/// Builds the tabs of the song browser once: all songs, new ones, favourites, one for each week, and the search box.
/// </summary>
public sealed class FreePlayTabHeaderController : TabController
{
    public Template? tabAllTemplate;
    public Template? tabNewTemplate;
    public Template? tabFavoriteTemplate;
    public Template? tabWeekTemplate;
    public SceneObject? gSearchBox;
    public ListSongController? listSongController;

    public void LoadListTabHeader()
    {
        List<TabHeader> tabs = [];
        var catalogue = LevelController.ins!.songData;
        var all = AddTab(tabs, tabAllTemplate, "ALL", null, OnClickTabAll);
        if (catalogue.listNewSongsID.Count > 0 || LevelController.ins.SongAfterStory is not null)
        {
            AddTab(tabs, tabNewTemplate, "NEW", null, OnClickTabNew);
        }

        if (catalogue.GetFavoriteSongs().Count > 0)
        {
            AddTab(tabs, tabFavoriteTemplate, "Favorite", null, OnClickTabFavorite);
        }

        foreach (var info in GetListWeekInfo())
        {
            if (AddTab(tabs, tabWeekTemplate, info.weekName, info.iconOP, OnClickTabWeek) is { } tab)
            {
                tab.week = info.week;
            }
        }

        if (gSearchBox is not null)
        {
            GameUtils.SetParentResetScale(gSearchBox.Transform, Transform);
            gSearchBox.MoveToEnd();
        }

        tabHeaders = [.. tabs];
        DisableAllTab();
        all?.setActive(true);
    }

    public List<WeekInfo> GetListWeekInfo() => WeekInfo.OfAllWeeks();

    public void OnClickTabAll(TabHeader tab) => Open(tab, () => listSongController?.loadListSong(ListSongController.ALL_SONGS, true));

    public void OnClickTabNew(TabHeader tab) => Open(tab, () => listSongController?.loadListSong(ListSongController.NEWS_SONGS, true));

    public void OnClickTabFavorite(TabHeader tab) => Open(tab, () => listSongController?.loadListSong(ListSongController.FAVOURITE_SONGS, true));

    public void OnClickTabWeek(TabHeader tab) => Open(tab, () => listSongController?.LoadListSongWeek(((FreePlayTabHeader)tab).week));

    protected override void Start() => LoadListTabHeader();

    private void Open(TabHeader tab, Action load)
    {
        if (listSongController?.searchInputField is { Content.Length: > 0 } search)
        {
            // The tab shows its songs, not those that were searched for.
            search.Content = "";
        }

        tab.setActive(true);
        load();
    }

    private FreePlayTabHeader? AddTab(List<TabHeader> tabs, Template? template, string label, Sprite? icon, Action<TabHeader> onClick)
    {
        if (template?.Build() is not { } made || made.Get<FreePlayTabHeader>() is not { } tab)
        {
            return null;
        }

        made.Name = label;
        made.SetParent(Object, keepWorld: false);
        made.Transform.LocalScale = Vector3.One;
        tab.text?.Content = label;
        tab.SetIcon(icon);
        made.GetInChildren<Button>(hidden: true)?.Added.Add(() => onClick(tab));
        tabs.Add(tab);
        return tab;
    }
}
