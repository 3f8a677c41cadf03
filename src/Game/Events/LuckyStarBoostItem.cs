namespace Bopster;

/// <summary>The star that was packed for the song: it sleeps on the shelf beside the pause button until the player wakes it.</summary>
public sealed class LuckyStarBoostItem : CatchableStar
{
    private const float BlinkSeconds = 1;
    private const float BlinkAlpha = 0.5f;
    private const float HandSeconds = 0.3f;
    private const float HandNear = -0.5f;
    private const float HandFar = -0.8f;
    private const int HandTaps = 10;
    private const float KeyY = -1.25f;
    private const float KeyScale = 1.6f;

    public SpriteRenderer iconOn = null!;
    public SpriteRenderer iconOff = null!;

    /// <summary>Points at the star for the first seconds, from below if there is room.</summary>
    public SpriteRenderer iconHand = null!;

    /// <summary>The key that wakes it, on the back of the hand.</summary>
    public SceneObject key = null!;

    public override void Init(LuckyItemInfo info)
    {
        base.Init(info);
        StandOnShelf();
        star.LocalScale = new(RestScale);
        Show(isAsleep: true);
        iconOff.Color = Color.White;
        Tween.Sequence().Append(iconOff.FadeTo(BlinkAlpha, BlinkSeconds)).Append(iconOff.FadeTo(1, BlinkSeconds)).Repeat().On(this);
        iconHand.Transform.LocalY = HandFar;
        key.Transform.LocalY = KeyY;
        key.Transform.LocalScale = new(KeyScale);
        Tween.Sequence()
            .Append(iconHand.Transform.MoveLocalYTo(HandNear, HandSeconds))
            .Append(iconHand.Transform.MoveLocalYTo(HandFar, HandSeconds))
            .Repeat(HandTaps).On(this).Then(HideHand);
    }

    public override void OnActivate()
    {
        if (IsStarted)
        {
            Tween.Stop(this);
            Show(isAsleep: false);
            StartPulse();
        }

        base.OnActivate();
    }

    protected override void Start() => iconOff.Object.Get<OnTapSprite>()!.onTap = OnActivate;

    // In a pause the same key goes on with the song.
    protected override void Update()
    {
        base.Update();
        iconHand.Transform.Parent!.Angle = shelf.IsInCorner ? -90 : 0;
        key.Transform.Angle = shelf.IsInCorner ? 90 : 0;
        if (IsStarted && GameController.THIS!.isPlaying() && InputState.Shared.WasPressed(Key.Enter))
        {
            OnActivate();
        }
    }

    private void Show(bool isAsleep)
    {
        iconOff.Object.SetActive(isAsleep);
        iconHand.Object.SetActive(isAsleep);
        key.SetActive(isAsleep);
        iconOn.Object.SetActive(!isAsleep);
    }

    private void HideHand() => iconHand.Object.SetActive(false);
}
