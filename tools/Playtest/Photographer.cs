using Engine;
using Engine.Platform;

namespace Playtest;

/// <summary>
/// Takes a picture of every screen that is passed and one every so many seconds of song, or many in quick succession from one
/// second of it on.
/// </summary>
internal sealed class Photographer(DesktopWindow window, string folder, int secondsBetween, double? closeUp)
{
    /// <summary>A new screen is photographed when it has settled.</summary>
    private const double SettleSeconds = 1.2;

    private const double CloseUpSeconds = 2;
    private const double CloseUpInterval = 0.1;

    private string lastScene = "";
    private double sceneSince;
    private bool isTaken = true;
    private int nextSecond;
    private double nextCloseUp = closeUp ?? 0;
    private int count;

    public void Look(string scene, double? songSeconds)
    {
        if (scene != lastScene)
        {
            (lastScene, sceneSince, isTaken) = (scene, Time.RealNow, false);
        }

        if (closeUp is { } start && songSeconds is { } now)
        {
            if (now >= nextCloseUp && now < start + CloseUpSeconds)
            {
                nextCloseUp += CloseUpInterval;
                Save($"{scene}-{now:000.00}s");
            }
        }
        else if (songSeconds is { } seconds)
        {
            // After a revival or in a new song the time starts anew.
            nextSecond = Math.Min(nextSecond, (int)seconds + secondsBetween);
            if (seconds >= nextSecond)
            {
                nextSecond = (int)seconds + secondsBetween;
                Save($"{scene}-{(int)seconds:000}s");
            }
        }
        else if (!isTaken && Time.RealNow - sceneSince >= SettleSeconds)
        {
            isTaken = true;
            Save(scene);
        }
    }

    private void Save(string name) => window.SavePicture(Path.Combine(folder, $"{++count:000}-{name}.png"));
}
