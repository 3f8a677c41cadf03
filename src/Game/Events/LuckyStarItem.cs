namespace Bopster;

/// <summary>
/// The star that falls between the notes, or rises with them, and hops from lane to lane with the beat. Its ring lies on the button
/// over which it will come down.
/// </summary>
public sealed class LuckyStarItem : CatchableStar
{
    private const float FlightSeconds = 0.5f;

    /// <summary>So far from the middle of the world it can't be seen in any window.</summary>
    private const float LeaveY = 10;

    /// <summary>The ring is there before the star.</summary>
    private const float RingSpeed = 12;

    /// <summary>From the line to where the star comes from, and from the lanes to the middle of the words, which are larger there.</summary>
    private const float PromiseY = 1.15f;
    private const float PromiseAside = 0.95f;
    private const float AsideScale = 1.35f;

    /// <summary>Behind the notes, their ribbons and their buttons.</summary>
    private const int PromiseOrder = 91;

    /// <summary>The hand comes when the star is so near its ring.</summary>
    private const float HandWay = 4.5f;

    /// <summary>Until the first was caught since the game was opened, a hand shows when they are to be caught.</summary>
    private static readonly PerRun<bool> IsLearnt = new(static () => false);

    /// <summary>As a factor of the notes' speed.</summary>
    public float speedRate = 2;

    /// <summary>Beats between two hops.</summary>
    public int numBpmChangeLane;

    /// <summary>Sideways, in world units a second.</summary>
    public float speedChangeLane = 3;

    /// <summary>Light behind the star; it points to where it comes from.</summary>
    public Transform trail = null!;
    public Transform ring = null!;

    /// <summary>1 with notes that rise, otherwise -1.</summary>
    private float heading;
    private int currentLane;
    private int beatCount;
    private float targetX;
    private Vector3 velocity;
    private float seenAt;
    private HintHand hand = null!;

    /// <summary>Says what the next star brings, as long as the player doesn't know. It stands beside the lanes where there is room.</summary>
    private SceneObject promise = null!;
    private List<LuckyItem> all = null!;

    private static GameController Game => GameController.THIS!;

    /// <summary>How far it still has to go to its ring; below 0 it has passed.</summary>
    private float Missing => heading * (ring.Position.Y - Transform.Position.Y);

    private bool CanBeCaught => IsStarted && Missing > -offsetTouchY;

    public override void Init(LuckyItemInfo info)
    {
        base.Init(info);
        heading = Game.lanes.Heading;
        beatCount = 0;
        currentLane = Chance.Shared.Range(0, Game.defaulBoxPos.Length);
        targetX = Game.defaulBoxPos[currentLane].Position.X;
        velocity = new(0, heading * Game.boxSpeed * speedRate, 0);
        seenAt = Game.musicController.GetCurrentTimePlay();

        stand.Enabled = false;
        Transform.Position = Game.defaulBoxPos[currentLane].Position;
        Transform.LocalScale = star.LocalScale = Vector3.One;
        star.LocalPosition = Vector3.Zero;
        trail.LocalScale = new(1, -heading, 1);
        Show(isOnItsWay: true);
        hand.IsShown = false;
        PlaceRing(targetX);
    }

    public override void OnActivate()
    {
        if (IsStarted)
        {
            IsLearnt.Value = true;
            Show(isOnItsWay: false);
            FlyToShelf();
        }

        base.OnActivate();
    }

    protected override void OnWake()
    {
        base.OnWake();
        hand = Resources.Load<Template>(HintHand.Name)!.Create<HintHand>(ring.Object);
        hand.ShowKey();
        promise = Object.AddChild("promise");
        Ui.Text(promise.AddCanvas("words", Vector2.Zero, PromiseOrder), "CATCH IT!\nPOINTS ×2", 26, Palette.Lantern).Outlined(4).Heavy();
    }

    protected override void Start()
    {
        all = Object.Parent!.Get<LuckyStarItemController>()!.AllLuckyItems;
        Game.musicController.onBPMTick += OnBeatTick;
    }

    protected override void Update()
    {
        base.Update();
        if (!IsStarted)
        {
            return;
        }

        // It moves as the notes do, with the song.
        float now = Game.musicController.GetCurrentTimePlay();
        float seconds = now - seenAt;
        seenAt = now;
        if (seconds < 0)
        {
            // The song has gone back to before it came.
            End();
            return;
        }

        Transform.Position += velocity * seconds;
        if ((velocity.X > 0 && Transform.Position.X >= targetX) || (velocity.X < 0 && Transform.Position.X < targetX))
        {
            velocity.X = 0;
        }

        float way = RingSpeed * seconds;
        PlaceRing(ring.Position.X + Math.Clamp(targetX - ring.Position.X, -way, way));

        // Not before the first hit: until then the hand of the first note is shown.
        bool isExplained = !IsLearnt.Value && IsNext();
        hand.IsShown = isExplained && Game.isPlaying() && Game.score > 0 && Missing < HandWay;
        hand.Move = Missing < offsetTouchY ? HandMove.Press : HandMove.Rest;
        promise.SetActive(isExplained);
        bool isAside = PlayLayout.RoomAtLeft > 2 * PromiseAside;
        float x = isAside ? -PlayLayout.HalfLanesWidth - PromiseAside : ring.Position.X;
        promise.Transform.Position = new(x, ring.Position.Y - (heading * PromiseY), 0);
        promise.Transform.LocalScale = new(isAside ? AsideScale : 1);

        if (heading * Transform.Position.Y > LeaveY)
        {
            End();
        }
    }

    private bool IsNext()
    {
        LuckyStarItem? next = null;
        foreach (var item in all)
        {
            if (item is LuckyStarItem { CanBeCaught: true } star && (next is null || star.Missing < next.Missing))
            {
                next = star;
            }
        }

        return next == this;
    }

    private void OnBeatTick(int bpm)
    {
        if (IsStarted && ++beatCount >= numBpmChangeLane)
        {
            ChangeLane();
            beatCount = 0;
        }
    }

    private void ChangeLane()
    {
        int last = Game.defaulBoxPos.Length - 1;
        int next = currentLane == 0 ? 1 : currentLane == last ? last - 1 : currentLane + (Chance.Shared.Range(0, 2) == 0 ? -1 : 1);
        velocity.X = next > currentLane ? speedChangeLane : -speedChangeLane;
        targetX = Game.defaulBoxPos[next].Position.X;
        currentLane = next;
    }

    private void PlaceRing(float x)
    {
        ring.Position = new(x, Game.perfectArea.Position.Y, 0);
        hand.PointAt(ring.Position, currentLane);
    }

    private void Show(bool isOnItsWay)
    {
        trail.Object.SetActive(isOnItsWay);
        ring.Object.SetActive(isOnItsWay);
        promise.SetActive(false);
    }

    // Its place on the shelf is taken at once, and the star comes there from where it was.
    private void FlyToShelf()
    {
        var caughtAt = star.Position;
        StandOnShelf();
        star.Position = caughtAt;
        star.LocalScale = Vector3.One / Transform.LocalScale.X;
        Tween.Sequence()
            .Append(star.MoveLocalTo(Vector3.Zero, FlightSeconds))
            .Join(star.ScaleTo(RestScale, FlightSeconds))
            .On(this).Then(StartPulse);
    }
}
