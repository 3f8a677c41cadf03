namespace Bopster;

/// <summary>Sets off its triggers once, when the song has passed a moment.</summary>
public sealed class TimeMusicTrigger : Component
{
    /// <summary>Seconds of song time.</summary>
    public float timeTrigger;
    public DoTrigger[] listTrigger = [];

    /// <summary>Below 1 all triggers go off, otherwise this many, drawn at random.</summary>
    public int numTriggerRandom;

    /// <summary>The moment has passed, whether anything went off or not.</summary>
    public bool isTriggered;

    public void CheckAndTrigger(float time)
    {
        if (!isTriggered && time > timeTrigger)
        {
            isTriggered = true;
            Fire();
        }
    }

    /// <summary>Lets the moment pass in silence when it lies before this time.</summary>
    public void SkipAll(float time) => isTriggered |= time > timeTrigger;

    protected override void Update()
    {
        if (!isTriggered && GameController.THIS is { } controller)
        {
            CheckAndTrigger(controller.musicController.GetCurrentTimePlay());
        }
    }

    private void Fire()
    {
        IEnumerable<DoTrigger> chosen = listTrigger;
        if (numTriggerRandom >= 1)
        {
            DoTrigger[] shuffled = [.. listTrigger];
            ListShuffler.Shuffle(shuffled);
            chosen = shuffled.Take(numTriggerRandom);
        }

        foreach (var trigger in chosen)
        {
            trigger.Trigger();
        }
    }
}
