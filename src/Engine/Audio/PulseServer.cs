using System.Runtime.InteropServices;
using Engine.Platform;

namespace Engine.Audio;

/// <summary>
/// The sound server of most Linux desktops, asked before SDL asks it: when it runs and has nothing to play on, SDL's own question ends the
/// whole program.
/// </summary>
internal static unsafe partial class PulseServer
{
    private const int Plays = 1;

    /// <summary>What SDL calls it.</summary>
    public const string Driver = "pulseaudio";

    /// <summary>It runs and has a device. True also where it can't be asked: there SDL has to find out.</summary>
    public static bool CanPlay()
    {
        if (!OperatingSystem.IsLinux())
        {
            return true;
        }

        try
        {
            Sample sample = new() { Format = 3, Rate = 44100, Channels = 2 };
            nint stream = Native.Open(null, "game", Plays, null, "question", &sample, 0, 0, null);
            if (stream != 0)
            {
                Native.Free(stream);
            }

            return stream != 0;
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return true;
        }
    }

    /// <summary>
    /// Lets the server keep 40 milliseconds of sound, unless the player has chosen otherwise. SDL asks it for a single buffer, and when the
    /// next one is due, only 17 milliseconds are left of that. On a busy machine the next one comes later.
    /// </summary>
    public static void KeepEnough()
    {
        if (OperatingSystem.IsLinux())
        {
            // Native code doesn't see the variables that .NET sets.
            _ = Native.SetVariable("PULSE_LATENCY_MSEC", "40", 0);
        }
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Sample
    {
        public int Format;
        public uint Rate;
        public byte Channels;
    }

    private static partial class Native
    {
        private const string Library = "libpulse-simple.so.0";

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_setenv", StringMarshalling = StringMarshalling.Utf8)]
        public static partial int SetVariable(string name, string value, int replaces);

        [LibraryImport(Library, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
        public static partial nint Open(
            string? server, string name, int direction, string? device, string stream, Sample* sample, nint channels, nint buffer, int* error);

        [LibraryImport(Library, EntryPoint = "pa_simple_free")]
        public static partial void Free(nint stream);
    }
}
