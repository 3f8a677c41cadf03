namespace Bopster;

/// <summary>A word puzzle that a stage can open over a play. While none stands in a scene, nothing opens.</summary>
public abstract class TextGameController : Component
{
    private static readonly PerRun<TextGameController?> Current = new(static () => null);

    public static TextGameController? ins => Current.Value;

    /// <summary>Opens a puzzle.</summary>
    /// <param name="maxTime">Seconds that its word may take at most.</param>
    public abstract void Play(int maxTime);

    protected override void Start() => Current.Value = this;
}
