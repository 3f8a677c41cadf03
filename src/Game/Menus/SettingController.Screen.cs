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

    public CheckBoxAnimation settingSFX = null!;
    public CheckBoxAnimation settingMusic = null!;
    public CheckBoxAnimation settingVibration = null!;
    public CheckBoxAnimation settingOpponentNote = null!;
    public CheckBoxAnimation settingShowRating = null!;
    public CheckBoxAnimation settingShowCombo = null!;
    public CheckBoxAnimation settingShowNoteSplash = null!;
    public CheckBoxAnimation settingShowFlashLight = null!;
    public CheckBoxAnimation settingShowFPS = null!;
    public CheckBoxAnimation settingShowSongLength = null!;
    public CheckBoxAnimation settingShowHUD = null!;
    public CheckBoxAnimation settingGunSFX = null!;

    public Text txtSkyrailPlayerSensitivity = null!;

    public void RefreshView()
    {
        settingSFX.Init(isSfxOn);
        settingMusic.Init(isBgMusicOn);
        settingVibration.Init(isVibration);
        settingOpponentNote.Init(isDisplayOpNote);
        settingShowRating.Init(IsShowRating);
        settingShowCombo.Init(IsShowCombo);
        settingShowNoteSplash.Init(IsShowNoteSplash);
        settingShowFlashLight.Init(isFlashLightEnable);
        settingShowFPS.Init(IsShowFPS);
        settingShowSongLength.Init(IsShowSongLength);
        settingShowHUD.Init(IsShowHUD);
        settingGunSFX.Init(IsGunSFXOn);
        ShowDelayTime();
        ShowSensitivity();
    }

    public void OnSfxClick()
    {
        isSfxOn = !isSfxOn;
        settingSFX.Toggle();
        AudioManager2.Instance.EffectOn(isSfxOn);
    }

    public void OnBgMusicClick()
    {
        isBgMusicOn = !isBgMusicOn;
        settingMusic.Toggle();
        AudioManager2.Instance.MusicOn(isBgMusicOn);
    }

    public void OnVibrationClick()
    {
        isVibration = !isVibration;
        settingVibration.Toggle();
        ApplySetting();
    }

    public void OnDisPlayOpNoteClick()
    {
        isDisplayOpNote = !isDisplayOpNote;
        settingOpponentNote.Toggle();
    }

    public void OnShowRatingClick()
    {
        IsShowRating = !IsShowRating;
        settingShowRating.Toggle();
    }

    public void OnShowComboClick()
    {
        IsShowCombo = !IsShowCombo;
        settingShowCombo.Toggle();
    }

    public void OnShowNoteSplashClick()
    {
        IsShowNoteSplash = !IsShowNoteSplash;
        settingShowNoteSplash.Toggle();
    }

    public void OnShowFlashLightClick()
    {
        isFlashLightEnable = !isFlashLightEnable;
        settingShowFlashLight.Toggle();
    }

    public void OnShowFPSClick()
    {
        IsShowFPS = !IsShowFPS;
        settingShowFPS.Toggle();
    }

    public void OnShowSongLengthClick()
    {
        IsShowSongLength = !IsShowSongLength;
        settingShowSongLength.Toggle();
    }

    public void OnShowHUDClick()
    {
        IsShowHUD = !IsShowHUD;
        settingShowHUD.Toggle();
    }

    public void OnGunSFXClick()
    {
        IsGunSFXOn = !IsGunSFXOn;
        settingGunSFX.Toggle();
    }

    public void OnNoteDirectionClick() => CurrentNoteDirection = CurrentNoteDirection == 1 ? 0 : 1;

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
