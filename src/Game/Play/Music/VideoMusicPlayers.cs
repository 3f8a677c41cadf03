using System.Collections;

namespace Bopster;

/// <summary>
/// Lets a film play with the song: as a silent picture beside the song's own tracks, or as picture, sound and clock in one.
/// It also plays films by themselves, such as the animations of a stage.
/// </summary>
public sealed class YoutubeVideoPlayer : MusicPlayer
{
    public VideoPlayer? videoPlayer;

    /// <summary>The film is only a picture.</summary>
    public bool isVideoOnly;

    /// <summary>The film can start, or never will.</summary>
    public bool isYoutubeReadyToStart;
    public bool isVideoPlayerSeekComplete;
    public bool isYoutubeLoadError;

    /// <summary>The part of the film that is used, in whole seconds; an end of 0 means that of the film.</summary>
    public int startTime;
    public int endTime;

    private Routine? playing;

    private bool HasFilm => videoPlayer.IsAlive() && !isYoutubeLoadError;

    /// <summary>Prepares the film of this object by itself. When it can't be had, all three flags are set, so that nobody waits for ever.</summary>
    public void Preload()
    {
        Watch(Get<VideoPlayer>());
        videoPlayer!.ReadyToStart += () => ChangeTime(0);
        videoPlayer.Preload();
    }

    public override void LoadSongAudio(Song song, MapData? stage)
    {
        isVideoOnly = stage?.isYoutubeVideoOnly ?? true;
        Watch(stage?.videoPlayer);
        if (isVideoOnly)
        {
            base.LoadSongAudio(song, stage);
            videoPlayer!.Sound.IsMuted = true;
        }
        else
        {
            this.song = song;
            isLoadCompleted = false;
        }

        videoPlayer!.PlaysOnAwake = false;
        videoPlayer.ReadyToStart += CheckLoadCompleted;
        videoPlayer.LoadFailed += OnSongFilmFailed;
        videoPlayer.Preload();
    }

    public override void LoadSongAudio(Song song, AudioClip clip)
    {
        // A clip of the player's own has nothing to do with the stage's film.
        isVideoOnly = true;
        isYoutubeReadyToStart = isVideoPlayerSeekComplete = isYoutubeLoadError = true;
        base.LoadSongAudio(song, clip);
    }

    public override bool IsReadyToPlay() => isYoutubeReadyToStart && (!isVideoOnly || base.IsReadyToPlay());

    public override void Play()
    {
        playing?.Stop();
        playing = StartRoutine(PlayWhenReady());
    }

    public override void Pause()
    {
        playing?.Stop();
        if (isVideoOnly)
        {
            base.Pause();
        }

        videoPlayer.Live()?.Pause();
    }

    public override void ChangeTime(float seconds)
    {
        isVideoPlayerSeekComplete = false;
        if (isVideoOnly)
        {
            base.ChangeTime(seconds);
        }

        if (HasFilm)
        {
            videoPlayer!.Seek(startTime + seconds);
        }
        else
        {
            isVideoPlayerSeekComplete = true;
        }
    }

    public override float GetTime() => isVideoOnly ? base.GetTime() : (float)(videoPlayer?.Position ?? 0) - startTime;

    public override float GetLength()
    {
        if (isVideoOnly)
        {
            return base.GetLength();
        }

        float length = (float)(videoPlayer?.Length ?? 0);
        return endTime >= 1 && length > endTime ? endTime - startTime : length - startTime;
    }

    public override void SetVolume(bool isVoice, float volume)
    {
        if (isVideoOnly)
        {
            base.SetVolume(isVoice, volume);
        }
    }

    public override void ChangePlaybackSpeed(float speed)
    {
        if (isVideoOnly)
        {
            base.ChangePlaybackSpeed(speed);
        }

        if (videoPlayer.IsAlive())
        {
            videoPlayer.Speed = speed;
            videoPlayer.Sound.Pitch = speed;
        }
    }

    private void Watch(VideoPlayer? film)
    {
        if (film is null || film == videoPlayer)
        {
            return;
        }

        videoPlayer = film;
        film.ReadyToStart += () => isYoutubeReadyToStart = true;
        film.SeekCompleted += () => isVideoPlayerSeekComplete = true;
        film.LoadFailed += () => isYoutubeReadyToStart = isVideoPlayerSeekComplete = isYoutubeLoadError = true;
    }

    // Without its picture the song is still a song; without its sound it is none.
    private void OnSongFilmFailed()
    {
        if (isVideoOnly)
        {
            CheckLoadCompleted();
        }
        else
        {
            ReportError();
        }
    }

    private IEnumerator PlayWhenReady()
    {
        yield return Wait.Until(() => isVideoPlayerSeekComplete);
        if (isVideoOnly)
        {
            base.Play();
        }

        if (HasFilm)
        {
            videoPlayer!.Play();
        }
    }
}

/// <summary>Starts and pauses a stage's film together with the song's own tracks.</summary>
public sealed class MusicVideoPlayer : MusicPlayer
{
    public VideoPlayer? videoPlayer;

    public override void LoadSongAudio(Song song, MapData? stage)
    {
        base.LoadSongAudio(song, stage);
        if (stage?.videoPlayer is { } film)
        {
            videoPlayer = film;
            film.PlaysOnAwake = false;
            film.Preload();
        }
    }

    public override void Play()
    {
        base.Play();
        videoPlayer.Live()?.Play();
    }

    public override void Pause()
    {
        base.Pause();
        videoPlayer.Live()?.Pause();
    }
}
