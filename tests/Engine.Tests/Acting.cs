namespace Engine.Tests;

/// <summary>Does in its callbacks what a test asks for.</summary>
internal sealed class Acting : Component
{
    public Action? InWake { get; set; }

    public Action? InEnable { get; set; }

    public Action? InFixedStep { get; set; }

    public Action? InUpdate { get; set; }

    public Action? InLateUpdate { get; set; }

    public Action? InDisable { get; set; }

    public Action? InDestroy { get; set; }

    protected internal override void OnWake() => InWake?.Invoke();

    protected internal override void OnEnable() => InEnable?.Invoke();

    protected internal override void FixedStep() => InFixedStep?.Invoke();

    protected internal override void Update() => InUpdate?.Invoke();

    protected internal override void LateUpdate() => InLateUpdate?.Invoke();

    protected internal override void OnDisable() => InDisable?.Invoke();

    protected internal override void OnDestroy() => InDestroy?.Invoke();
}
