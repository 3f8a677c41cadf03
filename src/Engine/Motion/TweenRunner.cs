namespace Engine;

/// <summary>Steps the tweens of a game in the order in which they were started.</summary>
internal sealed class TweenRunner(World world)
{
    private readonly List<Tween> tweens = [];

    public void Add(Tween tween)
    {
        tween.StartAt(world.Clock.Now);
        tweens.Add(tween);
    }

    public void Run()
    {
        // What a completion action starts takes its first step in the next frame.
        int count = tweens.Count;
        for (int i = 0; i < count; i++)
        {
            if (Runs(tweens[i]))
            {
                tweens[i].StepAtTime(tweens[i].IsInRealTime ? world.Clock.RealNow : world.Clock.Now);
            }
        }

        tweens.RemoveAll(static t => !Runs(t));
    }

    public int Stop(object idOrTarget)
    {
        int stopped = 0;
        foreach (var tween in tweens)
        {
            if (Runs(tween) && tween.Matches(idOrTarget))
            {
                tween.Stop();
                stopped++;
            }
        }

        return stopped;
    }

    public int Complete(object? idOrTarget)
    {
        // Without those that completion actions start: two that start each other would never end.
        int count = tweens.Count;
        int completed = 0;
        for (int i = 0; i < count; i++)
        {
            var tween = tweens[i];
            if (Runs(tween) && !tween.IsEndless && (idOrTarget is null || tween.Matches(idOrTarget)))
            {
                tween.Complete();
                completed++;
            }
        }

        return completed;
    }

    public bool IsAnyRunning(object idOrTarget) => tweens.Exists(t => Runs(t) && t.Matches(idOrTarget));

    private static bool Runs(Tween tween) => tween.IsRunning && !tween.IsPart;
}
