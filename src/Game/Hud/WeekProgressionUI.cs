namespace Bopster;

/// <summary>One week on the strip.</summary>
public sealed class WeekProgressionItem : Component
{
    public Transform? container;
    public Image? weekIcon;
    public Text? weekName;
    public Image? lockIcon;
    public Image? clearIcon;
    public int week;

    public void SetInfo(int week, Sprite? icon, string name, bool isUnlocked, bool isCleared)
    {
        this.week = week;
        if (weekIcon is not null)
        {
            weekIcon.Sprite = icon;
            ImageUtils.FitHeightToSprite(weekIcon);
        }

        weekName?.Content = name;
        SetAlpha(lockIcon, isUnlocked ? 0 : 1);
        SetAlpha(clearIcon, isCleared ? 1 : 0);
    }

    public void SetScale(float scale) => (container ?? Transform).LocalScale = new(scale);

    private static void SetAlpha(Image? image, float alpha) => image?.Color = image.Color with { A = alpha };
}

/// <summary>The strip of all story weeks: what is cleared, what is open, and how far the player has come.</summary>
public sealed class WeekProgressionUI : Component
{
    private const float CurrentScale = 1.1f;

    private static readonly PerRun<WeekProgressionUI?> Current = new(static () => null);

    public Template? itemTemplate;
    public SceneObject? weekContainer;
    public Slider? progressSlider;
    public ScrollView? scrollRect;

    /// <summary>What the line leads to, lit; it shows when the whole story is told.</summary>
    public Image? goalLit;

    /// <summary>What a press on a week does.</summary>
    public Action<int>? onClickWeek;

    private readonly List<WeekProgressionItem> listWeekItem = [];
    private bool isLoaded;

    public static WeekProgressionUI? ins => Current.Value;

    public void LoadWeekProgression()
    {
        if (isLoaded || itemTemplate is null || weekContainer is null)
        {
            return;
        }

        isLoaded = true;
        foreach (var info in GetListWeekInfo())
        {
            var item = itemTemplate.Create<WeekProgressionItem>(weekContainer);
            item.SetInfo(info.week, info.iconOP, info.weekName, false, false);
            item.Get<Button>()?.Added.Add(() => OnClickWeek(item.week));
            listWeekItem.Add(item);
        }

        UpdateState();
    }

    public List<WeekInfo> GetListWeekInfo() => WeekInfo.OfAllWeeks();

    public void UpdateState()
    {
        int unlocked = LevelController.GetCurrentWeekUnlock();
        foreach (var item in listWeekItem)
        {
            item.SetInfo(item.week, item.weekIcon?.Sprite, item.weekName?.Content ?? "", unlocked >= item.week, item.week < unlocked);
            item.SetScale(item.week == unlocked ? CurrentScale : 1);
        }

        float ratio = Ratio(unlocked);
        scrollRect?.Position = ratio;
        progressSlider?.Value = ratio;
        goalLit?.Color = Color.White with { A = LevelController.ins!.IsStoryTold ? 1 : 0 };
    }

    public void ScrollToWeek(int week, float duration)
    {
        if (scrollRect is { } view)
        {
            Tween.To(() => view.Position, v => view.Position = v, Ratio(week), duration).On(view);
        }
    }

    public void ScrollToCurrent(float duration) => ScrollToWeek(LevelController.GetCurrentWeekUnlock(), duration);

    /// <summary>Shows how the week after the one just cleared opens.</summary>
    public void PlayAnimUnlockNextWeek()
    {
        int cleared = LevelController.GetCurrentWeekUnlock();
        var current = listWeekItem.Find(i => i.week == cleared);
        var next = listWeekItem.Find(i => i.week == cleared + 1);
        var sequence = Tween.Sequence();
        if (current is { lockIcon: not null, clearIcon: not null })
        {
            sequence.Append(current.lockIcon.FadeTo(0, 0.2f)).Append(current.clearIcon.FadeTo(1, 0.2f));
        }

        if (progressSlider is { } slider)
        {
            sequence.Append(Tween.To(() => slider.Value, v => slider.Value = v, Ratio(cleared + 1), 0.3f).On(slider));
        }

        if (next?.lockIcon is { } nextLock)
        {
            sequence.Append(nextLock.FadeTo(0, 0.2f));
        }

        if (goalLit is not null && LevelController.ins!.TellsStoryToEnd)
        {
            sequence.Append(goalLit.FadeTo(1, 0.8f));
        }

        sequence.On(this).Then(() =>
        {
            current?.SetScale(1);
            next?.SetScale(CurrentScale);
        });
    }

    public void OnClickWeek(int week) => onClickWeek?.Invoke(week);

    protected override void OnEnable() => UpdateState();

    protected override void Start()
    {
        Current.Value = this;
        LoadWeekProgression();
    }

    private static float Ratio(int week)
    {
        int max = LevelController.ins!.listSong.Count == 0 ? 0 : LevelController.ins.GetMaxWeek();
        return max == 0 ? 1 : Math.Min((float)week / max, 1);
    }
}
