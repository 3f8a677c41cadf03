namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class MusicTimeBar
{
    /// <summary>Seconds that the skip control jumps ahead.</summary>
    public float timeSkip = 10;

    public void OnBtnSkipTimeClick()
    {
        if (GameController.THIS?.musicController is { } music)
        {
            music.SetTimePlayMusic(music.GetCurrentTimePlay() + timeSkip);
        }
    }
}

public partial class GameUI
{
    public void ApplySetting()
    {
        ApplyHudVisibility();
        FpsCounter.ins?.ShowFPS(SettingController.IsShowFPSStatus);
    }
}

public sealed partial class TouchEffect
{
    /// <summary>Names the pool in which the play keeps the copies.</summary>
    public string id = "default";
}

public partial class GameResultSceneController
{
    private const float ConfirmSeconds = 0.5f;

    public void OnBtnReplayClick()
    {
        if (Leave())
        {
            SayGoodbye();
            StartRoutine(ReplayRoutine(ConfirmSeconds));
        }
    }
}

public sealed partial class FpsCounter
{
    /// <summary>The one of the scene now running.</summary>
    public static FpsCounter? ins => Current.Value;
}
