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

    /// <summary>Hands all that has happened over to a frame that begins so many seconds later.</summary>
    internal void MoveTo(InputFrame frame, float later = 0)
    {
        foreach (var pointer in Pointers)
        {
            frame.Pointers.Add(pointer with { SecondsAgo = pointer.SecondsAgo + later });
        }

        foreach (var key in Keys)
        {
            frame.Keys.Add(key with { SecondsAgo = key.SecondsAgo + later });
        }

        frame.Typed.AddRange(Typed);
        frame.DroppedFiles.AddRange(DroppedFiles);
        (frame.MousePosition, frame.Wheel) = (MousePosition, Wheel);
        (frame.HasFocus, frame.IsMinimized) = (HasFocus, IsMinimized);
        Clear();
    }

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
    private readonly InputFrame next = new();

    public bool HasFocus
    {
        get => next.HasFocus;
        set => next.HasFocus = value;
    }

    public Vector2 MousePosition
    {
        get => next.MousePosition;
        set => next.MousePosition = value;
    }

    public void Press(int finger, Vector2 position, float secondsAgo = 0) => Touch(finger, TouchPhase.Began, position, secondsAgo);

    public void Move(int finger, Vector2 position, float secondsAgo = 0) => Touch(finger, TouchPhase.Moved, position, secondsAgo);

    public void Release(int finger, Vector2 position, float secondsAgo = 0) => Touch(finger, TouchPhase.Ended, position, secondsAgo);

    public void KeyDown(Key key, float secondsAgo = 0) => next.Keys.Add(new(key, true, secondsAgo));

    public void KeyUp(Key key, float secondsAgo = 0) => next.Keys.Add(new(key, false, secondsAgo));

    public void Type(string text) => next.Typed.Add(text);

    /// <summary>Drops a file on the window.</summary>
    public void Drop(string file) => next.DroppedFiles.Add(file);

    public void Read(InputFrame frame) => next.MoveTo(frame);

    private void Touch(int finger, TouchPhase phase, Vector2 position, float secondsAgo) => next.Pointers.Add(new(finger, phase, position, secondsAgo));
}
