using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Platform;

namespace Engine.Audio;

/// <summary>
/// The machine's sound device, through the SDL library that comes with the window. When it is lost, because it was pulled out or the sound
/// server starts anew, the next one is opened as soon as there is one. Until then the sound runs on unheard: SDL goes on taking it.
/// </summary>
public sealed unsafe partial class SdlOutput : IAudioOutput
{
    /// <summary>
    /// Samples that the device takes at a time, 23 milliseconds. Half as many would react sooner, but a collection of garbage
    /// could make them late, and late sound crackles.
    /// </summary>
    private const int BufferFrames = 1024;

    /// <summary>
    /// Seconds from the mixing of a sample until it is heard: what is still to be played before it. SDL doesn't tell, and it is about the
    /// same on every system. Headphones without a wire add their own.
    /// </summary>
    private const double SecondsAhead = 0.03;

    private const int Rate = 44100;
    private const ushort FloatSamples = 0x8120;

    /// <summary>What SDL says of a device that is gone.</summary>
    private const int Stopped = 0;

    /// <summary>Between two looks for another device.</summary>
    private const double SecondsBetweenTries = 1.5;

    private readonly GCHandle self;
    private readonly LogBook log;
    private readonly string? driver = Marshal.PtrToStringUTF8(Native.GetDriver());
    private readonly Lock gate = new();
    private uint device;
    private Task search = Task.CompletedTask;
    private double sinceTry;
    private AudioPull? pull;
    private long taken;
    private long takenAt = Stopwatch.GetTimestamp();
    private int lastFrames;

    private SdlOutput(LogBook log)
    {
        this.log = log;
        self = GCHandle.Alloc(this);
        device = OpenDevice();
    }

    public int SampleRate => Rate;

    public bool IsLost { get; private set; }

    public double Seconds
    {
        get
        {
            lock (gate)
            {
                // The last buffer is on its way, at most to its end.
                double since = Math.Min(Stopwatch.GetElapsedTime(takenAt).TotalSeconds, (double)lastFrames / Rate);
                return ((double)(taken - lastFrames) / Rate) + since - SecondsAhead;
            }
        }
    }

    /// <summary>The sound device, or without one the silence that runs with the frames.</summary>
    public static IAudioOutput Open(LogBook log)
    {
        try
        {
            PulseServer.KeepEnough();

            // Where that server can't play, SDL would go on to this one by itself, if it came so far.
            bool isChosen = Environment.GetEnvironmentVariable("SDL_AUDIODRIVER") is not null;
            if (Native.Init(isChosen || PulseServer.CanPlay() ? null : "alsa") == 0)
            {
                SdlOutput output = new(log);
                if (output.device != 0)
                {
                    return output;
                }

                output.self.Free();
            }

            log.Write(LogLevel.Info, $"There is no sound device: {Marshal.PtrToStringUTF8(Native.GetError())}");
        }
        catch (DllNotFoundException e)
        {
            log.Write(LogLevel.Warning, $"There is no sound: {e.Message}");
        }

        return new SilentOutput();
    }

    public void Start(AudioPull pull)
    {
        this.pull = pull;
        Native.PauseDevice(device, 0);
    }

    /// <summary>Looks after the device.</summary>
    public void Advance(double seconds)
    {
        if (!search.IsCompleted || Native.GetDeviceStatus(device) != Stopped)
        {
            return;
        }

        sinceTry += seconds;
        if (sinceTry >= SecondsBetweenTries)
        {
            sinceTry = 0;
            search = Task.Run(FindDevice);
        }
    }

    public void Dispose()
    {
        // A sound server that doesn't answer must not keep the program from ending.
        if (pull is not null && search.Wait(TimeSpan.FromSeconds(2)))
        {
            pull = null;
            // This waits until the device's thread is through.
            Native.CloseDevice(device);
            Native.Quit();
            self.Free();
        }
    }

    private uint OpenDevice()
    {
        Spec wanted = new()
        {
            Frequency = Rate,
            Format = FloatSamples,
            Channels = 2,
            Samples = BufferFrames,
            Callback = &Fill,
            User = GCHandle.ToIntPtr(self),
        };
        return Native.OpenDevice(null, 0, &wanted, null, 0);
    }

    private void FindDevice()
    {
        uint found = 0;
        if (driver != PulseServer.Driver)
        {
            found = OpenDevice();
        }
        else if (PulseServer.CanPlay())
        {
            // It finds a server that has started anew only when it starts anew itself. That closes the old device.
            Native.Quit();
            device = 0;
            found = Native.Init(driver) == 0 ? OpenDevice() : 0;
        }

        if (found != 0)
        {
            Native.PauseDevice(found, 0);
            if (device != 0)
            {
                Native.CloseDevice(device);
            }

            device = found;
            log.Write(LogLevel.Info, "The sound device was lost; another one is open.");
        }
        else if (!IsLost)
        {
            log.Write(LogLevel.Warning, "The sound device is lost, and there is no other.");
        }

        IsLost = found == 0;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(nint user, byte* bytes, int length)
    {
        var samples = new Span<float>(bytes, length / sizeof(float));
        try
        {
            ((SdlOutput)GCHandle.FromIntPtr(user).Target!).Fill(samples);
        }
        catch (Exception e)
        {
            // An exception must not reach native code.
            samples.Clear();
            Log.Exception(e, "sound");
        }
    }

    private void Fill(Span<float> samples)
    {
        pull?.Invoke(samples);
        lock (gate)
        {
            lastFrames = samples.Length / 2;
            taken += lastFrames;
            takenAt = Stopwatch.GetTimestamp();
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

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetCurrentAudioDriver")]
        public static partial nint GetDriver();

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetAudioDeviceStatus")]
        public static partial int GetDeviceStatus(uint device);

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetError")]
        public static partial nint GetError();

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_OpenAudioDevice")]
        public static partial uint OpenDevice(byte* name, int records, Spec* wanted, Spec* given, int changes);

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_PauseAudioDevice")]
        public static partial void PauseDevice(uint device, int pause);

        [LibraryImport(Sdl.Library, EntryPoint = "SDL_CloseAudioDevice")]
        public static partial void CloseDevice(uint device);
    }
}
