using System.Numerics;
using Engine.Drawing;

namespace Engine.UI;

public enum CanvasSpace
{
    /// <summary>Laid over the picture; positions read in pixels.</summary>
    Screen,

    /// <summary>Stands in front of the main camera, in world units, so that singers and stages can be its children.</summary>
    Camera,
}

/// <summary>
/// The root of a tree of controls. It fills the picture and draws all of them, in child order, at its own place in the
/// common order. Its units are those of a reference picture of 640 x 1137.78. A canvas below another one only gives its
/// part of the tree a place of its own in that order.
/// </summary>
[RunOrder(-1000)]
public sealed class Canvas : Renderer, ICanvasRenderer
{
    public static readonly Vector2 Reference = new(640, 1137.7778f);

    private Canvas? above;
    private CanvasSpace space;
    private float? match;

    public CanvasSpace Space
    {
        get => above?.Space ?? space;
        set
        {
            space = value;
            Place();
        }
    }

    /// <summary>
    /// 0: the width of the picture is 640 units; 1: its height is 1137.78 units. Until it is set, a picture wider than
    /// the reference takes 1 and every other takes 0.
    /// </summary>
    public float Match
    {
        get => above?.Match ?? match ?? MatchFor(Screen.Shared.Width, Screen.Shared.Height);
        set
        {
            match = value;
            Place();
        }
    }

    /// <summary>Pixels of one canvas unit.</summary>
    public float PixelsPerCanvasUnit =>
        Match >= 0.5f ? Screen.Shared.Height / Reference.Y : Screen.Shared.Width / Reference.X;

    /// <summary>The size of the picture in canvas units.</summary>
    public Vector2 Size => new Vector2(Screen.Shared.Width, Screen.Shared.Height) / PixelsPerCanvasUnit;

    /// <summary>From the place of the controls into the -1..1 of the picture.</summary>
    internal Matrix4x4 View => Space == CanvasSpace.Camera
        ? Camera.Main?.View ?? Matrix4x4.Identity
        : Matrix4x4.CreateScale(2f / Screen.Shared.Width, 2f / Screen.Shared.Height, 0) * Matrix4x4.CreateTranslation(-1, -1, 0);

    /// <summary>The canvas that fills the picture and carries this one; itself for most.</summary>
    internal Canvas Root => above?.Root ?? this;

    /// <summary>In 32-bit floats and multiplied first, so that a picture of exactly 9:16 keeps its width.</summary>
    public static float MatchFor(float width, float height) => Reference.Y > height * Reference.X / width ? 1 : 0;

    public override void Draw(DrawList list)
    {
        var state = StateAbove();
        list.SetView(state.View);
        if (state.Clip is not null)
        {
            list.SetClip(state.Clip);
        }

        DrawTree(Object, state, list);
        list.SetClip(null);
    }

    /// <summary>A point of the picture, in pixels, where the controls stand.</summary>
    internal Vector2 ToPlace(Vector2 pixel)
    {
        if (Space == CanvasSpace.Screen || Camera.Main is not { } camera)
        {
            return pixel;
        }

        var point = camera.ToWorld(pixel);
        return new(point.X, point.Y);
    }

    /// <summary>The pixel of the picture at which a place among the controls is seen.</summary>
    public Vector2 ToPixel(Vector3 place) =>
        Space == CanvasSpace.Screen || Camera.Main is not { } camera ? new(place.X, place.Y) : camera.ToScreen(place);

    /// <summary>The topmost thing that takes a press at a point, in pixels; null when the press falls through.</summary>
    internal SceneObject? Touched(Vector2 pixel) => TouchedIn(Object, StateAbove(), ToPlace(pixel), pixel);

    /// <summary>What an object below the canvas takes over from everything above it, and from itself.</summary>
    internal TreeState StateOf(SceneObject? o)
    {
        TreeState state = new(Root);
        ApplyAbove(o, ref state);
        return state;
    }

    /// <summary>Follows the camera, which may have moved since the last frame.</summary>
    internal void Follow()
    {
        if (Space == CanvasSpace.Camera)
        {
            Place();
        }
    }

    protected internal override void OnWake()
    {
        above = Object.Parent?.GetInParent<Canvas>(hidden: true);
        Place();
    }

    protected internal override void OnEnable()
    {
        Object.World!.Canvases.Add(this);
        Place();
    }

    protected internal override void OnDisable() => Object.World!.Canvases.Remove(this);

    /// <summary>Fits the canvas to the picture's size.</summary>
    internal void Place()
    {
        if (above is not null || Object?.Transform is not RectTransform rect)
        {
            return;
        }

        rect.Pivot = new(0.5f, 0.5f);
        rect.SizeDelta = Size;
        if (space == CanvasSpace.Screen)
        {
            rect.Position = new(Screen.Shared.Width / 2f, Screen.Shared.Height / 2f, rect.Position.Z);
            rect.LocalScale = new(PixelsPerCanvasUnit, PixelsPerCanvasUnit, 1);
        }
        else if (Camera.Main is { } camera)
        {
            float scale = 2 * camera.Size / Size.Y;
            rect.Position = camera.Transform.Position with { Z = rect.Position.Z };
            rect.Angle = camera.Transform.Angle;
            rect.LocalScale = new(scale, scale, 1);
        }
    }

    private static void DrawTree(SceneObject o, in TreeState inherited, DrawList list)
    {
        var components = o.Components;
        var state = inherited;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is ITreeEffect effect && components[i].IsActiveAndEnabled)
            {
                effect.Apply(ref state);
            }
        }

        if (state.Alpha <= 0)
        {
            return;
        }

        bool hasOwnClip = state.Clip != inherited.Clip;
        bool hasOwnView = state.View != inherited.View;
        if (hasOwnClip)
        {
            list.SetClip(state.Clip);
        }

        if (hasOwnView)
        {
            list.SetView(state.View);
        }

        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is Graphic { IsActiveAndEnabled: true } graphic)
            {
                graphic.TreeAlpha = state.Alpha;
                graphic.Draw(list);
            }
        }

        var children = o.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].IsActive && children[i].Get<Canvas>() is null)
            {
                DrawTree(children[i], state, list);
            }
        }

        if (hasOwnClip)
        {
            list.SetClip(inherited.Clip);
        }

        if (hasOwnView)
        {
            list.SetView(inherited.View);
        }
    }

    private static SceneObject? TouchedIn(SceneObject o, TreeState state, Vector2 place, Vector2 pixel)
    {
        var components = o.Components;
        bool isTouchable = false;
        for (int i = 0; i < components.Count; i++)
        {
            if (!components[i].IsActiveAndEnabled)
            {
                continue;
            }

            (components[i] as ITreeEffect)?.Apply(ref state);
            isTouchable |= components[i] is Graphic { IsTouchable: true } or IPressHandler or IClickHandler or IDragHandler;
        }

        if (state.IsUntouchable || state.Alpha <= 0 || !state.Shows(pixel))
        {
            return null;
        }

        var children = o.Children;
        for (int i = children.Count - 1; i >= 0; i--)
        {
            if (children[i].IsActive && children[i].Get<Canvas>() is null && TouchedIn(children[i], state, place, pixel) is { } found)
            {
                return found;
            }
        }

        return isTouchable && o.Transform is RectTransform rect && rect.Covers(place) ? o : null;
    }

    // What the objects between the root and this canvas do to it; for a root the plain view.
    private TreeState StateAbove() => above is null ? new(Root) : StateOf(Object.Parent);

    private static void ApplyAbove(SceneObject? o, ref TreeState state)
    {
        if (o is null)
        {
            return;
        }

        ApplyAbove(o.Parent, ref state);
        for (int i = 0; i < o.Components.Count; i++)
        {
            if (o.Components[i] is ITreeEffect effect && o.Components[i].IsActiveAndEnabled)
            {
                effect.Apply(ref state);
            }
        }
    }
}
