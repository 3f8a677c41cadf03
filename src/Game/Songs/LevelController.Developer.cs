namespace Bopster;

/// <content>Jumps for developers: each changes the selection and starts the play anew if one runs.</content>
public sealed partial class LevelController
{
    public static void NextLevel() => ChangeLevel(ins!.currentSongId + 1);

    public static void ChangeLevel(int index)
    {
        ins!.currentSongId = index;
        if (SceneController.IsInGameScene)
        {
            SceneController.ins?.ReloadScene();
        }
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

    public static void ChangeWeek(int week) => ChangeLevelId(ins!.GetWeekSong(week).FirstOrDefault()?.id ?? "");

    /// <summary>Opens the story up to a week.</summary>
    public static void UnlockWeek(int week) => SetCurrentWeekUnlock(week);
}
