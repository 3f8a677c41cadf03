using System.Collections;

namespace Bopster;

/// <summary>
/// The scene of the song browser: sets the mode for which songs are listed, opens the first tab, and can open with a
/// search that another screen has left for it.
/// </summary>
/// <remarks>It starts after the song list, which must not overrule the row that the first tab opens at.</remarks>
[RunOrder(10)]
public partial class FreePlayController : SceneController
{
    private const string SearchPrefix = "search_";
    public TabHeader? tabAllSongs;
    public TabHeader? tabNewsSongs;
    public TabHeader? tabFavoriteSongs;
    public TabHeader? tabYoutubeSongs;
    public ListSongController? listSongController;
    public int headerTabDefault = ListSongController.ALL_SONGS;
    public GameMode gameMode = GameMode.FreePlay;

    private int selectedTab = -1;

    /// <summary>Lets the browser open with a search the next time.</summary>
    public static void SearchAtStart(string text) => Prefs.SetText(KeyOfSubScreen(SCENE_LEVEL_SELECT), SearchPrefix + text);

    public override void OpenSubScreen(string name)
    {
        base.OpenSubScreen(name);
        if (currentSubScreen.StartsWith(SearchPrefix, StringComparison.Ordinal))
        {
            StartRoutine(SearchFromSubScreen(currentSubScreen[SearchPrefix.Length..]));
            OnCloseSubScreen();
        }
    }

    public void selectListSong(int tab)
    {
        if (tab == selectedTab)
        {
            return;
        }

        selectedTab = tab;
        var header = tab switch
        {
            ListSongController.FAVOURITE_SONGS => tabFavoriteSongs,
            ListSongController.YOUTUBE_SONGS => tabYoutubeSongs,
            ListSongController.NEWS_SONGS => tabNewsSongs,
            _ => null,
        };
        if (tab is ListSongController.FAVOURITE_SONGS or ListSongController.YOUTUBE_SONGS or ListSongController.NEWS_SONGS)
        {
            foreach (var other in (TabHeader?[])[tabAllSongs, tabFavoriteSongs, tabYoutubeSongs, tabNewsSongs])
            {
                other?.setActive(other == header);
            }
        }
        else if (tab != ListSongController.ALL_SONGS)
        {
            return;
        }

        listSongController?.loadListSong(tab, true);
    }

    public void OnBackButtonClick() => LoadScene(SCENE_MODE_SELECT);

    protected override void OnWake()
    {
        base.OnWake();

        // Before the list and its tabs start: they take their songs from the mode.
        LevelController.ins!.SetGameMode(gameMode);
    }

    protected override void Start()
    {
        base.Start();
        selectListSong(headerTabDefault);
        SceneLoading.Instance.EndLoading();
    }

    // The first tab is shown when the scene starts; one step later the search replaces it.
    private IEnumerator SearchFromSubScreen(string text)
    {
        yield return Wait.FixedStep;
        if (listSongController?.searchInputField is { } field)
        {
            field.Content = text;
            listSongController.searchSongValueChange();
        }
    }
}
