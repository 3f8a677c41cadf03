using System.Numerics;
using Engine.Drawing;
using Engine.UI;

namespace Engine.Tests;

/// <summary>Lists and layouts.</summary>
[Collection("game")]
public sealed class ListTests
{
    private static readonly Vector2 Middle = new(360, 640);

    [Fact]
    public void AListOfManyRowsIsRightInTheSameCallAndNeedsFewCells()
    {
        using TestWorld test = new();
        Rows rows = new(1000);
        var list = List(test, rows);
        Assert.Equal((0, 4), (list.FirstVisible, list.LastVisible));

        // Every tenth row is 120 high, the others 300.
        list.JumpTo(500);
        Assert.Equal((500, 504), (list.FirstVisible, list.LastVisible));
        Assert.Equal("500", TextOf(list, 500).Content);
        Assert.Equal(TextMeasure.Width("500", "bold", 28), TextOf(list, 500).PreferredSize.X, 0.01f);
        Assert.Null(list.CellOf(499));
        list.JumpTo(999);
        Assert.Equal(999, list.LastVisible);
        Assert.Equal(0, list.Position);
        Assert.InRange(rows.Built, 4, 9);

        foreach (var (width, height) in ((int, int)[])[(1080, 1920), (1920, 1080), (1080, 2400)])
        {
            (test.Window.Width, test.Window.Height) = (width, height);
            test.Frames(60);
            Assert.Equal(999, list.LastVisible);
            float unit = Math.Min(width / 640f, height / 1137.7778f);
            Assert.Equal(unit, TextOf(list, 999).Transform.Scale.X, 0.001f);
            Assert.Equal(0, BottomOf(list, 999), 0.5f);
        }

        rows.Count = 2;
        list.Reload();
        Assert.Equal((0, 1), (list.FirstVisible, list.LastVisible));
        Assert.Equal(2, list.Object.Children.Count(c => c.IsActive));
        rows.Count = 0;
        list.Reload();
        Assert.Equal(-1, list.FirstVisible);
        Assert.Empty(test.Errors);
    }

    [Fact]
    public void ADragScrollsGlidesOnAndClicksNothing()
    {
        using TestWorld test = new();
        Rows rows = new(2000);
        var list = List(test, rows);
        test.Frames();
        PointerTests.Tap(test, Middle, Middle + new Vector2(0, 8));
        Assert.Equal(1, rows.Clicks);
        Assert.Equal(0, list.Offset);

        test.Input.Press(0, Middle);
        test.Frames();
        for (int i = 1; i <= 10; i++)
        {
            test.Input.Move(0, Middle + new Vector2(0, 45 * i));
            test.Frames();
        }

        Assert.Equal(400, list.Offset, 0.1f);
        test.Input.Release(0, Middle + new Vector2(0, 450));
        test.Frames(20);
        Assert.InRange(list.Offset, 600, 1600);
        Assert.Equal(1, rows.Clicks);

        // A touch catches the glide, and that is all it does.
        test.Input.Press(0, Middle);
        test.Frames();
        float caught = list.Offset;
        test.Input.Release(0, Middle);
        test.Frames(10);
        Assert.Equal(caught, list.Offset);
        Assert.Equal(1, rows.Clicks);

        list.JumpTo(0, seconds: 0.5f);
        test.Seconds(0.6);
        Assert.Equal(1, list.Position);
    }

    [Fact]
    public void ASliderBesideAListDoesNotStopIt()
    {
        using TestWorld test = new();
        var list = List(test, new Rows(100));
        var slider = Ui.Slider(Ui.Canvas(test.Scene, "beside", 100), null);
        slider.Value = list.Position;
        list.Moved += share => slider.Value = share;
        slider.Changed += share => list.Position = share;
        list.OnWheel(-2);
        test.Seconds(1);
        float wheeled = list.Offset;
        Assert.InRange(wheeled, 300, 600);
        list.JumpTo(50, seconds: 0.5f);
        test.Seconds(1);
        Assert.Equal(50, list.FirstVisible);
        slider.Value = 0;
        Assert.Equal(99, list.LastVisible);
    }

    [Fact]
    public void TheKeysBeginAtWhatIsMarkedAndReachWhatAStripHides()
    {
        using TestWorld test = new();
        List<int> pressed = [];
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        Ui.Button(canvas, null, "large").Place(Anchor.Top, 0, 0, 600, 400);
        var strip = Ui.Scroll(canvas, LayoutKind.Horizontal).Place(Anchor.Center, 0, 0, 400, 100);
        for (int i = 0; i < 12; i++)
        {
            int number = i;
            Ui.Button(strip.Content!.Object, null, null, () => pressed.Add(number)).Place(Anchor.Center, 0, 0, 140, 100).IsFirstForKeys = i == 0;
        }

        test.Frames();
        foreach (var key in (Key[])[Key.Enter, .. Enumerable.Repeat(Key.Right, 11), Key.Enter])
        {
            test.Input.KeyDown(key);
            test.Frames();
            test.Input.KeyUp(key);
            test.Seconds(0.2);
        }

        Assert.Equal([0, 11], pressed);

        // What fills the screen can't show that the keys stand on it.
        Ui.Button(Ui.Canvas(test.Scene, "above", 200), null, null, () => pressed.Add(100)).Stretch().Depth = 0;
        test.Frames();
        test.Input.KeyDown(Key.Enter);
        test.Frames();
        test.Input.KeyUp(Key.Enter);
        test.Frames();
        Assert.Equal([0, 11, 100], pressed);
    }

    [Fact]
    public void ScrollingMakesNoGarbage()
    {
        using TestWorld test = new();
        Rows rows = new(2000) { KeepsTexts = true };
        var list = List(test, rows);
        list.JumpTo(1500, seconds: 20, ease: Ease.Linear);
        test.Seconds(3);
        long made = TestWorld.LeastBytes(() => test.Seconds(1));
        Assert.InRange(list.FirstVisible, 400, 800);
        Assert.InRange(made / 60, 0, 200);
    }

    [Fact]
    public void AScrollViewKeepsARestoredPositionAndLetsACrossingDragPass()
    {
        using TestWorld test = new();
        var outer = Ui.Scroll(Ui.Canvas(test.Scene, "canvas", 100)).Place(Anchor.Center, 0, 0, 400, 500);
        var strip = Ui.Scroll(outer.Content!.Object, LayoutKind.Horizontal).Place(Anchor.Center, 0, 0, 400, 300);
        for (int i = 0; i < 10; i++)
        {
            Ui.Fill(strip.Content!.Object, Color.White).Place(Anchor.Center, 0, 0, 100, 300);
            Ui.Fill(outer.Content.Object, Color.White).Place(Anchor.Center, 0, 0, 400, 70);
        }

        outer.Position = 0.25f;
        Assert.Equal(375, outer.Content.AnchoredPosition.Y, 0.01f);
        outer.Position = 1;
        test.Frames();
        PointerTests.Tap(test, Middle + new Vector2(0, 100), Middle + new Vector2(-180, 110));
        Assert.InRange(strip.Offset, 159, 250);
        Assert.Equal(0, outer.Offset);
        PointerTests.Tap(test, Middle + new Vector2(0, 100), Middle + new Vector2(10, 190));
        Assert.InRange(outer.Offset, 79, 120);
    }

    [Fact]
    public void AFieldTakesTypedLettersAndNoneTouchesThePicture()
    {
        using TestWorld test = new();
        test.Scene.Add("camera").Add<Camera>();
        test.World.Input.TouchKeys = [new(Key.D, default), new(Key.F, default)];
        var field = Ui.Input(Ui.Canvas(test.Scene, "canvas", 100), null, "Song or singer").Place(Anchor.Center, 0, 0, 300, 60);
        List<string> told = [];
        field.Changed += told.Add;
        test.Frames();
        Assert.Equal("Song or singer", field.Label!.Content);
        PointerTests.Tap(test, Middle, Middle);
        test.Input.KeyDown(Key.D);
        test.Input.Type("đ");
        test.Input.Type("e\u0302");
        test.Frames();
        Assert.Equal("đê", field.Content);
        Assert.Empty(test.World.Input.Touches);

        test.Input.KeyUp(Key.D);
        test.Input.KeyDown(Key.Left);
        test.Input.KeyDown(Key.Backspace);
        test.Frames();
        field.Content = "ê";
        Assert.Equal(["đ", "đê", "ê"], told);

        test.Input.KeyDown(Key.SelectAll);
        test.Frames();
        test.Input.Type("rain");
        test.Frames();
        Assert.Equal("rain", field.Content);
        test.Input.KeyDown(Key.SelectAll);
        test.Input.KeyDown(Key.Right);
        test.Input.KeyDown(Key.Backspace);
        test.Frames();
        Assert.Equal("rai", field.Content);

        PointerTests.Tap(test, new(10, 10), new(10, 10));
        Assert.False(field.HasFocus);
        test.Input.KeyDown(Key.F);
        test.Frames();
        Assert.Single(test.World.Input.Touches);
    }

    private static RecyclingList List(TestWorld test, Rows rows)
    {
        var list = Ui.Make<RecyclingList>(Ui.Canvas(test.Scene, "canvas", 100), "list", l => l.Source = rows);
        list.Stretch();
        list.Reload();
        return list;
    }

    private static Text TextOf(RecyclingList list, int row) => list.CellOf(row)!.GetInChildren<Text>()!;

    private static float BottomOf(RecyclingList list, int row)
    {
        var rect = list.CellOf(row)!.Rect();
        return rect.ToWorld(new(0, rect.Box.Y, 0)).Y;
    }

    private sealed class Rows : IRowSource
    {
        private readonly Template song;
        private readonly Template notice;
        private readonly string[] texts;

        public Rows(int count)
        {
            Count = count;
            texts = [.. Enumerable.Range(0, count).Select(i => i.ToString())];
            song = new("song", () => Cell(300));
            notice = new("notice", () => Cell(120));
        }

        public int Count { get; set; }

        public int Built { get; private set; }

        public int Clicks { get; private set; }

        public bool KeepsTexts { get; init; }

        public float HeightOf(int row) => row % 10 == 0 ? 120 : 300;

        public Template TemplateOf(int row) => row % 10 == 0 ? notice : song;

        public void Bind(int row, SceneObject cell)
        {
            if (!KeepsTexts)
            {
                cell.GetInChildren<Text>(hidden: true)!.Content = texts[row];
            }
        }

        private SceneObject Cell(float height)
        {
            Built++;
            var cell = Ui.Button(null, null, null, () => Clicks++).Place(Anchor.Top, 0, 0, 600, height);
            Ui.Text(cell, "-");
            return cell.Object;
        }
    }
}
