using System.Text;
using Engine.Drawing;

namespace Engine.Tests;

public sealed class TextMeasureTests
{
    private const string Vietnamese = "Tiếng hát đêm trăng: ế ộ ữ ẫ ằ Ỹ";

    [Fact]
    public void LooseAccentsTakeNoRoomOfTheirOwn()
    {
        string loose = Vietnamese.Normalize(NormalizationForm.FormD);

        Assert.NotEqual(Vietnamese, loose);
        Assert.Equal(TextMeasure.Width(Vietnamese, "bold", 30), TextMeasure.Width(loose, "bold", 30));
        Assert.Equal(Vietnamese, TextMeasure.Join(loose));
    }

    [Fact]
    public void EveryVietnameseLetterHasAShape()
    {
        var face = FontFace.Of("bold");

        Assert.All(Vietnamese.EnumerateRunes(), letter => Assert.NotEqual(0, face.GlyphOf(letter)));
    }

    [Theory]
    [InlineData("regular")]
    [InlineData("bold")]
    [InlineData("black")]
    public void ATextFitsIntoItsOwnWidthAndALetterLessIntoALittleLess(string font)
    {
        const string Text = "AVATAR Tổ 123";
        float width = TextMeasure.Width(Text, font, 40);

        Assert.Equal(Text.Length, TextMeasure.Fit(Text, font, 40, width));
        Assert.Equal(Text.Length - 1, TextMeasure.Fit(Text, font, 40, width - 1));
        Assert.Equal(width * 2, TextMeasure.Width(Text, font, 80), 0.01f);
        Assert.InRange(width, 200, 400);
    }
}
