namespace Bopster;

/// <summary>Something that a beat, a moment of the song, a touch or a scene change sets off.</summary>
public class DoTrigger : Component
{
    public virtual void Trigger()
    {
    }
}

/// <summary>Runs lists of actions when it is set off and along its own life.</summary>
public sealed class LogicTrigger : DoTrigger
{
    public Action? OnTrigger;
    public Action? OnStart;
    public Action? OnEnableEvent;
    public Action? OnDisableEvent;
    public Action? OnDestroyEvent;

    public override void Trigger() => OnTrigger.Raise();

    protected override void Start() => OnStart.Raise();

    protected override void OnEnable() => OnEnableEvent.Raise();

    protected override void OnDisable() => OnDisableEvent.Raise();

    protected override void OnDestroy() => OnDestroyEvent.Raise();
}
