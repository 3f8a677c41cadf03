/*
 * Puts the values of a clip onto a scene object and its children, whose paths are resolved once at
 * construction. Start only sets the moment; Step then advances it, wraps or clamps it at the
 * clip's length, writes the tracks' values and calls the events passed on the way. A hook may call
 * Start again in the middle of a step, so the count of starts is compared after such calls, and a
 * step that finds it changed leaves the new state alone.
 */
using Engine.UI;

namespace Engine.Motion;

/// <summary>One clip on one object: finds what its tracks move once, then shows any moment and calls the events on the way.</summary>
internal sealed class ClipRun
{
    private readonly SceneObject root;
    private readonly List<Track> tracks = [];

    // Events up to this moment have been called; what stands at 0 is still to come after a start.
    private float called;
    private bool isFresh;
    private int starts;

    public ClipRun(Clip clip, SceneObject root)
    {
        Clip = clip;
        this.root = root;
        foreach (var track in clip.Tracks)
        {
            // An empty path means the root itself. A track whose path leads nowhere is dropped
            // with a warning, and the others still play.
            if ((track.Path.Length == 0 ? root : root.Find(track.Path)) is { } target)
            {
                tracks.Add(new Track(track, target));
            }
            else
            {
                Log.Warning($"The clip \"{clip.Name}\" moves \"{track.Path}\", which \"{root.Name}\" does not have.");
            }
        }
    }

    public Clip Clip { get; }

    public float Seconds { get; private set; }

    /// <summary>How far the last step went beyond the end of a clip that stops there.</summary>
    public float Beyond { get; private set; }

    public bool HasEnded { get; private set; }

    /// <summary>The next step shows exactly this moment.</summary>
    public void Start(float seconds)
    {
        starts++;
        Seconds = seconds;
        // Events must lie after this mark to be called: a start at 0 sets -1, so those at 0 still
        // come, while a start at 0.5 skips those at 0.5 and before.
        called = seconds > 0 ? seconds : -1;
        isFresh = true;
        HasEnded = false;
        Beyond = 0;
    }

    public void Step(float seconds, bool stopsAtEnd)
    {
        // The first step after a start ignores the time that passed, so the chosen moment itself
        // is shown.
        Seconds += isFresh ? 0 : seconds;
        isFresh = false;
        int start = starts;
        // A looping clip without length takes the other branch and ends, as the loop below would
        // never finish with it.
        if (Clip.Loop && !stopsAtEnd && Clip.Seconds > 0)
        {
            // With a length of 2, a step to 4.5 calls the events up to 2 twice, then goes on at
            // 0.5.
            while (Seconds >= Clip.Seconds)
            {
                CallEvents(Clip.Seconds);
                // A hook has started the clip anew; subtracting a round now would spoil the moment
                // it chose.
                if (starts != start)
                {
                    return;
                }

                Seconds -= Clip.Seconds;
                called = -1;
            }
        }
        else if (Seconds >= Clip.Seconds)
        {
            // Only the step that reaches the end reports an excess; later ones, clamped again,
            // give 0.
            Beyond = HasEnded ? 0 : Seconds - Clip.Seconds;
            HasEnded = true;
            Seconds = Clip.Seconds;
        }

        // Values are written before the events are called, so hooks find the objects as they are
        // at this moment.
        Show();
        CallEvents(Seconds);
    }

    private void Show()
    {
        foreach (var track in tracks)
        {
            track.Show(Seconds);
        }
    }

    private void CallEvents(float until)
    {
        var events = Clip.Events;
        float from = called;
        // Moved on before any hook runs, because a Start from a hook sets its own mark, which must
        // not be overwritten afterwards.
        called = Math.Max(called, until);
        int start = starts;
        for (int i = 0; i < events.Count && starts == start; i++)
        {
            // Open at the start and closed at the end, so an event exactly on a step's moment is
            // called in that step and not again in the next.
            if (events[i].Seconds > from && events[i].Seconds <= until)
            {
                Call(events[i]);
            }
        }
    }

    private void Call(ClipEvent e)
    {
        bool isKnown = false;
        // The |= operator does not short-circuit, so a component is still asked after another has
        // answered.
        root.Tell<IClipHooks>(hooks => isKnown |= hooks.Call(e.Hook, e.Argument));
        if (!isKnown)
        {
            Log.Warning($"Nothing on \"{root.Name}\" answers the hook \"{e.Hook}\" of the clip \"{Clip.Name}\".");
        }
    }

    private sealed class Track(ClipTrack track, SceneObject target)
    {
        private readonly IReadOnlyList<ClipKey> keys = track.Keys;
        private readonly Transform transform = target.Transform;
        private readonly IColored? colored = track.Property == Animated.Alpha ? target.Get<IColored>() : null;
        private readonly SpriteRenderer? renderer = track.Property == Animated.Sprite ? target.Get<SpriteRenderer>() : null;
        private readonly Image? image = track.Property == Animated.Sprite ? target.Get<Image>() : null;
        /// <summary>
        /// Runs parallel to the keys, so the index of a key is also that of its sprite; they are
        /// looked up here and not while playing.
        /// </summary>
        private readonly Sprite?[] sprites = track.Property == Animated.Sprite
            ? [.. track.Keys.Select(k => k.Sprite is null ? null : Resources.Sprite(k.Sprite))]
            : [];

        public void Show(float seconds)
        {
            if (keys.Count == 0 || target.IsDestroyed)
            {
                return;
            }

            int at = 0;
            // Finds the last key reached, which relies on keys in ascending time. Before the first
            // key it stays at 0, and of two keys at one time the later wins.
            while (at + 1 < keys.Count && keys[at + 1].Seconds <= seconds)
            {
                at++;
            }

            switch (track.Property)
            {
                case Animated.Sprite:
                    if (renderer is not null)
                    {
                        renderer.Sprite = sprites[at];
                    }
                    else if (image is not null)
                    {
                        image.Sprite = sprites[at];
                    }

                    break;
                case Animated.Active:
                    target.SetActive(keys[at].Value > 0.5f);
                    break;
                default:
                    Set(ValueAt(at, seconds));
                    break;
            }
        }

        private float ValueAt(int at, float seconds)
        {
            var key = keys[at];
            if (at + 1 >= keys.Count || seconds <= key.Seconds)
            {
                return key.Value;
            }

            var next = keys[at + 1];
            // The next key lies after this moment and the current one before it, so the divisor is
            // above zero. From 10 at 1 s to 20 at 3 s, linear, 1.5 s gives a share of 0.25 and
            // 12.5.
            float share = (seconds - key.Seconds) / (next.Seconds - key.Seconds);
            return key.Value + ((next.Value - key.Value) * EaseCurve.At(key.Ease, share));
        }

        private void Set(float value)
        {
            switch (track.Property)
            {
                // The cases for RectTransform must stand before the plain ones, which would
                // otherwise take X and Y first.
                case Animated.X when transform is RectTransform rect:
                    rect.AnchoredPosition = rect.AnchoredPosition with { X = value };
                    break;
                case Animated.Y when transform is RectTransform rect:
                    rect.AnchoredPosition = rect.AnchoredPosition with { Y = value };
                    break;
                case Animated.X:
                    transform.LocalX = value;
                    break;
                case Animated.Y:
                    transform.LocalY = value;
                    break;
                case Animated.Z:
                    transform.LocalPosition = transform.LocalPosition with { Z = value };
                    break;
                case Animated.Angle:
                    transform.Angle = value;
                    break;
                case Animated.ScaleX:
                    transform.LocalScale = transform.LocalScale with { X = value };
                    break;
                case Animated.ScaleY:
                    transform.LocalScale = transform.LocalScale with { Y = value };
                    break;
                case Animated.Alpha when colored is not null:
                    colored.Color = colored.Color with { A = value };
                    break;
            }
        }
    }
}
