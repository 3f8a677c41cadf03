namespace Bopster;

/// <summary>One achievement on the wall. One that is still to earn leads to where that can be done.</summary>
public sealed class AchievementItemController : AchievementCard
{
    private static readonly Color Unlit = Color.Hex("#8076BD");
    private static readonly Color Ink = Color.Hex("#7A4A52");
    private static readonly Color UnlitInk = Color.Hex("#3B2E66");

    /// <summary>The whole row.</summary>
    public Button button = null!;

    /// <summary>Over the picture and the paper of one that is still to earn, and the mark of one that isn't.</summary>
    public SceneObject locked = null!;
    public SceneObject blur = null!;
    public SceneObject done = null!;
    public SceneObject progressContainer = null!;
    public Image progress = null!;
    public Text txtProgressDetail = null!;

    private int Lines => (int)MathF.Round(txtContent.PreferredSize.Y / txtContent.Size);

    private static LevelController Level => LevelController.ins!;

    public override void Show(IAchievement achievement)
    {
        base.Show(achievement);
        Object.Name = achievement.Id;
        bool isCollected = achievement.Collected;
        locked.SetActive(!isCollected);
        blur.SetActive(!isCollected);
        done.SetActive(isCollected);
        if (FindWay() is not null)
        {
            locked.Get<Image>()!.Sprite = Resources.Sprite("menus/play-teal");
            MenuParts.Click(button);
        }
        else
        {
            // The keys can stand on it to read it, but it takes no press.
            (button.Depth, button.Colors) = (0, new() { Pressed = Color.White });
        }

        (icon.Color, txtContent.Color) = isCollected ? (Color.White, Ink) : (Unlit, UnlitInk);
        BreakBeforeRemark();
        var count = achievement.Progress;
        progressContainer.SetActive(!isCollected && count.Total > 0);
        if (progressContainer.ActiveSelf)
        {
            progress.FillAmount = Math.Clamp((float)count.Current / count.Total, 0, 1);
            txtProgressDetail.Content = $"{count.Current} / {count.Total}";
        }

        Object.SetActive(true);
    }

    /// <summary>A stripe of light runs over the paper.</summary>
    public void Shine()
    {
        const float Reach = 340;
        var paper = Ui.Make<Mask>(Object, "Shine").Stretch(12, 18, 12, 8);
        var stripe = Ui.Fill(paper.Object, Color.White with { A = 0.7f }, "Stripe").Place(Anchor.Center, -Reach, 0, 50, 220);
        stripe.IsTouchable = false;
        stripe.Transform.Angle = -20;
        stripe.Transform.MoveLocalXTo(Reach, 0.5f).After(0.4f).Then(paper.Object.Destroy);
    }

    public void OnClick() => FindWay()?.Invoke();

    // What the achievement itself asks for decides before what it counts; a mode before a story week, and that before free play.
    private Action? FindWay()
    {
        if (achievement is not BaseAchievement { Collected: false, Filters: var own })
        {
            return null;
        }

        BaseAchievementFilter[] filters = [.. own, .. own.OfType<BaseCountableFilter>().SelectMany(static countable => countable.GetTargets())];
        var storyWeek = First<StoryModeWeekFilter>();
        return (First<GameModeFilter>()?.GameMode ?? (storyWeek is null ? GameMode.FreePlay : GameMode.StoryMode)) switch
        {
            GameMode.FreePlay => () => OpenSongs(First<SongFilter>()?.FindSong() ?? FindSongWith(First<ActionEventFilter>())),
            GameMode.StoryMode => () => OpenWeek((storyWeek?.WeekFilter ?? First<WeekFilter>())?.Week ?? 0),
            _ => null,
        };

        T? First<T>()
            where T : BaseAchievementFilter => filters.OfType<T>().FirstOrDefault();
    }

    // Of two lines the second begins with the remark, when both have room for that.
    private void BreakBeforeRemark()
    {
        string text = txtContent.Content;
        int end = text.IndexOf(". ", StringComparison.Ordinal);
        if (end > 0 && Lines > 1)
        {
            txtContent.Content = $"{text[..end]}.\n{text[(end + 2)..]}";
            txtContent.Content = Lines > 2 ? text : txtContent.Content;
        }
    }

    private static Song? FindSongWith(ActionEventFilter? moment) =>
        moment is null ? null : Level.listSong.Find(song => StageAssets.TellsOf(song.id, moment.eventId));

    // At one song, or at all of them where any will do.
    private static void OpenSongs(Song? song)
    {
        if (song is not null)
        {
            FreePlayController.SearchAtStart(song.songName);
        }

        ModeSelectController.ReturnToBadges();
        (SceneController.ins as ModeSelectController)?.OnClickFreePlay();
    }

    // A picker that opens for the first time chooses the newest week where the first one was asked for.
    private static void OpenWeek(int week)
    {
        Level.currentWeek = week;
        SceneController.ins?.OpenSubScreen(ModeSelectController.SUBSCENE_STORY_MODE);
        WeekSelect.ins?.SelectWeek(week);
    }
}
