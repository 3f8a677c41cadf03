/*
 * Checks the settings screen and the values behind it: switches, step buttons, limits on the note
 * offset, the frame counter and the layout at several window sizes. The tests press the real
 * buttons or call their handlers, then read the preferences, the audio objects or the shown text.
 * Values takes a snapshot of the preferences, and comparing two snapshots tells which keys a click
 * changed.
 */
using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.State;

public sealed class SettingsTests
{
    [Fact]
    public void EverySwitchOfTheScreenChangesItsOwnSetting()
    {
        using GameRun run = new();
        ((SilentApplication)run.World.Sources.Application).HasController = true;
        SettingsScreen.Open();
        run.Frames(3);
        var switches = run.World.Scenes.FindAll<CheckBoxAnimation>();
        // The list of settings has no entry for "All music", so it is added in front; the order on
        // the screen must match too.
        Assert.Equal(["All music", .. SettingSwitch.All.Select(static setting => setting.Label)], switches.Select(static box => box.Object.Parent!.Name));
        HashSet<string> changed = [];
        foreach (var box in switches)
        {
            var before = Values(run);
            box.Get<Button>()!.Click();
            Assert.False(box.isEnable);
            // A pair is new if its key or its value differs from before. Volume keys are left out,
            // because a click may write them beside the switch's own key.
            var now = Values(run).Except(before).Select(p => p.Key).Where(k => !k.EndsWith("VOLUME_KEY", StringComparison.Ordinal)).ToArray();
            // Fails if the click changed no setting or more than one.
            string key = Assert.Single(now);
            // The default of 1 makes a missing key fail; the switch must really have stored 0.
            Assert.Equal(0, Prefs.GetInt(key, 1));
            // Add returns false for a key seen before, which catches two switches that share one
            // setting.
            Assert.True(changed.Add(key), key);
        }

        // By now every switch is off, so the volumes and the mixer must be silent as well.
        Assert.Equal((0f, 0f), (AudioManager2.Instance.musicVolume, AudioManager2.Instance.sfxVolume));
        Assert.Equal(-80, AudioMixer.Shared.GetParameter("Music Volume"));
        Assert.False(Haptics.IsOn);
    }

    [Fact]
    public void OffsetsMoveInTheirSteps()
    {
        using GameRun run = new();
        SettingsScreen.Open();
        run.Frames(3);
        var settings = run.World.Scenes.Find<SettingController>()!;
        settings.OnMinusDelayTime();
        Assert.Equal(("-50ms", -50f), (settings.txtDelayTime.Content, SettingController.timeNoteDelay));

        List<string> shown = [];
        for (int i = 0; i < 3; i++)
        {
            settings.OnAddSkyrailePlayerSensitivity();
            shown.Add(settings.txtSkyrailPlayerSensitivity.Content);
        }

        // Steps of 0.1, shown without rounding noise; the whole number is written "3", not "3.0".
        Assert.Equal(["2.8", "2.9", "3"], shown);
        // From 0.55 the minus button ends at 0.5, where a bare step of 0.1 would give 0.45.
        SettingController.PlayerSensitivity = 0.55f;
        settings.OnMinusSkyrailPlayerSensitivity();
        Assert.Equal(0.5f, SettingController.PlayerSensitivity);
    }

    /// <summary>With such notes no song would begin or end.</summary>
    [Fact]
    public void AnOffsetThatNobodyCanSingToIsNone()
    {
        using GameRun run = new();
        // Stored values far out on either side, and one that is no number, read as 0.
        foreach (float stored in (float[])[-1e9f, 1e9f, float.NaN])
        {
            Prefs.SetFloat("timeNoteDelay", stored);
            Assert.Equal(0, SettingController.timeNoteDelay);
        }

        // The setter behaves unlike the getter: a value that is too large is cut to the limit of
        // 1000, not dropped.
        SettingController.timeNoteDelay = 1050;
        Assert.Equal(1000, SettingController.timeNoteDelay);
    }

    [Fact]
    public void TheFrameCounterOfASongFollowsItsSwitchAndTheWholeDisplay()
    {
        using PlayRun run = new("5:0");
        run.Frame();
        Assert.Equal("FPS: 59", FpsCounter.ins!._fpsText.Content);
        Assert.True(FpsCounter.ins._fpsText.Object.IsActive);
        SettingController.IsShowHUD = false;
        // The counter is checked after ApplySetting, which carries the changed switch over to the
        // running song.
        run.Game.gameUI.ApplySetting();
        Assert.False(FpsCounter.ins._fpsText.Object.IsActive);
    }

    [Fact]
    public void EveryRowStaysInTheWindowWhenItsSizeChanges()
    {
        using GameRun run = new();
        ((SilentApplication)run.World.Sources.Application).HasController = true;
        foreach (var (width, height) in ((int, int)[])[(1280, 720), (720, 1280), (1000, 1000), (1280, 720)])
        {
            (run.Window.Width, run.Window.Height) = (width, height);
            run.Frames(2);
            // The screen is opened in the first pass only. Later passes resize the open screen,
            // and the last size repeats the first to prove the way back.
            if (run.World.Scenes.Find<SettingController>() is null)
            {
                SettingsScreen.Open();
            }

            run.Frames();
            foreach (var button in run.World.Scenes.FindAll<Button>())
            {
                // This is the button's position, not its edges, so a button may still overlap the
                // border.
                var place = button.Transform.Position;
                Assert.True(place.X > 0 && place.X < width && place.Y > 0 && place.Y < height, $"{button.Object.Name} at {place} of {width} x {height}");
            }
        }
    }

    /// <summary>
    /// Copies the pairs into a set, so the snapshot doesn't change with later writes. The cast
    /// needs a run that keeps its preferences in memory.
    /// </summary>
    private static HashSet<KeyValuePair<string, object>> Values(GameRun run) => [.. ((MemoryPreferences)run.Preferences).Values];
}
