using System.Numerics;

namespace Engine;

public enum TouchPhase
{
    Began,
    Moved,
    Stationary,
    Ended,
    Cancelled,
}

/// <summary>The keys that the game knows.</summary>
public enum Key
{
    None,

    // The letters follow each other in their order.
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Left,
    Down,
    Up,
    Right,
    Escape,
    Enter,
    Space,
    Tab,
    Backspace,
    Delete,
    Home,
    End,

    /// <summary>A with the control or command key held.</summary>
    SelectAll,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    F1,
    F11,
}

/// <summary>
/// A finger or the mouse button did something. Places are in pixels from the bottom left; <paramref name="SecondsAgo"/>
/// tells how long before this frame it happened. The mouse is finger 0, real fingers are 1 to 9.
/// </summary>
public readonly record struct PointerEvent(int Finger, TouchPhase Phase, Vector2 Position, float SecondsAgo);

public readonly record struct KeyEvent(Key Key, bool IsDown, float SecondsAgo);

/// <summary>What happened at the devices since the frame before, in its order.</summary>
public sealed class InputFrame
{
    public List<PointerEvent> Pointers { get; } = [];

    public List<KeyEvent> Keys { get; } = [];

    /// <summary>Characters that were typed, composed letters included.</summary>
    public List<string> Typed { get; } = [];

    /// <summary>Files that were dropped on the window.</summary>
    public List<string> DroppedFiles { get; } = [];

    /// <summary>Where the mouse is, also with no button down.</summary>
    public Vector2 MousePosition { get; set; }

    /// <summary>Notches that the wheel was turned, up is positive.</summary>
    public float Wheel { get; set; }

    public bool HasFocus { get; set; } = true;

    public bool IsMinimized { get; set; }

    internal void Clear()
    {
        Pointers.Clear();
        Keys.Clear();
        Typed.Clear();
        DroppedFiles.Clear();
        Wheel = 0;
    }
}

public interface IInputSource
{
    /// <summary>Adds everything that happened since the last call.</summary>
    void Read(InputFrame frame);
}

/// <summary>Input that is written down beforehand.</summary>
public sealed class ScriptedInput : IInputSource
{
    private readonly List<PointerEvent> pointers = [];
    private readonly List<KeyEvent> keys = [];
    private readonly List<string> typed = [];
    private readonly List<string> dropped = [];

    public bool HasFocus { get; set; } = true;

    public bool IsMinimized { get; set; }

    public Vector2 MousePosition { get; set; }

    public void Press(int finger, Vector2 position, float secondsAgo = 0) => pointers.Add(new(finger, TouchPhase.Began, position, secondsAgo));

    public void Move(int finger, Vector2 position, float secondsAgo = 0) => pointers.Add(new(finger, TouchPhase.Moved, position, secondsAgo));

    public void Release(int finger, Vector2 position, float secondsAgo = 0) => pointers.Add(new(finger, TouchPhase.Ended, position, secondsAgo));

    public void KeyDown(Key key, float secondsAgo = 0) => keys.Add(new(key, true, secondsAgo));

    public void KeyUp(Key key, float secondsAgo = 0) => keys.Add(new(key, false, secondsAgo));

    public void Type(string text) => typed.Add(text);

    /// <summary>Drops a file on the window.</summary>
    public void Drop(string file) => dropped.Add(file);

    public void Read(InputFrame frame)
    {
        frame.Pointers.AddRange(pointers);
        frame.Keys.AddRange(keys);
        frame.Typed.AddRange(typed);
        frame.DroppedFiles.AddRange(dropped);
        frame.HasFocus = HasFocus;
        frame.IsMinimized = IsMinimized;
        frame.MousePosition = MousePosition;
        pointers.Clear();
        keys.Clear();
        typed.Clear();
        dropped.Clear();
    }
}
