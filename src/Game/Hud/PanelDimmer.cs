namespace Bopster;

/// <summary>
/// Dims the picture behind the panels of a play: at once for a pause, slowly over a song that was lost, and then until the
/// result covers it. For who sings on it grows light again.
/// </summary>
public sealed class PanelDimmer : Component
{
    /// <summary>The loss is seen before it is talked about, and nobody who still presses lanes answers the offer.</summary>
    public const float LossSeconds = 0.8f;

    private const float PauseSeconds = 0.05f;
    private const float DawnSeconds = 0.25f;

    public Group dusk = null!;
    public SceneObject pausePanel = null!;

    private float shown;

    // A stage may have an ending of its own to show first.
    private static bool IsLost => GameController.THIS is { gameState: GameState.GAME_OVER, isGameReady: true };

    protected override void Update()
    {
        float seconds = pausePanel.ActiveSelf ? PauseSeconds : IsLost ? LossSeconds : -DawnSeconds;
        shown = Math.Clamp(shown + (Time.FrameSeconds / seconds), 0, 1);
        dusk.Alpha = PlayDisplay.Dusk * shown;
    }
}
