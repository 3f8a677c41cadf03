namespace Bopster;

/// <summary>
/// Arranges a screen for upright and for wide windows, at the start and whenever the window gets another size.
/// </summary>
internal sealed class Arrangement : Component
{
    /// <summary>From this share of width to height on there is room for parts side by side.</summary>
    private const float WideAspect = 1.15f;

    public Action<bool>? Arrange;

    /// <summary>Lets a screen be arranged; the argument tells whether there is room for parts side by side.</summary>
    public static void Of(SceneObject screen, Action<bool> arrange) => screen.Add<Arrangement>(a => a.Arrange = arrange);

    protected override void OnEnable()
    {
        Screen.Shared.Resized += Refresh;
        Refresh();
    }

    protected override void OnDisable() => Screen.Shared.Resized -= Refresh;

    private void Refresh() => Arrange!(Screen.Shared.Aspect >= WideAspect);
}
