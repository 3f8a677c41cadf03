using System.Numerics;
using Bopster;
using Engine;
using Engine.UI;

namespace Playtest;

/// <summary>Finds what can be pressed on the screen, and presses it as a finger would.</summary>
internal sealed class Hand(ScriptedInput input)
{
    /// <summary>What lies around a panel; it is pressed beside it.</summary>
    private const string Around = "Around";

    private Vector2? down;

    public static bool IsCovered() =>
        World.Current.FrozenBy is not null || (World.Current.Scenes.Find<SceneLoading>() is { } loading && loading.bg.IsActive);

    /// <summary>The uppermost button of this name that can be pressed now.</summary>
    public static Control? Find(string name, SceneObject? within = null) =>
        (within?.GetAllInChildren<Control>() ?? World.Current.Scenes.FindAll<Control>())
        .FindLast(b => b.Object.Name == name && (b.IsInReach || name == Around));

    public void Click(Control button)
    {
        Press(button.Object.Name == Around ? new(0.03f * Screen.Shared.Width, Screen.Shared.Height / 2f) : button.Middle);
    }

    public void Press(Vector2 point)
    {
        input.MousePosition = point;
        input.Press(0, point);
        down = point;
    }

    /// <summary>Lets go of what was clicked in the frame before.</summary>
    public void Lift()
    {
        if (down is { } place)
        {
            input.Release(0, place);
            down = null;
        }
    }
}
