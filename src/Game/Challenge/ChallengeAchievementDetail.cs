namespace Bopster;

/// <summary>The sheet of a level: its conditions, who sings against the player, and the way into its song.</summary>
public sealed class ChallengeAchievementDetail : Component
{
    public Text txtDescription = null!;
    public Text txtTitle = null!;

    /// <summary>What is sung, and how hard it is.</summary>
    public Text txtSong = null!;

    /// <summary>On a level that costs a card, because another one has opened the way behind it.</summary>
    public SceneObject adsIcon = null!;
    public Image imgIcon = null!;
    public Button btnPlay = null!;
    public Button btnClose = null!;

    private BaseChallenge challenge = null!;
    private ChallengeAchievement challengeAchievement = null!;

    /// <summary>Another level is shown.</summary>
    public event Action? Shown;

    /// <summary>The level that lies open; null while the sheet is closed.</summary>
    public ChallengeAchievement? OpenLevel => IsActiveAndEnabled ? challengeAchievement : null;

    private bool NeedsCard => challengeAchievement.IsLevelGotOverByAds(challenge.Id);

    private static LevelController Level => LevelController.ins!;

    public void Show(BaseChallenge challenge, ChallengeAchievement challengeAchievement)
    {
        this.challenge = challenge;
        this.challengeAchievement = challengeAchievement;
        var song = Level.GetSong(challengeAchievement.SongId);
        txtDescription.Content = challengeAchievement.Description;
        txtTitle.Content = challengeAchievement.Title;
        txtSong.Content = $"{song?.songName}, {challengeAchievement.DifficultMode}";
        adsIcon.SetActive(NeedsCard);
        Object.SetActive(true);
        ImageUtils.Show(imgIcon, song?.opCharacterIcon);
        Shown?.Invoke();
    }

    public void Close()
    {
        Object.SetActive(false);
        Shown?.Invoke();
    }

    /// <summary>The first press counts. Until a song comes of it or not, the sheet stays as it is.</summary>
    public void OnPlayButtonClicked()
    {
        Answer(false);
        if (!NeedsCard)
        {
            PlayShownLevel();
            return;
        }

        Log.Info("REQUIRE ADS!!!");
        AdsManager.ins!.ShowRewardedAd(
            PlayShownLevel,
            () =>
            {
                Notices.TellNoAds();
                Answer(true);
            },
            () => Answer(true),
            true);
        TrackingHub.Instance.ChallengeTracker.OnWatchAdsToPlay(challenge.Id, challengeAchievement.Id);
    }

    private void Answer(bool isReady) => btnPlay.IsInteractable = btnClose.IsInteractable = isReady;

    private void PlayShownLevel()
    {
        PlaySong(challengeAchievement);
        challenge.SetPlaying(challengeAchievement);
    }

    private void PlaySong(ChallengeAchievement level) => NetworkConnectionStatus.BeforePlay(() => StartSong(level), () => Answer(true));

    private void StartSong(ChallengeAchievement level)
    {
        Level.gameDifficultMode = level.DifficultMode;
        Level.isSwapCharacter = false;
        Level.StartGame(GameMode.Challenge, level.SongId, isTryWeek: false);
        SongStart.Begin(Level.GetSong(level.SongId)!, EnterSong, () => Answer(true));
        TrackingHub.Instance.ChallengeTracker.OnStartedChallenge(challenge.Id, level.Id);
    }

    private void EnterSong()
    {
        if (NeedsCard)
        {
            // One has been watched for this very song.
            LoadGameScene();
        }
        else
        {
            AdGate.PassIntoScene(LoadGameScene);
        }
    }

    private static void LoadGameScene() => World.Current.Scenes.Load(SceneController.SCENE_GAME_CHALLENGE);
}
