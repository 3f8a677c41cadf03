namespace Bopster;

/// <summary>
/// Offers to go on with a lost song: for free, for an advertisement, or not at all. The first choice ends the offer, and
/// the points of the song are counted at its end only.
/// </summary>
public sealed class ReplayGame : Component
{
    public SceneObject? btnRevival;
    public SceneObject? btnFreeRevival;

    private static GameController? Game => GameController.THIS;

    /// <summary>Once a start of the program for a new player, and always for a song that was lost in its first seconds.</summary>
    public static bool IsFree(GameController game) =>
        (!PlayerStats.isFreeRevivalUsed && PlayerStats.GetNumberTimePlayGame() <= GameSettings.FREE_REVIVAL_LAUNCHES) || IsEarly(game);

    public void FreeRevival()
    {
        Object.SetActive(false);
        if (Game is { } game)
        {
            game.Revival(IsEarly(game));
            AudioManager2.Instance.StopBGM();
        }
    }

    /// <summary>Gives the song up.</summary>
    public void Skip()
    {
        Object.SetActive(false);
        Game?.gameOver();
    }

    protected override void OnEnable()
    {
        if (btnFreeRevival is not null && btnRevival is not null && Game is { } game)
        {
            bool isFree = IsFree(game);
            btnFreeRevival.SetActive(isFree);
            btnRevival.SetActive(!isFree);
        }
    }

    private static bool IsEarly(GameController game) =>
        game.musicController.GetCurrentTimePlay() <= GameSettings.FREE_REVIVAL_EARLY_SECONDS;
}
