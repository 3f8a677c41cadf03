namespace Bopster;

/// <summary>
/// For players who can't stand flashes of light and have switched them off: what the clips on this object make bright or dark
/// gets there slowly, so that thunder is a cloud that passes and a flicker is hardly seen. A part called "flash" isn't seen at all.
/// </summary>
public sealed class SoftLight : Component
{
    /// <summary>Seconds from dark to bright. What flickers three times a second then changes by a tenth, which eyes can stand.</summary>
    private const float Seconds = 1.6f;

    private readonly List<Light> lights = [];

    /// <summary>Softens the light of everything that a clip on this object fades, shows or hides.</summary>
    public void Watch(Clip clip)
    {
        foreach (var track in clip.Tracks)
        {
            if ((track.Path.Length == 0 ? Object : Object.Find(track.Path)) is not { } part)
            {
                continue;
            }

            if (track.Property == Animated.Alpha)
            {
                Watch(part);
            }
            else if (track.Property == Animated.Active)
            {
                // What hangs on it comes and goes with it.
                part.GetAllInChildren<SpriteRenderer>(hidden: true).ForEach(renderer => Watch(renderer.Object));
            }
        }
    }

    protected override void OnEnable() => lights.ForEach(static light => light.Begin());

    protected override void LateUpdate()
    {
        if (SettingController.isFlashLightEnable)
        {
            return;
        }

        float step = Time.FrameSeconds / Seconds;
        foreach (var light in lights)
        {
            light.Soften(step);
        }
    }

    private void Watch(SceneObject part)
    {
        if (part.Get<IColored>() is { } colored && !lights.Exists(light => light.Part == part))
        {
            lights.Add(new(part, colored));
        }
    }

    private sealed class Light(SceneObject part, IColored colored)
    {
        private readonly bool isFlash = part.Name.StartsWith("flash", StringComparison.Ordinal);
        private float wanted;
        private float? shown;

        public SceneObject Part => part;

        public void Begin() => shown = null;

        public void Soften(float step)
        {
            // Another brightness than the one shown last comes from a clip.
            float now = colored.Color.A;
            wanted = now == shown ? wanted : now;
            float next = isFlash ? 0
                : shown is not { } last ? now
                : part.IsActive ? last + Math.Clamp(wanted - last, -step, step)
                : 0;
            shown = next;
            if (next != now)
            {
                colored.Color = colored.Color with { A = next };
            }
        }
    }
}
