namespace Bopster;

/// <summary>
/// A song under conditions. Whatever changes in the play is reported at once; a condition that is broken ends it, and its end
/// waits for the judgement of <see cref="ChallengeEventHandler"/>. The first result of a play stands.
/// </summary>
[HandlesActivity(typeof(BrokeChallengeActivity), typeof(FinishedSongActivity))]
public sealed partial class ChallengeGameController : GameController, IActivityHandler
{
    /// <summary>From the third condition on the slate reaches down to what is sung, in world units for each.</summary>
    private const float LyricDrop = 0.22f;

    /// <summary>So long the slate shows which condition was broken.</summary>
    private const float BrokenSeconds = 1.5f;

    /// <summary>Lies over the play once its result is known.</summary>
    public ChallengeVeil veil = null!;

    private MatchRecorder? judged;

    public string Id { get; } = Chance.Shared.NewGuid();

    private bool IsJudged => judged == MatchRecorder;

    public override void updateScore(int total)
    {
        base.updateScore(total);
        PushPlayingChallengeSongActivity();
    }

    public override void MissNote(int lane, int damage)
    {
        base.MissNote(lane, damage);
        PushPlayingChallengeSongActivity();
    }

    public override BoxState PlayBoxTouchedEffectText(BoxBase box)
    {
        var state = base.PlayBoxTouchedEffectText(box);
        PushPlayingChallengeSongActivity();
        return state;
    }

    public override void OnSongReady()
    {
        base.OnSongReady();
        MakeRoomForSlate(BaseChallenge.PlayingChallengeAchievement?.GetCheckerFilters().Count() ?? 0);
    }

    public override void WinGame() => RecordAndPushFinishedGame();

    public override void gameOver()
    {
        RecordAndPushFinishedGame();
        base.gameOver();
    }

    public override void GoToResult(GameResultType result)
    {
        if (IsJudged)
        {
            return;
        }

        judged = MatchRecorder;
        SaveResultData(result);
        World.Current.Scenes.FindAll<AchievementNotificationController>(hidden: true).ForEach(static badges => badges.GoAlong());
        veil.Cover();
        LoadScene(SCENE_CHALLENGE_GAME_RESULT);
    }

    public override void ResumeGame()
    {
        if (!IsJudged)
        {
            base.ResumeGame();
        }
    }

    public override void Revival(bool isHalf)
    {
        if (!IsJudged)
        {
            base.Revival(isHalf);
        }
    }

    public void Handle(GameActivity activity)
    {
        if (activity is BrokeChallengeActivity broke && broke.MatchRecorder == MatchRecorder && !IsJudged)
        {
            Log.Info("Broke Challenge!!!");
            StandStill();
            delayTimeBeforeLoading = BrokenSeconds;
            DataTransaction.Instance.onBrokeChallengeContext = broke.Data as BrokeChallengeContext;
            GoToResult(GameResultType.CHALLENGE_BROKEN);
            veil.ShowBroken(MatchRecorder);
        }
        else if (activity is FinishedSongActivity finished && finished.MatchRecorder == MatchRecorder)
        {
            DataTransaction.Instance.onFinishedSongActivity = finished;
            GoToResult(MatchRecorder.IsWin ? GameResultType.WIN : GameResultType.LOSE);
        }
    }

    public void Dispose() => GameActivityCenter.Instance.Live()?.Unregister(this);

    protected override void Start()
    {
        base.Start();
        GameActivityCenter.Instance.Register(this);
    }

    protected override void OnDestroy()
    {
        Dispose();
        base.OnDestroy();
    }

    /// <summary>The end of the music decides the level. A level that was sung to its end without meeting its conditions counts for badges as neither won nor lost.</summary>
    protected override void KeepEarned(GameActivity outcome)
    {
        if (outcome is ActionEventActivity || ChallengeEventHandler.Judge(new(MatchRecorder)))
        {
            base.KeepEarned(outcome);
        }
    }

    private void PushPlayingChallengeSongActivity()
    {
        FillMatchRecorder();
        GameActivityCenter.Instance.PushActivity(new PlayingChallengeSongActivity(MatchRecorder));
    }

    // What a song shows over its singers moves out from behind the conditions.
    private void MakeRoomForSlate(int conditions)
    {
        var view = mapData.Object.Find("view")!;
        if (view.Find("lyric") is { } lyric)
        {
            lyric.Transform.LocalY -= LyricDrop * Math.Max(0, conditions - 2);
        }

        // They stay there when the camera turns. The longest lyric would cover a counter below the middle of the candles.
        foreach (var (name, upright, wide, y) in new[] { ("candles", 1.82f, -2.1f, 0), ("counter", 2.42f, -2.7f, 3.05f) })
        {
            if (view.Find(name) is { } sign)
            {
                var place = view.AddChild(name + " beside the slate");
                place.Add<WindowPose>(pose => (pose.UprightPosition, pose.WidePosition) = (new(upright, y), new(wide, y)));
                sign.SetParent(place, keepWorld: false);
                sign.Transform.LocalPosition = default;
                sign.Add<ParallaxBackground>(static layer => layer.parallaxEffectMultiplier = -1);
            }
        }
    }

    // The miss that broke the condition may have been the last one for the player's health too, and then help is on its way.
    private void StandStill()
    {
        PauseGame();
        animationRoutine?.Stop();
        gameUI.gReplayScreen?.SetActive(false);
        gameUI.gReplayAutoScreen?.SetActive(false);
        background.GetAllInChildren<Animator>().ForEach(static singer => singer.Enabled = false);
    }
}
