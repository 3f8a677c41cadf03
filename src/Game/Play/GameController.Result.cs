namespace Bopster;

/// <content>The record of the play, and what the result screen and the statistics get of it.</content>
public partial class GameController
{
    private const int BestTop = 1;
    private const int WorstTop = 99;

    /// <summary>Whoever hits every note, but only COOL, comes last.</summary>
    private const float LowestRank = 200;

    /// <summary>The record of this play.</summary>
    public virtual MatchRecorder MatchRecorder { get; set; } = new();

    public virtual MatchRecorder CreateMatchRecorder(string songId, int week, string weekId, DifficultyMode difficulty) =>
        new() { SongId = songId, Week = week, WeekId = weekId, Difficulty = difficulty };

    private MatchRecorder CreateMatchRecorder(Song song) =>
        CreateMatchRecorder(song.id, song.week, song.weekId, LevelController.ins!.gameDifficultMode);

    /// <summary>Completes the record with what is known at the end.</summary>
    public void FillMatchRecorder()
    {
        var record = MatchRecorder;
        if (LevelController.ins is { } level)
        {
            record.GameMode = level.gameMode;
            record.IsClearWeek = level.IsClearWeek();
            record.IsTryWeek = level.IsTryWeek;
        }

        record.Accuracy = GetAccuracy();
        record.Rating = GetTopPercent();
        record.Date = Time.LocalDate;
    }

    /// <summary>Lets everything be kept that an outcome earns.</summary>
    protected virtual void KeepEarned(GameActivity outcome)
    {
        if (LevelController.ins is { EarnsBadges: true })
        {
            GameActivityCenter.Instance.PushActivity(new EndedPlayActivity(outcome));
        }
    }

    public virtual void PushFinishedGameActivity()
    {
        Log.Info("PushFinishedGameActivity: " + MatchRecorder);
        GameActivityCenter.Instance.PushActivity(new FinishedSongActivity(MatchRecorder));
    }

    public void RecordAndPushFinishedGame()
    {
        FillMatchRecorder();
        PushFinishedGameActivity();
    }

    /// <summary>Hands the outcome over to the result scene.</summary>
    public virtual void SaveResultData(GameResultType result)
    {
        // An empty record would count as a perfect one.
        FillMatchRecorder();
        var transaction = DataTransaction.Instance;
        if (result == GameResultType.WIN)
        {
            transaction.wonRecorder = MatchRecorder;
        }
        else
        {
            MatchRecorder.IsWin = false;
            bool isSameSong = transaction.matchRecorder is { IsWin: false } last && (last.SongId, last.GameMode) == (MatchRecorder.SongId, MatchRecorder.GameMode);
            transaction.sungShareBefore = isSameSong ? transaction.sungShare : null;
            transaction.sungShare = Math.Clamp(musicController.ElapsedSeconds / musicController.SongSeconds, 0, 1);
            if (mapData.Live()?.animCustomGameOver.Live() is { } custom)
            {
                // The stage goes with the scene, its own ending doesn't.
                custom.Object.SetParent(transaction.Object, keepWorld: false);
                transaction.animCustomGameOver = custom;
            }
        }

        if (mapData.IsAlive())
        {
            transaction.stage = (mapData.allModLoader?.GetCurrentMap().map.Live() ?? mapData.Object).Template;
            transaction.player = mapData.myPlayer.Live()?.Object.Template;
            transaction.opponent = mapData.opPlayer.Live()?.Object.Template;
            transaction.companion = mapData.girlFriendPlayer.Live()?.Object.Template;
        }

        transaction.matchRecorder = MatchRecorder;
        transaction.gameResult = result;
    }

    /// <summary>Percent of the judged notes with two decimals, cut off, not rounded.</summary>
    public float GetAccuracy()
    {
        int total = perfectCount + goodCount + coolCount + badCount + missCount;
        float weighted = (0.75f * goodCount) + perfectCount + (0.5f * coolCount) + (0.25f * badCount);
        return total == 0 ? 100 : (int)(weighted / total * 10000) / 100f;
    }

    /// <summary>How far up the play ranks, from 1 for the best to 99.</summary>
    public int GetTopPercent()
    {
        float perfectBonus = countedPassCount == 0 ? 0 : (int)((float)perfectCount / countedPassCount * 10000) / 100f * 0.5f;
        return Math.Clamp((int)(LowestRank - (2 * GetAccuracy()) - perfectBonus), BestTop, WorstTop);
    }

    public virtual void SendProgressionStart() => TrackingHub.Instance.CustomGameTracker.OnProgressionStart(ProgressionName);

    public virtual void SendProgressionFail() => TrackingHub.Instance.CustomGameTracker.OnProgressionFail(ProgressionName, score);

    public virtual void SendProgressionComplete() => TrackingHub.Instance.CustomGameTracker.OnProgressionComplete(ProgressionName, score);

    private static string ProgressionName =>
        $"{LevelController.ins?.PlayMode.SongInStatistics}song_index_{LevelController.ins?.currentSongId ?? 0}";
}
