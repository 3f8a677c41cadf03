using System.Collections;

namespace Bopster;

/// <content>What the stage plays before the song, after it, and when it is lost; and how the player skips that.</content>
public partial class GameController
{
    /// <summary>Seconds between the end of the song and the first animation.</summary>
    private const float BreathSeconds = 1;

    public Routine? animationRoutine;
    public List<SceneObject>? currentAnimations;
    public Action? skipAnimationAction;

    /// <summary>The video that the stage shows now.</summary>
    public YoutubeVideoPlayer? currentVideoPlayer;

    /// <summary>
    /// Skips the piece that is on, and what may be skipped; the first one to come that may not is played, and everything behind it.
    /// </summary>
    public void SkipAnimation()
    {
        if (animationRoutine is not { IsDone: false })
        {
            return;
        }

        foreach (var piece in currentAnimations ?? [])
        {
            var control = piece.GetOrAdd<InGameAnimationControl>();
            if (!control.isPlayed && !control.canIgnore)
            {
                break;
            }

            control.isPlayed = true;
        }

        animationRoutine.Stop();
        animationRoutine = StartRoutine(ContinueAnimations());
    }

    /// <summary>Shows or hides the film behind the song.</summary>
    public void ShowFilm(bool isShown)
    {
        // One that is still on its way shows nothing, and would not arrive while it is switched off.
        if (mapData.Live()?.videoPlayer is { Length: > 0 } film && film.IsAlive())
        {
            film.Object.SetActive(isShown);
        }
    }

    protected IEnumerator PlayStartAnimations()
    {
        gameUI.StartAnimation();
        skipAnimationAction = BeginPlay;
        if (mapData.backgroundMusicStart is { } music)
        {
            AudioManager2.Instance.PlayBGMusic(music);
        }

        yield return PlayCurrentAnimations();
    }

    private IEnumerator PlayEndAnimations() => PlayAfterSong(EndAnimationEnd);

    private IEnumerator PlayLoseAnimations() => PlayAfterSong(AfterLoseAnimation);

    private IEnumerator PlayAfterSong(Action finalStep)
    {
        AdsManager.ins?.showBannerView(true);
        gameUI.StartAnimation();
        skipAnimationAction = finalStep;
        FocusCharacter(null);
        if (mapData.backgroundMusicEnd is { } music)
        {
            AudioManager2.Instance.PlayBGMusic(music);
        }

        yield return Wait.Seconds(BreathSeconds);
        yield return PlayCurrentAnimations();
    }

    private IEnumerator PlayCurrentAnimations()
    {
        foreach (var piece in currentAnimations!.ToArray())
        {
            yield return RunAnimation(piece);
        }

        EndSequence();
    }

    private IEnumerator ContinueAnimations()
    {
        foreach (var piece in currentAnimations!.ToArray())
        {
            if (piece.Get<InGameAnimationControl>() is { isPlayed: true })
            {
                piece.SetActive(false);
            }
            else
            {
                yield return RunAnimation(piece);
            }
        }

        gameUI.EndAnimation();
        EndSequence();
    }

    // The handles go first: a late skip must not end the sequence a second time.
    private void EndSequence()
    {
        var finalStep = skipAnimationAction;
        skipAnimationAction = null;
        animationRoutine = null;

        // There is nothing left to skip, and Escape is for the pause again.
        gameUI.gButtonSkip?.SetActive(false);
        finalStep?.Invoke();
    }

    private void AfterLoseAnimation()
    {
        AudioManager2.Instance.StopBGM();
        isGameReady = true;
        if ((LevelController.ins?.numRevival ?? 0) < GameSettings.REVIVAL_LIMIT)
        {
            gameUI.ShowReplayScreen();
        }
        else
        {
            gameOver();
        }
    }

    /// <summary>Plays one piece, whatever kind it is, and waits for its end.</summary>
    private IEnumerator RunAnimation(SceneObject piece)
    {
        var control = piece.GetOrAdd<InGameAnimationControl>();
        if (control.isPlayed)
        {
            yield break;
        }

        control.isPlayed = true;

        // In a conversation Escape goes on by one line.
        gameUI.gButtonSkip?.Get<Button>()?.AnswersEscape = piece.Get<Dialog>() is null;
        if (piece.Get<Animator>() is { Controller: { } controller } animator)
        {
            piece.SetActive(true);
            float speed = animator.Speed * (animator.State?.Speed ?? 1);
            yield return Wait.Seconds(controller.States[0].Clip.Seconds / Math.Max(0.01f, speed));
            piece.SetActive(false);
        }
        else if (piece.Get<Dialog>() is { } dialog)
        {
            string id = IsChoice(inUseMapId, LoadoutStore.DEFAULT_MAP) && mapData.isAllowChangeCharacter ? inUseMapId : songID;
            dialog.Load($"maps/{id}Dialogue", null);
            yield return Wait.While(() => piece.IsActive);
        }
        else if (piece.Get<YoutubeVideoPlayer>() is { } video)
        {
            yield return RunVideo(piece, video);
        }
        else if (piece.Get<VideoPlayer>() is { } film)
        {
            piece.SetActive(true);
            film.Play();
            yield return Wait.Seconds((float)film.Length);
            piece.SetActive(false);
        }
        else
        {
            Log.Error("Co animation null hoac khong hop le");
        }
    }

    private IEnumerator RunVideo(SceneObject piece, YoutubeVideoPlayer video)
    {
        currentVideoPlayer = video;
        piece.SetActive(true);
        video.Preload();
        yield return Wait.Until(() => video.isYoutubeReadyToStart && video.isVideoPlayerSeekComplete);
        if (!video.isYoutubeLoadError)
        {
            video.Play();
            yield return Wait.Seconds(video.GetLength());
        }

        video.Pause();
        piece.SetActive(false);
        currentVideoPlayer = null;
    }
}
