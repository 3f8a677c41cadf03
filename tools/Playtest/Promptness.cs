using System.Diagnostics;
using Engine;
using Engine.Platform;

namespace Playtest;

/// <summary>Measures how long a press waits for a picture that shows all that it brought up. Where it leads to another scene, it doesn't count.</summary>
internal sealed class Promptness(DesktopWindow window)
{
    private long pressed;
    private Scene? scene;
    private bool isDrawn;

    public double LongestMs { get; private set; }

    /// <summary>The input of a frame was read.</summary>
    public void Look(InputFrame frame)
    {
        if (scene is null && (frame.Pointers.Exists(static p => p.Phase == TouchPhase.Began) || frame.Keys.Exists(static k => k is { IsDown: true, Key: Key.Escape or Key.Enter })))
        {
            (pressed, scene, isDrawn) = (Stopwatch.GetTimestamp(), World.Current.Scenes.Active, false);
        }
    }

    /// <summary>A frame begins, so the picture of the last one stands.</summary>
    public void BeginFrame()
    {
        if (scene is not null && isDrawn && window.IsWhole)
        {
            if (scene == World.Current.Scenes.Active)
            {
                LongestMs = Math.Max(LongestMs, Stopwatch.GetElapsedTime(pressed).TotalMilliseconds);
            }

            scene = null;
        }

        isDrawn = true;
    }
}
