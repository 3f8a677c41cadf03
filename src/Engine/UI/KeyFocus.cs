using System.Numerics;

namespace Engine.UI;

/// <summary>On a panel that is opened over a play, such as the pause menu: while it is shown, the keys go through the controls.</summary>
public sealed class MenuKeys : Component
{
    protected internal override void OnEnable() => InputState.Shared.OpenMenus++;

    protected internal override void OnDisable() => InputState.Shared.OpenMenus--;
}

/// <summary>
/// Lets menus be used with the keys: arrows and Tab go from control to control, Enter and the space bar press. What a screen is
/// about invites from its start, so that one Enter is enough. A panel that closes gives the keys back to where they were before it
/// came. They are left alone while they play or write.
/// </summary>
internal sealed class KeyFocus(World world)
{
    /// <summary>Often enough that a new panel seems to be lit from its start.</summary>
    private const double SecondsBetweenLooks = 0.1;

    private const double SecondsToFirstRepeat = 0.35;
    private const double SecondsBetweenRepeats = 0.09;

    // Where the keys stood when something came over it, oldest first.
    private readonly List<Control> covered = [];

    // The scenes that led to this one, and what was pressed in each, the last one last. Who comes back finds the keys there, or, when
    // that was on a panel, at what opened it.
    private readonly List<(string Scene, List<string> Places)> trail = [];
    private Control? selected;

    // A way up or down keeps to this place across, and the other way round.
    private Vector2 eye;

    // The last step: the way back leads back.
    private (Control? From, Vector2 Way) step;
    private bool isChosen;

    // The player has stepped through what this control offers, and not gone on.
    private bool hasStepped;
    private bool isLit;
    private bool isMarking;
    private bool isPressed;
    private Key held;
    private double nextRepeat;
    private double nextLook;
    private Vector2 mouse;
    private Scene? scene;
    private List<string> placesBefore = [];

    /// <summary>What the mark is round; null while the player uses no keys.</summary>
    public Control? Marked => selected is { Light: KeyLight.Marked } && selected.IsAlive() ? selected : null;

    /// <summary>A field of this screen takes what is written to nobody.</summary>
    public bool IsFieldWaiting { get; private set; }

    public void Run(InputState input)
    {
        if (scene != world.Scenes.Active)
        {
            scene = world.Scenes.Active;
            Enter(scene.Name);
        }

        if (input.MousePosition != mouse || IsTouched(input))
        {
            mouse = input.MousePosition;
            isMarking = isLit = false;
            Light();
        }

        if (!input.IsTyping && input.WasPressed(Key.Escape) && WayBack() is { } back)
        {
            input.Take(Key.Escape);
            back.OnClick(default);
        }

        if (!input.KeysUseMenus)
        {
            // The keys are for something else here. The next menu begins anew, not at the places from before it.
            placesBefore.Clear();
            Select(null);
            covered.Clear();
            IsFieldWaiting = false;
            return;
        }

        if (input.IsTyping)
        {
            return;
        }

        // A mark round something that has been covered or closed would hang in the air.
        if ((Time.RealNow >= nextLook || Marked is { IsInReach: false }) && !isPressed)
        {
            nextLook = Time.RealNow + SecondsBetweenLooks;
            Look();
        }

        if (IsFieldWaiting && ((input.Typed.Count > 0 && !string.IsNullOrWhiteSpace(input.Typed[0])) || input.WasPressed(Key.Backspace)))
        {
            (selected as InputField ?? WaitingField())?.Begin();
            return;
        }

        for (int i = 0; i < input.Keys.Count; i++)
        {
            var (key, isDown, _) = input.Keys[i];
            if (key is Key.Enter or Key.Space)
            {
                Press(isDown);
            }
            else if (isDown && key is Key.Left or Key.Right or Key.Up or Key.Down or Key.Tab)
            {
                (held, nextRepeat) = (key, Time.RealNow + SecondsToFirstRepeat);
                Move(key);
            }
        }

        if (held != Key.None && !input.IsDown(held))
        {
            held = Key.None;
        }
        else if (held != Key.None && Time.RealNow >= nextRepeat)
        {
            nextRepeat = Time.RealNow + SecondsBetweenRepeats;
            Move(held);
        }
    }

    /// <summary>From here the next key goes on: the player has clicked it, or writes in it.</summary>
    public void GoTo(Control control)
    {
        Select(control.ForKeys ?? control);
        isChosen = true;
    }

    public void BeginAnew() => (placesBefore, isChosen) = ([], false);

    /// <summary>The player goes on to the next row of a list without coming back to it, and will find the keys there.</summary>
    public void GoOn(string fromRow, string toRow)
    {
        foreach (var (_, places) in trail)
        {
            if (places.Count > 0)
            {
                Remember(places, places[^1].Replace($"/{fromRow}/", $"/{toRow}/", StringComparison.Ordinal));
            }
        }
    }

    /// <summary>A key that means nothing to the field in which the player has written.</summary>
    public void LeaveField(Key key)
    {
        if (key == Key.Tab && After(selected) is InputField next)
        {
            next.Focus();
        }
        else if (selected is InputField { IsWaiting: true } && key is Key.Enter or Key.Down)
        {
            // After a search the keys go on to the first thing that was found.
            BeginAnew();
            isMarking = isLit = true;
            Select(FindMain(world.ActiveComponents));
        }
        else if (key != Key.Enter)
        {
            Move(key);
        }
    }

    private static bool IsTouched(InputState input)
    {
        for (int i = 0; i < input.Touches.Count; i++)
        {
            if (input.Touches[i] is { IsKey: false, Phase: TouchPhase.Began })
            {
                return true;
            }
        }

        return false;
    }

    // Nothing less gets the keys while that is still to come.
    private Control? FindMain(List<Component> components)
    {
        // Above every area, so that what is marked comes first.
        const float Marked = 1e9f;
        Control? best = null;
        float most = 0;
        foreach (var component in components)
        {
            if (component is Control { IsInteractable: true, ForKeys: null, Transform: RectTransform rect } control)
            {
                var box = Control.PixelsOf(rect);
                float rank = control.IsFirstForKeys ? Marked + (box.W * 1000) : (box.Z - box.X) * (box.W - box.Y);
                if ((best is null || rank > most) && (control.IsInReach || IsComing(control)))
                {
                    (best, most) = (control, rank);
                }
            }
        }

        return best is { IsInReach: true } ? best : null;
    }

    /// <summary>It still arrives, and nothing lies over its place. Of a list it may be a row that isn't seen.</summary>
    private bool IsComing(Control control) => control.IsActiveAndEnabled && control.Object.GetInParent<Arrival>() is { IsArriving: true }
        && control.Object.GetInParent<ScrollArea>() is null
        && (world.Input.Pointers.Topmost(control.Middle)?.GetInParent<Canvas>() is not { } above || above.SortingOrder <= OrderOf(control));

    private static int OrderOf(Control control) => control.Object.GetInParent<Canvas>()?.SortingOrder ?? 0;

    /// <summary>Something has come over it. What has gone, or is about to, has only made way.</summary>
    private static bool IsCovered(Control? control) => control is { IsActiveAndEnabled: true, IsInteractable: true, IsInReach: false }
        && control.Object.GetInParent<Canvas>() is { } canvas && !canvas.StateOf(control.Object).IsUntouchable;

    private static string PlaceOf(SceneObject? o) => o is null ? "" : PlaceOf(o.Parent) + "/" + o.Name;

    private static void Remember(List<string> places, string place)
    {
        places.Remove(place);
        places.Add(place);
    }

    private List<Control> InReach()
    {
        var controls = world.Scenes.FindAll<Control>();
        controls.RemoveAll(static c => c.ForKeys is not null || !c.IsInReach);
        return controls;
    }

    private ScrollArea? SeenArea() => world.Scenes.FindAll<ScrollArea>().Find(
        area => area.IsVertical && world.Input.Pointers.Topmost(Control.MiddleOf(area.Rect()))?.GetInParent<ScrollArea>() == area);

    /// <summary>The next one in the order of the screen; null after the last.</summary>
    private Control? After(Control? control) => InReach().SkipWhile(c => c != control).Skip(1).FirstOrDefault();

    private Control? WayBack()
    {
        var ways = world.Scenes.FindAll<Control>();
        ways.RemoveAll(static c => !c.AnswersEscape || !c.IsPartlyInReach);
        return ways.OrderBy(OrderOf).LastOrDefault();
    }

    private void Enter(string name)
    {
        int at = trail.FindIndex(t => t.Scene == name);
        placesBefore = at < 0 ? [] : trail[at].Places;
        trail.RemoveRange(at < 0 ? trail.Count : at, at < 0 ? 0 : trail.Count - at);
        trail.Add((name, [.. placesBefore]));
    }

    private InputField? WaitingField() =>
        (InputField?)world.ActiveComponents.Find(static c => c is InputField { IsWaiting: true, IsInReach: true });

    // A control that the player has reached by keys stays selected while it is in reach. Otherwise the screen's main one is.
    // A mark that the mouse has hidden comes back with the next screen.
    private void Look()
    {
        IsFieldWaiting = selected is InputField || WaitingField() is not null;
        if (selected is { IsInReach: true } && isChosen)
        {
            return;
        }

        if (selected is { IsActiveAndEnabled: true } && selected.Object.GetInParent<Arrival>() is { IsLeaving: true })
        {
            return;
        }

        bool isCovered = IsCovered(selected);
        if (!isCovered && covered.FindLast(static c => c.IsAlive() && c.IsActiveAndEnabled) is { IsInReach: false } back && IsComing(back))
        {
            Select(null);
            return;
        }

        var found = isCovered ? null : FindBefore();
        bool isBack = found is not null;
        found ??= FindBesideBefore() ?? FindMain(world.ActiveComponents);
        if (found != selected)
        {
            if (!isBack && isChosen && selected.IsAlive())
            {
                covered.Remove(selected);
                covered.Add(selected);
            }

            isLit = true;
            Select(found);
            isChosen = isBack;
        }
    }

    private int PressedBefore(Control control) => placesBefore.LastIndexOf(PlaceOf(control.Object));

    // What took the place of a control that has gone, or where the keys were before a panel came.
    private Control? FindBefore()
    {
        if (selected.IsAlive() && !selected.Object.IsActive && selected.Object.Parent is { IsActive: true } place
            && FindMain(place.GetAllInChildren<Component>()) is { } successor)
        {
            return successor;
        }

        if (placesBefore.Count > 0 && isMarking && InReach().MaxBy(PressedBefore) is { } pressed && PressedBefore(pressed) >= 0)
        {
            return pressed;
        }

        covered.RemoveAll(static c => !c.IsAlive());
        int last = covered.FindLastIndex(static c => c.IsInReach);
        if (last < 0)
        {
            return null;
        }

        var found = covered[last];
        covered.RemoveRange(last, covered.Count - last);
        return found;
    }

    // A row whose lock was opened has another button than the one that was pressed.
    private Control? FindBesideBefore() =>
        placesBefore.Count > 0 && isMarking ? FindMain([.. InReach().Where(IsBesideBefore)]) : null;

    private bool IsBesideBefore(Control control) =>
        PlaceOf(control.Object).StartsWith(placesBefore[^1][..(placesBefore[^1].LastIndexOf('/') + 1)], StringComparison.Ordinal);

    private void Press(bool isDown)
    {
        if (isDown && selected is not { IsInReach: true })
        {
            Look();
        }

        if (selected is not { } control || (isDown && !control.IsInReach))
        {
            return;
        }

        if (isDown && hasStepped)
        {
            // That confirms the choice, and the keys go on to what the screen is about; a press would step on.
            hasStepped = false;
            Mark();
            Select(FindMain(world.ActiveComponents) ?? control);
            isChosen = true;
        }
        else if (isDown)
        {
            isPressed = true;
            Mark();
            control.Hold(true);
        }
        else if (isPressed)
        {
            isPressed = false;
            Remember(trail[^1].Places, PlaceOf(control.Object));
            control.Hold(false);
            control.Use();
        }
    }

    private void Move(Key key)
    {
        if (selected is not { IsInReach: true })
        {
            Look();
        }

        // While a screen is still arriving nothing is selected or in reach, and the key does nothing.
        if (selected is not { IsInReach: true } from)
        {
            return;
        }

        Mark();
        Vector2 way = key switch
        {
            Key.Left => new(-1, 0),
            Key.Right => new(1, 0),
            Key.Up => new(0, 1),
            _ => new(0, -1),
        };
        if (way.X != 0 && from.Steps is { } steps && from.Object.GetInParent<KeyRow>() is null)
        {
            // One at a time: who holds the key would fly past all there is.
            held = Key.None;
            hasStepped = true;
            steps((int)way.X);
            return;
        }

        if (key == Key.Tab)
        {
            Select(After(from) ?? InReach().FirstOrDefault());
        }
        else if ((step.Way == -way && step.From is { IsInReach: true } before ? before : new KeyWay(from, way, eye).Next(InReach())) is { } next)
        {
            var place = Control.PixelsOf(next.Reach ?? next.Rect());
            var kept = Vector2.Clamp(eye, new(place.X, place.Y), new(place.Z, place.W));
            Select(next);
            eye = way.X == 0 ? eye with { X = kept.X } : eye with { Y = kept.Y };
            step = (from, way);
        }
        else if (way.Y != 0)
        {
            // Nothing to press there, but perhaps something to see.
            (from.Object.GetInParent<ScrollArea>() ?? SeenArea())?.OnWheel(2 * way.Y);
        }

        isChosen = true;
        if (selected?.Object.GetInParent<ScrollArea>() is { } area)
        {
            // A row of a list is shown whole, a strip only where the keys are.
            area.Reveal(((area.IsVertical ? selected.Object.GetInParent<KeyRow>() : null) ?? (Component)selected).Rect());
        }
    }

    private void Select(Control? control)
    {
        if (!ReferenceEquals(control, selected))
        {
            if (selected.IsAlive())
            {
                if (isPressed)
                {
                    selected.Hold(false);
                }

                selected.Light = KeyLight.None;
            }

            isPressed = isChosen = hasStepped = false;
            selected = control;
            eye = control?.Middle ?? default;
            step = default;
        }

        Light();
    }

    private void Mark()
    {
        isMarking = isLit = isChosen = true;
        if (placesBefore.Count > 0)
        {
            // A panel that was open again from the start gives the keys back to what had opened it.
            covered.AddRange(world.Scenes.FindAll<Control>().Where(c => PressedBefore(c) >= 0 && IsCovered(c)).OrderBy(PressedBefore));
            placesBefore = [];
        }

        Light();
    }

    private void Light()
    {
        if (selected.IsAlive())
        {
            selected.Light = !isLit ? KeyLight.None : isMarking ? KeyLight.Marked : KeyLight.Inviting;
        }
    }
}
