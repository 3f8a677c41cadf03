namespace Bopster;

/// <summary>Shows for a moment what a week of the event brings home. Nothing behind it can be pressed.</summary>
public sealed class RewardPopup : Component
{
    private const float SingerScale = 1.5f;
    private const float LandsAfter = 0.35f;

    public Text txtWeek = null!;
    public Text txtName = null!;
    public Text txtUse = null!;

    /// <summary>Where it stands: a place in the world among the controls.</summary>
    public SceneObject raft = null!;

    /// <summary>Of the first sprite of what stands there.</summary>
    public int sortingOrder;

    public void Show(string weekName, List<EventReward> rewards)
    {
        txtWeek.Content = weekName.ToUpperInvariant();
        txtName.Content = rewards[0].rewardName.ToUpperInvariant();
        txtUse.Content = $"now in LOOKS, under {string.Join(" and ", rewards.Select(static r => WeekEventItem.NameOf(r.rewardType)))}";
        var look = rewards[0].rewardType == RewardType.ArrowTheme ? ShowNotes(rewards[0].rewardId) : ShowSinger(rewards[0].rewardId);
        look?.Add<PopIn>(p => (p.from, p.after) = (1.3f, LandsAfter));
        Object.SetActive(true);
    }

    private SceneObject? ShowSinger(string id)
    {
        if (Resources.Load<Template>("chars/" + id) is not { } template)
        {
            return null;
        }

        var singer = template.Create<Character>(raft);
        singer.Transform.LocalScale = new(singer.isBoyfriendPrefab ? -SingerScale : SingerScale, SingerScale, 1);
        singer.spriteRenderer!.SortingOrder = sortingOrder;
        return singer.Object;
    }

    // The notes of all lanes, without their buttons.
    private SceneObject? ShowNotes(string id)
    {
        const float Above = 0.75f;
        const float Scale = 0.62f;
        var notes = Resources.Load<Template>("notes/" + id)?.Create(raft);
        notes?.Transform.LocalScale = new(Scale);
        foreach (var lane in notes?.Children ?? [])
        {
            lane.Find("button")?.SetActive(false);
            lane.Find("note")?.Transform.LocalY = Above;
        }

        foreach (var note in notes?.GetAllInChildren<SpriteRenderer>(hidden: true) ?? [])
        {
            note.SortingOrder += sortingOrder;
        }

        return notes;
    }
}
