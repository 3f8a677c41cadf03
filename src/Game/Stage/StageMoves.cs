namespace Bopster;

/// <summary>
/// Lets the parts of a scenery move with the music: what swings is at its turning point on the beat. Between two beats it
/// goes on by itself; without music it comes to rest. The longer the player's streak, the livelier it gets.
/// </summary>
public sealed class StageMoves : Component, ITickReceiver
{
    /// <summary>At this streak everything moves as far as it can: so many times its usual way.</summary>
    private const int FullStreak = 50;
    private const float LivelyReach = 1.9f;

    /// <summary>How fast the stage wakes up or calms down, in shares a second.</summary>
    private const float MoodSpeed = 1.5f;

    private readonly List<Mover> movers = [];
    private float mood;
    private int beats;
    private float sinceBeat;
    private float beatSeconds = 0.6f;

    /// <summary>Whole and part beats since the stage was made.</summary>
    private float Beat => beats + Math.Min(1, sinceBeat / beatSeconds);

    public void Tick(int bpm)
    {
        beats++;
        sinceBeat = 0;
        beatSeconds = 60f / Math.Max(1, bpm);
    }

    internal void Add(SceneObject scenery, IEnumerable<MoveData> moves)
    {
        var parts = scenery.GetAllInChildren<SpriteRenderer>(hidden: true);
        foreach (var move in moves)
        {
            int place = 0;
            foreach (var part in parts)
            {
                if (move.Parts.Any(name => Fits(name, part.Object.Name)))
                {
                    movers.Add(new(part, move, move.Phase + (move.Spread * place++)));
                }
            }

            if (place == 0)
            {
                Log.Error($"The scenery \"{scenery.Name}\" has no part \"{string.Join("\", \"", move.Parts)}\".");
            }
        }
    }

    protected override void Update()
    {
        sinceBeat += Time.FrameSeconds;
        float beat = Beat;
        float goal = Math.Min(1, (GameController.THIS?.hitStreak ?? 0) / (float)FullStreak);
        float step = MoodSpeed * Time.FrameSeconds;
        mood += Math.Clamp(goal - mood, -step, step);
        foreach (var mover in movers)
        {
            mover.MoveTo(beat, 1 + ((LivelyReach - 1) * mood));
        }
    }

    private static bool Fits(string wanted, string name) =>
        wanted.EndsWith('*') ? name.AsSpan().StartsWith(wanted.AsSpan(0, wanted.Length - 1)) : name == wanted;

    private sealed class Mover(SpriteRenderer part, MoveData move, float phase)
    {
        // A nod is down within the first tenth of a beat and back after half a beat.
        private const float NodDown = 0.1f;
        private const float NodBack = 0.5f;

        private readonly Vector3 restPosition = part.Transform.LocalPosition;
        private readonly float restAngle = part.Transform.Angle;
        private readonly Color restColor = part.Color;

        public void MoveTo(float beat, float reach)
        {
            float at = (beat / move.Beats) + phase;
            float within = at - MathF.Floor(at);
            float share = move.Nods ? Nod(within) : move.Falls ? 1 - (2 * within) : MathF.Cos(at * MathF.Tau);
            if (!move.Falls)
            {
                share *= reach;
            }

            var transform = part.Transform;
            if (move.Rise != 0 || move.Shift != 0)
            {
                transform.LocalPosition = restPosition + new Vector3(move.Shift * share, move.Rise * share, 0);
            }

            if (move.Turn != 0 || move.Spin != 0)
            {
                transform.Angle = restAngle + (move.Turn * share) + (move.Spin * beat % 360);
            }

            if (move.Grow != 0)
            {
                float scale = 1 + (move.Grow * share);
                transform.LocalScale = new(scale, scale, 1);
            }

            if (move.Fade != 0)
            {
                part.Color = restColor with { A = restColor.A * (1 - (move.Fade * (0.5f + (Math.Clamp(share, -1, 1) / 2)))) };
            }
        }

        private float Nod(float within)
        {
            float seconds = within * move.Beats;
            return seconds < NodDown ? seconds / NodDown
                : seconds < NodBack ? 0.5f + (0.5f * MathF.Cos((seconds - NodDown) / (NodBack - NodDown) * MathF.PI))
                : 0;
        }
    }
}
