using System.Collections;

namespace Bopster;

/// <content>The ways out of a play: to the result, the next song, the same one again, or the menus.</content>
public partial class GameController
{
    /// <summary>Seconds until the loading overlay covers the picture.</summary>
    private const float OverlaySeconds = 0.6f;
    private const float GoodbyeSeconds = 1;

    public SceneObject? gGameOver;
    public SceneLoad? loadingOperation;

    /// <summary>The music is over.</summary>
    public void EndSong()
    {
        Log.Info("Song end. Start bonus time");
        gameState = GameState.PRE_GAME_OVER;
        musicController.PauseMusic();
        if (LevelController.ins is { } level)
        {
            // All of it now: the window may be closed before the result.
            level.EndSong();
            level.AddScore(score);
            if (level.customSongData is null)
            {
                GameStatic.saveHighScoreStar(level.GetCurrentSong().id, GameResultSceneController.StarsFor(GetAccuracy()));
            }
        }

        if (mapData.listEndAnimation.Count == 0)
        {
            EndAnimationEnd();
            return;
        }

        isGameReady = false;
        currentAnimations = mapData.listEndAnimation;
        animationRoutine = StartRoutine(PlayEndAnimations());
    }

    public virtual void EndAnimationEnd()
    {
        AudioManager2.Instance.StopBGM();
        isGameReady = true;
        if (mapData.musicInst is { } music)
        {
            AudioManager2.Instance.PlayBGMusic(music);
        }

        ActiveBoostFlags.ClearAll();
        AdsManager.ins?.showBannerView(false);
        if (LevelController.ins?.gameMode is GameMode.FreePlay or GameMode.FreePlayNoteUp && AdsManager.ins is { } ads)
        {
            ads.ShowAdsAndLoading(true, OnEndInterstitialDecided, null);
        }
        else
        {
            WinGame();
        }
    }

    public void OnEndInterstitialDecided(bool isShown) => WinGame();

    public virtual void WinGame() => GoToResult(GameResultType.WIN);

    public virtual void GoToResult(GameResultType result)
    {
        SaveResultData(result);
        LoadScene(SCENE_GAME_RESULT);
    }

    public void OnBtnNextClick()
    {
        if (LevelController.ins!.IsClearWeek())
        {
            gameUI.ShowWeekClearScreen();
        }
        else
        {
            NextLevel();
        }
    }

    public void OnBtnClearWeekClick()
    {
        LevelController.ins!.ClearWeek();
        NextLevel();
    }

    public virtual void NextLevel()
    {
        if (isLoading)
        {
            // A second press would pass over a song, and open a week that nobody has sung.
            return;
        }

        gameState = GameState.PRE_GAME_OVER;
        SendProgressionComplete();
        var level = LevelController.ins!;
        var song = level.NextSong();
        AudioManager2.Instance.PlaySFX("confirmMenu");
        if (song is null)
        {
            GoToHome();
            return;
        }

        level.PrepareFor(song);
        StartRoutine(EnterNextSongRoutine(song));
    }

    /// <summary>Loads the game scene behind the picture; it appears with <see cref="AllowActiveScene"/>.</summary>
    public virtual void StartLoadNextLevel() =>
        loadingOperation ??= World.Current.Scenes.Load(LevelController.GetSceneGameName(), allowActivation: false);

    public void AllowActiveScene()
    {
        StartLoadNextLevel();
        loadingOperation!.AllowActivation = true;
    }

    public void ReplayLevel()
    {
        gameState = GameState.PRE_GAME_OVER;
        LevelController.ins!.ReplaySong();
        StartRoutine(NextLevelCor());
    }

    public void PreviousLevel()
    {
        StartLoadNextLevel();
        gameState = GameState.PRE_GAME_OVER;
        LevelController.ins!.AddScore(score);
        if (LevelController.ins.PreviousSong() is null)
        {
            GoToHome();
        }
        else
        {
            StartRoutine(NextLevelCor());
        }
    }

    /// <summary>Starts the song over without leaving the scene.</summary>
    public void replay()
    {
        startRoutine?.Stop();
        musicController.PauseMusic();
        musicController.resetData();
        ResetGame();
        GoBackTo(musicController.currentSong.startTime);
        undyingUntilTime = 0;
        healthBar.Reset(mapData);
        musicController.SetCanStartGame(true);
        gameState = GameState.PREPARING;
        gameUI.UpdateScoreInfo();
        startGame(1);
    }

    public virtual void GoToHome()
    {
        AudioManager2.Instance.StopBGM();
        SceneLoading.Instance.StartLoading();
        AdsManager.ins?.showBannerView(false);
        StartRoutine(GoToHomeCor());
    }

    public void GoToHomeAction() => GoToHome();

    public virtual IEnumerator GoToHomeCor()
    {
        var level = LevelController.ins!;
        return LeaveTo(level.eventId.Length > 0 ? level.eventId : level.IsStoryMode() ? SCENE_MODE_SELECT : SCENE_LEVEL_SELECT);
    }

    /// <summary>Loads the game scene anew, at once.</summary>
    public new void ReloadScene()
    {
        AudioManager2.Instance.StopBGM();
        World.Current.Scenes.Load(LevelController.GetSceneGameName());
    }

    /// <summary>No play is kept to go on with.</summary>
    public void loadOldGame()
    {
    }

    /// <summary>Goes to a menu after a moment, behind the loading overlay.</summary>
    protected static IEnumerator LeaveTo(string scene)
    {
        yield return Wait.Seconds(GoodbyeSeconds);
        AdGate.Pass(isMain: true, () => World.Current.Scenes.Load(scene));
    }

    private IEnumerator NextLevelCor()
    {
        SceneLoading.Instance.StartLoading();
        yield return Wait.Seconds(OverlaySeconds);
        AudioManager2.Instance.StopBGM();
        AdGate.Pass(isMain: true, NextLevelCorFinish);
    }

    // Who tries again after a loss is reminded of one boost that could help.
    private void NextLevelCorFinish()
    {
        if (gGameOver.Live()?.Get<GameOverController>() is { isReplayPress: true } panel && ActiveBoostFlags.PickIdle() is { } boost)
        {
            SceneLoading.Instance.EndLoading();
            panel.ShowBoostItemAutoUse(boost);
            return;
        }

        AllowActiveScene();
    }
}
