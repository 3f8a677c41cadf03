using System.Collections;

namespace Bopster.Skyrail;

/// <summary>
/// The play of the hop mode. The opponent sings by the clock; the player's notes are platforms on the water, on which a ball lands. No
/// notes travel and no lanes are pressed.
/// </summary>
public sealed class SkyrailGameController : GameController
{
    /// <summary>The side of the chart that the ball plays.</summary>
    public bool isMustHit;

    public new SkyrailMusicController musicController => (SkyrailMusicController)base.musicController;

    private static SkyrailGameManager Manager => SkyrailGameManager.ins!;

    public override IEnumerator LoadSong(Song song)
    {
        yield return base.LoadSong(song);
        if (!mapData.IsAlive())
        {
            yield break;
        }

        Manager.player.ChangeSpeed();
        isMustHit = true;
        if (LevelController.ins!.isSwapCharacter != song.isDataSwap)
        {
            musicController.Chart.SwapSides();
        }

        Manager.InitGame();
    }

    /// <summary>On the water there is no room for what a stage plays around its song.</summary>
    public override void OnSongReady()
    {
        mapData.listStartAnimation.Clear();
        mapData.listEndAnimation.Clear();
        mapData.listLoseAnimation.Clear();
        isIntroZoomDone = true;
    }

    /// <summary>The music has begun, or goes on after a pause.</summary>
    public override void GenerateBoostLuckyStar()
    {
        base.GenerateBoostLuckyStar();
        Manager.StartGame();
    }

    public override void SingAgain()
    {
        base.SingAgain();
        Manager.Replay();
    }

    public override void PauseGame()
    {
        base.PauseGame();
        if (gameState == GameState.PAUSE)
        {
            Manager.player.Revive();
        }
    }

    public override void Revival(bool isHalf)
    {
        base.Revival(isHalf);
        Manager.player.Revive();
        undyingUntilTime = musicController.GetCurrentTimePlay() + GameSettings.REVIVAL_GRACE_SECONDS;
    }

    public override void PreGameOver()
    {
        base.PreGameOver();
        if (gameState == GameState.GAME_OVER)
        {
            Manager.player.StopMoving();
        }
    }

    public override void EndAnimationEnd()
    {
        base.EndAnimationEnd();
        Manager.player.StopMoving();
    }

    /// <summary>A note of either side has come: the camera turns to who sings now, a little ahead when the next note is another side's.</summary>
    public void OnBoxTriggerPrefectLine(SkyrailTileNote note)
    {
        if (note.passed)
        {
            return;
        }

        note.passed = true;
        float now = (float)Time.SceneNow;
        bool mayTurn = now - lastFocusChangeTime > GameSettings.FOCUS_MIN_INTERVAL;
        if (note.previous is null)
        {
            TurnTo((note.next ?? note).mustHitSection, note.noteTag, now);
        }
        else if (mayTurn && note.next is { } next && next.mustHitSection != note.mustHitSection)
        {
            TurnTo(next.mustHitSection, note.noteTag, now);
        }
        else if (mayTurn && isFocusOpponent == note.mustHitSection)
        {
            TurnTo(note.mustHitSection, note.noteTag, now);
        }
    }

    public void PlayCharacterSing(int noteId, bool isPlayer) => SingerOf(isPlayer)?.Sing(noteId);

    public void PlayCharacterSingLongStart(int noteId, bool isPlayer) => SingerOf(isPlayer)?.SingLongStart(noteId);

    public void PlayCharacterSingLongEnd(int noteId, bool isPlayer) => SingerOf(isPlayer)?.SingLongEnd(noteId);

    public void PlayCharacterMiss(int noteId, bool isPlayer) => SingerOf(isPlayer)?.MissNote(noteId);

    protected override void Start()
    {
        LevelController.ins!.SetGameMode(GameMode.SkyrailFreePlay);
        base.Start();
    }

    protected override void LoadMusic(Song song)
    {
        base.LoadMusic(song);

        // Only notes turn the camera.
        focusPeriod = float.PositiveInfinity;
    }

    /// <summary>The opponent sings the next note, if it is heard by now.</summary>
    protected override void PlayNotes()
    {
        float time = musicController.GetCurrentTimePlay() - SkyrailMusicController.ArrivalDelay;
        if (musicController.GetOpNoteByTime(time, isMustHit) is not { } note)
        {
            return;
        }

        if (IsLong(note) && !note.isContinuation)
        {
            PlayCharacterSingLongStart(note.lane, isPlayer: false);
        }
        else if (IsLong(note) && note.isLastPart)
        {
            PlayCharacterSingLongEnd(note.lane, isPlayer: false);
        }

        PlayCharacterSing(note.lane, isPlayer: false);
        TruePressButton(true);
        OnBoxTriggerPrefectLine(note);
    }

    /// <summary>The note is held, and cut into several.</summary>
    public static bool IsLong(SkyrailTileNote note) => note.length > 2 * SkyrailTuning.LONG_NOTE_STEP;

    private Character? SingerOf(bool isPlayer) => (isPlayer ? mapData.myPlayer : mapData.opPlayer).Live();

    private void TurnTo(bool isPlayerSide, string tag, float now)
    {
        isFocusOpponent = !isPlayerSide;
        lastFocusChangeTime = now;
        FocusCharacter((isPlayerSide ? mapData.GetMyPlayer(tag) : mapData.GetOpPlayer(tag))[0]);
    }
}
