using System.Globalization;

namespace Bopster;

/// <content>Scores, story weeks and what they open.</content>
public sealed partial class LevelController
{
    /// <summary>Names the week that a cleared one has earned, until it opens: "StoryMode::2".</summary>
    private const string EarnedWeekKey = "earned-week";

    private static IHardModeUnlockStore HardMode => StorageRegistry.Instance.GetHardModeUnlockStore();

    /// <summary>Under which the best score is kept: in a story that of a whole run, otherwise that of the song.</summary>
    public string HighScoreKey => eventId + (IsStoryMode() ? "mode-story" : GetCurrentSong().id);

    public string WeekScoreKey(int week) => $"{eventId}week-{week}";

    /// <summary>
    /// Banks the score of a play that has ended. A song of the player's own has no high score: its notes stand on the stage
    /// of another song. In a battle two people have sung together.
    /// </summary>
    public void AddScore(int score)
    {
        var song = GetCurrentSong();
        currentScore += score;
        if (song.week != scoredWeek)
        {
            weekScore = 0;
            scoredWeek = song.week;
        }

        if (customSongData is not null || !PlayMode.KeepsBest)
        {
            return;
        }

        if (IsStoryMode())
        {
            weekScore += score;
            GameStatic.saveHighScore(HighScoreKey, currentScore);
            GameStatic.saveHighScore(WeekScoreKey(scoredWeek), weekScore);
        }
        else
        {
            GameStatic.saveHighScore(HighScoreKey, score);
        }
    }

    public void ClearWeek()
    {
        weekScore = 0;
        scoredWeek = -1;
    }

    /// <summary>The highest open week of the current story; each event has a story of its own.</summary>
    public static int GetCurrentWeekUnlock()
    {
        var store = StorageRegistry.Instance.GetLoadoutStore();
        return IsNoteUpStory ? store.GetNoteUpWeekUnlock() : store.GetStoryWeekUnlock();
    }

    public static void SetCurrentWeekUnlock(int week)
    {
        var store = StorageRegistry.Instance.GetLoadoutStore();
        if (IsNoteUpStory)
        {
            store.SetNoteUpWeekUnlock(week);
        }
        else
        {
            store.SetStoryWeekUnlock(week);
        }

        Prefs.Delete(EarnedWeekKey);
    }

    /// <summary>Opens the week that the end of a song has earned, when the player didn't go on to the next song.</summary>
    public void OpenEarnedWeek()
    {
        if (Prefs.GetText(EarnedWeekKey)!.Split(':') is [var mode, var story, var week]
            && Enum.TryParse(mode, out GameMode earnedIn) && int.TryParse(week, CultureInfo.InvariantCulture, out int earned))
        {
            var (currentMode, currentId) = (gameMode, eventId);
            (gameMode, eventId) = (earnedIn, story);
            SetCurrentWeekUnlock(Math.Max(earned, GetCurrentWeekUnlock()));
            (gameMode, eventId) = (currentMode, currentId);
        }
    }

    /// <summary>Goes on to the next song and opens the next week when it is due; null sends the player home.</summary>
    public Song? NextSong()
    {
        if (customSongData is not null)
        {
            return null;
        }

        var next = GetNextSong();
        if (next is not null)
        {
            currentSongId++;
        }

        numRevival = 0;
        if (EarnsWeek(next))
        {
            SetCurrentWeekUnlock(GetCurrentWeekUnlock() + 1);
        }

        // A tried week and a week of an event end with their own last song.
        bool endsWithWeek = gameMode == GameMode.EventMode || (IsStoryMode() && IsTryWeek);
        if (endsWithWeek && (next is null || next.week > currentWeek))
        {
            return null;
        }

        if (next?.week > GameSettings.MAX_WEEK)
        {
            return null;
        }

        currentWeek = GetCurrentSong().week;
        return next;
    }

    /// <summary>A song that follows is sung in the same mode and difficulty if it is open there; one that was reached may open in free play.</summary>
    public void PrepareFor(Song next)
    {
        if (gameMode == GameMode.FreePlayNoteUp && !next.IsNoteUpUnlocked())
        {
            SetGameMode(GameMode.FreePlay);
        }

        bool isHardOpen = IsStoryMode() ? IsWeekUnlockHardMode(gameMode, next.week) : IsSongUnlockHardMode(gameMode, next.id);
        if (gameDifficultMode == DifficultyMode.hard && !isHardOpen)
        {
            gameDifficultMode = DifficultyMode.normal;
        }

        if (CanUnlockSong())
        {
            GameStatic.ins?.setSongStatus(next.id, 1);
        }
    }

    /// <summary>In it the game is learned, so nothing ends it and nothing comes on top.</summary>
    public bool IsFirstSongOfStory => IsStoryMode() && currentSongId == 0;

    /// <summary>The current song is the last of its story week.</summary>
    public bool IsClearWeek() => IsStoryMode() && (GetNextSong() is not { } next || next.week > GetCurrentSong().week);

    public bool CanUnlockNextWeek() => IsStoryMode() && !IsTryWeek && GetNextSong()?.week > GetCurrentWeekUnlock();

    /// <summary>A story song that was reached is open in free play too.</summary>
    public bool CanUnlockSong() => IsStoryMode() && !IsTryWeek && GameSettings.SONG_UNLOCK_BY_ADS > 0;

    /// <summary>The current song belongs to the last week of the story.</summary>
    public bool TellsStoryToEnd => gameMode == GameMode.StoryMode && !IsTryWeek && GetCurrentSong().week == LastStoryWeek;

    /// <summary>The last week of the story has been cleared: the lighthouse burns.</summary>
    public bool IsStoryTold => LoadoutStore.PlainStoryWeek > LastStoryWeek;

    /// <summary>The song that is news once the story is told, until it is sung.</summary>
    public Song? SongAfterStory => IsStoryTold ? songData.listSong.Find(s => s.id == songData.songAfterStoryID && GameStatic.getHighScore(s.id) == 0) : null;

    /// <summary>The last week of the plain story, whatever mode is open.</summary>
    public int LastStoryWeek => Math.Min(orderedSongs.FindLast(static s => !s.isFreePlayOnly)?.week ?? 0, GameSettings.MAX_WEEK);

    /// <summary>The number of the last week that has songs.</summary>
    public int GetMaxWeekLocal() => Math.Min(listSong.LastOrDefault()?.week ?? 0, GameSettings.MAX_WEEK);

    /// <summary>The same with the promotion weeks that follow.</summary>
    public int GetMaxWeek() => GetMaxWeekLocal() + BannerAds.listWeekBanner.Count;

    /// <summary>
    /// The week that must be cleared to open a mode; below 0 it always is. A setting may name one that the story doesn't have; then
    /// the last one is meant.
    /// </summary>
    public int GetUnlockWeek(GameMode mode) => Math.Min(PlayMode.Of(mode).Card!.UnlockWeek(), LastStoryWeek);

    /// <summary>Each week is named by the singer of its first song.</summary>
    public List<string> GetListWeekName() => [.. WeekInfo.OfAllWeeks().Select(static w => w.weekName)];

    /// <summary>The music has ended: a clear on normal opens the hard mode of the song, in a story that of the week.</summary>
    public void EndSong()
    {
        if (customSongData is not null)
        {
            return;
        }

        if (CanUnlockSong())
        {
            // One that was started from the week menu has not been reached by going on.
            GameStatic.ins?.setSongStatus(GetCurrentSong().id, 1);
        }

        if (EarnsWeek(GetNextSong()))
        {
            // It opens when the player goes on from the result. Until then it is kept here, in case the game is closed there.
            Prefs.SetText(EarnedWeekKey, string.Create(CultureInfo.InvariantCulture, $"{gameMode}:{eventId}:{GetCurrentWeekUnlock() + 1}"));
        }

        if (gameMode == GameMode.EventMode && GetNextSong()?.week != GetCurrentSong().week && GetCurrentSong().week == GetCurrentWeekUnlock())
        {
            SetCurrentWeekUnlock(GetCurrentWeekUnlock() + 1);
        }

        if (gameDifficultMode != DifficultyMode.normal)
        {
            return;
        }

        // In the list of free play nobody sees where the song was sung.
        SetSongUnlockHardMode(IsStoryMode() ? GameMode.FreePlay : gameMode, GetCurrentSong().id);
        if (IsStoryMode() && IsClearWeek())
        {
            SetWeekUnlockHardMode(gameMode, currentWeek);
        }
    }

    public void SetWeekUnlockHardMode(GameMode mode, int week) => HardMode.SetUnlocked(WeekKey(mode, week), true);

    public bool IsWeekUnlockHardMode(GameMode mode, int week) => HardMode.IsUnlocked(WeekKey(mode, week));

    public void SetSongUnlockHardMode(GameMode mode, string songId)
    {
        if (SongKey(mode, songId) is { } key)
        {
            HardMode.SetUnlocked(key, true);
        }
    }

    /// <summary>Modes that keep no record of it have every hard mode open.</summary>
    public bool IsSongUnlockHardMode(GameMode mode, string songId) => SongKey(mode, songId) is not { } key || HardMode.IsUnlocked(key);

    /// <summary>The song that ends is the last of the newest open week. After the last week of all, one counts that is still to come.</summary>
    private bool EarnsWeek(Song? next) => IsStoryMode() && !IsTryWeek && (next?.week ?? GetCurrentSong().week + 1) > GetCurrentWeekUnlock();

    private static bool IsNoteUpStory => ins!.gameMode == GameMode.StoryModeNoteUp;

    private static string WeekKey(GameMode mode, int week) => (mode == GameMode.StoryMode ? "week-" : "noteup-week-") + week;

    private static string? SongKey(GameMode mode, string songId) => PlayMode.Of(mode) is { HasHardKeys: true } row ? row.RecordKey(songId) : null;
}
