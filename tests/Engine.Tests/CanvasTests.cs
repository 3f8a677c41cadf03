using System.Diagnostics;
using System.Numerics;
using Engine.Drawing;
using Engine.UI;

namespace Engine.Tests;

[Collection("game")]
public sealed class CanvasTests
{
    [Theory]
    [InlineData(1080, 1920, 0)]
    [InlineData(1080, 2400, 0)]
    [InlineData(750, 1334, 0)]
    [InlineData(640, 1136, 1)]
    [InlineData(1200, 1920, 1)]
    [InlineData(1920, 1080, 1)]
    public void ACanvasFitsTheSideThatIsScarce(int width, int height, float match)
    {
        using TestWorld test = new();
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        var corner = Ui.Fill(canvas, Color.White).Place(Anchor.TopRight, -10, -20, 30, 40);
        (test.Window.Width, test.Window.Height) = (width, height);
        test.Frames();
        Assert.Equal(match, canvas.Match);
        float unit = match == 0 ? width / 640f : height / 1137.7778f;
        Assert.Equal(width - (10 * unit), corner.Rect.Position.X, 0.01f);
        Assert.Equal(height - (20 * unit), corner.Rect.Position.Y, 0.01f);
        Assert.Equal(new(30, 40), corner.Rect.Size);
    }

    [Fact]
    public void ACanvasBeforeTheCameraHoldsSpritesInTheWorldAndFollowsIt()
    {
        using TestWorld test = new();
        var camera = test.Scene.Add("camera").Add<Camera>(c => c.Size = 5.5f);
        var canvas = Ui.Canvas(test.Scene, "canvas", 100, CanvasSpace.Camera);
        var top = Ui.Fill(canvas, Color.White).Place(Anchor.Top, 0, 0, 10, 10);
        camera.Transform.Position = new(3, 2, 0);
        test.Frames();
        Assert.Equal(7.5f, top.Rect.Position.Y, 0.001f);
        Assert.Equal(3, top.Rect.Position.X, 0.001f);
        var singer = Ui.World(canvas, "stage").AddChild("singer");
        Assert.Equal(1100 / 1137.7778f, singer.Transform.Scale.X, 0.001f);
    }

    [Fact]
    public void ALoneLessThanIsACharacterAndKeepsItsColour()
    {
        using TestWorld test = new();
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        var text = Ui.Text(canvas, "ab<color=#00FF00>Perfect < 5: 3</color><b>");
        Recorder recorder = new();
        new Picture(test.World).Draw(recorder);
        Assert.Equal(["ab", "Perfect < 5: 3", "<b>"], recorder.Texts.Select(t => t.Text));
        Assert.Equal([Color.White, Color.Hex("#00FF00"), Color.White], recorder.Texts.Select(t => t.Color));
        Assert.Equal(TextMeasure.Width("abPerfect < 5: 3<b>", "bold", 28), text.PreferredSize.X, 0.5f);

        recorder.Texts.Clear();
        text.VisibleCharacters = 9;
        new Picture(test.World).Draw(recorder);
        Assert.Equal(["ab", "Perfect"], recorder.Texts.Select(t => t.Text));
    }

    [Theory]
    [InlineData("one two three", 1000, 1)]
    [InlineData("one two three", 110, 2)]
    [InlineData("one two three ", 110, 2)]
    [InlineData("one\n\ntwo", 110, 3)]
    [InlineData("onetwothreefourfive", 110, 2)]
    public void LinesBreakBetweenWords(string content, float width, int lines)
    {
        using TestWorld test = new();
        var text = Ui.Text(Ui.Canvas(test.Scene, "canvas", 100), content).Place(Anchor.Center, 0, 0, width, 500);
        text.Wraps = true;
        Assert.Equal(lines * 28, text.PreferredSize.Y, 0.01f);
        Assert.True(text.PreferredSize.X <= width + 0.1f);
    }

    /// <summary>Ten times the words take ten times as long. When each line searched the whole rest, it was a hundred times.</summary>
    [Fact]
    public void ALongTextIsNoSlowerThanItsLength()
    {
        using TestWorld test = new();
        var text = Ui.Text(Ui.Canvas(test.Scene, "canvas", 100), "").Place(Anchor.Center, 0, 0, 30, 500);
        text.Wraps = true;
        double part = Measure(100_000);
        Assert.InRange(Measure(1_000_000) / part, 1, 35);

        double Measure(int length) => Enumerable.Range(0, 10).Min(round =>
        {
            text.Content = string.Concat(Enumerable.Repeat("a ", length / 2)) + round;
            long start = Stopwatch.GetTimestamp();
            _ = text.PreferredSize;
            return Stopwatch.GetElapsedTime(start).TotalSeconds;
        });
    }

    [Fact]
    public void NestedListsGrowWithWhatTheyHoldBeforeAnyoneReadsThem()
    {
        using TestWorld test = new();
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        var page = Ui.Layout(canvas, LayoutKind.Vertical, 10).Place(Anchor.TopLeft, 0, 0, 300, 0);
        Ui.Fill(page, Color.White).Place(Anchor.Center, 0, 0, 100, 50);
        var inner = Ui.Layout(page, LayoutKind.Vertical, 5);
        inner.Padding = new(0, 20, 0, 20);
        var last = Ui.Fill(page, Color.White).Place(Anchor.Center, 0, 0, 100, 30);
        var text = Ui.Text(inner, "hello", 40);
        Assert.Equal(50 + 10 + 80 + 10 + 30, page.Rect().Size.Y);
        Assert.Equal(-(50 + 10 + 80 + 10 + 15), last.Rect.AnchoredPosition.Y);

        text.Content = "two\nlines";
        Assert.Equal(120, inner.Rect().Size.Y);
        text.Object.SetActive(false);
        Assert.Equal(50 + 10 + 40 + 10 + 30, page.Rect().Size.Y);
    }

    [Fact]
    public void ASleepingTemplateKnowsItsSizes()
    {
        using TestWorld test = new();
        var toast = Ui.Layout(null, LayoutKind.Horizontal, 10);
        toast.FitsBreadth = true;
        toast.Padding = new(20, 5, 20, 5);
        var text = Ui.Text(toast, "New songs!", 30);
        Ui.Fill(toast, Color.White).Place(Anchor.Center, 0, 0, 50, 60);
        Assert.Equal(text.PreferredSize.X + 100, toast.Rect().Size.X, 0.01f);
        Assert.Equal(70, toast.Rect().Size.Y);
    }

    [Fact]
    public void AGridFillsItsRowsFromTheTopLeft()
    {
        using TestWorld test = new();
        var grid = Ui.Layout(Ui.Canvas(test.Scene, "canvas", 100), LayoutKind.Grid, 10).Place(Anchor.Top, 0, 0, 330, 0);
        grid.Horizontal = Align.Start;
        var cells = Enumerable.Range(0, 5).Select(i => Ui.Fill(grid, Color.White)).ToArray();
        Assert.Equal(210, grid.Rect().Size.Y);
        Assert.Equal(new(160, -160), cells[4].Rect.AnchoredPosition);
    }

    [Fact]
    public void AScreenOf300ControlsIsDrawnWithoutGarbage()
    {
        using TestWorld test = new();
        var page = Ui.Layout(Ui.Canvas(test.Scene, "canvas", 100), LayoutKind.Grid, 2).Stretch();
        page.CellSize = new(60, 40);
        for (int i = 0; i < 100; i++)
        {
            Ui.Image(Ui.Button(page, null, $"<color=#FF0000>{i}</color>"), (Sprite?)null).Place(Anchor.Center, 0, 0, 10, 10);
        }

        Recorder recorder = new();
        Picture picture = new(test.World);
        for (int i = 0; i < 3; i++)
        {
            test.Frames();
            picture.Draw(recorder);
        }

        long taken = TestWorld.LeastBytes(() =>
        {
            for (int i = 0; i < 50; i++)
            {
                test.Frames();
                page.Transform.LocalY += 1;
                recorder.Texts.Clear();
                picture.Draw(recorder);
            }
        });
        Assert.Equal(0, taken);
        Assert.Equal(153 * 200, recorder.Quads);
        Assert.Equal(100, recorder.Texts.Count);
    }

    internal sealed class Recorder : DrawList
    {
        public List<TextRun> Texts { get; } = [];

        public int Quads { get; private set; }

        public override void Quad(Texture texture, in Corner a, in Corner b, in Corner c, in Corner d, Blend blend = Blend.Normal) => Quads++;

        public override void SetView(in Matrix4x4 view)
        {
        }

        public override void SetClip(Vector4? leftBottomRightTop)
        {
        }

        public override void Text(TextRun run, in Matrix4x4 place) => Texts.Add(run);
    }
}
