using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Platform;

namespace Engine.Audio;

/// <summary>The machine's sound device, through the SDL library that comes with the window.</summary>
public sealed unsafe partial class SdlOutput : IAudioOutput
{
    /// <summary>
    /// Samples that the device takes at a time, 23 milliseconds. Half as many would react sooner, but a collection of garbage
    /// could make them late, and late sound crackles.
    /// </summary>
    private const int BufferFrames = 1024;

    private const int Rate = 44100;
    private const uint AudioSystem = 0x10;
    private const ushort FloatSamples = 0x8120;

    private readonly GCHandle self;
    private readonly uint device;
    private readonly Lock gate = new();
    private AudioPull? pull;
    private long taken;
    private long takenAt = Stopwatch.GetTimestamp();
    private int lastFrames;

    private SdlOutput()
    {
        self = GCHandle.Alloc(this);
        Spec wanted = new()
        {
            Frequency = Rate,
            Format = FloatSamples,
            Channels = 2,
            Samples = BufferFrames,
            Callback = &Fill,
            User = GCHandle.ToIntPtr(self),
        };
        device = Native.OpenDevice(null, 0, &wanted, null, 0);
    }

    public int SampleRate => Rate;

    public double Seconds
    {
        get
        {
            lock (gate)
            {
                // The last buffer is on its way, at most to its end.
                double since = Math.Min(Stopwatch.GetElapsedTime(takenAt).TotalSeconds, (double)lastFrames / Rate);
                return ((double)(taken - lastFrames) / Rate) + since;
            }
        }
    }

    /// <summary>The sound device, or without one the silence that runs with the frames.</summary>
    public static IAudioOutput Open(LogBook log)
    {
        try
        {
            if (Native.InitSubSystem(AudioSystem) == 0)
            {
                SdlOutput output = new();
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

    public void Advance(double seconds)
    {
    }

    public void Dispose()
    {
        if (pull is not null)
        {
            pull = null;
            // This waits until the device's thread is through.
            Native.CloseDevice(device);
            self.Free();
        }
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
        [LibraryImport(Sdl.Library, EntryPoint = "SDL_InitSubSystem")]
        public static partial int InitSubSystem(uint systems);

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
