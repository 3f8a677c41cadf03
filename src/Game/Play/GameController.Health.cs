namespace Bopster;

/// <content>Losing health, failing, and coming back.</content>
public partial class GameController
{
    /// <summary>Seconds between the player's choice to go on and the countdown.</summary>
    private const float RevivalPause = 0.5f;

    public HealthBar healthBar = null!;

    /// <summary>Song time before which misses and the stage take no health; the opponent's notes still do.</summary>
    public float undyingUntilTime;
    public float maxHealth;
    public float bfDamageReceivedRatio;
    public float damageReceivedWhenMissNote;

    /// <summary>
    /// Takes health for misses, wrong presses and what happens on the stage; a negative amount gives some. Nothing happens
    /// while the player is protected.
    /// </summary>
    public void DecreaseHP(float amount)
    {
        if (notDie || musicController.GetCurrentTimePlay() < undyingUntilTime || (luckyItems?.IsNotLoseHpWhenMissNote() ?? false))
        {
            return;
        }

        healthBar.Decrease(amount);
        if (amount > 0)
        {
            luckyItems?.GenerateLuckyItem(LuckyItemType.LuckyStar);
        }
    }

    /// <summary>
    /// Health has run out. Only a song that runs can be lost, whatever the stage does in a pause or after the end, and never the
    /// first one of the story.
    /// </summary>
    public virtual void PreGameOver()
    {
        if (!isPlaying() || LevelController.ins is { IsFirstSongOfStory: true })
        {
            return;
        }

        Log.Info("PreGameOver");
        gameState = GameState.GAME_OVER;

        // The notes already travel while the first countdown ends.
        gameUI.StopGameCount();
        boxNumPool.ReleaseAll();
        if (mapData.listLoseAnimation.Count == 0)
        {
            AfterLoseAnimation();
        }
        else
        {
            isGameReady = false;
            currentAnimations = mapData.listLoseAnimation;
            animationRoutine = StartRoutine(PlayLoseAnimations());
        }

        musicController.PauseMusic();
        SendProgressionFail();
        Haptics.Failure();
    }

    /// <summary>The play is lost for good.</summary>
    public virtual void gameOver()
    {
        Log.Info("GameOver");
        gameState = GameState.GAME_OVER;
        FocusCharacter(null);
        LevelController.ins?.AddScore(score);
        AdsManager.ins?.showBannerView(false);
        GoToResult(GameResultType.LOSE);
        KeepEarned(new GameOverActivity(MatchRecorder));
    }

    /// <summary>Goes on after a failure, a little earlier in the song.</summary>
    /// <param name="isHalf">With half of the health only.</param>
    public virtual void Revival(bool isHalf)
    {
        if (LevelController.ins is { } level)
        {
            level.numRevival++;
        }

        // From here on the player may pause again.
        gameState = GameState.PREPARING;

        // What was held until now still gives health, so that comes first.
        GoBackTo(Math.Max(musicController.StartSeconds, musicController.GetCurrentTimePlay() - GameSettings.REVIVAL_REWIND_SECONDS));
        undyingUntilTime = musicController.GetCurrentTimePlay() + GameSettings.REVIVAL_GRACE_SECONDS;
        healthBar.SetPlayerHealth(healthBar.MAX_HEALTH * (isHalf ? 0.5f : 1));
        PlayerHealth2.ins?.RecoverFull();

        // The music waits, and with it the beat that would wipe off the last miss.
        mapData.myPlayer.Live()?.Idle(musicController.bpm);
        StartRoutine(DelayedCall.WaitAndRun(RevivalPause, ResumeAfterRevival));
    }

    /// <summary>Brings the item of the lucky-star boost. In one play it comes once, however often the music begins.</summary>
    public virtual void GenerateBoostLuckyStar()
    {
        if (ActiveBoostFlags.luckyStarActive)
        {
            luckyItems?.GenerateLuckyItem(LuckyItemType.LuckyStarItemBoost);
        }
    }
}
