namespace Bopster.Skyrail;

/// <summary>
/// Looks over the water, from behind the ball to the far edge: the quay below the singers in an upright window, the horizon beside them in a
/// wide one. Stands on the eye; what it frames hangs on <see cref="frame"/>, in which the picture is ten units high.
/// </summary>
public sealed class RoadView : Component
{
    public const float HalfHeight = 5;

    private const float FieldOfView = 55;

    /// <summary>World units at the ball that have to be seen to each side of the road's middle.</summary>
    private const float HalfRoad = 5.45f;

    private const float QuayHeight = 0.4f;
    private const float HorizonY = 3.44f;

    /// <summary>From the middle of the picture down, the words begin behind this share of the way.</summary>
    private const float WordsShare = 0.64f;

    /// <summary>The post at the side of a wide road reaches so far over the stage, as a share of the picture's height.</summary>
    private const float PostShare = 0.06f;

    private static readonly Place Upright = new(Above: 8.8f, Behind: 17.6f, Sight: 30);
    private static readonly Place Wide = new(Above: 13.5f, Behind: 12.7f, Sight: 53);

    public Camera eye = null!;
    public SeenBy sight = null!;
    public Player player = null!;
    public SceneObject frame = null!;
    public Sea sea = null!;
    public Sea sky = null!;

    /// <summary>The far edge of the water, with what stands there.</summary>
    public SceneObject quay = null!;
    public SceneObject horizon = null!;

    /// <summary>On both ends of the quay; at the left side of a wide road.</summary>
    public SceneObject[] fenders = [];
    public SceneObject post = null!;

    /// <summary>Keeps the words at the bottom quiet.</summary>
    public SpriteRenderer shade = null!;
    public WaterMarks[] marks = [];

    private float shown;

    /// <summary>Farther from the ball nothing is seen, in world units. Behind the quay there is some room for what comes.</summary>
    public static float Horizon => Now.Sight + 11;

    private static Place Now => PlayLayout.IsWide ? Wide : Upright;

    protected override void LateUpdate()
    {
        if (shown != Screen.Shared.Aspect)
        {
            shown = Screen.Shared.Aspect;
            Arrange();
        }

        Transform.Position = new(0, Now.Above, player.Transform.Position.Z - Now.Behind);
    }

    private void Arrange()
    {
        bool isWide = PlayLayout.IsWide;
        float left = isWide ? 1 - ((PlayLayout.HalfLanesWidth + PlayLayout.HalfFloorWidth) / (2 * PlayLayout.CameraSize * shown)) : 0;
        float aspect = shown * (1 - left);
        float spread = MathF.Tan(FieldOfView * MathF.PI / 360);
        float away = new Vector2(Now.Above, Now.Behind).Length();
        spread = Math.Max(spread, HalfRoad / (away * aspect));
        eye.FieldOfView = MathF.Atan(spread) * 360 / MathF.PI;
        eye.Part = new(left, 0, 1, 1);

        // The far edge is seen where the water ends in the picture.
        float edge = isWide ? HorizonY : (GameController.FloorHeight * HalfHeight) - QuayHeight;
        float down = MathF.Atan(Now.Above / (Now.Behind + Now.Sight)) + MathF.Atan(edge / HalfHeight * spread);
        Transform.LocalAngles = new(down * 180 / MathF.PI, 0, 0);

        frame.Transform.LocalPosition = new(0, 0, HalfHeight / spread);
        float halfWidth = HalfHeight * aspect, top = isWide ? HalfHeight : edge + QuayHeight;
        float topShare = (top + HalfHeight) / (2 * HalfHeight);
        sight.Within = new(left - (isWide ? PostShare / shown : 0), 0, 1, 1);
        sea.part = new(left, 0, 1, topShare);
        Fit(sea, edge, edge + HalfHeight);
        Fit(sky, 0, HalfHeight - edge);
        sky.Transform.LocalScale = new(1, -1, 1);
        Fit(shade, -WordsShare * HalfHeight, HalfHeight);
        quay.SetActive(!isWide);
        quay.Transform.LocalPosition = new(0, edge, 0);
        horizon.SetActive(isWide);
        horizon.Transform.LocalPosition = new(0, edge, 0);
        post.Transform.LocalPosition = new(-halfWidth, -edge, 0);
        for (int i = 0; i < fenders.Length; i++)
        {
            fenders[i].Transform.LocalX = (i == 0 ? -1 : 1) * (halfWidth - 0.31f);
        }

        foreach (var mark in marks)
        {
            mark.sight = Now.Sight;
        }

        void Fit(SpriteRenderer part, float y, float height)
        {
            part.Transform.LocalPosition = new(-halfWidth, y, 0);
            part.Size = new(2 * halfWidth, height);
        }
    }

    /// <summary>Where the eye is, from the ball, and how far it sees from there: all in world units.</summary>
    private readonly record struct Place(float Above, float Behind, float Sight);
}
