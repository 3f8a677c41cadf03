namespace Bopster;

/// <summary>
/// Lays the road of challenges out, buoy by buoy, each hanging below the one that opens it, and remembers where on it the player
/// was. It runs the scene of that name, and in the result scene it lies hidden until the player goes on from there.
/// </summary>
public sealed partial class ChallengeController : SceneController
{
    /// <summary>The parent of the whole road; everything on it goes before the road is built again.</summary>
    public SceneObject rootContainer = null!;

    /// <summary>One buoy, with a <see cref="ChallengeItemController"/>.</summary>
    public Template singleChallengeTemplate = null!;

    /// <summary>What the buoys of a fork hang on.</summary>
    public Template forkChallengeTemplate = null!;
    public ChallengeAchievementDetail challengeAchievementDetail = null!;
    public ScrollView scrollContainer = null!;
    public RoadLayout layout = null!;
    public RoadNews news = null!;
    public ChallengeRoadMap? challengeRoadMap;

    private bool isScrollRestored;

    public void Show()
    {
        Object.SetActive(true);
        RefreshRoadMap();
    }

    /// <summary>Leads back to the hub.</summary>
    public void Hide() => LoadScene(SCENE_MODE_SELECT);

    protected override void OnWake()
    {
        base.OnWake();
        challengeAchievementDetail.Shown += LeaveOpenLevel;

        // The hub leaves the list of a story behind, which doesn't have every song.
        LevelController.ins?.SetGameMode(GameMode.Challenge);
    }

    protected override void Start()
    {
        base.Start();
        Show();
        SceneLoading.Instance.EndLoading();
    }

    protected override void Update()
    {
        if (!isScrollRestored)
        {
            isScrollRestored = true;
            RestoreMapScroll();
        }
    }

    private void RefreshRoadMap()
    {
        // At once, because the first time it is shown the road is built twice in a frame.
        foreach (var old in rootContainer.Children.ToArray())
        {
            old.DestroyNow();
        }

        if (challengeRoadMap?.StartChallenge is { } start)
        {
            start.CanPlay = true;
            BuildRoadMap(rootContainer.Transform, [start]);
        }

        layout.Arrange();
        news.Refresh();
    }

    private void BuildRoadMap(Transform parent, BaseChallenge[] row)
    {
        while (true)
        {
            Log.Info(row.FirstOrDefault()?.Id ?? "null");
            foreach (var challenge in row)
            {
                bool isOpen = challenge.IsGotOver;
                foreach (var next in challenge.NextChallenges)
                {
                    next.CanPlay = isOpen;
                }
            }

            if (row is not [var single])
            {
                break;
            }

            parent = CreateChallengeItem(parent, single, ChallengeNodePosition.Alone());
            row = single.NextChallenges;
        }

        if (row.Length == 0)
        {
            return;
        }

        var fork = forkChallengeTemplate.Build().Transform;
        GameUtils.SetParentResetScale(fork, parent);
        for (int i = 0; i < row.Length; i++)
        {
            var position = i == 0 ? ChallengeNodePosition.Left() : i == row.Length - 1 ? ChallengeNodePosition.Right() : ChallengeNodePosition.Center();
            BuildRoadMap(CreateChallengeItem(fork, row[i], position), row[i].NextChallenges);
        }
    }

    private Transform CreateChallengeItem(Transform parent, BaseChallenge challenge, ChallengeNodePosition position)
    {
        var item = singleChallengeTemplate.Build().Get<ChallengeItemController>()!;
        item.Show(challenge, position, challengeAchievementDetail);
        GameUtils.SetParentResetScale(item.Transform, parent);
        item.OnChallengeItemClickedEvent += SaveMapScroll;
        return item.Transform;
    }

    // The level whose sheet lies open has nothing to open, and the keys go on to the sheet.
    private void LeaveOpenLevel()
    {
        foreach (var level in rootContainer.GetAllInChildren<ChallengeAchievementItemController>())
        {
            level.button.IsInteractable = level.ChallengeAchievement != challengeAchievementDetail.OpenLevel;
        }

        news.LeadKeys(challengeAchievementDetail.OpenLevel is null);
    }

    private void SaveMapScroll()
    {
        BaseChallenge.VerticalMapScrollValue = scrollContainer.Position;
        Log.Info("BaseChallenge.VerticalMapScrollValue: " + BaseChallenge.VerticalMapScrollValue);
    }

    // It starts where the player left it, and follows the boat from there.
    private void RestoreMapScroll()
    {
        if (BaseChallenge.PlayingChallenge is not null)
        {
            scrollContainer.ScrollToPosition(BaseChallenge.VerticalMapScrollValue, 0);
        }

        news.ShowBoat(scrollContainer);
    }
}
