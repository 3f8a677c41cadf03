namespace Bopster;

/// <summary>A row of the event's list: a week with its songs, or what a week earns.</summary>
public sealed class WeekEventItem : Component
{
    public enum ItemType
    {
        week = 0,
        reward = 1,
    }

    public ItemType type;
    public Text txtName = null!;
    public Text txtHardMode = null!;

    /// <summary>Marks the week that is next, or rewards that wait.</summary>
    public SceneObject gGlow = null!;

    /// <summary>The week was sung, or its rewards were received.</summary>
    public SceneObject gFinished = null!;

    /// <summary>A piece of the way that leads on: dots, the lowest first.</summary>
    public SceneObject gNext = null!;

    /// <summary>Covers what the player has not reached.</summary>
    public SceneObject gAhead = null!;

    public Text[] listTxtTrackName = [];
    public Image imgSinger = null!;
    public Image imgHardMode = null!;
    public SceneObject tRewardHolder = null!;
    public Template gPrefabRewardItem = null!;

    private static LevelController Level => LevelController.ins!;

    /// <summary>As the tabs of the dressing room are called.</summary>
    public static string NameOf(RewardType type) => type switch
    {
        RewardType.GirlFriend => "FRIEND",
        RewardType.OpponentCharacter => "RIVAL",
        RewardType.ArrowTheme => "NOTES",
        _ => "PIP",
    };

    /// <summary>Shows a week.</summary>
    public void SetData(EventWeekSetting weekSetting)
    {
        int week = weekSetting.index;
        txtName.Content = weekSetting.weekName.ToUpperInvariant();
        txtHardMode.Content = weekSetting.hardMode.ToString().ToUpperInvariant();
        imgHardMode.Color = weekSetting.hardMode switch
        {
            DifficultyMode.easy => Palette.Teal,
            DifficultyMode.normal => Palette.Lantern,
            _ => Palette.Coral,
        };
        gGlow.SetActive(week == Level.currentWeek);
        gFinished.SetActive(week < Level.currentWeek);
        ShowAhead(week, week > Level.currentWeek);
        gNext.SetActive(type == ItemType.week || week == Level.GetMaxWeekLocal() - 1);
        var songs = Level.GetWeekSong(week);
        imgSinger.Sprite = songs.FirstOrDefault()?.opCharacterIcon;
        for (int i = 0; i < listTxtTrackName.Length; i++)
        {
            listTxtTrackName[i].Object.SetActive(i < songs.Count);
            listTxtTrackName[i].Content = songs.ElementAtOrDefault(i)?.songName ?? "";
        }
    }

    /// <summary>Shows the rewards of one week, of which there is at least one. While they wait, the row hands them out.</summary>
    public void SetData(List<EventReward> listReward)
    {
        int week = listReward[0].weekIndex;
        bool isReceived = listReward[0].IsReceived(Level.eventId);
        bool isWaiting = week < Level.currentWeek && !isReceived;
        if (isWaiting)
        {
            AnswerPress(() => World.Current.Scenes.Find<EventController>()?.ReceiveReward(listReward, week));
        }

        gGlow.SetActive(isWaiting);
        gFinished.SetActive(isReceived);
        ShowAhead(week + 1, week >= Level.currentWeek);
        gNext.SetActive(type == ItemType.week || week != Level.GetMaxWeekLocal());
        foreach (var reward in listReward)
        {
            var icon = gPrefabRewardItem.Create(tRewardHolder);
            icon.Get<Image>()!.Sprite = reward.rewardIcon;
            var words = icon.GetAllInChildren<Text>();
            (words[0].Content, words[1].Content) = ("PRIZE: " + NameOf(reward.rewardType), reward.rewardName);
        }
    }

    // A week that is still locked tells, when it is pressed, which one has to be sung before it.
    private void ShowAhead(int week, bool isAhead)
    {
        gAhead.SetActive(isAhead);
        if (isAhead)
        {
            AnswerPress(() => ToastManager.Instance.showToast($"Sing {Level.Event!.GetWeekSetting(week - 1)!.weekName} first"));
        }
    }

    private void AnswerPress(Action answer) => MenuParts.Click(Object.Add<Button>(b =>
    {
        b.Face = gAhead.Rect();
        b.Added.Add(answer);
    }));
}
