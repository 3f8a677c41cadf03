using System.Collections;

namespace Bopster;

/// <content>The end of a song and the ways out of it: to the result, the next song, the same one again, or the menus.</content>
public partial class GameController
{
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
            if (level.currentScore == 0)
            {
                // The best from before this row of songs. At its later songs the stored one may be its own sum.
                DataTransaction.Instance.bestBefore = GameStatic.getHighScore(level.HighScoreKey);
            }

            level.AddScore(score);
            if (level is { customSongData: null, PlayMode.EarnsStars: true })
            {
                GameStatic.saveHighScoreStar(level.GetCurrentSong().id, GameResultSceneController.StarsFor(GetAccuracy()));
            }
        }

        FillMatchRecorder();
        KeepEarned(new FinishedSongActivity(MatchRecorder));
        KeepMomentsOfEnd();
        if (mapData.listEndAnimation.Count == 0)
        {
            EndAnimationEnd();
            return;
        }

        isGameReady = false;
        currentAnimations = mapData.listEndAnimation;
        animationRoutine = StartRoutine(PlayEndAnimations());
    }

    // Badges for moments of the closing scene count from its start, also when the player skips it.
    private void KeepMomentsOfEnd()
    {
        foreach (var happening in mapData.listEndAnimation.SelectMany(static piece => piece.Get<Animator>()?.Controller?.States[0].Clip.Events ?? []))
        {
            if (happening is { Hook: nameof(AnimationTool.FireActionEvent), Argument: string moment })
            {
                KeepEarned(new ActionEventActivity(new() { eventId = moment }));
            }
        }
    }

    public virtual void EndAnimationEnd()
    {
        AudioManager2.Instance.StopBGM();
        isGameReady = true;
        var own = LevelController.ins?.customAudioClip;
        if ((own ?? mapData.musicInst) is { } music)
        {
            AudioManager2.Instance.PlayPreview(music, isBand: own is null && mapData.musicVoice is not null);
        }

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

    /// <summary>
    /// What the player asks for in a pause: the song from its start. Before the first countdown is over it only ends the
    /// pause. A mode that can't begin again in its place loads its scene anew.
    /// </summary>
    public virtual void SingAgain()
    {
        if (isUnderWay)
        {
            replay();
        }
        else
        {
            ResumeGame();
        }
    }

    /// <summary>Starts the song over without leaving the scene.</summary>
    public void replay()
    {
        Get<TutorialController>()?.BreakOff();
        startRoutine?.Stop();
        musicController.PauseMusic();

        // What is held ends with the old play, and so does the light of its lane.
        TakeBackNotes();
        musicController.resetData();
        MatchRecorder = CreateMatchRecorder(musicController.currentSong);
        LevelController.ins?.numRevival = 0;
        ResetGame();
        GoBackTo(musicController.StartSeconds);
        SetStageBack();
        musicController.musicPlayer.SetVolume(isVoice: true, 1);
        undyingUntilTime = 0;
        isLessonCovered = false;
        healthBar.Reset(mapData);
        musicController.SetCanStartGame(true);
        gameState = GameState.PREPARING;
        gameUI.UpdateScoreInfo();
        startGame(1);
    }

    // What has happened on the stage in the song will happen again.
    private void SetStageBack()
    {
        float start = musicController.StartSeconds;
        stageBefore?.Restore();
        SetMapZoom(0, 0);
        SetCameraZoom(0, 0);
        isFocusLocked = isFocusingObject = isBackgroundFollowing = false;
        FocusCharacter(null);
        focusedCharacter = null;
        DataEventHandler.ins?.ReturnEvents(start);
        foreach (var trigger in World.Current.Scenes.FindAll<TimeMusicTrigger>())
        {
            trigger.isTriggered = start > trigger.timeTrigger;
        }
    }

    public virtual void GoToHome() => Leave(GoToHomeCor());

    public virtual IEnumerator GoToHomeCor() => LeaveToMenu(isFromResult: false);

    protected void Leave(IEnumerator way)
    {
        AudioManager2.Instance.StopBGM();
        SceneLoading.Instance.StartLoading();
        AdsManager.ins?.showBannerView(false);
        StartRoutine(way);
    }
}
