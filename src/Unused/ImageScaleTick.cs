namespace Bopster;

/// <summary>Makes an object pop on every beat.</summary>
public sealed class ImageScaleTick : Component, ITickReceiver
{
    public Vector2 scale = Vector2.One;

    /// <summary>Seconds of each half of the pop.</summary>
    public float time = 0.5f;
    public Vector2 originalScale;

    public void Tick(int bpm)
    {
        Transform.LocalScale = new(originalScale, 0);
        Transform.ScaleTo(new Vector3(scale, 0), time).Then(ScaleBack);
    }

    protected override void OnEnable() => Remember();

    protected override void Start() => Remember();

    private void Remember() => originalScale = new(Transform.LocalScale.X, Transform.LocalScale.Y);

    private void ScaleBack() => Transform.ScaleTo(new Vector3(originalScale, 0), time);
}
