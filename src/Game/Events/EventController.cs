using System.Collections;

namespace Bopster;

/// <summary>
/// The menu of the event: shows its weeks with what they earn, sings the one that is next, hands out the rewards of a finished one,
/// and leads back to the hub.
/// </summary>
public sealed class EventController : SceneController
{
    private const float ScrollSeconds = 2;
    private const float RewardSeconds = 3;

    /// <summary>Parent of the rows. Each new one stands above those before.</summary>
    public SceneObject tListHolder = null!;

    public Template gWeekItem = null!;
    public Template gRewardItem = null!;
    public Text txtName = null!;

    /// <summary>On the button that goes on: what it will do.</summary>
    public Text txtNext = null!;
    public RewardPopup gRewardReceive = null!;
    public ScrollView scrollbar = null!;
    public FerryRoute route = null!;

    private bool isReceiving;

    private static LevelController Level => LevelController.ins!;

    /// <summary>Of the week that was finished last; null when they were received, or there are none.</summary>
    private static List<EventReward>? WaitingRewards =>
        Level.Event!.GetWeekReward(Level.currentWeek - 1) is [var first, ..] rewards && !first.IsReceived(Level.eventId) ? rewards : null;

    /// <summary>Takes the rewards that wait, or sings the week that is next.</summary>
    public void OnClickNext()
    {
        if (isReceiving || isLoading)
        {
            return;
        }

        int week = Level.currentWeek;
        if (WaitingRewards is { } rewards)
        {
            ReceiveReward(rewards, week - 1);
            return;
        }

        if (week > Level.GetMaxWeekLocal())
        {
            // Everything was sung: the next tour begins.
            Level.currentWeek = week = 0;
            LevelController.SetCurrentWeekUnlock(0);
        }

        EnterGame(Level.GetWeekSong(week)[0], GameMode.EventMode, Level.Event!.GetWeekSetting(week)!.hardMode, false);
        Analytics.Design($"Event:{Level.eventId}:play_week_{week}");
    }

    public void OnClickQuit()
    {
        if (!isReceiving && !isLoading)
        {
            Level.QuitEventMode();
            LoadScene(SCENE_MODE_SELECT);
        }
    }

    /// <summary>Gives the player the rewards of one week, shows them for a moment, and begins the scene anew.</summary>
    public void ReceiveReward(List<EventReward> listReward, int week)
    {
        if (isReceiving || isLoading)
        {
            return;
        }

        isReceiving = true;
        AudioManager2.Instance.PlaySFX("confirmMenu");
        gRewardReceive.Show(Level.Event!.GetWeekSetting(week)?.weekName ?? "", listReward);
        Level.Event.ClaimReward(week);
        StartRoutine(ReloadAfterRewardRoutine());
        Analytics.Design($"Event:{Level.eventId}:receive_reward_week_{week}");
    }

    protected override void Start()
    {
        base.Start();
        if (Level.Event is not { } held)
        {
            Log.Error("Event data null error");
            LoadScene(SCENE_MODE_SELECT);
            return;
        }

        SceneLoading.Instance.EndLoading();
        Level.EnterEventMode();
        txtName.Content = held.eventName.ToUpperInvariant();
        BuildWeekList(held);
    }

    private void BuildWeekList(EventData held)
    {
        int last = Level.GetMaxWeekLocal();
        for (int week = 0; week <= last; week++)
        {
            var landing = Add(gWeekItem);
            landing.SetData(held.GetWeekSetting(week)!);
            route.AddLanding(landing);
            if (held.GetWeekReward(week) is { Count: > 0 } rewards)
            {
                var raft = Add(gRewardItem);
                raft.SetData(rewards);
                route.AddWay(raft);
            }
        }

        txtNext.Content = WaitingRewards is not null ? "TAKE PRIZE" : Level.currentWeek > last ? "ONCE MORE" : "SING ON";
        route.SailTo(Level.currentWeek);
        float goal = last > 0 ? Math.Clamp((float)Level.currentWeek / last, 0, 1) : 0;
        scrollbar.Position = 0;
        Tween.To(scrollbar, static s => s.Position, static (s, v) => s.Position = v, goal, ScrollSeconds).On(scrollbar);
    }

    private WeekEventItem Add(Template row)
    {
        var item = row.Create<WeekEventItem>(tListHolder);
        item.Object.SiblingIndex = 0;
        return item;
    }

    private IEnumerator ReloadAfterRewardRoutine()
    {
        yield return Wait.Seconds(RewardSeconds);
        LoadScene(Level.eventId);
    }
}
