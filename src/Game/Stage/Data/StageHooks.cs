namespace Bopster;

/// <summary>What clips of a stage can call, and with which value. The content build refuses everything else.</summary>
internal static class StageHooks
{
    /// <summary>True when <see cref="IClipHooks.Call"/> of a stage answers this.</summary>
    public static bool Answer(string hook, object? value) => hook switch
    {
        "ChangeMyPlayer" or "ChangeOpponentPlayer" or "ChangeGirlfriendPlayer" or "ChangeMyPlayerInMap" or "ChangeOpPlayerInMap" => value is string,
        "ChangeMainPlayerHealth" or "ChangeBfHealth" or "AddGameScore" or "UnFocusSceneObjectIn" => value is int or float,
        "SetPlayerHealth2" or "ChangePlayerHealth2" or "FocusCharacter" or "ShowTextGameController" => value is int,
        "SetCameraZoom" or "SetMapZoom" or "ScreenShakePosition" or "ScreenShakeRotation" or "ScreenShakeScale" => value is string,
        "FocusSceneObject" or "FireActionEvent" or "PlaySound" or "ChangeListSongWeekStoryMode" => value is string,
        "LockFocusCharacter" or "UnlockFocusCharacter" or "PlayBGMusic" => true,
        _ => false,
    };
}
