namespace Bopster;

/// <content>What the game's design names and nothing needs yet.</content>
public partial class GameController
{
    public const int SCORE_NOTE_SINGLE = 1;
    public const int SCORE_NOTE_BONUS = 5;
    public const int NUMBER_NOTE_BONUS = 150;
    public const int NUMBER_NOTE_GEN_BEFORE = 5;
    public const int TOTAL_NOTE_ABS_PER_SONG = 400;
    public const int NEXT_ROUND_STATE = 1;
    public const int NEXT_BONUS_TIME = 2;
    public const int PREVIEW_MODE = 99;
    public const float TIME_CHECK_GEN_NOTE = 0.2f;
    public const float TIME_RESET_DELAY = 0.25f;

    // Room for play modes; this class doesn't use it.
    public SpawnPool touchEffectPool = new();
    public Template? boxSquareBonusTemplate;
    public Template? boxNumTxtTemplate;
    public float timeWaitNextBox;

    public bool isPreparing() => gameState == GameState.PREPARING;

    /// <summary>Jumps ahead and lets triggers and events of the time between happen.</summary>
    public void DebugSkipTime(float seconds)
    {
        float time = JumpAhead(seconds);
        foreach (var trigger in World.Current.Scenes.FindAll<TimeMusicTrigger>())
        {
            trigger.CheckAndTrigger(time);
        }

        DataEventHandler.ins?.TriggerEvent(time);
    }

    public static void DebugSkipTimeStatic(float seconds) => THIS?.DebugSkipTime(seconds);

    public int GetScoreBonusBySpeed() => (int)Math.Max(0, boxSpeed - baseBoxSpeed);

    public int GetScoreBonusByGameSpeed() => (int)((gameSpeed - 1) * 10);

    public Transform GetPerfectArea(bool isUpward) => SideOf(isUpward).line!;

    public Transform[] GetDefaultBoxPos(bool isUpward) => SideOf(isUpward).spawns;

    public SceneObject GetBoxsContainer(bool isUpward) => SideOf(isUpward).container;

    public virtual void HandleEndTouchSuccessNote(BoxBase box)
    {
    }

    public virtual bool isTriggerEnterBottom1(BoxBase box) => Passed(box, box.side.exit.LocalY) >= 0;

    public virtual bool isTriggerEnterTop(BoxBase box) => topTransform.LocalY >= HeightOf(box);

    public virtual void PlayTouchAnimMiss(int lane, bool isUnused) => lanes.Press(lane, staysDown: false);

    public void countBoxInScreen() => boxInScreenCount++;

    public void ToggleTestGroupNoteStatus() => isTestGroupNote = !isTestGroupNote;

    /// <summary>Ends the whole sequence at once.</summary>
    public void SkipAnimationOld()
    {
        animationRoutine?.Stop();
        foreach (var piece in (SceneObject[])[.. mapData.listStartAnimation, .. mapData.listEndAnimation, .. mapData.listLoseAnimation])
        {
            piece.SetActive(false);
        }

        gameUI.EndAnimation();
        EndSequence();
    }

    /// <summary>Plays music and game faster or slower together. False when the factor changes nothing.</summary>
    public bool changeGameSpeed(float factor)
    {
        if (!(factor > 0) || factor == gameSpeed)
        {
            return false;
        }

        Time.Scale = factor;
        musicController.musicPlayer.ChangePlaybackSpeed(factor);
        gameSpeed = factor;
        return true;
    }

    /// <summary>Exchanges the tap area while the song goes on.</summary>
    public void ChangeTapArea(Template template)
    {
        tTapArea = Exchange(tTapArea!, template);
        if (HasUpperLine)
        {
            tTapArea2 = Exchange(tTapArea2!, gDefaultPerfectArea ?? template);
        }

        InitPerfectArea();
        OnTapAreaChanged();
    }

    private Transform Exchange(Transform old, Template template)
    {
        var area = template.Create(old.Object.Parent!, old.Position);
        musicController.RemoveFromList(old.Object);
        old.Object.Destroy();
        musicController.AddToList(area);
        return area.Transform;
    }
}
