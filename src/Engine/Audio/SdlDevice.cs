using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Platform;

namespace Engine.Audio;

/// <summary>The system's own sound device, through the SDL library that comes with the window.</summary>
internal sealed unsafe partial class SdlDevice : ISoundDevice
{
    /// <summary>
    /// Samples that the device takes at a time, 23 milliseconds. Half as many would react sooner, but a collection of garbage
    /// could make them late, and late sound crackles.
    /// </summary>
    private const int BufferFrames = 1024;

    private const ushort FloatSamples = 0x8120;

    /// <summary>What SDL says of a device that is gone.</summary>
    private const int Stopped = 0;

    /// <summary>
    /// Seconds from the mixing of a sample until it is heard. SDL doesn't tell. On Linux two whole buffers are still to be played then; on
    /// Windows and a Mac about one, and what the system adds. Headphones without a wire add their own.
    /// </summary>
    private static readonly double SecondsAhead = OperatingSystem.IsLinux() ? 2.0 * BufferFrames / DeviceOutput.Rate : 0.03;

    private readonly DevicePull pull;
    private readonly GCHandle self;
    private readonly uint device;

    private SdlDevice(DevicePull pull)
    {
        this.pull = pull;
        self = GCHandle.Alloc(this);
        Spec wanted = new()
        {
            Frequency = DeviceOutput.Rate,
            Format = FloatSamples,
            Channels = 2,
            Samples = BufferFrames,
            Callback = &Fill,
            User = GCHandle.ToIntPtr(self),
        };
        device = Native.OpenDevice(null, 0, &wanted, null, 0);
    }

    /// <summary>The player has told SDL to play on something else than the usual server.</summary>
    public static bool IsChosen => Environment.GetEnvironmentVariable("SDL_AUDIODRIVER") is not (null or "pulseaudio");

    public bool IsGone => Native.GetDeviceStatus(device) == Stopped;

    public static SdlDevice? TryOpen(DevicePull pull)
    {
        // Without a device, Windows would look for one for eight seconds.
        if (Native.Init(OperatingSystem.IsLinux() && !IsChosen ? "alsa" : null) == 0 && Native.CountDevices(0) != 0)
        {
            SdlDevice opened = new(pull);
            if (opened.device != 0)
            {
                Native.PauseDevice(opened.device, 0);
                return opened;
            }

            opened.self.Free();
        }

        Native.Quit();
        return null;
    }

    public void Dispose()
    {
        // This waits until the device's thread is through.
        Native.CloseDevice(device);
        Native.Quit();
        self.Free();
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint user, byte* bytes, int length)
    {
        var samples = new Span<float>(bytes, length / sizeof(float));
        var device = (SdlDevice)GCHandle.FromIntPtr(user).Target!;
        if (device.IsGone)
        {
            // SDL goes on asking.
            samples.Clear();
        }
        else
        {
            device.pull(samples, SecondsAhead);
        }
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Spec
    {
        public int Frequency;
        public ushort Format;
        public byte Channels;
        public byte Silence;
        public ushort Samples;
        public ushort Padding;
        public uint Size;
        public delegate* unmanaged[Cdecl]<nint, byte*, int, void> Callback;
        public nint User;
    }

    private static partial class Native
    {
        [LibraryImport(Sdl.Library, EntryPoint = "SDL_AudioInit", StringMarshalling = StringMarshalling.Utf8)]
        public static partial int Init(string? driver);

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_AudioQuit")]
        public static partial void Quit();

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetNumAudioDevices")]
        public static partial int CountDevices(int records);

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetAudioDeviceStatus")]
        public static partial int GetDeviceStatus(uint device);

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_OpenAudioDevice")]
        public static partial uint OpenDevice(byte* name, int records, Spec* wanted, Spec* given, int changes);

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_PauseAudioDevice")]
        public static partial void PauseDevice(uint device, int pause);

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_CloseAudioDevice")]
        public static partial void CloseDevice(uint device);
    }
}
