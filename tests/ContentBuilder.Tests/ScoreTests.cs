using System.Text.Json;
using Band.Notation;
using Bopster;
using ContentBuilder.Music;

namespace ContentBuilder.Tests;

public sealed class ScoreTests
{
    /// <summary>What could be played and would be no fun, or no song, stops the build.</summary>
    [Theory]
    [InlineData("title Ta", "pip | c4 d e f | g - - . |", null)]
    [InlineData("", "pip | c4 d e f | g - - . |", "title")]
    [InlineData("title Ta\npip = pip tag a1", "pip | c4 d e f | g - - . |", "a1")]
    [InlineData("title Ta", "juno | c4 d e f | g - - . |", "without a note for the player")]
    [InlineData("title Ta", "pip | c4@0 - - - | d@0 . . . |", "only just let go")]
    [InlineData("title Ta", "pip | c4 - - - | d . . . |", null)]
    [InlineData("title Ta", "pip | c4 . d . e . f |", "7 steps")]
    [InlineData("title Ta", "pip | c4 d e f g a | c d e f g a b c d e f g |", null)]
    public void AScoreThatNobodyCanPlayIsRefused(string title, string row, string? problem)
    {
        var found = Record.Exception(() => Chart.Write(SongReader.Read("score", [.. title.Split('\n'), "section a", row, "play a"]), Charts.HardOnly));
        Assert.Equal(problem is null, found is null);
        Assert.Contains(problem ?? "", found?.Message ?? "");
    }

    [Fact]
    public void ATitleMayHoldWhatIsShortForSomethingInCharts()
    {
        var song = SongReader.Read("score", ["title Mama1", "section a", "pip | c4 d e f |", "play a"]);
        Assert.Equal("Mama1", JsonDocument.Parse(ChartText.Expand(Chart.Write(song, Charts.HardOnly))).RootElement.GetProperty("songName").GetString());
    }
}
