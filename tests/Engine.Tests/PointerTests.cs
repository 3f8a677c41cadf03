using System.Numerics;
using Engine.UI;

namespace Engine.Tests;

/// <summary>One press has one receiver.</summary>
[Collection("game")]
public sealed class PointerTests
{
    private static readonly Vector2 Middle = new(360, 640);

    [Fact]
    public void OnePressHasOneReceiver()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var camera = test.Scene.Add("camera").Add<Camera>();
        var lane = Letter(test, calls, "lane", 98);
        var letter = Letter(test, calls, "letter", 99);
        letter.HidesWhenPressed = true;
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        var button = Ui.Button(canvas, null, "go", () => calls.Add("go")).Place(Anchor.Center, 0, 0, 100, 100);
        test.Frames();

        test.Input.Press(0, Middle);
        test.Frames();
        test.Input.Release(0, Middle);
        test.Frames();
        Assert.Equal(["go"], calls);

        // Beside the button the letter is the topmost; it hears of the release although it has gone.
        calls.Clear();
        var beside = Middle + new Vector2(70, 0);
        test.Input.Press(3, beside);
        test.Frames();
        Assert.False(letter.Object.IsActive);
        test.Input.Release(3, beside);
        test.Frames();
        Assert.Equal(["letter pressed by 3", "letter released by 3"], calls);

        calls.Clear();
        test.Input.Press(1, beside);
        test.Input.Release(1, beside);
        test.Frames(2);
        Assert.Equal(["lane pressed by 1", "lane released by 1"], calls);

        // The focus goes while the button is held: released, not clicked.
        calls.Clear();
        test.Input.Press(0, Middle);
        test.Frames();
        test.Input.HasFocus = false;
        test.Frames();
        Assert.Equal(TouchPhase.Cancelled, Assert.Single(test.World.Input.Touches).Phase);
        test.Input.HasFocus = true;
        test.Input.Release(0, Middle);
        test.Frames(2);
        Assert.Empty(calls);
        Assert.Empty(test.World.Input.Touches);
        Assert.True(button.IsAlive() && lane.IsAlive() && camera.IsAlive());
        Assert.Empty(test.Errors);
    }

    [Fact]
    public void APanelThatLeavesIsInNobodysWayAndStaysWhenItIsCalledBack()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        Ui.Button(canvas, null, null, () => calls.Add("behind")).Stretch();
        var panel = Ui.Button(canvas, null, null, () => calls.Add("panel")).Stretch();
        var arrival = panel.Object.Add<Arrival>();
        test.Seconds(1);

        arrival.Leave(() => panel.Object.SetActive(false));
        test.Frames();
        test.Input.Press(0, Middle);
        test.Input.Release(0, Middle);
        test.Frames(2);
        Assert.Equal(["behind"], calls);
        arrival.Play();
        test.Seconds(1);
        Assert.True(panel.Object.IsActive);

        arrival.Leave(() => panel.Object.SetActive(false));
        test.Seconds(0.2);
        Assert.False(panel.Object.IsActive);
    }

    [Fact]
    public void KeysTouchTheirPlacesAndNoControl()
    {
        using TestWorld test = new();
        test.Scene.Add("camera").Add<Camera>();
        int clicks = 0;
        Ui.Button(Ui.Canvas(test.Scene, "canvas", 100), null, null, () => clicks++).Stretch();
        test.World.Input.TouchKeys = [new(Key.D, new(-2, -3)), new(Key.Right, new(2, 3))];
        test.Frames();
        test.Input.KeyDown(Key.D);
        test.Input.KeyDown(Key.Right);
        test.Input.KeyUp(Key.Right);
        test.Frames();
        Assert.Equal([(-2, TouchPhase.Began), (2, TouchPhase.Began)], Touches());
        test.Frames();
        Assert.Equal([(-2, TouchPhase.Stationary), (2, TouchPhase.Ended)], Touches());
        test.World.Input.TouchKeys = [];
        test.Input.KeyUp(Key.D);
        test.Frames(2);
        Assert.Empty(Touches());
        Assert.Equal(0, clicks);

        IEnumerable<(float, TouchPhase)> Touches() => test.World.Input.Touches.Select(t => (MathF.Round(Camera.Main!.ToWorld(t.Position).X), t.Phase));
    }

    [Fact]
    public void EscapeClosesWhatLiesOnTop()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        Ui.Button(canvas, null, clicked: () => calls.Add("back")).Place(Anchor.TopLeft, 0, 0, 60, 60).AnswersEscape = true;
        var panel = Ui.Fill(canvas, Color.Black, "panel");
        Ui.Button(panel, null, clicked: () => panel.Object.SetActive(false)).Place(Anchor.TopRight, 0, 0, 60, 60).AnswersEscape = true;
        test.Frames();
        for (int i = 0; i < 2; i++)
        {
            test.Input.KeyDown(Key.Escape);
            test.Frames();
            Assert.False(test.World.Input.WasPressed(Key.Escape));
            test.Input.KeyUp(Key.Escape);
            test.Frames();
            Assert.False(panel.Object.IsActive);
            Assert.Equal(i, calls.Count);
        }
    }

    [Fact]
    public void AClickEndsOnTheControlWhereItBegan()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        Ui.Button(canvas, null, "one", () => calls.Add("one")).Place(Anchor.Center, -60, 0, 100, 100);
        var two = Ui.Button(canvas, null, "two", () => calls.Add("two")).Place(Anchor.Center, 60, 0, 100, 100);
        two.Added.Add(() => calls.Add("more"));
        test.Frames();
        Tap(test, Middle - new Vector2(60, 0), Middle + new Vector2(60, 0));
        Assert.Empty(calls);
        Tap(test, Middle + new Vector2(60, 0), Middle + new Vector2(80, 20));
        Assert.Equal(["two", "more"], calls);

        two.IsInteractable = false;
        Tap(test, Middle + new Vector2(60, 0), Middle + new Vector2(60, 0));
        var lid = Ui.Fill(canvas, Color.Clear);
        Tap(test, Middle - new Vector2(60, 0), Middle - new Vector2(60, 0));
        Assert.Equal(2, calls.Count);
        lid.Object.Group().Alpha = 0;
        Tap(test, Middle - new Vector2(60, 0), Middle - new Vector2(60, 0));
        Assert.Equal("one", calls[^1]);
    }

    [Fact]
    public void TheSecondHalfOfADoubleClickPressesNothingThatOpenedUnderIt()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        Button panel = null!;
        Ui.Button(canvas, null, null, Open).Stretch();
        panel = Ui.Button(canvas, null, null, () => calls.Add("panel")).Stretch();
        panel.Object.SetActive(false);
        test.Frames();
        Tap(test, Middle, Middle);

        // However long it takes to open.
        test.Clock.Seconds += 1;
        Tap(test, Middle, Middle);
        Assert.Equal(["open"], calls);
        test.Seconds(0.5);
        Tap(test, Middle, Middle);
        Tap(test, Middle, Middle);
        Assert.Equal(["open", "panel", "panel"], calls);

        void Open()
        {
            calls.Add("open");
            panel.Object.SetActive(true);
        }
    }

    [Fact]
    public void TheKeysGoFromButtonToButtonAndPressThem()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        foreach (var (name, x, y, size) in ((string, float, float, float)[])[("big", 0, 0, 200), ("right", 200, 20, 60), ("far right", 280, 0, 60), ("up", 30, 300, 60)])
        {
            Ui.Button(canvas, null, name, () => calls.Add(name)).Place(Anchor.Center, x, y, size, size);
        }

        test.Frames();
        foreach (var key in (Key[])[Key.Enter, Key.Right, Key.Space, Key.Right, Key.Enter, Key.Left, Key.Left, Key.Up, Key.Enter])
        {
            test.Input.KeyDown(key);
            test.Frames();
            test.Input.KeyUp(key);
            test.Frames();
        }

        Assert.Equal(["big", "right", "far right", "up"], calls);
        Ui.Fill(canvas, Color.Clear);
        test.Input.KeyDown(Key.Down);
        test.Input.KeyDown(Key.Enter);
        test.Frames();
        test.Input.KeyUp(Key.Enter);
        test.Frames();
        Assert.Equal(4, calls.Count);

        // Where keys touch the picture they are for that, until a menu opens over them.
        test.World.Input.TouchKeys = [new(Key.D, default)];
        var pause = Ui.Canvas(test.Scene, "pause", 200);
        Ui.Button(pause, null, "resume", () => calls.Add("resume")).Place(Anchor.Center);
        Enter(test);
        Assert.Equal(4, calls.Count);
        pause.Object.Add<MenuKeys>();
        Enter(test);
        Assert.Equal("resume", calls[^1]);
    }

    /// <summary>One press is enough, also for what has just opened. The mouse puts the light out, and the next screen is lit again.</summary>
    [Fact]
    public void WhatAScreenIsAboutIsLitFromItsStart()
    {
        using TestWorld test = new();
        List<string> calls = [];
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        var play = Ui.Button(canvas, null, "play", () => calls.Add("play")).Place(Anchor.Center, 0, 0, 200, 200);
        Ui.Button(canvas, null, "small").Place(Anchor.Bottom, 0, 0, 60, 60);
        test.Seconds(0.2);
        Assert.Equal(KeyLight.Inviting, play.Light);
        test.Input.MousePosition = new(10, 10);
        test.Seconds(0.5);
        Assert.Equal(KeyLight.None, play.Light);

        var panel = Ui.Fill(canvas, Color.Black, "panel");
        var close = Ui.Button(panel, null, "close", () => panel.Object.SetActive(false)).Place(Anchor.Center);
        test.Seconds(0.2);
        Assert.Equal(KeyLight.Inviting, close.Light);
        Enter(test);
        Enter(test);
        Assert.Equal(["play"], calls);
    }

    /// <summary>In menus the keys come back to what was pressed last. Between two songs that would be the button to give up.</summary>
    [Fact]
    public void AfterASongTheKeysBeginAnew()
    {
        using TestWorld test = new();
        Button singOn = null!, giveUp = null!;
        SceneObject panel = null!;
        test.World.Scenes.Register("play", scene =>
        {
            test.World.Input.TouchKeys = [new(Key.D, default)];
            var canvas = Ui.Canvas(scene, "lost", 200);
            panel = canvas.Object;
            singOn = Ui.Button(canvas, null, "sing on").Place(Anchor.Center, 0, 100, 300, 100);
            giveUp = Ui.Button(canvas, null, "give up", static () => World.Current.Scenes.Load("play")).Place(Anchor.Center, 0, -100, 200, 80);
            panel.Add<MenuKeys>();
            panel.SetActive(false);
        });
        test.World.Scenes.Load("play");
        Lose();
        test.Input.KeyDown(Key.Down);
        test.Frames();
        test.Input.KeyUp(Key.Down);
        test.Seconds(0.2);
        Assert.Equal(KeyLight.Marked, giveUp.Light);
        Enter(test);
        Lose();
        Assert.Equal((KeyLight.Marked, KeyLight.None), (singOn.Light, giveUp.Light));

        void Lose()
        {
            test.Seconds(0.5);
            panel.SetActive(true);
            test.Seconds(0.5);
        }
    }

    [Fact]
    public void AChoiceOpensItsOptionsOverEverythingElse()
    {
        using TestWorld test = new();
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        var choice = Ui.DropDown(canvas, null, "Others", "Bug", "NewFeature").Place(Anchor.Center, 0, 0, 200, 50);
        int under = 0;
        Ui.Button(canvas, null, null, () => under++).Place(Anchor.Center, 0, -100, 200, 150);
        test.Frames();
        Assert.Equal("Others", choice.Label!.Content);
        Tap(test, Middle, Middle);
        var bug = Middle - new Vector2(0, 100 * 720 / 640f);
        Tap(test, bug, bug);
        test.Seconds(0.5);
        Assert.Equal((1, "Bug", 0), (choice.Chosen, choice.Label.Content, under));
        Tap(test, bug, bug);
        Assert.Equal(1, under);
    }

    [Fact]
    public void AStickLeansNoFurtherThanItsCircle()
    {
        using TestWorld test = new();
        var stick = Ui.Make<Stick>(Ui.Canvas(test.Scene, "canvas", 100), "stick").Place(Anchor.Center, 0, 0, 200, 200);
        test.Frames();
        test.Input.Press(2, Middle + new Vector2(56.25f, 0));
        test.Frames();
        Assert.Equal(0.5f, stick.Value.X, 0.001f);
        test.Input.Move(2, Middle + new Vector2(300, 300));
        test.Frames();
        Assert.Equal(MathF.Sqrt(0.5f), stick.Value.Y, 0.001f);
        test.Input.Release(2, Middle);
        test.Frames();
        Assert.Equal(Vector2.Zero, stick.Value);
    }

    [Fact]
    public void ASliderFollowsTheFingerAndAnotherSliderWithoutAnEcho()
    {
        using TestWorld test = new();
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        var slider = Ui.Slider(canvas, null).Place(Anchor.Center, 0, 0, 320, 40);
        var twin = Ui.Slider(canvas, null).Place(Anchor.Bottom, 0, 0, 320, 40);
        List<float> told = [];
        slider.Changed += v =>
        {
            told.Add(v);
            twin.Value = v;
        };
        twin.Changed += v => slider.Value = v;
        test.Frames();
        Tap(test, Middle, Middle + new Vector2(90, 0));
        Assert.Equal(0.75f, twin.Value, 0.001f);
        Assert.Equal(2, told.Count);
        slider.Value = 0.75f;
        slider.Value = 7;
        Assert.Equal([0.5f, 0.75f, 1f], told.Select(v => MathF.Round(v, 3)));
    }

    private static void Enter(TestWorld test)
    {
        test.Input.KeyDown(Key.Enter);
        test.Frames();
        test.Input.KeyUp(Key.Enter);
        test.Frames();
    }

    internal static void Tap(TestWorld test, Vector2 from, Vector2 to)
    {
        test.Input.Press(0, from);
        test.Frames();
        test.Input.Move(0, to);
        test.Frames();
        test.Input.Release(0, to);
        test.Frames();
    }

    private static Pressable Letter(TestWorld test, List<string> calls, string name, int order)
    {
        var o = test.Scene.Add(name);
        o.Add<SpriteRenderer>(r => r.SortingOrder = order);
        o.Add<TouchArea>(a => a.Size = new(2, 2));
        return o.Add<Pressable>(p => p.Calls = calls);
    }

    private sealed class Pressable : Component, IPressHandler
    {
        public List<string> Calls { get; set; } = [];

        public bool HidesWhenPressed { get; set; }

        public void OnPress(PointerPress press)
        {
            Calls.Add($"{Object.Name} pressed by {press.Finger}");
            Object.SetActive(!HidesWhenPressed);
        }

        public void OnRelease(PointerPress press) => Calls.Add($"{Object.Name} released by {press.Finger}");
    }
}
