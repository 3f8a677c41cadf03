namespace Bopster;

/// <summary>
/// Keeps the child "SafeArea" of a canvas inside the part of the picture that nothing covers, and tells when the picture
/// changes its size. In a window that part is all of it.
/// </summary>
[Requires(typeof(Canvas))]
public sealed class CanvasHelper : Component
{
    private static readonly PerRun<Shared> State = new(static () => new Shared());

    private RectTransform? safeAreaRect;

    /// <summary>Raised once for each change, however many canvases there are.</summary>
    public static event Action? onResolutionChange
    {
        add => State.Value.Changed += value;
        remove => State.Value.Changed -= value;
    }

    /// <summary>Whether the picture was wider than high when its size last changed.</summary>
    public static bool isLandscape => State.Value.IsLandscape;

    /// <summary>In canvas units, of the canvas that woke first.</summary>
    public static Vector2 GetCanvasSize() => State.Value.Canvases is [var first, ..] ? first.Get<Canvas>()!.Size : Vector2.Zero;

    /// <summary>By how much the child is larger than the safe area itself: 0 for one that just covers it. Without a child, the canvas.</summary>
    public static Vector2 GetSafeAreaSize() =>
        State.Value.Canvases.Find(c => c.safeAreaRect is not null)?.safeAreaRect!.SizeDelta ?? GetCanvasSize();

    public void FitToSafeArea()
    {
        if (safeAreaRect is not null)
        {
            safeAreaRect.AnchorMin = Vector2.Zero;
            safeAreaRect.AnchorMax = Vector2.One;
        }
    }

    protected override void OnWake()
    {
        safeAreaRect = Object.Find("SafeArea")?.Transform as RectTransform;
        State.Value.Canvases.Add(this);
    }

    protected override void Start() => FitToSafeArea();

    protected override void OnDestroy() => State.Value.Canvases.Remove(this);

    /// <summary>What all canvases of a run have in common.</summary>
    private sealed class Shared
    {
        public Shared() => Screen.Shared.Resized += () =>
        {
            IsLandscape = Screen.Shared.Width > Screen.Shared.Height;
            Changed?.Invoke();
        };

        public event Action? Changed;

        public List<CanvasHelper> Canvases { get; } = [];

        public bool IsLandscape { get; private set; }
    }
}
