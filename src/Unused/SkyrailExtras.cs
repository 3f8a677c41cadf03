namespace Bopster.Skyrail;

/// <summary>A display of the hop mode's own: score, three stars, progress and judgements. The play shows that of every song.</summary>
public sealed class GameUI : Component
{
    private const int JudgementOrder = 25;
    private const float PopScale = 3;
    private const float PopSeconds = 0.15f;

    public TextScoreBonusEffect scoreBonusText = null!;
    public Text scoreText = null!;
    public RectTransform progressStar = null!;
    public SceneObject star1 = null!;
    public SceneObject star2 = null!;
    public SceneObject star3 = null!;
    public SceneObject? loadingTextObj;

    /// <summary>Of the whole bar.</summary>
    public float progressWidth = 1165;

    public void Show() => Object.SetActive(true);

    public void Hide() => Object.SetActive(false);

    public void UpdateScoreUI(int score) => scoreText.Content = score.ToString(System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>Shows so many stars; the last of them pops.</summary>
    public void UpdateStarUI(int count)
    {
        SceneObject[] stars = [star1, star2, star3];
        SongUI.ShowStars(stars, count);
        if (count is >= 1 and <= 3)
        {
            var star = stars[count - 1].Transform;
            star.LocalScale = Vector3.Zero;
            Tween.Sequence().Append(star.ScaleTo(PopScale, PopSeconds)).Append(star.ScaleTo(1, PopSeconds)).On(star.Object);
        }
    }

    public void UpdateProgressStar(float fraction) => progressStar.SizeDelta = progressStar.SizeDelta with { X = progressWidth * fraction };

    public void ShowLoadingText() => loadingTextObj?.SetActive(true);

    public void HideLoadingText()
    {
        if (this.IsAlive())
        {
            loadingTextObj.Live()?.SetActive(false);
        }
    }

    public void PlayScoreBonusTextEffect(BoxState state, string text) => scoreBonusText.PlayEffectByState(state, text, "", JudgementOrder);
}

/// <summary>The clock of a song whose music is a film.</summary>
public sealed class YoutubeController : MusicController
{
    public MyYoutubePlayer? player;
    public string videoId = "";
}

/// <summary>Plays the film of such a song.</summary>
[Requires(typeof(VideoPlayer))]
public sealed class MyYoutubePlayer : Component
{
    public bool autoPlayAfterLoaded;

    private YoutubeController? owner;

    public event Action? OnYoutubeLoadedError;

    private VideoPlayer Film => Get<VideoPlayer>()!;

    public void LoadYoutubeVideo(YoutubeController controller, string videoId)
    {
        owner = controller;
        owner.videoId = Film.Address = videoId;
        Film.Preload();
    }

    public void Play(float seekSeconds)
    {
        if (seekSeconds > 0)
        {
            Film.Seek(seekSeconds);
        }

        Film.Play();
    }

    protected override void OnWake()
    {
        Film.LoadFailed += () => OnYoutubeLoadedError?.Invoke();
        Film.ReadyToStart += () =>
        {
            if (autoPlayAfterLoaded)
            {
                Play(0);
            }
        };
    }
}

public sealed class SkyrailSceneController : SceneController;
