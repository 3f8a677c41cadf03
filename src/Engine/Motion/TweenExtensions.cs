using System.Numerics;

namespace Engine;

/// <summary>Tweens of what is moved most often. Each ends silently with its target and can be found by it.</summary>
public static class TweenExtensions
{
    public static Tween MoveTo(this Transform t, Vector3 position, float seconds) =>
        Tween.To(t, static t => t.Position, static (t, v) => t.Position = v, position, seconds).On(t.Object);

    public static Tween MoveLocalTo(this Transform t, Vector3 position, float seconds) =>
        Tween.To(t, static t => t.LocalPosition, static (t, v) => t.LocalPosition = v, position, seconds).On(t.Object);

    public static Tween MoveLocalXTo(this Transform t, float x, float seconds) =>
        Tween.To(t, static t => t.LocalX, static (t, v) => t.LocalX = v, x, seconds).On(t.Object);

    public static Tween MoveLocalYTo(this Transform t, float y, float seconds) =>
        Tween.To(t, static t => t.LocalY, static (t, v) => t.LocalY = v, y, seconds).On(t.Object);

    public static Tween ScaleTo(this Transform t, Vector3 scale, float seconds) =>
        Tween.To(t, static t => t.LocalScale, static (t, v) => t.LocalScale = v, scale, seconds).On(t.Object);

    public static Tween ScaleTo(this Transform t, float scale, float seconds) => t.ScaleTo(new Vector3(scale), seconds);

    /// <summary>Turns to local angles in degrees.</summary>
    public static Tween TurnTo(this Transform t, Vector3 angles, float seconds) =>
        Tween.To(t, static t => t.LocalAngles, static (t, v) => t.LocalAngles = v, angles, seconds).On(t.Object);

    /// <summary>Turns about z by some degrees, more than a full turn too.</summary>
    public static Tween TurnBy(this Transform t, float degrees, float seconds)
    {
        float done = 0;
        return Tween.To(
            () => done = 0,
            v =>
            {
                t.Angle += v - done;
                done = v;
            },
            degrees,
            seconds).On(t.Object);
    }

    public static Tween ShakePosition(this Transform t, float seconds, Vector3 strength) =>
        Tween.Shake(t, static t => t.LocalPosition, static (t, v) => t.LocalPosition = v, seconds, strength).On(t.Object);

    /// <param name="degrees">The largest turn about each axis.</param>
    public static Tween ShakeAngles(this Transform t, float seconds, Vector3 degrees, float randomness = 90) =>
        Tween.Shake(t, static t => t.LocalAngles, static (t, v) => t.LocalAngles = v, seconds, degrees, randomness).On(t.Object);

    public static Tween ShakeScale(this Transform t, float seconds, float strength) =>
        Tween.Shake(t, static t => t.LocalScale, static (t, v) => t.LocalScale = v, seconds, new Vector3(strength, strength, 0)).On(t.Object);

    /// <summary>Fades whatever has a colour: a sprite, a picture, a text.</summary>
    public static Tween FadeTo(this IColored c, float alpha, float seconds) =>
        Tween.To(c, static c => c.Color.A, static (c, v) => c.Color = c.Color with { A = v }, alpha, seconds).On(c);

    public static Tween ColorTo(this IColored c, Color color, float seconds) =>
        Tween.To(c, static c => c.Color, static (c, v) => c.Color = v, color, seconds).On(c);
}
