namespace Bopster.Game.Tests.UI;

public sealed class WidgetTests : IDisposable
{
    private readonly GameRun run = new();

    /// <summary>The rest pose is scale 0.8 at (10, 20). Each row: where the control is hidden, and one of its values halfway.</summary>
    [Theory]
    [InlineData(ShowAnimationBase.ShowAnimType.ZOOM_IN, 4, 10, 20)]
    [InlineData(ShowAnimationBase.ShowAnimType.ZOOM_OUT, 0, 10, 20)]
    [InlineData(ShowAnimationBase.ShowAnimType.MOVE_FROM_TOP, 0.8f, 10, 3020)]
    [InlineData(ShowAnimationBase.ShowAnimType.MOVE_FROM_BOTTOM, 0.8f, 10, -2980)]
    [InlineData(ShowAnimationBase.ShowAnimType.MOVE_FROM_LEFT, 0.8f, -2990, 20)]
    [InlineData(ShowAnimationBase.ShowAnimType.MOVE_FROM_RIGHT, 0.8f, 3010, 20)]
    public void AControlComesOutOfItsHiddenPoseEachTimeItIsShown(ShowAnimationBase.ShowAnimType type, float scale, float x, float y)
    {
        var canvas = Ui.Canvas(run.World.Scenes.Active, "canvas", 0);
        var control = Ui.Fill(null, Color.White).Place(Anchor.Center, 10, 20, 50, 50);
        control.Rect().LocalScale = new(0.8f);
        control.Object.SetActive(false);
        control.Object.Add<ShowAnimation>(a => a.showAnimType = type);
        canvas.Object.AddChild(control);
        (float, float, float) Pose() => (control.Rect().LocalScale.X, control.Rect().AnchoredPosition.X, control.Rect().AnchoredPosition.Y);

        for (int i = 0; i < 2; i++)
        {
            control.Object.SetActive(true);
            Assert.Equal((scale, x, y), Pose());
            run.Seconds(0.25);
            Assert.NotEqual((scale, x, y), Pose());
            run.Seconds(0.3);
            Assert.Equal((0.8f, 10, 20), Pose());
            control.Object.SetActive(false);
            Assert.Equal((scale, x, y), Pose());
        }

        control.Object.SetActive(true);
        run.Seconds(0.1);
        control.Object.SetActive(false);
        run.Seconds(1);
        Assert.Equal((scale, x, y), Pose());
    }

    [Fact]
    public void ACountdownRunsInRealTimeAndMayStartAnotherAtItsEnd()
    {
        var canvas = Ui.Canvas(run.World.Scenes.Active, "canvas", 0);
        var text = Ui.Text(canvas, "");
        var countdown = text.Object.Add<TimeCountDown>();
        List<string> shown = [];
        Time.Scale = 0;

        countdown.StartRun(2, _ => countdown.StartRun(5, null, null), s => shown.Add($"{s}:{text.Content}"));
        Assert.Equal("2", text.Content);
        run.Seconds(2.5);

        Assert.Equal(["1:2", "0:1"], shown.Take(2));
        Assert.Equal("5", text.Content);
        countdown.Stop();
        run.Seconds(3);
        Assert.Equal("5", text.Content);
    }

    [Fact]
    public void ToastsAreUsedAgainWithinASceneAndMadeAnewInTheNext()
    {
        var scenes = run.World.Scenes;
        scenes.Register("Next", static s => Notices.Add(s));
        ToastManager.Instance.showToast("lost", false, () => Assert.Fail("nobody shows it"));
        Assert.Equal("Can not find toast holder. Please add one", Assert.Single(run.Errors).Text);
        for (int scene = 0; scene < 2; scene++)
        {
            scenes.Load("Next");
            run.Frames(2);
            int done = 0;
            ToastManager.Instance.showToast("one", false, () => done++);
            ToastManager.Instance.showToast("two", true, null);
            Assert.Equal(["one", "two"], scenes.FindAll<Toast>().Select(t => t.infoText));
            run.Seconds(2.6);
            Assert.Equal(1, done);
            Assert.Empty(scenes.FindAll<Toast>());
            ToastManager.Instance.showToast("three", false, null);
            Assert.Equal(2, scenes.FindAll<Toast>(hidden: true).Count);
        }
    }

    [Fact]
    public void AShorterMessageHidesTheButtonsOfTheOneBefore()
    {
        Notices.Add(run.World.Scenes.Active);
        run.Frames();
        var popup = CommonPopup.ins!;
        List<string> pressed = [];
        popup.Show("a", "b", "1", () => pressed.Add("old 1"), "2", () => pressed.Add("2"), "3", null, "4", null, closeWhenTouchOut: false);
        popup.button2.Click();
        popup.buttonClose.Click();
        Assert.True(popup.container.ActiveSelf);

        popup.Show("a", "b", "1", () => pressed.Add("new 1"), closeWhenTouchOut: true);
        popup.button1.Click();
        Assert.Equal([true, false, false, false], ((Button[])[popup.button1, popup.button2, popup.button3, popup.button4]).Select(b => b.Object.ActiveSelf));
        popup.buttonClose.Click();

        Assert.False(popup.container.ActiveSelf);
        Assert.Equal(["2", "new 1"], pressed);
    }

    public void Dispose() => run.Dispose();
}
