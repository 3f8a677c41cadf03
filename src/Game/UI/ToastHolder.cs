namespace Bopster;

/// <summary>Marks the control of a scene under which toasts are shown.</summary>
public sealed class ToastHolder : Component
{
    private static readonly PerRun<ToastHolder?> Current = new(() => null);

    /// <summary>The holder of the current scene, if it has one.</summary>
    public static ToastHolder? Instance => Current.Value;

    protected override void OnWake() => Current.Value = this;
}
