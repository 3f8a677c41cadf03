namespace Bopster;

/// <summary>A level on its buoy: who sings against the player, what it is called, and whether it is done.</summary>
public sealed class ChallengeAchievementItemController : Component
{
    private const float WaitingAlpha = 0.3f;

    public Button button = null!;
    public Image icon = null!;

    /// <summary>The same portrait in the light of the evening, behind the icon, which is faint until the level is won.</summary>
    public Image dusk = null!;
    public Text txtTitle = null!;

    /// <summary>What the title is written on.</summary>
    public Image plate = null!;

    /// <summary>On a level that a card has opened the way behind.</summary>
    public SceneObject byPassIcon = null!;

    /// <summary>On a level that was won.</summary>
    public SceneObject collectedIcon = null!;

    /// <summary>The level was clicked.</summary>
    public event Action<ChallengeAchievement>? OnPlayingChallengeEvent;

    public ChallengeAchievement ChallengeAchievement { get; private set; } = null!;

    public void Show(ChallengeAchievement challengeAchievement, string challengeId)
    {
        var song = LevelController.ins!.GetSong(challengeAchievement.SongId);
        bool isDone = challengeAchievement.IsLevelGotOver(challengeId);
        bool isPassed = isDone && challengeAchievement.IsLevelGotOverByAds(challengeId);
        ChallengeAchievement = challengeAchievement;
        icon.Color = Color.White with { A = isDone ? 1 : WaitingAlpha };
        collectedIcon.SetActive(isDone && !isPassed);
        byPassIcon.SetActive(isPassed);
        ImageUtils.Show(icon, song?.opCharacterIcon);
        ImageUtils.Show(dusk, song?.opCharacterIcon);
        txtTitle.Content = challengeAchievement.Title;
    }

    public void OnClick() => OnPlayingChallengeEvent?.Invoke(ChallengeAchievement);
}
