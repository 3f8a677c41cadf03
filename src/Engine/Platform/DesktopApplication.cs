using System.ComponentModel;
using System.Diagnostics;
using System.Reflection;
using Microsoft.Xna.Framework.Input;

namespace Engine.Platform;

/// <summary>The program that shows a window, as the game sees it.</summary>
public sealed class DesktopApplication(DesktopWindow window, string packageId) : IApplication
{
    private static readonly Timer Stilling = new(static _ => GamePad.SetVibration(0, 0, 0));

    public string PackageId => packageId;

    public string Version { get; } = Assembly.GetEntryAssembly()?.GetName().Version?.ToString(3) ?? "1.0.0";

    public bool CanChooseFile => FileChooser.IsThere;

    public bool HasController => GamePad.GetCapabilities(0).IsConnected;

    public string NewInstallationId() => Guid.NewGuid().ToString();

    public void OpenLink(Uri address)
    {
        try
        {
            using var browser = Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true });
        }
        catch (Exception e) when (e is Win32Exception or FileNotFoundException)
        {
            Log.Warning($"No browser opens {address}: {e.Message}");
        }
    }

    public string? ChooseFile(string title, IReadOnlyList<string> endings) => FileChooser.Ask(title, endings);

    public void Rumble(float strength, float seconds)
    {
        // Each call puts off the end of the one before.
        GamePad.SetVibration(0, strength, strength);
        Stilling.Change(TimeSpan.FromSeconds(seconds), Timeout.InfiniteTimeSpan);
    }

    public void Quit() => window.Close();
}
