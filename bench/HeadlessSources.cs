using Engine;
using Engine.Audio;

namespace Bopster.Bench;

/// <summary>A game without devices, and without files unless a package is given.</summary>
internal static class HeadlessSources
{
    public static Sources Make(IClock clock, IAudioOutput? output = null, DataFolder? package = null) => new()
    {
        Clock = clock,
        Window = new FixedWindow(720, 1280),
        Input = new ScriptedInput(),
        AudioOutput = output ?? new SilentOutput(),
        Preferences = new MemoryPreferences(),
        Data = new DataFolder(Path.GetTempPath()),
        Package = package ?? new DataFolder(Path.GetTempPath()),
        RunsInline = true,
    };
}
