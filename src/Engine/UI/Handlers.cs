using System.Numerics;

namespace Engine.UI;

/// <summary>A press on a control or touchable sprite; the place is in pixels from the bottom left.</summary>
public readonly record struct PointerPress(int Finger, Vector2 Position, Vector2 Start);

/// <summary>Hears of a press that began on its object or on something below it.</summary>
public interface IPressHandler
{
    void OnPress(PointerPress press);

    /// <summary>Always follows a press, also when the object was hidden or switched off meanwhile.</summary>
    void OnRelease(PointerPress press);
}

/// <summary>Hears of a press and release on the same control.</summary>
public interface IClickHandler
{
    void OnClick(PointerPress press);
}

/// <summary>Follows a press that moves. Once it has taken a drag, the press clicks nothing any more.</summary>
public interface IDragHandler
{
    /// <summary>A finger came down on the object or something below it. True when that is all the press is for, as it stopped a movement.</summary>
    bool OnHold(PointerPress press) => false;

    /// <summary>Whether this press has moved enough, and in the right direction, to be a drag.</summary>
    bool TakesDrag(PointerPress press) => true;

    /// <param name="press">The press where it is now.</param>
    /// <param name="moved">The way since the last call, in pixels.</param>
    void OnDrag(PointerPress press, Vector2 moved);

    /// <summary>The finger has gone; it always follows a hold.</summary>
    void OnDrop(PointerPress press)
    {
    }
}

/// <summary>Hears when the mouse comes and goes, and while a press is held, whether it still lies over the control.</summary>
public interface IHoverHandler
{
    void OnHover(bool isOver);
}

/// <summary>Hears the mouse wheel over its object or something below it; up is positive.</summary>
public interface IWheelHandler
{
    void OnWheel(float notches);
}

/// <summary>Lets a sprite of the world take presses: a box in world units around the object's place.</summary>
public sealed class TouchArea : Component
{
    public Vector2 Size { get; set; } = Vector2.One;

    public Vector2 Center { get; set; }

    internal bool Covers(Vector3 point)
    {
        var local = Transform.ToLocal(point);
        return Math.Abs(local.X - Center.X) <= Size.X / 2 && Math.Abs(local.Y - Center.Y) <= Size.Y / 2;
    }
}
