namespace Bopster;

/// <summary>The gun sight over the stage. Plays without one have none to hide.</summary>
public abstract class GunController : Component
{
    private static readonly PerRun<GunController?> Current = new(static () => null);

    public static GunController? ins => Current.Value;

    protected override void OnWake() => Current.Value = this;
}
