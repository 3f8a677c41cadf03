using Bopster;
using Engine;
using Engine.UI;

namespace Playtest;

/// <content>The wall of badges: each is there once, and those still to earn lead to a song or to a week.</content>
internal sealed partial class MenuWalker
{
    private void PlanBadges()
    {
        steps.Enqueue(() => Press("Badges"));
        Follow("extra-noodles", static () => World.Current.Scenes.Find<ListSongController>() is { } list
            ? list.listSongsSearched is [{ id: "noodle-neon" }] : null);

        // It leads back to the wall.
        steps.Enqueue(() => Press("Back"));
        Follow("off-the-hook", static () => World.Current.Scenes.Find<WeekSelect>() is not null
            ? LevelController.ins!.GetWeekSong(LevelController.ins.currentWeek) is [{ weekId: "dockside" }, ..] : null);
        steps.Enqueue(() => Press("CloseStory"));
    }

    /// <param name="hasArrived">Null while it is on its way.</param>
    private void Follow(string badge, Func<bool?> hasArrived)
    {
        steps.Enqueue(() => World.Current.Scenes.Find<AchievementItemController>() is not null && ShowBadge(badge));
        steps.Enqueue(() => PressBadge(badge));
        steps.Enqueue(() =>
        {
            if (hasArrived() is not { } isThere || Hand.IsCovered())
            {
                return false;
            }

            Expect(isThere, $"The badge {badge} leads somewhere else.");
            lastPress = badge;
            return true;
        });
    }

    private bool ShowBadge(string badge)
    {
        var rows = World.Current.Scenes.FindAll<AchievementItemController>();
        Expect(rows.Count > 0 && rows.DistinctBy(static row => row.achievement.Id).Count() == rows.Count, "A badge hangs on the wall twice.");
        Expect(rows.Count == AchievementCollection.Load().AllAchievements.Count(static badge => badge.Show), "A badge is missing on the wall.");
        if (RowOf(badge) is { } row)
        {
            row.Object.GetInParent<ScrollArea>()!.Reveal(row.Rect());
            lastPress = "to-" + badge;
        }

        return true;
    }

    private bool PressBadge(string badge)
    {
        if (RowOf(badge)?.Get<Button>() is not { IsInReach: true } button)
        {
            return false;
        }

        hand.Click(button);
        return true;
    }

    private static AchievementItemController? RowOf(string badge) =>
        World.Current.Scenes.FindAll<AchievementItemController>().Find(row => row.achievement.Id == badge);

    private static void Expect(bool isTrue, string otherwise)
    {
        if (!isTrue)
        {
            Log.Error(otherwise);
        }
    }
}
