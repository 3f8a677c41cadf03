namespace Bopster;

/// <summary>Counts a number on the stage on with the song: evenly from one moment to the next.</summary>
internal sealed class CountingSign : Component
{
    public IReadOnlyList<CountData> Moments { get; set; } = [];

    protected override void Update()
    {
        if (GameController.THIS is not { musicController: { } music } || Get<GameCounter>() is not { } counter)
        {
            return;
        }

        float now = music.GetCurrentTimePlay() - GameSettings.ChartDelay;
        int count = 0;
        for (int i = 0; i < Moments.Count && now >= Moments[i].At; i++)
        {
            float share = i + 1 < Moments.Count ? Math.Min(1, (now - Moments[i].At) / (Moments[i + 1].At - Moments[i].At)) : 0;
            count = (int)float.Lerp(Moments[i].Count, i + 1 < Moments.Count ? Moments[i + 1].Count : Moments[i].Count, share);
        }

        if (count != counter.currentCount)
        {
            counter.Count(count - counter.currentCount);
        }
    }
}
