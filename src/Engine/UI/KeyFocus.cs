using System.Numerics;

namespace Engine.UI;

/// <summary>On a panel that is opened over a play, such as the pause menu: while it is shown, the keys go through the buttons.</summary>
public sealed class MenuKeys : Component
{
    protected internal override void OnEnable() => InputState.Shared.OpenMenus++;

    protected internal override void OnDisable() => InputState.Shared.OpenMenus--;
}

/// <summary>
/// Lets menus be used with the keys: arrows and Tab go from button to button, Enter and the space bar press. What a screen is about,
/// mostly its largest button, is lit as soon as it can be pressed, until the mouse moves. The keys are left alone while they play
/// or write.
/// </summary>
internal sealed class KeyFocus(World world)
{
    /// <summary>Often enough that a new panel seems to be lit from its start.</summary>
    private const double SecondsBetweenLooks = 0.1;

    private Button? selected;
    private Button? main;
    private double nextLook;
    private bool isChosen;
    private bool isPressed;
    private Vector2 mouse;

    public void Run(InputState input)
    {
        bool isOn = input.KeysUseMenus && !input.IsTyping;
        if (!selected.IsAlive() || !selected.IsActiveAndEnabled || !isOn || input.MousePosition != mouse)
        {
            Select(null);
        }

        mouse = input.MousePosition;
        if (!input.IsTyping && input.WasPressed(Key.Escape)
            && world.Scenes.FindAll<Button>().FindLast(static b => b.AnswersEscape && b.IsPartlyInReach) is { } back)
        {
            input.Take(Key.Escape);
            back.OnClick(default);
        }

        if (!isOn)
        {
            main = null;
            return;
        }

        if (Time.RealNow >= nextLook && !isPressed)
        {
            nextLook = Time.RealNow + SecondsBetweenLooks;
            LightMain();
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
                Move(key);
            }
        }
    }

    private static float AreaOf(Button button)
    {
        var size = button.Rect().Size * new Vector2(button.Transform.Scale.X, button.Transform.Scale.Y);
        return size.X * size.Y;
    }

    // Whoever has led the keys elsewhere stays there. What the mouse has put out is lit again by the next screen.
    private void LightMain()
    {
        if (isChosen && selected is { IsInReach: true })
        {
            return;
        }

        var found = FindMain();
        if (selected is not null || found != main)
        {
            Select(found);
        }

        main = found;
    }

    private Button? FindMain()
    {
        // Above every area, so that what is marked comes first.
        const float Marked = 1e9f;
        Button? best = null;
        float most = 0;
        foreach (var component in world.ActiveComponents)
        {
            if (component is Button { IsInteractable: true, Transform: RectTransform } button)
            {
                float rank = button.IsFirstForKeys ? Marked + (button.Middle.Y * 1000) : AreaOf(button);
                if ((best is null || rank > most) && button.IsInReach)
                {
                    (best, most) = (button, rank);
                }
            }
        }

        return best;
    }

    private void Press(bool isDown)
    {
        if (isDown && selected is not { IsInReach: true })
        {
            Select(FindMain());
        }

        if (selected is not { } button)
        {
            return;
        }

        if (isDown)
        {
            isPressed = true;
            button.OnPress(default);
        }
        else if (isPressed)
        {
            isPressed = false;
            button.OnRelease(default);
            button.OnClick(default);
        }
    }

    private void Move(Key key)
    {
        var buttons = world.Scenes.FindAll<Button>();
        buttons.RemoveAll(static b => !b.IsInReach);
        if (buttons.Count == 0)
        {
            return;
        }

        if (selected is not { } from)
        {
            Select(FindMain());
        }
        else if (key == Key.Tab)
        {
            Select(buttons[(buttons.IndexOf(from) + 1) % buttons.Count]);
        }
        else
        {
            Vector2 way = key switch
            {
                Key.Left => new(-1, 0),
                Key.Right => new(1, 0),
                Key.Up => new(0, 1),
                _ => new(0, -1),
            };
            var start = from.Middle;
            var next = buttons.Where(b => b != from && Cost(b.Middle - start, way) < float.MaxValue).MinBy(b => Cost(b.Middle - start, way));
            if (next is not null)
            {
                Select(next);
            }
            else if (way.Y != 0)
            {
                from.Object.GetInParent<ScrollArea>()?.OnWheel(way.Y);
            }
        }

        isChosen = true;
        selected?.Object.GetInParent<ScrollArea>()?.Reveal(selected.Rect());
    }

    // Near is good, but straight ahead is better; what lies mostly to the side is no step in that direction.
    private static float Cost(Vector2 to, Vector2 way)
    {
        float ahead = Vector2.Dot(to, way);
        float aside = Math.Abs((to.X * way.Y) - (to.Y * way.X));
        return ahead <= 1 || aside > ahead * 3 ? float.MaxValue : ahead + (2 * aside);
    }

    private void Select(Button? button)
    {
        if (ReferenceEquals(button, selected))
        {
            return;
        }

        if (selected.IsAlive())
        {
            if (isPressed)
            {
                selected.OnRelease(default);
            }

            selected.IsSelected = false;
        }

        isPressed = isChosen = false;
        selected = button;
        if (button is not null)
        {
            button.IsSelected = true;
        }
    }
}
