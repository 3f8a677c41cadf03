namespace Bopster.Game.Tests.Core;

public sealed class TextTests
{
    [Fact]
    public void TheTableFoldsAsDecompositionDoes()
    {
        const string Letters = "áàảãạâấầẩẫậăắằẳẵặđéèẻẽẹêếềểễệíìỉĩịóòỏõọôốồổỗộơớờởỡợúùủũụưứừửữựýỳỷỹỵ";
        Assert.Equal(67, Letters.Distinct().Count());
        string all = Letters + Letters.ToUpperInvariant();
        Assert.Equal(StringUtils.convertToUnSign3(all), StringUtils.ConvertStringToUnUnicode(all));
        Assert.Equal("Creme Brûlee", StringUtils.ConvertStringToUnUnicode("Crème Brûlée"));
    }

    [Theory]
    [InlineData(0, "00", "0sec")]
    [InlineData(65, "01:05", "1m 5sec")]
    [InlineData(605, "10:05", "10m 5sec")]
    [InlineData(3600, "1:00:00", "1h 0sec")]
    [InlineData(86399, "23:59:59", "23h 59m 59sec")]
    [InlineData(86400, "1:00:00:00", "1d 0sec")]
    [InlineData(90061, "1:01:01:01", "1d 1h 1m 1sec")]
    public void Durations(int seconds, string colons, string units) =>
        Assert.Equal((colons, units), (MiscUtils.FormatDurationColon(seconds), MiscUtils.FormatDurationUnits(seconds)));

    [Fact]
    public void ALongTextFromOutsideIsCutBetweenLetters()
    {
        string words = new('a', 499);
        Assert.Equal(words + "b", StringUtils.Shorten(words + "b"));
        Assert.Equal(words + "…", StringUtils.Shorten(words + "🏮" + new string('b', 1_000_000)));
    }

    [Fact]
    public void Ordinals()
    {
        int[] numbers = [1, 2, 3, 4, 11, 12, 13, 21, 22, 23, 101, 111];
        Assert.Equal("1st 2nd 3rd 4th 11th 12th 13th 21st 22nd 23rd 101st 111th", string.Join(' ', numbers.Select(GameUtils.ToOrdinal)));
        Assert.ThrowsAny<Exception>(() => GameUtils.ToOrdinal(0));
    }

    [Theory]
    [InlineData("Pip.Fox+song@Lantern.bay.x", true)]
    [InlineData("pip@bay.x\n", true)]
    [InlineData("pip@bay", false)]
    [InlineData(".pip@bay.x", false)]
    [InlineData("pip..fox@bay.x", false)]
    [InlineData("pip@-bay.x", false)]
    [InlineData("pip@bay.x.", false)]
    [InlineData(" pip@bay.x", false)]
    [InlineData("pip@\u212Abay.x", false)]
    [InlineData("", false)]
    public void EMailAddresses(string text, bool expected) => Assert.Equal(expected, StringUtils.EmailValidate(text));
}
