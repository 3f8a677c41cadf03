using System.Numerics;

namespace Engine;

/// <summary>One finger on the picture in one frame.</summary>
/// <param name="Finger">The same from its beginning to its end: 0 the mouse, 1 to 9 fingers, from 10 on the keys.</param>
/// <param name="Position">Pixels from the bottom left.</param>
/// <param name="SecondsAgo">How long before this frame the phase began.</param>
public readonly record struct Touch(int Finger, Vector2 Position, TouchPhase Phase, float SecondsAgo)
{
    internal const int FirstKey = 10;

    /// <summary>
    /// The finger came down on a control or a touchable sprite, which took the press. Whatever else reads touches leaves it alone
    /// until it is lifted, also when what took it is gone by now.
    /// </summary>
    public bool IsTaken { get; init; }

    public bool IsMouse => Finger == 0;

    public bool IsKey => Finger >= FirstKey;
}

/// <summary>A key that touches the picture as a finger does. It stays at its place in the world, whatever window and camera do.</summary>
public readonly record struct TouchKey(Key Key, Vector2 Place);

/// <summary>
/// Touches and keys as the game sees them in this frame. A press and its release between two frames are handed out in
/// two frames, so that nobody misses them.
/// </summary>
public sealed class InputState
{
    /// <summary>Fingers and keys that are down at once, so that the lists don't grow at the first press.</summary>
    private const int Usual = 16;

    private readonly World world;
    private readonly IInputSource source;
    private readonly InputFrame frame = new();
    private readonly List<Touch> touches = new(Usual);
    private readonly List<PointerEvent> waiting = new(Usual);

    // By finger; null for those that touch nothing.
    private readonly Vector2?[] held = new Vector2?[Touch.FirstKey + Enum.GetValues<Key>().Length];
    private readonly HashSet<Key> heldKeys = new(Usual);
    private readonly List<KeyEvent> keys = new(Usual);
    private bool hadFocus = true;
    private bool wasMinimized;
    private bool? keysUseMenus;

    internal InputState(World world, IInputSource source)
    {
        this.world = world;
        this.source = source;
        Pointers = new UI.PointerRouter(world);
        KeyFocus = new UI.KeyFocus(world);

        // The first key of all would be late by the time that its code takes to be compiled.
        frame.Keys.AddRange([new(Key.A, IsDown: true, 0), new(Key.A, IsDown: false, 0)]);
        ReadKeys();
        keys.Clear();
    }

    public static InputState Shared => World.Current.Input;

    /// <summary>All touches of this frame, sorted by finger.</summary>
    public IReadOnlyList<Touch> Touches => touches;

    /// <summary>Key presses and releases of this frame.</summary>
    public IReadOnlyList<KeyEvent> Keys => keys;

    public IReadOnlyList<string> Typed => frame.Typed;

    public IReadOnlyList<string> DroppedFiles => frame.DroppedFiles;

    public Vector2 MousePosition => frame.MousePosition;

    /// <summary>Set by a scene that is touched with keys as well; all other keys make no touch.</summary>
    public TouchKey[] TouchKeys { get; set; } = [];

    /// <summary>
    /// Whether arrows, Tab, Enter and the space bar go through the buttons. Until a scene sets it, they do wherever no key
    /// touches the picture; while a <see cref="UI.MenuKeys"/> is shown, they do in any case.
    /// </summary>
    public bool KeysUseMenus
    {
        get => OpenMenus > 0 || (keysUseMenus ?? TouchKeys.Length == 0);
        set => keysUseMenus = value;
    }

    /// <summary>Set while a text field has the focus: keys only write then.</summary>
    public bool IsTyping { get; set; }

    /// <summary>The system's writing aid is needed: somebody writes, or may begin to at any moment.</summary>
    internal bool TakesText => IsTyping || KeyFocus.IsFieldWaiting;

    internal UI.KeyFocus KeyFocus { get; }

    /// <summary>Hands presses to the controls and touchable sprites under them.</summary>
    public UI.PointerRouter Pointers { get; }

    internal int OpenMenus { get; set; }

    public bool HasFocus => hadFocus;

    /// <summary>Raised with false when the window loses the focus and with true when it has it again.</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>Raised with true when the window is minimised and with false when it is back.</summary>
    public event Action<bool>? Minimized;

    public bool WasPressed(Key key)
    {
        foreach (var k in keys)
        {
            if (k.Key == key && k.IsDown)
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>Whether a key is held now.</summary>
    public bool IsDown(Key key) => heldKeys.Contains(key);

    /// <summary>Lets the keys begin at what the scene is about, also when the player comes back to it.</summary>
    public void BeginKeysAnew() => KeyFocus.BeginAnew();

    /// <summary>Lets the keys wait in a list at another row than the one that was pressed there.</summary>
    public void KeysGoOn(string fromRow, string toRow) => KeyFocus.GoOn(fromRow, toRow);

    /// <summary>Somebody has answered the press: nobody else hears of it.</summary>
    internal void Take(Key key) => keys.RemoveAll(k => k.Key == key && k.IsDown);

    /// <summary>What one scene has asked for does not bind the next.</summary>
    internal void StartScene()
    {
        TouchKeys = [];
        keysUseMenus = null;
        IsTyping = false;
    }

    internal void Read()
    {
        frame.Clear();
        source.Read(frame);
        touches.Clear();
        keys.Clear();
        if (frame.HasFocus != hadFocus)
        {
            hadFocus = frame.HasFocus;
            if (!hadFocus)
            {
                heldKeys.Clear();
                CancelAll();
            }

            FocusChanged.Raise(hadFocus);
        }

        if (frame.IsMinimized != wasMinimized)
        {
            wasMinimized = frame.IsMinimized;
            Minimized.Raise(wasMinimized);
        }

        for (int i = 0; i < waiting.Count; i++)
        {
            waiting[i] = waiting[i] with { SecondsAgo = waiting[i].SecondsAgo + world.Clock.RealFrameSeconds };
        }

        ReadKeys();
        waiting.AddRange(frame.Pointers);
        HandOut();
        Pointers.Run(touches, frame);
        MarkTaken();
        KeyFocus.Run(this);
    }

    /// <summary>Lets all touches end as cancelled at the next reading, for the game and for the controls under them.</summary>
    internal void CancelAll()
    {
        waiting.Clear();
        for (int finger = 0; finger < held.Length; finger++)
        {
            if (held[finger] is { } position)
            {
                waiting.Add(new(finger, TouchPhase.Cancelled, position, 0));
            }
        }
    }

    internal void ReadForSurface(IFreezingSurface surface)
    {
        frame.Clear();
        source.Read(frame);
        foreach (var pointer in frame.Pointers)
        {
            if (pointer.Phase == TouchPhase.Began)
            {
                surface.Press(pointer.Position);
            }
        }

        foreach (var key in frame.Keys)
        {
            if (IsChange(key) && key.IsDown)
            {
                surface.Press(key.Key);
            }
        }
    }

    /// <summary>A key that is held repeats its press.</summary>
    private bool IsChange(in KeyEvent key) => key.IsDown ? heldKeys.Add(key.Key) : heldKeys.Remove(key.Key);

    private void ReadKeys()
    {
        foreach (var key in frame.Keys)
        {
            if (!IsChange(key))
            {
                if (key.IsDown && IsTyping)
                {
                    keys.Add(key);
                }

                continue;
            }

            keys.Add(key);
            int finger = Touch.FirstKey + (int)key.Key;

            // It may be let go in a scene in which it touches nothing.
            if (!(IsTyping && key.IsDown) && (PlaceOf(key.Key) ?? held[finger]) is { } place)
            {
                waiting.Add(new(finger, key.IsDown ? TouchPhase.Began : TouchPhase.Ended, place, key.SecondsAgo));
            }
        }
    }

    /// <summary>Where a key touches the picture; null for one that touches nothing.</summary>
    private Vector2? PlaceOf(Key key)
    {
        foreach (var touching in TouchKeys)
        {
            if (touching.Key == key)
            {
                return Camera.Main?.ToScreen(new(touching.Place, 0));
            }
        }

        return null;
    }

    // One phase for each finger and frame; what comes on top waits for the next frame.
    private void HandOut()
    {
        for (int i = 0; i < waiting.Count; i++)
        {
            var next = waiting[i];
            int at = IndexOf(next.Finger);
            if (at < 0)
            {
                if (next.Phase != TouchPhase.Began && held[next.Finger] is null)
                {
                    waiting.RemoveAt(i--);
                    continue;
                }

                touches.Add(new(next.Finger, next.Position, next.Phase, next.SecondsAgo));
            }
            else if (touches[at].Phase == TouchPhase.Moved && next.Phase != TouchPhase.Began)
            {
                touches[at] = new(next.Finger, next.Position, next.Phase, next.SecondsAgo);
            }
            else
            {
                continue;
            }

            waiting.RemoveAt(i--);
            held[next.Finger] = next.Phase is TouchPhase.Ended or TouchPhase.Cancelled ? null : next.Position;
        }

        for (int finger = 0; finger < held.Length; finger++)
        {
            if (held[finger] is { } position && IndexOf(finger) < 0)
            {
                var place = finger < Touch.FirstKey ? position : PlaceOf((Key)(finger - Touch.FirstKey)) ?? position;
                touches.Add(new(finger, place, TouchPhase.Stationary, 0));
            }
        }

        if (touches.Count > 1)
        {
            touches.Sort(static (a, b) => a.Finger.CompareTo(b.Finger));
        }
    }

    private void MarkTaken()
    {
        for (int i = 0; i < touches.Count; i++)
        {
            if (Pointers.HasTaken(touches[i].Finger))
            {
                touches[i] = touches[i] with { IsTaken = true };
            }
        }
    }

    private int IndexOf(int finger)
    {
        for (int i = 0; i < touches.Count; i++)
        {
            if (touches[i].Finger == finger)
            {
                return i;
            }
        }

        return -1;
    }
}
