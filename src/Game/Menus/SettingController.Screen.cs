using System.Globalization;

namespace Bopster;

/// <content>The settings screen: shows what is stored and changes it.</content>
public sealed partial class SettingController
{
    private const float DelayStep = 50;
    private const float LeastSensitivity = 0.5f;
    private const float MostSensitivity = 10;
    private const float SensitivityStep = 0.1f;

    public Text txtDelayTime = null!;
    public Text txtSkyrailPlayerSensitivity = null!;

    private readonly Dictionary<SettingSwitch, CheckBoxAnimation> boxes = [];

    /// <summary>From now on this box shows the switch.</summary>
    public void Bind(SettingSwitch setting, CheckBoxAnimation box) => boxes[setting] = box;

    public void RefreshView()
    {
        foreach (var (setting, box) in boxes)
        {
            box.Init(setting.IsOn);
        }

        ShowDelayTime();
        ShowSensitivity();
    }

    public void OnSwitchClick(SettingSwitch setting)
    {
        boxes[setting].Toggle();
        setting.Flip();
    }

    public void OnAddDelayTime() => MoveDelayTime(DelayStep);

    public void OnMinusDelayTime() => MoveDelayTime(-DelayStep);

    public void OnAddSkyrailePlayerSensitivity() => MoveSensitivity(SensitivityStep);

    public void OnMinusSkyrailPlayerSensitivity() => MoveSensitivity(-SensitivityStep);

    protected override void Start() => RefreshView();

    private void MoveDelayTime(float milliseconds)
    {
        timeNoteDelay += milliseconds;
        ShowDelayTime();
    }

    private void MoveSensitivity(float step)
    {
        float moved = Math.Clamp(PlayerSensitivity + step, LeastSensitivity, MostSensitivity);
        PlayerSensitivity = MathF.Round(moved * 10) / 10;
        ShowSensitivity();
    }

    private void ShowDelayTime() => txtDelayTime.Content = string.Create(CultureInfo.InvariantCulture, $"{timeNoteDelay}ms");

    private void ShowSensitivity() =>
        txtSkyrailPlayerSensitivity.Content = PlayerSensitivity.ToString(CultureInfo.InvariantCulture);
}
