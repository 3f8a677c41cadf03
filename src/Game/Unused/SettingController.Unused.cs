namespace Bopster;

/// <content>What the game's design names and nothing needs: the settings screen makes its rows from <see cref="SettingSwitch"/>.</content>
public sealed partial class SettingController
{
    public static bool isSfxOn
    {
        get => SettingSwitch.Sounds.IsOn;
        set => SettingSwitch.Sounds.IsOn = value;
    }

    public static bool isBgMusicOn
    {
        get => SettingSwitch.BackgroundMusic.IsOn;
        set => SettingSwitch.BackgroundMusic.IsOn = value;
    }

    public static int CurrentNoteDirection
    {
        get => Prefs.GetInt("currentNoteDirection", GameSettings.NOTE_DIRECTION_DEFAULT);
        set => Prefs.SetInt("currentNoteDirection", value);
    }

    public CheckBoxAnimation settingSFX => boxes[SettingSwitch.Sounds];

    public CheckBoxAnimation settingMusic => boxes[SettingSwitch.BackgroundMusic];

    public CheckBoxAnimation settingVibration => boxes[SettingSwitch.Rumble];

    public CheckBoxAnimation settingOpponentNote => boxes[SettingSwitch.OpponentNotes];

    public CheckBoxAnimation settingShowRating => boxes[SettingSwitch.Ratings];

    public CheckBoxAnimation settingShowCombo => boxes[SettingSwitch.Combo];

    public CheckBoxAnimation settingShowNoteSplash => boxes[SettingSwitch.Sparks];

    public CheckBoxAnimation settingShowFlashLight => boxes[SettingSwitch.Flashes];

    public CheckBoxAnimation settingShowFPS => boxes[SettingSwitch.FrameRate];

    public CheckBoxAnimation settingShowSongLength => boxes[SettingSwitch.TimeLeft];

    public CheckBoxAnimation settingShowHUD => boxes[SettingSwitch.Display];

    public CheckBoxAnimation settingGunSFX => boxes[SettingSwitch.SlingshotSounds];

    public void OnSfxClick() => OnSwitchClick(SettingSwitch.Sounds);

    public void OnBgMusicClick() => OnSwitchClick(SettingSwitch.BackgroundMusic);

    public void OnVibrationClick() => OnSwitchClick(SettingSwitch.Rumble);

    public void OnDisPlayOpNoteClick() => OnSwitchClick(SettingSwitch.OpponentNotes);

    public void OnShowRatingClick() => OnSwitchClick(SettingSwitch.Ratings);

    public void OnShowComboClick() => OnSwitchClick(SettingSwitch.Combo);

    public void OnShowNoteSplashClick() => OnSwitchClick(SettingSwitch.Sparks);

    public void OnShowFlashLightClick() => OnSwitchClick(SettingSwitch.Flashes);

    public void OnShowSongLengthClick() => OnSwitchClick(SettingSwitch.TimeLeft);

    public void OnNoteDirectionClick() => CurrentNoteDirection = CurrentNoteDirection == 1 ? 0 : 1;
}
