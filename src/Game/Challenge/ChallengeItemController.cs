namespace Bopster;

/// <summary>A buoy on the road: the portraits of its levels, a tarpaulin over them while the way is closed, and the ropes around it.</summary>
public sealed class ChallengeItemController : Component
{
    private const float HiddenAlpha = 0.0001f;

    /// <summary>The ropes to its neighbours in a fork.</summary>
    public Image left = null!;
    public Image right = null!;

    /// <summary>On what it hangs in a fork: at the ends a bow of the rope between the neighbours, otherwise a straight one.</summary>
    public SceneObject bow = null!;
    public SceneObject top = null!;

    /// <summary>The rope to what comes next.</summary>
    public SceneObject bottom = null!;

    /// <summary>The buoy itself is the first of its children, so that the portraits lie on it.</summary>
    public SceneObject challengeAchievementContainer = null!;
    public Template challengeAchievementTemplate = null!;
    public SceneObject lockObject = null!;
    public BuoyLight light = null!;

    private BaseChallenge challenge = null!;
    private ChallengeAchievementDetail detail = null!;
    private bool isLastOfFork;

    /// <summary>The buoy or one of its levels was clicked.</summary>
    public event Action? OnChallengeItemClickedEvent;

    public string Id => challenge.Id;

    public BaseChallenge Challenge => challenge;

    /// <summary>It hangs in the last branch of a fork.</summary>
    public bool IsAtRight => isLastOfFork || Object.Parent?.GetInParent<ChallengeItemController>() is { IsAtRight: true };

    public void Show(BaseChallenge challenge, ChallengeNodePosition position, ChallengeAchievementDetail challengeAchievementDetail)
    {
        this.challenge = challenge;
        detail = challengeAchievementDetail;
        bool isBetween = position.Equals(ChallengeNodePosition.Center());
        isLastOfFork = position.Equals(ChallengeNodePosition.Right());
        GameUtils.SetImageAlpha(left, isBetween || isLastOfFork ? 1 : HiddenAlpha);
        GameUtils.SetImageAlpha(right, isBetween || position.Equals(ChallengeNodePosition.Left()) ? 1 : HiddenAlpha);
        lockObject.SetActive(challenge.Locked);
        bottom.SetActive(challenge.HasNextChallenge);

        // A fork shows what it hangs on.
        bow.SetActive(false);
        top.SetActive(false);
        BuildLevelIcons(challenge.ChallengeAchievements, challenge.Id);
        light.Show(challenge);
    }

    /// <summary>Says what opens the way here.</summary>
    public void TellWay()
    {
        var before = Object.Parent!.GetInParent<ChallengeItemController>()!.Challenge;
        ToastManager.Instance.showToast($"Win {string.Join(" or ", before.ChallengeAchievements.Select(static level => level.Title))} first");
    }

    public void OnChallengeItemClickedCallback() => OnChallengeItemClickedEvent?.Invoke();

    /// <summary>Lets the keys begin at this buoy, with the first level that waits to be won, or elsewhere again.</summary>
    public void LeadKeys(bool isFirst)
    {
        var levels = challengeAchievementContainer.GetAllInChildren<ChallengeAchievementItemController>();
        (levels.Find(level => !level.ChallengeAchievement.IsLevelGotOver(Id)) ?? levels.FirstOrDefault())?.button.IsFirstForKeys = isFirst;
    }

    private void BuildLevelIcons(IReadOnlyList<ChallengeAchievement> levels, string challengeId)
    {
        GameUtils.DestroyChildren<ChallengeAchievementItemController>(challengeAchievementContainer);
        for (int i = 0; i < levels.Count; i++)
        {
            var icon = challengeAchievementTemplate.Build().Get<ChallengeAchievementItemController>()!;
            icon.Show(levels[i], challengeId);
            GameUtils.SetParentResetScale(icon.Transform, challengeAchievementContainer.Transform);
            icon.Object.SiblingIndex = i + 1;
            icon.OnPlayingChallengeEvent += OnLevelIconClicked;
        }
    }

    private void OnLevelIconClicked(ChallengeAchievement level)
    {
        OnChallengeItemClickedCallback();
        detail.Show(challenge, level);
    }
}
