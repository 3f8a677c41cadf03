using Bopster;
using Engine;
using Engine.UI;

namespace Playtest;

/// <content>The whole event: every landing with its songs and rewards, and a song in the looks that it has brought.</content>
internal sealed partial class MenuWalker
{
    private void PlanEvent()
    {
        steps.Enqueue(() => Press("Enter"));
        steps.Enqueue(CloseRestoredStory);
        steps.Enqueue(() => Press("Event"));
        steps.Enqueue(SingAllLandings);
        steps.Enqueue(() => Press("Quit"));
        steps.Enqueue(() => Press("Looks"));
        foreach (var (tab, look) in ((string, string)[])[("PIP", "nell"), ("RIVAL", "nell"), ("FRIEND", "nell"), ("NOTES", "boats")])
        {
            steps.Enqueue(() => Press(tab));
            steps.Enqueue(() => ScrollTo(look));
            PressAll([look, Take]);
        }

        PressAll(["CloseLooks", "FreePlay"]);
        steps.Enqueue(PlayFirstRow);
        steps.Enqueue(() => Press("home"));
        steps.Enqueue(() =>
        {
            doneAt = Time.RealNow + LookSeconds;
            return true;
        });
    }

    private static bool ScrollTo(string look)
    {
        var cell = World.Current.Scenes.FindAll<CharacterSelectCell>().Find(c => c.characterModel == look);
        cell?.Object.GetInParent<ScrollView>()?.Reveal(cell.Rect());
        return cell is not null;
    }

    // One button leads from landing to landing, and takes what they give.
    private bool SingAllLandings()
    {
        var level = LevelController.ins!;
        bool isAtLandings = World.Current.Scenes.Find<EventController>() is not null;
        if (isAtLandings && level.currentWeek > level.GetMaxWeekLocal()
            && level.Event!.GetWeekReward(level.GetMaxWeekLocal()).TrueForAll(r => r.IsReceived(level.eventId)) && Hand.Find("Next") is not null)
        {
            return true;
        }

        string button = isAtLandings ? "Next" : "NEXT";
        if (Hand.Find(button) is not null && Press(button))
        {
            nextStep = Time.RealNow + LookSeconds;
        }

        return false;
    }
}
