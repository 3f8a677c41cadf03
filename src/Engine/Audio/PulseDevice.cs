using System.Runtime.InteropServices;
using Engine.Platform;

namespace Engine.Audio;

/// <summary>
/// The sound server of most Linux desktops. SDL could speak to it as well, but does so from three threads that wait for each other, one of
/// them with the lowest priority: on a busy machine sound comes too late, and the program ends when the server has nothing to play on.
/// </summary>
internal sealed unsafe partial class PulseDevice : ISoundDevice
{
    /// <summary>Samples mixed at a time, 12 milliseconds.</summary>
    private const int BlockFrames = 512;

    /// <summary>
    /// What the server keeps, in seconds. It asks for more when a third is played, and on a busy machine the answer takes its time: with 40
    /// milliseconds there were twice as many holes.
    /// </summary>
    private const double SecondsKept = 0.06;

    private const int Plays = 1;
    private const int FloatSamples = 5;
    private const int BytesPerFrame = 2 * sizeof(float);

    private readonly DevicePull pull;
    private readonly Thread thread;
    private readonly TaskCompletionSource<bool> opened = new();
    private volatile bool isClosing;
    private volatile bool isGone;

    private PulseDevice(DevicePull pull)
    {
        this.pull = pull;
        thread = new Thread(Run) { IsBackground = true, Name = "Sound" };
    }

    public bool IsGone => isGone;

    /// <summary>Null where no server runs, where it has nothing to play on, and where the player has chosen another way.</summary>
    public static PulseDevice? TryOpen(DevicePull pull)
    {
        if (!OperatingSystem.IsLinux() || SdlDevice.IsChosen)
        {
            return null;
        }

        PulseDevice device = new(pull);
        device.thread.Start();
        return device.opened.Task.Result ? device : null;
    }

    public void Dispose()
    {
        isClosing = true;

        // A server that hangs never lets go of the thread.
        thread.Join(TimeSpan.FromSeconds(1));
    }

    private void Run()
    {
        // The library's own thread takes after the one that opens the stream.
        _ = Native.SetPriority(Native.TimeCritical);
        nint stream = Open();
        opened.SetResult(stream != 0);
        if (stream != 0)
        {
            Play(stream);
            isGone = true;
            Native.Free(stream);
        }
    }

    private static nint Open()
    {
        Sample sample = new() { Format = FloatSamples, Rate = DeviceOutput.Rate, Channels = 2 };
        Buffer buffer = new() { Kept = (uint)(SecondsKept * DeviceOutput.Rate) * BytesPerFrame };
        try
        {
            return Native.Open(null, AppDomain.CurrentDomain.FriendlyName, Plays, null, "Sound", &sample, 0, &buffer, null);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException)
        {
            return 0;
        }
    }

    private void Play(nint stream)
    {
        float[] block = new float[2 * BlockFrames];
        fixed (float* samples = block)
        {
            int error = 0;
            while (!isClosing && error == 0)
            {
                ulong microseconds = Native.GetLatency(stream, &error);
                if (error == 0)
                {
                    pull(block, microseconds / 1e6);
                    _ = Native.Write(stream, samples, BlockFrames * BytesPerFrame, &error);
                }
            }
        }
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Sample
    {
        public int Format;
        public uint Rate;
        public byte Channels;
    }

    /// <summary>In bytes. What isn't set is left to the server.</summary>
    [StructLayout(LayoutKind.Sequential)]
    private struct Buffer()
    {
        public uint Most = uint.MaxValue;
        public uint Kept = uint.MaxValue;
        public uint BeforeStart = uint.MaxValue;
        public uint LeastRequest = uint.MaxValue;
        public uint Recorded = uint.MaxValue;
    }

    private static partial class Native
    {
        public const int TimeCritical = 3;

        private const string Library = "libpulse-simple.so.0";

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_SetThreadPriority")]
        public static partial int SetPriority(int priority);

        [LibraryImport(Library, EntryPoint = "pa_simple_new", StringMarshalling = StringMarshalling.Utf8)]
        public static partial nint Open(
            string? server, string name, int direction, string? device, string stream, Sample* sample, nint channels, Buffer* buffer, int* error);

        [LibraryImport(Library, EntryPoint = "pa_simple_get_latency")]
        public static partial ulong GetLatency(nint stream, int* error);

        [LibraryImport(Library, EntryPoint = "pa_simple_write")]
        public static partial int Write(nint stream, float* samples, nuint bytes, int* error);

        [LibraryImport(Library, EntryPoint = "pa_simple_free")]
        public static partial void Free(nint stream);
    }
}
