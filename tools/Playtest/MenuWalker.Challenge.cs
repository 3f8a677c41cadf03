using Bopster;
using Engine;
using Engine.UI;

namespace Playtest;

/// <content>The road of challenges: from buoy to buoy, as far as the player gets, or to the one level that is asked for.</content>
internal sealed partial class MenuWalker
{
    private readonly HashSet<ChallengeAchievement> tried = [];
    private readonly List<string> wonLevels = [];

    /// <summary>The levels that were won on the road, in their order; null when the run has another mode.</summary>
    public IReadOnlyList<string>? WonLevels => options.IsRoad ? wonLevels : null;

    private void PlanRoad()
    {
        if (options.Song is not null)
        {
            StorageRegistry.Instance.GetChallengeStore().UnlockAll();
        }

        steps.Enqueue(WalkRoad);
    }

    // True at the end of the road.
    private bool WalkRoad()
    {
        if (Hand.IsCovered() || World.Current.Scenes.Active.Name is not (SceneController.SCENE_CHALLENGE or SceneController.SCENE_CHALLENGE_GAME_RESULT))
        {
            return false;
        }

        if (World.Current.Scenes.Active.Name == SceneController.SCENE_CHALLENGE_GAME_RESULT && Hand.Find("CloseSheet") is null && Hand.Find("Level") is null)
        {
            return SeeLevelResult();
        }

        if (World.Current.Scenes.Find<ChallengeAchievementDetail>() is not null)
        {
            // After a card the song starts by itself.
            if (Press("Play"))
            {
                Linger();
            }

            return false;
        }

        if (FindLevel() is not { } level)
        {
            doneAt = Time.RealNow;
            return true;
        }

        if (Hand.Find("Level", level.Object) is { } button)
        {
            hand.Click(button);
            lastPress = level.ChallengeAchievement.Id;
            tried.Add(level.ChallengeAchievement);
        }
        else
        {
            World.Current.Scenes.Find<ChallengeController>()!.scrollContainer.Reveal(level.Object.Rect());
        }

        Linger();
        return false;
    }

    // The result is looked at before the road goes on from there.
    private bool SeeLevelResult()
    {
        bool isWon = ChallengeGameResult.IsLevelWon;
        HasSeenResult = true;
        if (lastPress.Length == 0)
        {
            lastPress = BaseChallenge.PlayingChallengeAchievement!.Id;
            if (isWon)
            {
                wonLevels.Add(lastPress);
            }

            Linger();
            return false;
        }

        if (options.Song is not null)
        {
            doneAt = Time.RealNow;
            return true;
        }

        Press(isWon ? "NEXT" : "road");
        Linger();
        return false;
    }

    private ChallengeAchievementItemController? FindLevel() => World.Current.Scenes.FindAll<ChallengeAchievementItemController>().Find(level =>
        !tried.Contains(level.ChallengeAchievement)
        && !level.Object.GetInParent<ChallengeItemController>()!.Challenge.Locked
        && IsWanted(level.ChallengeAchievement));

    private bool IsWanted(ChallengeAchievement level) =>
        options.Song is not { } name || level.Id == name || (level.SongId == name && level.DifficultMode == Difficulty);

    private void Linger() => waitingSince = nextStep = Time.RealNow + LookSeconds;
}
