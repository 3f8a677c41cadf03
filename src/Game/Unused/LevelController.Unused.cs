using System.Collections;

namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class LevelController
{
    public static void NextLevel() => ChangeLevel(ins!.currentSongId + 1);

    /// <summary>Back to the song before; none before the first.</summary>
    public Song? PreviousSong()
    {
        numRevival = 0;
        return currentSongId < 1 ? null : listSong[--currentSongId];
    }

    public static void ChangeWeek(int week) => ChangeLevelId(ins!.GetWeekSong(week).FirstOrDefault()?.id ?? "");

    /// <summary>Opens the story up to a week.</summary>
    public static void UnlockWeek(int week) => SetCurrentWeekUnlock(week);

    public SongData SongData => songData;

    /// <summary>Which of the promotion weeks the current week is, from 0.</summary>
    public int GetWeekBannerIndex() => currentWeek - GetMaxWeekLocal() - 1;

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

    public static void ChangeLevelId(string id)
    {
        int index = ins!.listSong.FindIndex(s => s.id == id);
        if (index >= 0)
        {
            ChangeLevel(index);
            return;
        }

        ins.currentSongId = 0;
        Log.Error("Can not find level id " + id);
    }

    private Routine? mapLoadRoutine;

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

    public static void ChangeLevel(int index)
    {
        ins!.currentSongId = index;
        if (SceneController.IsInGameScene)
        {
            SceneController.ins?.ReloadScene();
        }
    }

    // Who leafs through the weeks quickly should not load every stage on the way.
    private const float SecondsBeforePreload = 1;

    private static void PlayMenuMusic(Song song, bool isWanted)
    {
        if (isWanted && World.Current.Scenes.Active.Name == SceneController.SCENE_MODE_SELECT && Resources.Load<AudioClip>("Audio/" + song.GetInstFileName()) is { } music)
        {
            AudioManager2.Instance.PlayPreview(music, isBand: song.hasVocal);
        }
    }
}
