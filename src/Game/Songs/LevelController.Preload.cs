using System.Collections;

namespace Bopster;

/// <content>Loads the stage that is likely to be played next while the player still looks at the week menu.</content>
public sealed partial class LevelController
{
    // Who leafs through the weeks quickly should not load every stage on the way.
    private const float SecondsBeforePreload = 1;

    private Routine? mapLoadRoutine;

    /// <summary>
    /// Loads the stage of the current week's first song and plays its music if asked to, as long as the player is in the hub.
    /// </summary>
    public void LoadMapData(bool playBgMusic, Action<bool> done)
    {
        if (GetWeekSong(currentWeek).FirstOrDefault() is not { } song)
        {
            done(true);
            return;
        }

        if (mapPreload is not null && mapPreloadId == song.id)
        {
            PlayMenuMusic(song, playBgMusic);
            done(true);
            return;
        }

        mapLoadRoutine?.Stop();
        mapPreload = null;
        mapPreloadId = "";
        mapLoadRoutine = StartRoutine(LoadMapDataRoutine(song, playBgMusic, done));
    }

    private static void PlayMenuMusic(Song song, bool isWanted)
    {
        if (isWanted && World.Current.Scenes.Active.Name == SceneController.SCENE_MODE_SELECT && Resources.Load<AudioClip>("Audio/" + song.GetInstFileName()) is { } music)
        {
            AudioManager2.Instance.PlayPreview(music, isBand: song.hasVocal);
        }
    }

    private IEnumerator LoadMapDataRoutine(Song song, bool playBgMusic, Action<bool> done)
    {
        yield return Wait.Seconds(SecondsBeforePreload);
        if (!song.isIncludeInBuild)
        {
            done(false);
            yield break;
        }

        var load = Resources.LoadAside<Template>("maps/" + song.id);
        yield return load;
        if (load.Result is { } stage)
        {
            mapPreload = stage;
            mapPreloadId = song.id;
            PlayMenuMusic(song, playBgMusic);
        }

        done(load.Result is not null);
    }
}
