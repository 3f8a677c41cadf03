using System.Collections;

namespace Bopster;

/// <content>A start that fails. Whatever goes wrong before the song is under way, it ends at a panel that leads back.</content>
public partial class GameController
{
    /// <summary>A song is there within two seconds. Who has waited this long for it, in seconds, would wait for ever.</summary>
    private const float LongestWait = 20;

    private bool hasStartFailed;

    /// <summary>Tells the player that the song can't be played, and offers the way back.</summary>
    internal void ShowLoadFailure()
    {
        if (hasStartFailed)
        {
            return;
        }

        // What is left of the start must not begin a song behind the panel.
        hasStartFailed = true;
        StopAllRoutines();
        gameState = GameState.PRE_GAME_OVER;
        HideWhatIsThere();
        SceneLoading.Instance.EndLoading();
        AlphaLoading.EndIfShown(fadeTime: 0);
        Notices.TellLoadFailure(GoToHome);
    }

    protected override void OnError()
    {
        if (!isUnderWay)
        {
            ShowLoadFailure();
        }
    }

    // The start may have failed with only half of the stage built, so neither that nor the display is shown.
    private void HideWhatIsThere()
    {
        foreach (var part in (SceneObject[])[background, worldGame, gameUI.Object])
        {
            part.SetActive(false);
        }
    }

    private IEnumerator WatchStart()
    {
        for (float waited = 0; !isGameStarted; waited = animationRoutine is { IsDone: false } ? 0 : waited + Time.FrameSeconds)
        {
            if (waited > LongestWait)
            {
                Log.Error($"\"{songID}\" doesn't start.");
                ShowLoadFailure();
            }

            yield return null;
        }
    }
}
