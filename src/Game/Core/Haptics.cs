namespace Bopster;

/// <summary>Short pulses that the player feels, on a controller that can give them. The player's vibration setting switches them.</summary>
public static class Haptics
{
    private static readonly PerRun<bool> On = new(static () => true);

    public static bool IsOn
    {
        get => On.Value;
        set => On.Value = value;
    }

    /// <summary>A press that met its note, or a button.</summary>
    public static void Tap() => Pulse(0.5f, 0.04f);

    /// <summary>The song is lost.</summary>
    public static void Failure() => Pulse(1, 0.35f);

    private static void Pulse(float strength, float seconds)
    {
        if (On.Value)
        {
            World.Current.Sources.Application.Rumble(strength, seconds);
        }
    }
}
