using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>
/// Listens to keys, mouse and fingers where the system reports them, each with its own time: the window asks for news far
/// more often than the game runs frames.
/// </summary>
internal sealed unsafe partial class DeviceInput : IInputSource, IDisposable
{
    private const long NoFinger = long.MinValue;

    private readonly IWindow window;
    private readonly GCHandle self;
    private readonly Lock gate = new();
    private readonly long[] fingers = new long[Touch.FirstKey];

    // What has happened since the last reading. Until the next one its events tell how long before the last they were: less than 0.
    private readonly InputFrame heard = new();
    private uint lastReading = GetTicks();
    private bool isMouseDown;
    private bool isPasting;

    public DeviceInput(IWindow window)
    {
        this.window = window;
        Array.Fill(fingers, NoFinger);
        self = GCHandle.Alloc(this);
        AddEventWatch(&Hear, GCHandle.ToIntPtr(self));
        StopTextInput();
    }

    /// <summary>
    /// True while the player writes. At all other times the system's writing aid is off: it would swallow letters that are
    /// meant as keys, such as the F and J with which Vietnamese accents are typed.
    /// </summary>
    public bool IsWriting
    {
        get;
        set
        {
            if (field == value)
            {
                return;
            }

            field = value;
            if (value)
            {
                StartTextInput();
            }
            else
            {
                StopTextInput();
            }
        }
    }

    public void Read(InputFrame frame)
    {
        if (isPasting)
        {
            // The system may ask for further events before it has the text, so this can't be done while one is heard.
            isPasting = false;
            frame.Typed.Add(ReadClipboard());
        }

        lock (gate)
        {
            uint now = GetTicks();
            heard.MoveTo(frame, later: (now - lastReading) / 1000f);
            lastReading = now;
        }
    }

    public void Dispose()
    {
        RemoveEventWatch(&Hear, GCHandle.ToIntPtr(self));
        self.Free();
    }

    /// <summary>What the listener hears.</summary>
    internal void Take(in DeviceEvent e)
    {
        switch (e.Kind)
        {
            case EventKind.MouseMoved when e.Mouse != DeviceEvent.MouseOfTouch:
                heard.MousePosition = FromTopLeft(e.MoveX, e.MoveY);
                if (isMouseDown)
                {
                    Add(0, TouchPhase.Moved, heard.MousePosition, e.Time);
                }

                break;
            case EventKind.MousePressed or EventKind.MouseReleased when e.Mouse != DeviceEvent.MouseOfTouch && e.Button == 1:
                heard.MousePosition = FromTopLeft(e.PressX, e.PressY);
                isMouseDown = e.Kind == EventKind.MousePressed;
                Add(0, isMouseDown ? TouchPhase.Began : TouchPhase.Ended, heard.MousePosition, e.Time);
                break;
            case EventKind.Wheel:
                heard.Wheel += e.WheelY;
                break;
            case EventKind.FingerPressed or EventKind.FingerMoved or EventKind.FingerReleased:
                TakeFinger(e);
                break;
            case EventKind.KeyPressed when KeyNames.IsPaste(e.KeyCode, e.KeyModifiers):
                isPasting = IsWriting;
                break;
            case EventKind.KeyPressed or EventKind.KeyReleased when KeyNames.Find(e.KeyCode, e.KeyPlace, e.KeyModifiers) is var key and not Key.None:
                heard.Keys.Add(new(key, e.Kind == EventKind.KeyPressed, BeforeLastReading(e.Time)));
                break;
            case EventKind.TextTyped:
                fixed (byte* text = e.Text)
                {
                    heard.Typed.Add(Marshal.PtrToStringUTF8((nint)text)!);
                }

                break;
            case EventKind.FileDropped when Marshal.PtrToStringUTF8(e.File) is { } file:
                heard.DroppedFiles.Add(file);
                break;
            case EventKind.Window when e.Change is WindowChange.FocusGained or WindowChange.FocusLost:
                heard.HasFocus = e.Change == WindowChange.FocusGained;
                isMouseDown &= heard.HasFocus;

                // Not every desktop tells that a window is back.
                heard.IsMinimized &= !heard.HasFocus;
                break;
            case EventKind.Window when e.Change is WindowChange.Minimized or WindowChange.Restored:
                heard.IsMinimized = e.Change == WindowChange.Minimized;
                break;
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static int Hear(nint listener, DeviceEvent* happened)
    {
        var input = (DeviceInput)GCHandle.FromIntPtr(listener).Target!;
        lock (input.gate)
        {
            input.Take(*happened);
        }

        return 0;
    }

    private static string ReadClipboard()
    {
        nint text = GetClipboardText();
        string read = Marshal.PtrToStringUTF8(text) ?? "";
        Free(text);
        return read;
    }

    private void TakeFinger(in DeviceEvent e)
    {
        int finger = Array.IndexOf(fingers, e.Finger);
        if (finger < 0 && e.Kind == EventKind.FingerPressed)
        {
            // Finger 0 is the mouse.
            finger = Array.IndexOf(fingers, NoFinger, 1);
        }

        if (finger < 0)
        {
            return;
        }

        fingers[finger] = e.Kind == EventKind.FingerReleased ? NoFinger : e.Finger;
        var phase = e.Kind switch
        {
            EventKind.FingerPressed => TouchPhase.Began,
            EventKind.FingerReleased => TouchPhase.Ended,
            _ => TouchPhase.Moved,
        };
        Add(finger, phase, new(e.FingerX * window.Width, (1 - e.FingerY) * window.Height), e.Time);
    }

    private void Add(int finger, TouchPhase phase, Vector2 position, uint time)
    {
        // Only the newest place counts while nothing else happens.
        if (phase == TouchPhase.Moved && heard.Pointers is [.., { Phase: TouchPhase.Moved } last] && last.Finger == finger)
        {
            heard.Pointers.RemoveAt(heard.Pointers.Count - 1);
        }

        heard.Pointers.Add(new(finger, phase, position, BeforeLastReading(time)));
    }

    private float BeforeLastReading(uint time) => (int)(lastReading - time) / 1000f;

    private Vector2 FromTopLeft(int x, int y) => new(x, window.Height - y);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_AddEventWatch")]
    private static partial void AddEventWatch(delegate* unmanaged[Cdecl]<nint, DeviceEvent*, int> listener, nint data);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_DelEventWatch")]
    private static partial void RemoveEventWatch(delegate* unmanaged[Cdecl]<nint, DeviceEvent*, int> listener, nint data);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetTicks")]
    private static partial uint GetTicks();

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_GetClipboardText")]
    private static partial nint GetClipboardText();

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_free")]
    private static partial void Free(nint memory);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_StartTextInput")]
    private static partial void StartTextInput();

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_StopTextInput")]
    private static partial void StopTextInput();
}
