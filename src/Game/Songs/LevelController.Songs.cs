using System.Globalization;

namespace Bopster;

/// <content>The song lists of the modes and the way through them.</content>
public sealed partial class LevelController
{
    /// <summary>Puts the weeks into the order in which they are played and numbers them from 0.</summary>
    public void PrepareListSong()
    {
        var catalogue = songData.listSong;
        foreach (var song in catalogue)
        {
            song.CatalogueWeek ??= song.week;
        }

        orderedSongs = [];
        HashSet<int> orderedWeeks = [];
        foreach (char digit in GameSettings.WEEK_ORDER.ToString(CultureInfo.InvariantCulture).Where(char.IsAsciiDigit))
        {
            int week = digit - '1';
            orderedWeeks.Add(week);
            orderedSongs.AddRange(catalogue.Where(s => s.CatalogueWeek == week));
        }

        orderedSongs.AddRange(catalogue.Where(s => !orderedWeeks.Contains(s.CatalogueWeek!.Value)));

        int number = 0;
        int? weekBefore = orderedSongs.FirstOrDefault()?.CatalogueWeek;
        foreach (var song in orderedSongs)
        {
            if (song.CatalogueWeek != weekBefore)
            {
                number++;
                weekBefore = song.CatalogueWeek;
            }

            song.week = number;
        }

        UpdateListSong();
    }

    /// <summary>Builds the song list of the current mode. The current song stays the same one as long as the list has it.</summary>
    public void UpdateListSong()
    {
        var current = listSong.ElementAtOrDefault(currentSongId);
        listSong = gameMode switch
        {
            GameMode.EventMode => [.. eventSongData?.listSong ?? []],
            GameMode.CharacterTest => [.. songDataCharacterTest?.listSong ?? []],
            GameMode.StoryMode => orderedSongs.FindAll(s => !s.isFreePlayOnly),
            GameMode.StoryModeNoteUp => orderedSongs.FindAll(s => s.hasNoteUpMode && !s.isFreePlayOnly),
            GameMode.FreePlayNoteUp => orderedSongs.FindAll(s => s.hasNoteUpMode),
            _ => [.. orderedSongs],
        };
        int at = current is null ? -1 : listSong.FindIndex(s => s == current || s.id == current.id);
        currentSongId = at >= 0 ? at : Math.Clamp(currentSongId, 0, Math.Max(0, listSong.Count - 1));
    }

    public void SetGameMode(GameMode mode)
    {
        if (mode != gameMode)
        {
            gameMode = mode;
            UpdateListSong();
        }
    }

    /// <summary>Exchanges the songs of one week for the running play; "week id:song id,song id". The week "all" stands for the whole list.</summary>
    public void ChangeListSongWeek(string spec)
    {
        if (spec.Split(':') is not [var weekId, var ids, ..])
        {
            Log.Warning($"\"{spec}\" names no songs for a week; the list stays as it is.");
            return;
        }

        var songs = ids.Split(',').Select(id => songData.listSong.Find(s => s.id == id)).OfType<Song>();
        if (weekId == "all")
        {
            listSong = [.. songs];
            return;
        }

        int at = listSong.FindIndex(s => s.weekId == weekId);
        if (at >= 0)
        {
            listSong.RemoveAll(s => s.weekId == weekId);
            listSong.InsertRange(at, songs);
        }
    }

    /// <summary>Chooses the song to play and keeps the scores of the run. Without an id a story starts with the first song of its week.</summary>
    public void PrepareStartGame(GameMode mode, string levelId, bool isTryWeek)
    {
        IsTryWeek = isTryWeek;
        numRevival = 0;
        SetGameMode(mode);
        if (IsStoryMode() || mode == GameMode.EventMode)
        {
            isSwapCharacter = false;
            if (levelId.Length == 0)
            {
                levelId = GetWeekSong(currentWeek).FirstOrDefault()?.id ?? "";
            }
        }

        currentSongId = listSong.FindIndex(s => s.id == levelId && (mode != GameMode.EventMode || s.week == currentWeek));
        if (currentSongId < 0)
        {
            currentSongId = 0;
            Log.Error("Can not find level id " + levelId);
        }

        if (mode == GameMode.FreePlay || IsStoryMode())
        {
            // The week menu may have been turned on since the song was chosen.
            currentWeek = GetCurrentSong().week;
        }
    }

    /// <summary>Chooses the song to play and starts a new run.</summary>
    public void StartGame(GameMode mode, string levelId, bool isTryWeek)
    {
        PrepareStartGame(mode, levelId, isTryWeek);
        ForgetScores();
    }

    /// <summary>The chosen song. A list that has become shorter than its choice gives its last one.</summary>
    public Song GetCurrentSong() => listSong.Count > 0
        ? listSong[Math.Clamp(currentSongId, 0, listSong.Count - 1)]
        : throw new InvalidOperationException($"There are no songs for the mode {gameMode}.");

    public Song? GetNextSong() => listSong.ElementAtOrDefault(currentSongId + 1);

    public Song? GetSong(string songId) => listSong.Find(s => s.id == songId);

    public List<Song> GetWeekSong(int week) => listSong.FindAll(s => s.week == week);

    public List<Song> GetWeekSong(string weekId) => listSong.FindAll(s => s.weekId == weekId);

    /// <summary>Any song whose stage is in the package, because who asks for one fetches no pack. It changes nothing.</summary>
    public Song SetRandomSong()
    {
        var ready = listSong.FindAll(s => s.isIncludeInBuild);
        return ready.Count > 0 ? ready[Chance.Shared.Range(0, ready.Count)] : GetCurrentSong();
    }

    /// <summary>A song begins, and only those of a whole week are counted together.</summary>
    public void BeginSong()
    {
        if (!IsWholeWeek)
        {
            ForgetScores();
        }
    }

    /// <summary>Starts the run over: with the same song, or in a story with the first of its week.</summary>
    public Song ReplaySong()
    {
        ForgetScores();
        numRevival = 0;
        if (GetEarlierStart() is { } first)
        {
            currentSongId = listSong.FindIndex(s => s.id == first.id);
        }
        else
        {
            StorageRegistry.Instance.GetLoadoutStore().ReturnTakenLooks();
        }

        return GetCurrentSong();
    }

    /// <summary>The song with which the run would start over, when it is not the current one.</summary>
    public Song? GetEarlierStart() =>
        IsWholeWeek && GetWeekSong(currentWeek).FirstOrDefault() is { } first && first != GetCurrentSong() ? first : null;

    public void EnterEventMode()
    {
        // Whatever opens a week forgets a story week that is still owed.
        OpenEarnedWeek();
        gameMode = GameMode.EventMode;
        UpdateListSong();
        OpenRecords(Event?.eventId ?? "");
        currentWeek = GetCurrentWeekUnlock();
    }

    public void QuitEventMode()
    {
        gameMode = GameMode.StoryMode;
        CloseRecords();
        UpdateListSong();
        currentWeek = 0;
    }

    private bool IsWholeWeek => IsStoryMode() || gameMode == GameMode.EventMode;

    private void ForgetScores()
    {
        currentScore = 0;
        ClearWeek();
    }
}
