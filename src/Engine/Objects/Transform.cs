using System.Numerics;

namespace Engine;

/// <summary>Position, turn and scale together; what an object keeps in the world while it changes its parent.</summary>
public readonly record struct Pose(Vector3 Position, Quaternion Rotation, Vector3 Scale);

/// <summary>
/// Where an object stands, relative to its parent and in the world, in world units with y up.
/// A scale of 0 is legal on every axis: nothing here ever yields "not a number".
/// </summary>
public class Transform
{
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Vector3 localAngles;
    private Matrix4x4 world = Matrix4x4.Identity;
    private bool isWorldStale = true;

    public SceneObject Object { get; internal set; } = null!;

    public Transform? Parent => Object.Parent?.Transform;

    public virtual Vector3 LocalPosition
    {
        get => localPosition;
        set
        {
            if (localPosition != value)
            {
                Object.ThrowIfDestroyed();
                localPosition = value;
                MarkMoved();
            }
        }
    }

    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            localRotation = value;
            localAngles = AnglesOf(value);
            MarkMoved();
        }
    }

    /// <summary>The local turn in degrees about the three axes, applied in the order z, x, y.</summary>
    public Vector3 LocalAngles
    {
        get => localAngles;
        set
        {
            if (localAngles != value)
            {
                localAngles = value;
                localRotation = RotationOf(value);
                MarkMoved();
            }
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale != value)
            {
                localScale = value;
                MarkMoved();
            }
        }
    }

    public Vector3 Position
    {
        get => WorldMatrix.Translation;
        set => LocalPosition = Parent is { } parent ? parent.ToLocal(value) : value;
    }

    public Quaternion Rotation
    {
        get => Parent is { } parent ? Quaternion.Normalize(parent.Rotation * localRotation) : localRotation;
        set => LocalRotation = Parent is { } parent ? Quaternion.Normalize(Quaternion.Inverse(parent.Rotation) * value) : value;
    }

    /// <summary>The scales of the object and all above it multiplied; exact as long as nothing between them is turned.</summary>
    public Vector3 Scale => Parent is { } parent ? parent.Scale * localScale : localScale;

    /// <summary>The degrees about z alone, which is all that a flat drawing needs.</summary>
    public float Angle
    {
        get => localAngles.Z;
        set => LocalAngles = localAngles with { Z = value };
    }

    public float LocalX
    {
        get => LocalPosition.X;
        set => LocalPosition = LocalPosition with { X = value };
    }

    public float LocalY
    {
        get => LocalPosition.Y;
        set => LocalPosition = LocalPosition with { Y = value };
    }

    /// <summary>From the object's own space into the world.</summary>
    public Matrix4x4 WorldMatrix
    {
        get
        {
            BringUpToDate();
            if (isWorldStale)
            {
                var local = LocalMatrix();
                world = Parent is { } parent ? local * parent.WorldMatrix : local;
                isWorldStale = false;
            }

            return world;
        }
    }

    public Pose WorldPose
    {
        get => new(Position, Rotation, Scale);
        set
        {
            Position = value.Position;
            Rotation = value.Rotation;
            var above = Parent?.Scale ?? Vector3.One;
            LocalScale = new(Divide(value.Scale.X, above.X), Divide(value.Scale.Y, above.Y), Divide(value.Scale.Z, above.Z));
        }
    }

    public Vector3 ToWorld(Vector3 local) => Vector3.Transform(local, WorldMatrix);

    /// <summary>A point of the world in this object's own space. On an axis that is scaled to 0 the answer is 0.</summary>
    public Vector3 ToLocal(Vector3 point)
    {
        if (Parent is { } parent)
        {
            point = parent.ToLocal(point);
        }

        var turned = Vector3.Transform(point - LocalPosition, Quaternion.Inverse(localRotation));
        return new(Divide(turned.X, localScale.X), Divide(turned.Y, localScale.Y), Divide(turned.Z, localScale.Z));
    }

    /// <summary>Called when a child came, went, moved among its siblings or was switched on or off: a layout may depend on it.</summary>
    protected internal virtual void ChildrenChanged()
    {
    }

    /// <summary>Called after the object has got another parent.</summary>
    protected internal virtual void ParentChanged() => MarkMoved();

    /// <summary>Called before a place is read, so that one that is laid out by others is right.</summary>
    protected virtual void BringUpToDate()
    {
    }

    /// <summary>The world place of this object and all below it has to be worked out anew.</summary>
    protected void MarkMoved()
    {
        if (isWorldStale)
        {
            return;
        }

        isWorldStale = true;
        var children = Object.Children;
        for (int i = 0; i < children.Count; i++)
        {
            children[i].Transform.MarkMoved();
        }
    }

    private static float Divide(float a, float b) => b == 0 ? 0 : a / b;

    private static Quaternion RotationOf(Vector3 degrees)
    {
        const float ToRadians = MathF.PI / 180;
        if (degrees.X == 0 && degrees.Y == 0)
        {
            return Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees.Z * ToRadians);
        }

        return Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees.Y * ToRadians)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, degrees.X * ToRadians)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees.Z * ToRadians);
    }

    private static Vector3 AnglesOf(Quaternion q)
    {
        const float ToDegrees = 180 / MathF.PI;
        if (q.X == 0 && q.Y == 0)
        {
            return new(0, 0, 2 * MathF.Atan2(q.Z, q.W) * ToDegrees);
        }

        float sinX = Math.Clamp(2 * ((q.W * q.X) - (q.Y * q.Z)), -1, 1);
        return new Vector3(
            MathF.Asin(sinX),
            MathF.Atan2(2 * ((q.X * q.Z) + (q.W * q.Y)), 1 - (2 * ((q.X * q.X) + (q.Y * q.Y)))),
            MathF.Atan2(2 * ((q.X * q.Y) + (q.W * q.Z)), 1 - (2 * ((q.X * q.X) + (q.Z * q.Z))))) * ToDegrees;
    }

    private Matrix4x4 LocalMatrix()
    {
        var place = LocalPosition;
        if (localRotation.IsIdentity)
        {
            return new(
                localScale.X, 0, 0, 0,
                0, localScale.Y, 0, 0,
                0, 0, localScale.Z, 0,
                place.X, place.Y, place.Z, 1);
        }

        return Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation) * Matrix4x4.CreateTranslation(place);
    }
}
