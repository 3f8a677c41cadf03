using Bopster;
using Engine;

namespace Playtest;

/// <content>Two players choose their sides, sing, sing again, and go back to the songs. A battle is told in its own scene.</content>
internal sealed partial class MenuWalker
{
    // There may be something left to press on it.
    private bool IsBattleTold => steps.Count == 0 && World.Current.Scenes.Find<TwoBopsterGameResult>() is { Object.IsActive: true };

    private void PlanBattles()
    {
        foreach (string name in (string[])["ChangePlaces", "Sing", "SING AGAIN", "home"])
        {
            steps.Enqueue(() => Press(name));
        }

        steps.Enqueue(EndAmongSongs);
    }

    private bool EndAmongSongs()
    {
        if (Hand.IsCovered() || World.Current.Scenes.Active.Name != SceneController.SCENE_LEVEL_SELECT_TWO_BOPSTER)
        {
            return false;
        }

        HasSeenResult = true;
        doneAt = Time.RealNow;
        return true;
    }
}
