using Band.Notation;
using ContentBuilder.Music;

namespace ContentBuilder.Tests;

public sealed class ScoreTests
{
    /// <summary>What could be played and would be no fun, or no song, stops the build.</summary>
    [Theory]
    [InlineData("title Ta", "pip | c4 d e f | g - - . |", null)]
    [InlineData("", "pip | c4 d e f | g - - . |", "title")]
    [InlineData("title Take a1", "pip | c4 d e f | g - - . |", "a1")]
    [InlineData("title Ta", "juno | c4 d e f | g - - . |", "without a note for the player")]
    [InlineData("title Ta", "pip | c4@0 - - - | d@0 . . . |", "only just let go")]
    [InlineData("title Ta", "pip | c4 - - - | d . . . |", null)]
    [InlineData("title Ta", "pip | c4 . d . e . f |", "7 steps")]
    [InlineData("title Ta", "pip | c4 d e f g a | c d e f g a b c d e f g |", null)]
    public void AScoreThatNobodyCanPlayIsRefused(string title, string row, string? problem)
    {
        var found = Record.Exception(() => Chart.Write(SongReader.Read("score", [title, "section a", row, "play a"]), Charts.HardOnly));
        Assert.Equal(problem is null, found is null);
        Assert.Contains(problem ?? "", found?.Message ?? "");
    }
}
