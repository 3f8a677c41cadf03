using System.Collections;

namespace Bopster;

/// <summary>
/// Shows a film on its object. The picture follows the sound when there is one. Times are seconds.
/// </summary>
[Requires(typeof(AudioSource))]
public sealed class VideoPlayer : Component
{
    /// <summary>A film that isn't there after this long never comes.</summary>
    private const float LongestLoad = 10;

    private readonly List<Shot> shots = [];
    private double position;

    /// <summary>Where the film lies, such as "videos/lighthouse".</summary>
    public string Address { get; set; } = "";

    /// <summary>Where the film lies among the sprites.</summary>
    public int SortingOrder { get; set; }

    public bool PlaysOnAwake { get; set; } = true;

    public float Speed { get; set; } = 1;

    public bool IsPlaying { get; private set; }

    public double Length => shots.Count == 0 ? 0 : shots[^1].End;

    public double Position => Sound.Clip is null ? position : Sound.Position;

    public AudioSource Sound => Get<AudioSource>()!;

    public event Action? ReadyToStart;

    public event Action? LoadFailed;

    public event Action? SeekCompleted;

    public event Action? Started;

    public event Action? EndReached;

    /// <summary>Fetches the film without starting it; one of two events follows.</summary>
    public void Preload() => StartRoutine(Load());

    public void Play()
    {
        if (!IsPlaying)
        {
            IsPlaying = true;
            Sound.Pitch = Speed;
            Sound.Play();
            Started?.Invoke();
        }
    }

    public void Pause()
    {
        IsPlaying = false;
        Sound.Pause();
    }

    public void Seek(double seconds)
    {
        position = Math.Clamp(seconds, 0, Length);
        Sound.Position = position;
        Show();
        SeekCompleted?.Invoke();
    }

    protected override void OnWake() => Sound.Group = SoundManager.MusicGroup;

    protected override void Start()
    {
        if (PlaysOnAwake && Address.Length > 0)
        {
            ReadyToStart += Play;
            Preload();
        }
    }

    // A film is seen once and is large; a song that comes after it needs the room.
    protected override void OnDisable()
    {
        foreach (var part in Object.GetAllInChildren<SpriteRenderer>(hidden: true))
        {
            part.Sprite?.Page.Value.Release();
        }
    }

    protected override void Update()
    {
        if (!IsPlaying)
        {
            return;
        }

        position = Sound.Clip is null ? position + (Time.FrameSeconds * Speed) : Sound.Position;
        Show();
        if (position >= Length)
        {
            Pause();
            EndReached?.Invoke();
        }
    }

    private IEnumerator Load()
    {
        var load = Resources.LoadAside<VideoClip>(Address);
        double giveUp = Time.RealNow + LongestLoad;
        yield return Wait.Until(() => load.IsDone || Time.RealNow > giveUp);
        if (load.Result is not { } film || film.Shots.Any(shot => Resources.Load<Figure>(shot.Figure) is null))
        {
            Log.Warning($"There is no film \"{Address}\".");
            LoadFailed?.Invoke();
            yield break;
        }

        foreach (var shot in film.Shots)
        {
            Add(shot);
        }

        // Opened, not loaded: what is loaded stays in memory.
        Sound.Clip = film.Sound is null ? null : AudioClip.Open(World.Current.Sources.Package, film.Sound);
        Seek(0);
        ReadyToStart?.Invoke();
    }

    private void Add(VideoClip.Shot shot)
    {
        // Earlier shots lie on top: while the film waits for its start all are drawn, so that none is missing when its turn comes.
        var picture = Resources.Load<Figure>(shot.Figure)!.Build(_ => SortingOrder);
        picture.Transform.LocalPosition = new(0, 0, shots.Count);
        var moves = picture.Add<ClipPlayer>(c => (c.Clip, c.PlaysOnEnable, c.Speed) = (shot.Clip.ToClip(shot.Figure), false, 0));
        picture.Add<SoftLight>().Watch(moves.Clip!);
        Object.AddChild(picture);
        shots.Add(new Shot(moves, Length, Length + shot.Clip.Seconds));
    }

    // The clips stand still by themselves: each picture asks for its own moment.
    private void Show()
    {
        foreach (var shot in shots)
        {
            bool isShown = position >= shot.Start && (position < shot.End || shot.End >= Length);
            shot.Moves.Object.SetActive(isShown || position <= 0);
            if (shot.Moves.Object.IsActive)
            {
                shot.Moves.Play((float)Math.Max(0, position - shot.Start));
            }
        }
    }

    private sealed record Shot(ClipPlayer Moves, double Start, double End);
}
