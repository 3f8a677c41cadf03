using System.Numerics;

namespace Engine;

/// <summary>
/// Looks at the world. <see cref="Size"/> is half the height of what it sees, in world units.
/// Screen points are in pixels from the bottom left.
/// </summary>
public class Camera : Component
{
    private static readonly PerRun<Camera?> MainCamera = new(static () => null);

    /// <summary>The camera through which the scene is seen: the first one that is active.</summary>
    public static Camera? Main => MainCamera.Value is { Object.IsActive: true } camera
        ? camera
        : MainCamera.Value = World.Current.Scenes.Find<Camera>();

    public float Size { get; set; } = 5;

    public Color Background { get; set; } = Color.Hex("#1B1633");

    /// <summary>
    /// Degrees from the lower to the upper edge of what it sees. Far things then look smaller, <see cref="Size"/> counts for
    /// nothing, and it looks where its object is turned: along z. 0 for a flat picture.
    /// </summary>
    public float FieldOfView { get; set; }

    /// <summary>The part of the picture that it fills, as shares of it: left, bottom, right, top.</summary>
    public Vector4 Part { get; set; } = new(0, 0, 1, 1);

    /// <summary>From the world into the -1..1 of the picture.</summary>
    public Matrix4x4 View
    {
        get
        {
            var eye = Transform.Position;
            if (FieldOfView > 0)
            {
                var spread = Spread;
                return Matrix4x4.CreateTranslation(-eye)
                    * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(Transform.Rotation))
                    * new Matrix4x4(1 / spread.X, 0, 0, 0, 0, 1 / spread.Y, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0)
                    * PartInPicture;
            }

            return Matrix4x4.CreateTranslation(-eye.X, -eye.Y, 0)
                * Matrix4x4.CreateRotationZ(-Transform.Angle * MathF.PI / 180)
                * Matrix4x4.CreateScale(1 / (Size * Aspect), 1 / Size, 0)
                * PartInPicture;
        }
    }

    private Vector2 PartSize => new(Part.Z - Part.X, Part.W - Part.Y);

    private float Aspect => Screen.Shared.Aspect * PartSize.X / PartSize.Y;

    // From the -1..1 of its part into those of the picture, for points with and without depth.
    private Matrix4x4 PartInPicture => new(
        PartSize.X, 0, 0, 0,
        0, PartSize.Y, 0, 0,
        0, 0, 1, 0,
        Part.X + Part.Z - 1, Part.Y + Part.W - 1, 0, 1);

    // Half of what it sees at a distance of 1.
    private Vector2 Spread
    {
        get
        {
            float half = MathF.Tan(FieldOfView * MathF.PI / 360);
            return new(half * Aspect, half);
        }
    }

    /// <summary>The point of the world at depth 0 that is seen there.</summary>
    public Vector3 ToWorld(Vector2 screenPoint)
    {
        var (start, direction) = Ray(screenPoint);
        return start - (direction * (start.Z / direction.Z));
    }

    /// <summary>The line of all points that are seen at one place: where it starts, and its direction, 1 unit long.</summary>
    public (Vector3 Start, Vector3 Direction) Ray(Vector2 screenPoint)
    {
        var screen = Screen.Shared;
        Vector2 share = new(screenPoint.X / screen.Width, screenPoint.Y / screen.Height);
        var point = ((share - new Vector2(Part.X, Part.Y)) / PartSize * 2) - Vector2.One;
        if (FieldOfView > 0)
        {
            Vector3 direction = new(point * Spread, 1);
            return (Transform.Position, Vector3.Normalize(Vector3.Transform(direction, Transform.Rotation)));
        }

        Vector3 offset = new(point.X * Size * Aspect, point.Y * Size, 0);
        return (Transform.Position + Vector3.Transform(offset, Matrix4x4.CreateRotationZ(Transform.Angle * MathF.PI / 180)), Vector3.UnitZ);
    }

    public Vector2 ToScreen(Vector3 point)
    {
        var seen = Vector4.Transform(point, View);
        return new(((seen.X / seen.W) + 1) / 2 * Screen.Shared.Width, ((seen.Y / seen.W) + 1) / 2 * Screen.Shared.Height);
    }
}

/// <summary>Lets its object, with all below it, be seen by a camera of its own instead of <see cref="Camera.Main"/>.</summary>
public sealed class SeenBy : Component
{
    public Camera Camera { get; set; } = null!;

    /// <summary>Nothing is drawn outside this part of the picture; shares of it: left, bottom, right, top.</summary>
    public Vector4 Within { get; set; } = new(0, 0, 1, 1);

    /// <summary>The same in pixels.</summary>
    internal Vector4 Clip => Within * new Vector4(Screen.Shared.Width, Screen.Shared.Height, Screen.Shared.Width, Screen.Shared.Height);
}
