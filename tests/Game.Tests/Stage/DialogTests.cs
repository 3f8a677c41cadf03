namespace Bopster.Game.Tests.Stage;

public sealed class DialogTests : IDisposable
{
    private readonly GameRun run = new();
    private int ended;

    [Fact]
    public void ATapCompletesALineAndTheLastTapClosesTheBox()
    {
        var box = Show(":bf:Hello there:\n\n:x\n:juno:Ho\n:bf:Bye now");
        run.Frames(3);
        Assert.True(box.myPlayer!.IsActive);
        Assert.NotNull(box.dialogText!.VisibleCharacters);
        box.Skip();
        Assert.Null(box.dialogText.VisibleCharacters);
        box.Skip();
        Assert.Equal("Ho", box.dialogText.Content);
        Assert.True(box.opPlayer!.IsActive);
        run.Seconds(0.3);
        box.Skip();
        Assert.Equal("Bye now", box.dialogText.Content);
        box.Skip();
        Assert.False(box.Object.IsActive);
        box.Close();
        Assert.Equal(1, ended);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("\n:x\n\n")]
    [InlineData("""{ "dialogue": [] }""")]
    [InlineData("{ broken")]
    public void WithoutAnythingToSayTheBoxStaysAwayAndItsCallerGoesOn(string? text)
    {
        var box = Show(text);
        Assert.False(box.Object.IsActive);
        Assert.Equal(1, ended);
    }

    /// <summary>People tap on what they read as well as beside it.</summary>
    [Theory]
    [InlineData("words", 430, 270)]
    [InlineData("face", 190, 260)]
    [InlineData("stage", 360, 900)]
    public void TheBoxOfAStageTakesTapsEverywhere(string place, int x, int y)
    {
        var box = DialogBox.Build("pip", "juno");
        run.World.Scenes.Active.Add(box);
        run.World.Resources.Register("maps/talk", new TextAsset("talk", ":juno:One\n:juno:Two\n:juno:Three"));
        var talk = box.Get<Dialog>()!;
        talk.dialogTextId = "talk";
        talk.Load();
        run.Seconds(2);
        run.Input.Press(0, new(x, y));
        run.Frame();
        run.Input.Release(0, new(x, y));
        run.Frames(2);
        Assert.True(talk.dialogText!.Content == "Two", $"A tap on the {place} did nothing.");
    }

    [Fact]
    public void BeforeASongEscapeGoesOnByOneLine()
    {
        LevelController.ins!.StartGame(GameMode.StoryMode, "slow-freight", false);
        run.World.Scenes.Load(SceneController.SCENE_GAME);
        run.Until(() => run.World.Scenes.Find<Dialog>() is not null, "The talk");
        run.Seconds(4);
        run.Input.KeyDown(Key.Escape);
        run.Seconds(0.5);
        Assert.Equal(1, run.World.Scenes.Find<Dialog>()?.lineIndex);
    }

    public void Dispose() => run.Dispose();

    private Dialog Show(string? text)
    {
        var host = Ui.Canvas(run.World.Scenes.Active, "box", 1).Object;
        host.SetActive(false);
        var box = host.Add<Dialog>(d =>
        {
            d.dialogText = Ui.Text(host, "");
            (d.myPlayer, d.opPlayer) = (host.AddChild("mine"), host.AddChild("theirs"));
            d.dialogTextAsset = text is null ? null : new("talk", text);
        });
        box.Load("maps/no-such-talk", () => ended++);
        return box;
    }
}
