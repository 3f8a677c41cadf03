using System.Globalization;

namespace Bopster;

/// <summary>Shows the frame rate of a song's scene, if the player wants to see it. Real time counts, so it goes on while the game is paused.</summary>
public sealed partial class FpsCounter : Component
{
    private static readonly PerRun<FpsCounter?> Current = new(static () => null);

    public Text _fpsText = null!;

    /// <summary>Real seconds between two looks at the rate.</summary>
    public float _hudRefreshRate = 1;

    private double _nextRefreshTime;

    public void ShowFPS(bool show) => _fpsText.Object.SetActive(show);

    protected override void OnWake() => Current.Value = this;

    protected override void Start() => ShowFPS(SettingController.IsShowFPSStatus);

    protected override void Update()
    {
        if (Time.RealNow <= _nextRefreshTime || Time.RealFrameSeconds <= 0)
        {
            return;
        }

        int rate = (int)(1 / Time.RealFrameSeconds);
        _fpsText.Content = string.Create(CultureInfo.InvariantCulture, $"FPS: {rate}");
        _nextRefreshTime = Time.RealNow + _hudRefreshRate;
    }
}
