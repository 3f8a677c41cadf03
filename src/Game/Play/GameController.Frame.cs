using System.Collections;

namespace Bopster;

/// <content>
/// The course of a play: countdown, lead-in, song, pauses and jumps. In the lead-in the notes already travel while the music
/// still waits, so that the first of them arrive with its first beat; from then on they follow the song time and nothing else.
/// </content>
public partial class GameController
{
    /// <summary>Seconds of the countdown after a pause; at the start the lead-in counts for a part of it.</summary>
    private const float CountdownSeconds = 3;

    /// <summary>After a freeze the first note reaches the line no sooner than this, so that the player can find back in.</summary>
    private const float FindBackSeconds = 0.5f;

    public GameState gameState = GameState.PREPARING;
    public bool isGameReady;
    public bool isGameStarted;
    public bool isRevival;

    /// <summary>Seconds of play; it starts at <see cref="timeWaitBeforStart"/> when the countdown ends.</summary>
    public float currentTimeMusic;
    public int timeWaitBeforStart = 4;

    /// <summary>Song time of the notes that appear now.</summary>
    public float lookAheadTime;

    /// <summary>Seconds by which the container has moved.</summary>
    public float elapsedMovingTime;

    /// <summary>Seconds that the notes still travel before the music starts; 0 once it plays.</summary>
    private float leadInLeft;

    /// <summary>The countdown ended once, so there is something to go on with after a pause.</summary>
    private bool isUnderWay;

    private StageMemory? stageBefore;
    private Routine? startRoutine;
    private bool isPausedByWindow;
    private bool wasSoundLost;

    /// <summary>The player has paused in the middle of a lesson, so its end is not yet that of the pause.</summary>
    private bool isLessonCovered;

    /// <summary>Real time at which the picture last moved again after a freeze.</summary>
    private double thawedAt;

    /// <summary>The player has stopped the play, also in the middle of a lesson.</summary>
    public bool IsPauseOpen => gameState == GameState.PAUSE || isLessonCovered;

    protected override void Update()
    {
        TakeBackSplashes();
        WaitForSound();
        if (isPlaying())
        {
            PlayOn();
        }

        if (gameState is GameState.PLAYING or GameState.PAUSE_TUTORIAL)
        {
            if (canTouchedNote)
            {
                HandleTouch();
            }

            CheckAndUpdateTapAreaButtonGroup();
            UpdateBackgroundFollow();
        }
    }

    /// <summary>Starts the play when stage and music are ready. Mode 1 is the start, 0 goes on after a revival, 2 doesn't ask the music.</summary>
    public void startGame(int mode)
    {
        if (!isGameReady || (mode != 2 && !musicController.CanStartGame()))
        {
            return;
        }

        stageBefore ??= new StageMemory(mapData);
        isGameStarted = true;
        if (mode != 0)
        {
            musicController.SetCanGenerateNextNote(true);
        }

        StartPlay(mode == 0 && isRevival);
    }

    /// <summary>Nothing but the music may keep the play from starting now.</summary>
    public virtual void BeginPlay()
    {
        AudioManager2.Instance.PlayBGMusic(clip: null);
        isGameReady = true;
        if (!isGameStarted)
        {
            startGame(1);
        }
    }

    public virtual void PauseGame()
    {
        isPausedByWindow = false;
        isLessonCovered = gameState == GameState.PAUSE_TUTORIAL;
        if (gameState is GameState.PLAYING or GameState.PREPARING)
        {
            startRoutine?.Stop();
            gameState = GameState.PAUSE;
            gameUI.StopGameCount();
        }

        musicController.PauseMusic();
    }

    public virtual void ResumeGame()
    {
        isLessonCovered = false;
        if (gameState != GameState.PAUSE)
        {
            return;
        }

        gameState = GameState.PREPARING;
        if (isGameStarted)
        {
            StartPlay(isUnderWay);
        }
        else
        {
            startGame(1);
        }

        AdsManager.ins?.hideBannerView(false);
    }

    /// <summary>Stops the song until the player has done what the lesson asks for; touches count.</summary>
    public void PauseTutorial()
    {
        if (isPlaying())
        {
            gameState = GameState.PAUSE_TUTORIAL;
            musicController.PauseMusic();
        }
    }

    public void ResumeTutorial()
    {
        if (gameState == GameState.PAUSE_TUTORIAL)
        {
            gameState = isLessonCovered ? GameState.PAUSE : GameState.PLAYING;
            if (isPlaying() && leadInLeft <= 0)
            {
                musicController.PlayMusic();
            }
        }
    }

    /// <summary>Jumps ahead; what lies between passes in silence.</summary>
    public void SkipTime(float seconds)
    {
        float time = JumpAhead(seconds);
        foreach (var trigger in World.Current.Scenes.FindAll<TimeMusicTrigger>())
        {
            trigger.SkipAll(time);
        }

        DataEventHandler.ins?.SkipEventToTime(time);
    }

    /// <summary>Lets the singers and moving things of a stage hear the beat.</summary>
    public virtual void AddTick(MapData stage)
    {
        foreach (var singer in SingersOnBeat(stage))
        {
            musicController.onBPMTick += singer.Idle;
        }

        musicController.AddToList(stage.Object);
        foreach (var moving in stage.listTick)
        {
            musicController.AddToList(moving);
        }
    }

    public void RemoveTick(MapData stage)
    {
        foreach (var singer in SingersOnBeat(stage))
        {
            musicController.onBPMTick -= singer.Idle;
        }

        musicController.RemoveFromList(stage.Object);
        foreach (var moving in stage.listTick)
        {
            musicController.RemoveFromList(moving);
        }
    }

    /// <summary>Clears everything that a play counts.</summary>
    public virtual void ResetGame()
    {
        resetSpeed();
        ClearBoxPools(isDestroy: true);
        score = countedPassCount = hitStreak = 0;
        missCount = perfectCount = goodCount = coolCount = badCount = 0;
        PlayerStats.IncreaseNumberTimePlaySong();
        isRevival = isFocusLocked = isUnderWay = false;
        safePositionY = 1000;
        minOnsetStrength = maxOnsetStrength = lastBar = 0;
        luckyItems?.Reset();
    }

    private static IEnumerable<Character> SingersOnBeat(MapData stage)
    {
        // A singer that was exchanged during the song still stands on the stage, but in none of these places.
        Character?[] places = [stage.myPlayer, stage.opPlayer, .. stage.myPlayers, .. stage.opPlayers, stage.girlFriendPlayer];
        return places.OfType<Character>().Union(stage.Object.GetAllInChildren<Character>(hidden: true));
    }

    /// <summary>The notes of this frame: new ones come, and all of them stand where the song is.</summary>
    protected virtual void PlayNotes()
    {
        float before = lookAheadTime;
        FollowSong();
        if (lookAheadTime - before > timeMoving)
        {
            PassOverFreeze();
        }

        if (LevelController.ins?.customSongData is null)
        {
            GenerateNote();
        }
        else
        {
            GenerateCustomSongNote();
        }

        MoveBoxsContainer();
    }

    private void PlayOn()
    {
        currentTimeMusic += Time.FrameSeconds;
        focusTimer += Time.FrameSeconds;
        if (currentTimeMusic > timeWaitBeforStart)
        {
            CountLeadIn();
            PlayNotes();
            if (musicController.CheckEndSong())
            {
                EndSong();
            }
        }

        if (focusTimer > focusPeriod)
        {
            FocusCharacter(focusedCharacter == mapData.myPlayer ? mapData.opPlayer : mapData.myPlayer);
        }
    }

    private void CountLeadIn()
    {
        if (leadInLeft > 0)
        {
            leadInLeft -= Time.FrameSeconds;
            if (leadInLeft <= 0)
            {
                StartMusic();
            }
        }
    }

    protected void FollowSong()
    {
        lookAheadTime = musicController.GetCurrentTimePlay() + timeMoving - leadInLeft;
        elapsedMovingTime = lookAheadTime;
    }

    // The picture stood still for longer than a note is in sight, as while a window is dragged. Nobody could play what fell due
    // in that time, so it is neither hit nor missed.
    private void PassOverFreeze()
    {
        thawedAt = Time.RealNow;
        TakeBackNotes();
        PassOverNotes(musicController.GetCurrentTimePlay() + FindBackSeconds);
    }

    private void PassOverNotes(float time)
    {
        musicController.SkipNoteToTime(time);
        lastOnsetQueryTime = Math.Max(lastOnsetQueryTime, time);
    }

    /// <summary>Ends the lead-in, if it is not over yet.</summary>
    protected void StartMusic()
    {
        leadInLeft = 0;
        musicController.PlayMusic();
        ActiveBoostFlags.Use();
        GenerateBoostLuckyStar();
    }

    // Only one countdown may run: two would start the music twice. After a pause during the loading, the end of the pause starts the song.
    private void StartPlay(bool isResumed)
    {
        if (gameState == GameState.PAUSE)
        {
            return;
        }

        startRoutine?.Stop();
        startRoutine = StartRoutine(StartPlayRoutine(isResumed));
        if (!InputState.Shared.HasFocus)
        {
            // The player has left while the song was loading.
            OnWindowFocus(false);
        }
    }

    private IEnumerator StartPlayRoutine(bool isResumed)
    {
        yield return Wait.EndOfFrame;
        gameUI.StartGameCount();
        StartRoutine(IntroCameraZoom());
        yield return Wait.Seconds(isResumed ? CountdownSeconds : MathF.Abs(CountdownSeconds - timeMoving));
        if (gameState == GameState.PRE_GAME_OVER)
        {
            yield break;
        }

        gameUI.EndAnimation();
        gameState = GameState.PLAYING;
        if (!isResumed)
        {
            isUnderWay = true;
            currentTimeMusic = timeWaitBeforStart;
            leadInLeft = timeMoving;
        }

        if (leadInLeft <= 0)
        {
            // The song goes on, or no notes travel ahead of it.
            StartMusic();
        }
    }

    // The notes go back with the music, and then once more travel ahead of it.
    private void ResumeAfterRevival()
    {
        leadInLeft = timeMoving;
        FollowSong();
        MoveBoxsContainer();
        startGame(0);
    }

    // What is heard again is played again: the notes of the passage come once more.
    private void GoBackTo(float time)
    {
        TakeBackNotes();
        ForgetLastNotes();
        musicController.SetTimePlayMusic(time);
        mapData.allModLoader.Live()?.ReturnTo(time);
        lastOnsetQueryTime = time - ArrivalDelay;
        generatedBoxCount -= musicController.ReturnNotes(lastOnsetQueryTime);
    }

    private float JumpAhead(float seconds)
    {
        float time = musicController.GetCurrentTimePlay() + seconds;
        musicController.SetTimePlayMusic(time);
        TakeBackNotes();
        FollowSong();
        MoveBoxsContainer();
        PassOverNotes(time);
        return time;
    }

    // Pauses the song once when the last sound device is lost. If the player goes on without sound, it is not paused again.
    private void WaitForSound()
    {
        bool isLost = AudioMixer.Shared.IsLost;
        if (isLost && !wasSoundLost && isPlaying() && World.Current.Scenes.Find<PanelDimmer>()?.pausePanel is { } panel)
        {
            gameUI.OnPauseButtonClick(panel);
        }

        wasSoundLost = isLost;
    }

    private void OnWindowFocus(bool hasFocus)
    {
        if (GameStatic.ins?.currentScreen != GameScreen.GAME_SCREEN)
        {
            return;
        }

        if (!hasFocus && (isPlaying() || startRoutine is { IsDone: false }))
        {
            PauseGame();
            isPausedByWindow = true;
        }
        else if (hasFocus && isPausedByWindow)
        {
            isPausedByWindow = false;
            ResumeGame();
        }

        if (hasFocus && currentVideoPlayer.IsAlive())
        {
            currentVideoPlayer.Play();
        }
    }
}
