using System.Collections;

namespace Bopster;

/// <summary>The way from a menu into a song.</summary>
public static class SongStart
{
    /// <summary>Between the tap and the change of scene, so that the overlay is fully there, in seconds.</summary>
    private const float Seconds = 1;

    /// <summary>Ends the menu's music, shows the overlay, and lets the song be played once it is there.</summary>
    /// <param name="stay">Runs instead when it can't be fetched; the player has been told, and the menu's music goes on.</param>
    public static void Begin(Song song, Action play, Action? stay = null)
    {
        AudioManager2.Instance.StopBGM();
        AudioManager2.Instance.PlaySFX("confirmMenu");
        SceneLoading.Instance.StartLoading();

        // What was pressed may go, or belong to another song, while the overlay is up.
        SceneController.ins!.StartRoutine(Way(song, play, stay));
    }

    private static IEnumerator Way(Song song, Action play, Action? stay)
    {
        yield return Wait.Seconds(Seconds);
        yield return SceneController.Fetch(song, play, problem =>
        {
            ToastManager.Instance.showToast(problem);
            World.Current.Scenes.Find<MenuMusic>()?.Play();
            stay?.Invoke();
        });
    }
}
