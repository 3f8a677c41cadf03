namespace Bopster.Skyrail;

/// <summary>
/// Shows around the ball to where it can go, with which keys, and that it can be drawn. All of it goes once the ball has been led one lane
/// aside, until the game is opened again.
/// </summary>
public sealed class SteeringHint : Component
{
    private const float FadeSeconds = 0.3f;
    private const int Order = 118;

    /// <summary>From the middle of the ball, in world units; so far the hand goes to each side.</summary>
    private const float ArrowX = 1.04f;
    private const float HandWay = 0.7f;
    private const float HandY = -0.8f;
    private const float HandSeconds = 2.8f;

    /// <summary>From the ball's place on the road to its middle, in units of the road.</summary>
    private static readonly Vector3 ToMiddle = new(0, 0.95f, 0);

    private static readonly PerRun<bool> IsLearnt = new(static () => false);

    public Player ball = null!;

    private Group group = null!;
    private HintHand hand = null!;
    private float seconds;
    private float ballX;

    protected override void OnWake()
    {
        // Only what stands among controls fades together.
        Object.Add<Canvas>(c => (c.Space, c.SortingOrder) = (CanvasSpace.Camera, Order));
        group = Object.Group();
        group.Alpha = 0;
        for (int side = -1; side <= 1; side += 2)
        {
            var arrow = Object.AddChild("arrow").AddSprite("lesson/side", Order).Transform;
            (arrow.LocalPosition, arrow.LocalScale) = (new(side * ArrowX, 0.22f, 0), new(side, 1, 1));
            int outer = side < 0 ? 0 : 3;
            LaneKeyCaps.Hang(Object, LaneKeys.Letters[outer], new(side * 2.42f, 0.53f), Order);
            LaneKeyCaps.Hang(Object, LaneKeys.Letters[outer - side], new(side * 1.83f, 0.53f), Order);
            LaneKeyCaps.Hang(Object, LaneKeys.Arrows[outer], new(side * 2.125f, -0.06f), Order);
        }

        hand = Resources.Load<Template>(HintHand.Name)!.Create<HintHand>(Object);
        hand.Move = HandMove.Rest;
    }

    protected override void LateUpdate()
    {
        if (!ball.IsLed)
        {
            ballX = ball.lateralOffset;
        }
        else if (MathF.Abs(ball.lateralOffset - ballX) >= LevelGenerator.LaneWidth)
        {
            IsLearnt.Value = true;
        }

        if (IsLearnt.Value && group.Alpha == 0)
        {
            Object.SetActive(false);
            return;
        }

        bool isShown = !IsLearnt.Value && ball.IsSteered;
        float step = Time.FrameSeconds / FadeSeconds;
        group.Alpha = Math.Clamp(group.Alpha + (isShown ? step : -step), 0, 1);
        if (group.Alpha > 0)
        {
            seconds += Time.FrameSeconds;
            Transform.Position = Camera.Main!.ToWorld(ball.mainCamera.ToScreen(ball.Transform.Position + ToMiddle + new Vector3(ballX, 0, 0)));
            hand.PointAt(Transform.Position + new Vector3(HandWay * MathF.Sin(seconds / HandSeconds * MathF.Tau), HandY, 0), lane: 0);
        }
    }
}
