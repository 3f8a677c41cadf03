namespace Bopster;

/// <summary>Steps a picture or a sprite through frames, each for the same time, once or in a loop.</summary>
public sealed class ImageAnimate : Component
{
    public Sprite[] spriteList = [];

    /// <summary>Seconds that each frame stays; 0 or less stands still.</summary>
    public float timeChange;

    public bool isLoop = true;
    public bool autoPlay = true;

    private Image? image;
    private SpriteRenderer? spriteRenderer;
    private float elapsed;
    private int frameIndex;
    private bool isPlaying;

    /// <summary>Starts over; the first frame appears after one interval.</summary>
    public void Play()
    {
        elapsed = 0;
        frameIndex = 0;
        isPlaying = true;
    }

    /// <summary>Rests on the last frame.</summary>
    public void Stop()
    {
        isPlaying = false;
        frameIndex = spriteList.Length - 1;
        UpdateSprite(frameIndex);
    }

    /// <summary>Shows one frame at once; playing goes on as it was.</summary>
    public void UpdateSprite(int index)
    {
        if (spriteList.Length == 0)
        {
            return;
        }

        FindTargets();
        var sprite = spriteList[index % spriteList.Length];
        if (image.IsAlive())
        {
            image.Sprite = sprite;
        }

        if (spriteRenderer.IsAlive())
        {
            spriteRenderer.Sprite = sprite;
        }
    }

    protected override void Start()
    {
        if (autoPlay)
        {
            Play();
        }
    }

    protected override void Update()
    {
        if (!isPlaying || spriteList.Length == 0 || timeChange <= 0 || (!isLoop && frameIndex > spriteList.Length))
        {
            return;
        }

        elapsed += Time.FrameSeconds;
        if (elapsed <= timeChange)
        {
            return;
        }

        elapsed -= timeChange;
        UpdateSprite(frameIndex);
        frameIndex++;
        if (!isLoop && frameIndex >= spriteList.Length)
        {
            isPlaying = false;
        }
    }

    // Looked up at first use: a check box shows a frame before it has started.
    private void FindTargets()
    {
        image ??= Get<Image>();
        spriteRenderer ??= Get<SpriteRenderer>();
    }
}
