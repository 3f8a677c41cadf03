using System.Runtime.CompilerServices;

namespace Bopster.Game.Tests.Menus;

/// <summary>Lets a test walk through the menus: it waits as a player does and clicks buttons by their names.</summary>
internal static class MenuHands
{
    public static string Scene(this GameRun run) => run.World.Scenes.Active.Name;

    /// <summary>Waits until the button can be pressed, and clicks it.</summary>
    public static void Click(this GameRun run, string name, SceneObject? within = null)
    {
        Button? button = null;
        run.Until(() => (button = Find(run, name, within)) is not null, $"The button \"{name}\"");
        button!.Click();
        run.Frames(2);
    }

    /// <summary>Strikes a key, and waits until the screen has answered.</summary>
    public static void Strike(this GameRun run, Key key)
    {
        run.Input.KeyDown(key);
        run.Frames(3);
        run.Input.KeyUp(key);
        run.Frames(40);
    }

    /// <summary>Opens a scene in a game that was started before.</summary>
    public static void Open(this GameRun run, string scene)
    {
        PlayerStats.SetNumberTimePlayGame(1);
        run.World.Scenes.Load(scene);
        run.Until(() => run.Scene() == scene && !IsCovered(run), scene);
    }

    /// <summary>Runs until something is so that waits for a real server: that gets its time between two frames.</summary>
    public static void UntilServed(this GameRun run, Func<bool> isSo, [CallerArgumentExpression(nameof(isSo))] string what = "") => run.Until(
        () =>
        {
            Thread.Sleep(2);
            return isSo();
        },
        what);

    /// <summary>Everything that a finger could press now.</summary>
    public static List<Button> InReach(this GameRun run) => run.World.Scenes.FindAll<Button>().FindAll(static b => b.IsInReach);

    private static bool IsCovered(GameRun run) =>
        run.World.FrozenBy is not null || run.World.Scenes.Find<SceneLoading>() is { shield.IsActive: true };

    private static Button? Find(GameRun run, string name, SceneObject? within) => IsCovered(run) ? null
        : (within?.GetAllInChildren<Button>() ?? run.World.Scenes.FindAll<Button>()).FindLast(b => b.Object.Name == name && b.IsInteractable);
}
