namespace Bopster;

/// <summary>Tells others when a film starts and ends.</summary>
public sealed class VideoPlayerListener : Component
{
    public VideoPlayer? videoPlayer;
    public Action? OnVideoStart;
    public Action? OnVideoStop;

    protected override void Start()
    {
        if (videoPlayer is not null)
        {
            videoPlayer.Started += () => OnVideoStart?.Invoke();
            videoPlayer.EndReached += () => OnVideoStop?.Invoke();
        }
    }
}

/// <summary>Marks the object of a film.</summary>
public sealed class VideoPlayerController : Component;
