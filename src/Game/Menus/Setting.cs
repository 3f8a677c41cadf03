namespace Bopster;

/// <summary>A plain switch that keeps its state under a key of its own and turns all music on and off with it.</summary>
public sealed class Setting : Component
{
    /// <summary>The preference key.</summary>
    public string settingName = "Sound";

    public SceneObject on = null!;
    public SceneObject off = null!;
    public bool isOn;

    public void ChangeSetting()
    {
        Show(!isOn);
        Prefs.SetInt(settingName, isOn ? 1 : 0);
        SoundManager.Instance.Sounds(isOn);
    }

    protected override void OnWake() => Show(Prefs.GetInt(settingName, 1) == 1);

    private void Show(bool state)
    {
        isOn = state;
        on.SetActive(isOn);
        off.SetActive(!isOn);
    }
}
