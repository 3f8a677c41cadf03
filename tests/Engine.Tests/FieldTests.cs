using System.Numerics;
using Engine.Drawing;
using Engine.UI;

namespace Engine.Tests;

[Collection("game")]
public sealed class FieldTests : IDisposable
{
    private readonly TestWorld test = new();
    private readonly InputField line;
    private readonly InputField page;

    public FieldTests()
    {
        test.Scene.Add("camera").Add<Camera>();
        var canvas = Ui.Canvas(test.Scene, "canvas", 100);
        line = Ui.Input(canvas, null, "Who?", size: 20).Place(Anchor.Center, 0, 200, 300, 40);
        page = Ui.Input(canvas, null, "What?", size: 20).Place(Anchor.Center, 0, 0, 300, 100);
        page.HasManyLines = true;
        test.Frames();
    }

    public void Dispose() => test.Dispose();

    [Fact]
    public void TheMouseSelectsWhatTheNextLettersReplace()
    {
        line.Content = "the rain on the pier";
        PointerTests.Tap(test, PlaceIn(line, "the "), PlaceIn(line, "the rain"));
        Type("sun");
        Assert.Equal("the sun on the pier", line.Content);
    }

    [Fact]
    public void TabLeadsThroughTheFieldsAndThenOut()
    {
        line.Focus();
        Press(Key.Tab);
        Type("a");
        Assert.Equal(("", "a"), (line.Content, page.Content));
        Press(Key.Tab);
        Assert.False(test.World.Input.IsTyping);
    }

    [Fact]
    public void ALongLetterKeepsItsCaretInSight()
    {
        page.Focus();
        for (int i = 0; i < 9; i++)
        {
            Type($"line {i}");
            Press(Key.Enter);
        }

        Assert.InRange(CaretHeight(), 0, 80);
        Press(Key.Up);
        Press(Key.Up);
        Type("-");
        Assert.Contains("\n-line 7\n", page.Content, StringComparison.Ordinal);
        Press(Key.Home);
        Assert.InRange(CaretHeight(), 0, 80);

        float CaretHeight() => -page.Caret!.Rect.AnchoredPosition.Y;
    }

    [Fact]
    public void OfAPastedTextAsMuchIsTakenAsThereIsRoomFor()
    {
        line.LongestContent = 6;
        line.Focus();
        Type("ab\r\ncde🦊f");
        Assert.Equal("abcde", line.Content);
    }

    private static Vector2 PlaceIn(InputField field, string before)
    {
        var rect = field.Label!.Rect;
        Vector3 place = new(rect.Box.X + TextMeasure.Width(before, field.Label.Font, field.Label.Size), (rect.Box.Y + rect.Box.W) / 2, 0);
        return field.Object.GetInParent<Canvas>()!.ToPixel(rect.ToWorld(place));
    }

    private void Type(string text)
    {
        test.Input.Type(text);
        test.Frames();
    }

    private void Press(Key key)
    {
        test.Input.KeyDown(key);
        test.Input.KeyUp(key);
        test.Frames(2);
    }
}
