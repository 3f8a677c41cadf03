using System.Collections;

namespace Engine;

/// <summary>
/// An iterator that runs over many frames, each time up to the next thing it waits for: null, a <see cref="Wait"/>,
/// an <see cref="Operation"/>, another routine or another iterator. It ends with its host, and however it ends,
/// the clean-up blocks of the iterator run.
/// </summary>
public sealed class Routine
{
    private readonly World world;
    private readonly Component? host;
    // The innermost iterator, and those that wait for it; most routines have only one.
    private IEnumerator? step;
    private Stack<IEnumerator>? outer;
    private List<Routine>? waiters;
    private object? waitingFor;
    private long frameOfWait;
    private long momentOfWait;
    private bool isRunning;

    private Routine(World world, Component? host, IEnumerator first)
    {
        this.world = world;
        this.host = host;
        step = first;
    }

    /// <summary>True when it has ended, however that was.</summary>
    public bool IsDone { get; private set; }

    /// <summary>True when it was stopped before its end; who waits for it then ends as well.</summary>
    public bool WasStopped { get; private set; }

    internal static Routine Start(Component host, IEnumerator first)
    {
        var world = host.Object.World;
        Routine routine = new(world ?? World.Current, host, first);
        if (world is null || !host.Object.IsActive || host.IsDestroyed)
        {
            Log.Warning($"A routine can't start on {host}: the object is not active.");
            routine.End(stopped: true);
            return routine;
        }

        (host.Routines ??= []).Add(routine);
        world.Routines.Add(routine);
        routine.Advance();
        return routine;
    }

    /// <summary>Ends the routine at once, also from within.</summary>
    public void Stop()
    {
        if (!IsDone)
        {
            End(stopped: true);
        }
    }

    /// <param name="moment">What routines may wait for that has come now; null for everything else.</param>
    internal bool IsDue(Wait? moment) => moment is null
        ? frameOfWait < world.Clock.FrameCount && IsWaitOver()
        : ReferenceEquals(waitingFor, moment) && momentOfWait < world.Moment;

    internal void Advance()
    {
        if (isRunning || IsDone)
        {
            return;
        }

        isRunning = true;
        try
        {
            while (!IsDone && step is { } top)
            {
                bool goesOn = top.MoveNext();
                if (IsDone)
                {
                    // Stopped from within.
                    break;
                }

                if (!goesOn)
                {
                    LeaveStep();
                    if (step is null)
                    {
                        End(stopped: false);
                    }
                }
                else if (top.Current is IEnumerator inner)
                {
                    (outer ??= new()).Push(top);
                    step = inner;
                }
                else if (top.Current is not Routine { IsDone: true, WasStopped: false })
                {
                    WaitFor(top.Current);
                    break;
                }
            }
        }
        catch (Exception e)
        {
            Fail(e);
        }
        finally
        {
            isRunning = false;
            if (IsDone)
            {
                Close();
            }
        }
    }

    private void Fail(Exception e)
    {
        Guard.Report(e, host);
        if (IsDone)
        {
            // The host has stopped it.
            return;
        }

        if (isRunning && outer is { Count: > 0 })
        {
            // Only the broken inner part ends; what waited for it goes on in the next frame.
            LeaveStep();
            WaitFor(null);
        }
        else
        {
            End(stopped: false);
        }
    }

    private void WaitFor(object? what)
    {
        waitingFor = what;
        frameOfWait = world.Clock.FrameCount;
        momentOfWait = world.Moment;
        if (what is Routine { WasStopped: true })
        {
            End(stopped: true);
        }
        else if (what is Routine other)
        {
            (other.waiters ??= []).Add(this);
        }
    }

    private bool IsWaitOver()
    {
        switch (waitingFor)
        {
            case Wait.Moment or Routine:
                return false;
            case Wait.Delay delay:
                return delay.IsOver;
            case Wait.Condition condition:
                try
                {
                    return condition.Test();
                }
                catch (Exception e)
                {
                    Fail(e);
                    return false;
                }

            case Operation operation:
                return operation.IsDone;
            default:
                return true;
        }
    }

    private void End(bool stopped)
    {
        IsDone = true;
        WasStopped = stopped;
        host?.Routines?.Remove(this);
        if (!isRunning)
        {
            Close();
        }
    }

    private void Close()
    {
        // Innermost first, so that an outer clean-up block finds the inner one done.
        while (step is not null)
        {
            LeaveStep();
        }

        // Who waits goes on in the same frame, as with an inner iterator, or ends as well.
        var waiting = waiters;
        waiters = null;
        for (int i = 0; i < waiting?.Count; i++)
        {
            if (WasStopped)
            {
                waiting[i].Stop();
            }
            else
            {
                waiting[i].Advance();
            }
        }
    }

    private void LeaveStep()
    {
        var left = step;
        step = outer is { Count: > 0 } ? outer.Pop() : null;
        try
        {
            (left as IDisposable)?.Dispose();
        }
        catch (Exception e)
        {
            Log.Exception(e, host);
        }
    }
}

/// <summary>Continues the routines of a game when their waits are over.</summary>
internal sealed class RoutineRunner
{
    private readonly List<Routine> routines = [];

    public void Add(Routine routine) => routines.Add(routine);

    public void RunAfterFixedStep() => Run(Wait.FixedStep);

    public void RunDue()
    {
        Run(null);
        routines.RemoveAll(static r => r.IsDone);
    }

    public void RunAtEndOfFrame() => Run(Wait.EndOfFrame);

    private void Run(Wait? moment)
    {
        // Routines that are started meanwhile stand behind the count and wait for the next phase.
        int count = routines.Count;
        for (int i = 0; i < count; i++)
        {
            if (!routines[i].IsDone && routines[i].IsDue(moment))
            {
                routines[i].Advance();
            }
        }
    }
}
