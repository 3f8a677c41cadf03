using System.Numerics;

namespace Engine.UI;

/// <summary>
/// Shows which control the keys have selected, with one drawing round every kind of control. It comes with the first key, goes from
/// one control to the next, breathes while it waits, and leaves with the mouse. It stands on a canvas of its own above all menus.
/// </summary>
public sealed class KeyMark : Component
{
    private const float ComeSeconds = 0.15f;
    private const float GlideSeconds = 0.1f;
    private const float GoSeconds = 0.1f;
    private const float SizeAtFirst = 1.3f;
    private const float BreathSeconds = 1.2f;
    private const float Breath = 2;

    /// <summary>Controls lower than this have a thinner mark, closer to them.</summary>
    private const float SmallHeight = 80;
    private const float SmallThickness = 0.72f;

    private Frame now;
    private Frame before;
    private bool isComing;
    private double since;

    /// <summary>The control that it is round.</summary>
    public Control? Marked { get; private set; }

    /// <summary>Round most controls; it stretches, and its borders keep their size.</summary>
    public required Image Square { get; init; }

    /// <summary>The same for round controls.</summary>
    public required Image Round { get; init; }

    protected internal override void LateUpdate()
    {
        var marked = InputState.Shared.KeyFocus.Marked;
        if (marked is { IsActiveAndEnabled: false })
        {
            // It has just been closed, and in the next frame the keys will be elsewhere.
            return;
        }

        if (marked != Marked)
        {
            if (Marked is { IsInReach: false } && (marked is null || !Marked.IsAlive()))
            {
                // What has gone with its screen, or under the next one, takes its mark along.
                (Marked, now) = (null, now with { Alpha = 0 });
            }

            (isComing, before, since, Marked) = (Marked is null, now, Time.RealNow, marked);
        }

        float seconds = (float)(Time.RealNow - since);
        if (marked is null)
        {
            Show(before with { Alpha = before.Alpha * (1 - Math.Min(1, seconds / GoSeconds)) });
            return;
        }

        var frame = Frame.Around(marked);
        frame.Size += new Vector2(Breath * (1 - MathF.Cos(seconds * MathF.Tau / BreathSeconds)));
        if (isComing)
        {
            frame.Size *= SizeAtFirst + ((1 - SizeAtFirst) * EaseCurve.At(Ease.OutBack, Math.Min(1, seconds / ComeSeconds)));
        }
        else if (seconds < GlideSeconds)
        {
            frame = Frame.Between(before, frame, EaseCurve.At(Ease.OutQuad, seconds / GlideSeconds));
        }

        Show(frame);
    }

    private void Show(in Frame frame)
    {
        now = frame;
        Show(Square, frame, !frame.IsRound && frame.Alpha > 0);

        // Round a large round control it is thicker: with longer sides it would be no ring.
        float whole = frame.Size.Y / (Round.Sprite?.Size.Y ?? 1);
        Show(Round, frame with { Thickness = Math.Max(frame.Thickness, whole) }, frame.IsRound && frame.Alpha > 0);
    }

    private static void Show(Image image, in Frame frame, bool isShown)
    {
        image.Object.SetActive(isShown);
        if (isShown)
        {
            image.Color = Color.White with { A = frame.Alpha };
            image.Rect.LocalScale = new(frame.Thickness, frame.Thickness, 1);
            image.Rect.Place(Anchor.Center, frame.Middle, frame.Size / frame.Thickness);
        }
    }

    /// <summary>A place for the mark, in canvas units from the middle of the picture.</summary>
    private record struct Frame(Vector2 Middle, Vector2 Size, float Thickness, float Alpha, bool IsRound)
    {
        /// <summary>Where the control is seen, also while a panel still moves to its place.</summary>
        public static Frame Around(Control control)
        {
            const float Beyond = 30;
            const float BeyondSmall = 26;
            const float BeyondSmallRound = 22;
            var face = control.Face ?? control.Rect();
            var canvas = face.Object.GetInParent<Canvas>()!;
            var state = canvas.StateOf(face.Object.Parent);
            var view = face.WorldMatrix * state.View;
            var box = WithWords(face);
            Vector2 screen = new(Screen.Shared.Width, Screen.Shared.Height);
            var units = screen / (2 * canvas.PixelsPerCanvasUnit);
            var low = Seen(box.X, box.Y);
            var high = Seen(box.Z, box.W);

            // A control that hangs crooked has its mark upright, and as large as if it hung straight.
            Vector2 size = new(Vector2.Distance(low, Seen(box.Z, box.Y)), Vector2.Distance(low, Seen(box.X, box.W)));
            bool isSmall = face.Size.Y < SmallHeight;
            float beyond = !isSmall ? Beyond : control.IsRound ? BeyondSmallRound : BeyondSmall;
            return new((low + high) / 2, size + new Vector2(2 * beyond), isSmall ? SmallThickness : 1, state.Alpha, control.IsRound);

            Vector2 Seen(float x, float y)
            {
                var point = Vector3.Transform(new Vector3(x, y, 0), view);
                return new Vector2(point.X, point.Y) * units;
            }
        }

        public static Frame Between(in Frame a, in Frame b, float share) => b with
        {
            Middle = Vector2.Lerp(a.Middle, b.Middle, share),
            Size = Vector2.Lerp(a.Size, b.Size, share),
            Thickness = float.Lerp(a.Thickness, b.Thickness, share),
        };

        // A word under a picture belongs to it, and stays free of the mark.
        private static Vector4 WithWords(RectTransform face)
        {
            const float Free = 8;
            var box = face.Box;
            foreach (var child in face.Object.Children)
            {
                if (child.IsActive && child.Get<Text>() is { } text)
                {
                    var place = text.Rect.LocalPosition;
                    var words = text.Rect.Box;
                    float below = place.Y + words.Y;
                    box = new(
                        Math.Min(box.X, place.X + words.X),
                        below < box.Y ? below - Free : box.Y,
                        Math.Max(box.Z, place.X + words.Z),
                        Math.Max(box.W, place.Y + words.W));
                }
            }

            return box;
        }
    }
}
