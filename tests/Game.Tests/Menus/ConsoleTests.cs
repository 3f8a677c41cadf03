namespace Bopster.Game.Tests.Menus;

public sealed class ConsoleTests : IDisposable
{
    private readonly GameRun run = new(SceneController.SCENE_HOME);

    public void Dispose() => run.Dispose();

    [Fact]
    public void TheConsoleRunsWhatIsTypedAndExplainsTheRest()
    {
        run.Frames(2);
        Assert.Empty(run.World.Scenes.FindAll<DebugList>());
        ConsolePanel.Add(run.World);
        run.Frames(2);
        Type("kc 0");
        Assert.True(GameController.notDie);
        Type("kc -1");
        Assert.False(GameController.notDie);
        LevelController.ins!.OpenRecords("regatta");
        Type("uw 3");
        LevelController.ins.CloseRecords();
        Type("un 2");
        Type("sc");
        Type("uac");
        Assert.Equal((3, 0, 2), (Prefs.GetInt("regattacurrent-week-unlock"), Prefs.GetInt("current-week-unlock"), Prefs.GetInt("current-week-unlock_")));
        Assert.Equal((true, 1), (LevelController.ins.isSwapCharacter, Prefs.GetInt("UnlockAllChallengeKey")));

        Assert.Equal("It is written like this: uw <week>", Type("uw"));
        Assert.Equal("It is written like this: uw <week>", Type("uw two"));
        Assert.Equal("There is no command \"dance\". \"help\" lists them.", Type("dance 4"));
        Assert.Equal("uac: Unlock all Challenge", Type("help"));
        Assert.Empty(run.Errors);
    }

    /// <summary>What the console answers last.</summary>
    private string Type(string words)
    {
        var console = run.World.Scenes.Find<DebugConsole>()!;
        if (!console.panel.ActiveSelf)
        {
            Press(Key.F1);
        }

        run.Input.Type(words);
        run.Frame();
        Press(Key.Enter);
        return console.told.Content.Split('\n')[^1];
    }

    private void Press(Key key)
    {
        run.Input.KeyDown(key);
        run.Input.KeyUp(key);
        run.Frames(2);
    }
}
