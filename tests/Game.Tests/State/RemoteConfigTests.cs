/*
 * Follows the remote settings through two starts of the game that share one set of preferences.
 * The first run starts from kept values while the service is not ready, then takes over the
 * service's values once it is. The second run has no such service table and shows what the first
 * one left behind.
 */
using System.Globalization;

namespace Bopster.Game.Tests.State;

public sealed class RemoteConfigTests
{
    /// <summary>First what the last run kept, then what the service says, on a machine that writes numbers with a comma.</summary>
    [Fact]
    public void ValuesComeFromTheLastRunAndThenFromTheService()
    {
        MemoryPreferences kept = new();
        kept.SetText("MINDCF", "8.5");
        kept.SetText("MAXHEL", "30.5");
        kept.SetText("NUMREVIVAL", "4");
        kept.SetText("maColor", "#F00");
        kept.SetText("CSDISU", "https://bopster.example/old");
        RemoteTable service = new(new Dictionary<string, string>
        {
            ["MINDCF"] = "1,000.25",
            ["MAXHEL"] = " 40 ",
            ["COUNTRYNCA"] = "",
            ["maColor"] = "#11223380",
        })
        {
            IsReady = false,
        };
        var culture = CultureInfo.CurrentCulture;
        // Vietnamese writes a decimal comma, so "8.5" is read correctly only if parsing ignores
        // the machine's culture.
        CultureInfo.CurrentCulture = new CultureInfo("vi-VN");
        try
        {
            using GameRun run = new(preferences: kept, remote: service);
            int loads = 0;
            RemoteConfig.ins!.onRemoteConfigLoad += () => loads++;
            run.Frames(3);
            // A whole number drops its fraction (30.5 gives 30), a short colour is widened (#F00
            // gives #FF0000), and the country list, with nothing kept, has its default.
            Assert.Equal(
                (8.5f, 30, 4, "CN", Color.Hex("#FF0000"), false),
                (GameSettings.FOCUS_MIN_DISTANCE, GameSettings.BASE_MAX_HEALTH, GameSettings.REVIVAL_LIMIT, GameSettings.NOTICE_COUNTRIES, GameSettings.MAIN_COLOR, RemoteConfig.ins.isLoad));
            Assert.False(kept.Has("TBTAVIDEO"));

            service.IsReady = true;
            run.Frames(3);
            // Group commas and blanks around a number are accepted. An empty text from the service
            // counts as a value and replaces "CN", while the revival limit, which the service
            // doesn't mention, stays 4 for this run.
            Assert.Equal(
                (1000.25f, 40, 4, "", Color.Hex("#11223380"), true),
                (GameSettings.FOCUS_MIN_DISTANCE, GameSettings.BASE_MAX_HEALTH, GameSettings.REVIVAL_LIMIT, GameSettings.NOTICE_COUNTRIES, GameSettings.MAIN_COLOR, RemoteConfig.ins.isLoad));
            Assert.Equal(1, loads);

            // A number that the service has dropped starts from its default next time; a link is not frozen for ever.
            Assert.Equal("", kept.GetText("NUMREVIVAL", null));
            Assert.False(kept.Has("CSFBU"));
        }
        finally
        {
            // The culture belongs to the thread, so it is put back even when an assertion fails.
            CultureInfo.CurrentCulture = culture;
        }

        using GameRun next = new(preferences: kept);
        // The kept 4 was blanked during the first run, so the default of 2 applies.
        Assert.Equal(2, GameSettings.REVIVAL_LIMIT);
    }
}
