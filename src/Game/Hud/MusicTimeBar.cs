using System.Globalization;

namespace Bopster;

/// <summary>How far the song has come, and how long it still lasts.</summary>
public sealed partial class MusicTimeBar : Component
{
    public Slider? sliderTime;
    public Text? txtTimeLeft;

    /// <summary>Seconds sung; for developers, so hidden in the game.</summary>
    public Text? txtTime;

    public Button? buttonSkipTime;

    private int secondsShown = -1;

    protected override void Start()
    {
        sliderTime?.Value = 0;
        txtTimeLeft?.Content = "00:00";
        txtTime?.Object.SetActive(false);
        buttonSkipTime?.Object.SetActive(false);
    }

    protected override void Update()
    {
        if (GameController.THIS is not { gameState: GameState.PLAYING or GameState.PREPARING, musicController: { musicPlayer.instSource.Clip: not null } music })
        {
            return;
        }

        float elapsed = music.ElapsedSeconds;
        float length = music.SongSeconds;
        if (length <= 0)
        {
            return;
        }

        sliderTime?.Value = elapsed / length;

        // A text is made once a second, not once a frame.
        int left = (int)MathF.Ceiling(length - elapsed);
        if (left != secondsShown)
        {
            secondsShown = left;
            txtTimeLeft?.Content = MiscUtils.FormatDurationColon(left);
        }

        if (txtTime is { Object.IsActive: true })
        {
            txtTime.Content = (MathF.Truncate(elapsed * 10) / 10).ToString(CultureInfo.InvariantCulture);
        }
    }
}
