using System.Collections;
using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Lets its object, with everything below it, arrive with a short movement each time it is shown, and leave again. Only what
/// is drawn moves: layouts and presses have it in its place at once.
/// </summary>
public sealed class Arrival : Component, ITreeEffect
{
    // The drawing is solid before it rests, or its overshoot would be lost.
    private const float FadeShare = 0.4f;

    private const float LeavingSeconds = 0.12f;

    private double start = double.NegativeInfinity;
    private double leaving = double.PositiveInfinity;
    private Routine? finish;

    /// <summary>Where it comes from, in canvas units.</summary>
    public Vector2 From { get; set; }

    /// <summary>How large it is at first.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>By how many degrees it is turned at first.</summary>
    public float Turn { get; set; }

    public float Seconds { get; set; } = 0.3f;

    /// <summary>Seconds in which it can't be seen yet.</summary>
    public float Delay { get; set; }

    internal bool IsArriving => Time.SeenNow < start + Seconds;

    internal bool IsLeaving => Time.SeenNow >= leaving;

    /// <summary>Arrives once more.</summary>
    public void Play()
    {
        finish?.Stop();
        (start, leaving, finish) = (Time.SeenNow + Delay, double.PositiveInfinity, null);
    }

    /// <summary>Goes the way back, with all that arrived below it. What follows then hides the object.</summary>
    public void Leave(Action then)
    {
        if (finish is not null)
        {
            return;
        }

        foreach (var arrived in Object.GetAllInChildren<Arrival>())
        {
            arrived.leaving = Time.SeenNow;
        }

        finish = StartRoutine(Finish());

        IEnumerator Finish()
        {
            yield return Wait.RealSeconds(LeavingSeconds);
            then();
        }
    }

    void ITreeEffect.Apply(ref TreeState state)
    {
        bool isLeaving = Time.SeenNow >= leaving;
        state.IsUntouchable |= isLeaving;
        float share = isLeaving ? 1 - (float)((Time.SeenNow - leaving) / LeavingSeconds) : (float)((Time.SeenNow - start) / Seconds);
        if (share >= 1 || Transform is not RectTransform rect)
        {
            return;
        }

        share = Math.Max(0, share);
        state.Alpha *= isLeaving ? share : Math.Min(1, share / FadeShare);
        float left = 1 - EaseCurve.At(isLeaving ? Ease.OutQuad : Ease.OutBack, share);
        float scale = 1 + ((Scale - 1) * left);
        var box = rect.Box;
        var world = rect.WorldMatrix;
        var middle = Vector3.Transform(new Vector3((box.X + box.Z) / 2, (box.Y + box.W) / 2, 0), world);
        var aside = Vector3.TransformNormal(new Vector3(From * left, 0), world);
        state.View = Matrix4x4.CreateScale(scale, scale, 1, middle) * Matrix4x4.CreateRotationZ(float.DegreesToRadians(Turn * left), middle)
            * Matrix4x4.CreateTranslation(aside) * state.View;
    }

    protected internal override void OnEnable() => Play();
}
