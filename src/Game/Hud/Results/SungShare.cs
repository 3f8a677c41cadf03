namespace Bopster;

/// <summary>Tells who has lost how much of the song was sung: a lantern goes as far along a rope, past a flag where it stopped the last time.</summary>
public sealed class SungShare : Component
{
    private const float WaySeconds = 0.9f;

    public Text words = null!;
    public Text advice = null!;
    public Text easier = null!;
    public Slider way = null!;

    /// <summary>Its middle stands where the last try ended.</summary>
    public RectTransform flag = null!;

    /// <summary>Where fewer notes are to be had; null for who had the fewest, and where the level is fixed.</summary>
    public static string? EasierWay => LevelController.ins is { gameDifficultMode: not DifficultyMode.easy, PlayMode.HasDifficulties: true } level
        ? $"Easy has fewer notes. Go back and pick it {(level.IsStoryMode() ? "above START" : "beside the song")}." : null;

    protected override void OnEnable()
    {
        var play = DataTransaction.Instance;
        words.Content = $"You got {Percent(play.sungShare)}% of the way.";
        advice.Content = LevelController.ins!.GetEarlierStart() is { } first ? $"The night starts again with {first.songName}."
            : play.sungShareBefore is { } before ? $"Last time: {Percent(before)}%. Soup first, then once more."
            : "Soup first, then once more.";
        easier.Content = EasierWay ?? "";
        flag.Object.SetActive(play.sungShareBefore is not null);
        flag.AnchorMin = flag.AnchorMax = new(play.sungShareBefore ?? 0, 0.5f);
        way.Value = 0;
        Tween.To(() => way.Value, v => way.Value = v, play.sungShare, WaySeconds).On(way);
    }

    private static int Percent(float share) => (int)(100 * share);
}
