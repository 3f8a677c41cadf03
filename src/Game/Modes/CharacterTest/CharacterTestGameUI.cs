namespace Bopster;

/// <summary>The display of a song that is sung alone: it names no opponent and counts no misses.</summary>
public sealed class CharacterTestGameUI : GameUI
{
    public override void UpdateScoreInfo()
    {
        if (textInfo is not null && Game is { } game && LevelController.ins is { } level)
        {
            textInfo.Show(
                $"{level.GetCurrentSong().songName} | Speed:x{game.GetSpeedRate():0.#}",
                ("Score:", StringUtils.getNumberDot(level.currentScore + game.score)),
                ("Accuracy:", $"{game.GetAccuracy()}%"));
        }
    }
}
