namespace Bopster;

/// <summary>
/// Two people sing one song against each other on one screen. The notes of one fall in the lower half of the picture, those of the
/// other rise in the upper half. Nobody can fail; a match weighs what both have sung.
/// </summary>
public sealed partial class TwoBopsterGameController : GameController
{
    /// <summary>What shows who is ahead needs so many world units left of the lanes.</summary>
    private const float Strip = 0.96f;

    /// <summary>Both lines stand near the edges, so the picture that they were drawn for is higher than that of a song.</summary>
    public const float PictureSize = 5.3333f;

    /// <summary>Covers the upper half of the picture.</summary>
    public SpriteMask spriteMask = null!;

    /// <summary>Puts the panel that tells the result into the scene; until the end nobody needs its drawings in memory.</summary>
    public Func<TwoBopsterGameResult> makeResult = null!;
    public TwoBopsterGameResult? twoBopsterGameResult;
    public BattleMatch? battleMatch;

    /// <summary>Notes are counted by the length that they had at the start, whatever becomes of their speed.</summary>
    private float countedSpeed;

    public TwoBopsterGameController() => isTwoBopsterMode = true;

    protected override float DesignCameraSize => PictureSize;

    public override float StripBesideLanes => Strip;

    protected override float FocusInterval => GameSettings.BATTLE_FOCUS_MIN_INTERVAL;

    protected override float FocusDistance => GameSettings.BATTLE_FOCUS_MIN_DISTANCE;

    private static bool IsFirstBelow => LevelController.ins!.isSelectPlayer1;

    public override void InitLayoutConstants()
    {
        tapLineY = -GameSettings.BATTLE_TAP_LINE_Y;
        tapLine2Y = GameSettings.BATTLE_TAP_LINE_Y;
        baseBoxSpeed = GameSettings.BATTLE_NOTE_SPEED;
    }

    /// <summary>Everybody sees the notes that they sing in their own colours.</summary>
    public override bool IsOpNoteSameWithPlayer() => true;

    public override void ScaleLayout(float oldSize, float newSize)
    {
        base.ScaleLayout(oldSize, newSize);
        float ratio = newSize / oldSize;
        spriteMask.Transform.LocalScale *= ratio;
        spriteMask.Transform.LocalPosition *= ratio;
    }

    public override void LoadCustomHealthBar(MapData stage)
    {
    }

    public override void LoadCustomTimeBar()
    {
    }

    public override MatchRecorder CreateMatchRecorder(string songId, int week, string weekId, DifficultyMode difficulty) =>
        new DuelSessionRecord { SongId = songId, Week = week, WeekId = weekId, Difficulty = difficulty };

    public override void BeginPlay()
    {
        base.BeginPlay();
        AdsManager.ins?.hideBannerView(true);
        BannerArea.ins?.Hide();
    }

    public override void ResumeGame()
    {
        base.ResumeGame();
        AdsManager.ins?.hideBannerView(true);
    }

    /// <summary>The match tells who has won, in this scene.</summary>
    public override void WinGame()
    {
        battleMatch!.ComputeResult();
        twoBopsterGameResult = makeResult();
        twoBopsterGameResult.Show(battleMatch);
        RecordAndPushFinishedGame();
    }

    public override void SingAgain() => OnReplayButtonClicked();

    /// <summary>A new match of the same song with the same sides.</summary>
    public void OnReplayButtonClicked()
    {
        LevelController.ins!.ReplaySong();
        LoadScene(SCENE_GAME_TWO_BOPSTER);
    }

    protected override LaneSide LanesFor(float start, bool isPlayer) => isPlayer == IsFirstBelow ? lanes : upperLanes!;

    protected override void SetUpPlay()
    {
        base.SetUpPlay();
        countedSpeed = boxSpeed;
        var level = LevelController.ins!;
        var notes = musicController.GetSongDetail(level.isSwapCharacter ^ isDataSwap, countedSpeed);
        var (first, second) = IsFirstBelow ? (1, 2) : (2, 1);
        battleMatch = new(
            new BattlePlayerStats($"Player {first}", $"P{first}", notes.PlayerNoteUnits, notes.PlayerNoteCount, mapData.myPlayer.Live()?.icon),
            new BattlePlayerStats($"Player {second}", $"P{second}", notes.OpponentNoteUnits, notes.OpponentNoteCount, mapData.opPlayer.Live()?.icon));
        RefreshBalanceBar();
        Zorv.EventHandler.ins?.AnswerForTaggedNotes();
    }

    private void RefreshBalanceBar() => ((TwoBopsterHealthBar)healthBar).UpdateBar(battleMatch!.GetBalance());
}
