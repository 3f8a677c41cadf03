using System.Runtime.InteropServices;

namespace Engine.Platform;

internal enum EventKind : uint
{
    Window = 0x200,
    KeyPressed = 0x300,
    KeyReleased = 0x301,
    TextTyped = 0x303,
    MouseMoved = 0x400,
    MousePressed = 0x401,
    MouseReleased = 0x402,
    Wheel = 0x403,
    FingerPressed = 0x700,
    FingerReleased = 0x701,
    FingerMoved = 0x702,
    FileDropped = 0x1000,
}

internal enum WindowChange : byte
{
    Minimized = 7,
    Restored = 9,
    FocusGained = 12,
    FocusLost = 13,
}

/// <summary>An event as the system's library lays it out; which fields count depends on its kind.</summary>
[StructLayout(LayoutKind.Explicit, Size = 56)]
internal unsafe struct DeviceEvent
{
    /// <summary>What the mouse is called when a finger plays its part; the finger itself is heard already.</summary>
    public const uint MouseOfTouch = uint.MaxValue;

    [FieldOffset(0)]
    public EventKind Kind;

    /// <summary>Milliseconds.</summary>
    [FieldOffset(4)]
    public uint Time;

    [FieldOffset(12)]
    public WindowChange Change;

    [FieldOffset(16)]
    public int KeyPlace;

    [FieldOffset(20)]
    public int KeyCode;

    [FieldOffset(24)]
    public ushort KeyModifiers;

    [FieldOffset(12)]
    public fixed byte Text[32];

    [FieldOffset(12)]
    public uint Mouse;

    [FieldOffset(20)]
    public int MoveX;

    [FieldOffset(24)]
    public int MoveY;

    [FieldOffset(16)]
    public byte Button;

    [FieldOffset(20)]
    public int PressX;

    [FieldOffset(24)]
    public int PressY;

    [FieldOffset(20)]
    public int WheelY;

    [FieldOffset(16)]
    public long Finger;

    [FieldOffset(24)]
    public float FingerX;

    [FieldOffset(28)]
    public float FingerY;

    [FieldOffset(8)]
    public nint File;
}
