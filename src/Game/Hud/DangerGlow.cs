using Engine.Drawing;

namespace Bopster;

/// <summary>
/// Warns a player who runs out of breath, some notes before the song is lost: the sides of the picture glow red, stronger with every
/// beat and the less is left. Without flashes of light they glow evenly. Stands on the camera.
/// </summary>
public sealed class DangerGlow : Renderer
{
    private const float Strength = 0.65f;

    /// <summary>It begins at this share of the health. What the opponent sings before the player's first note leaves more.</summary>
    private const float WarningShare = 0.4f;

    /// <summary>Share of the picture's height that it reaches into the picture.</summary>
    private const float Reach = 0.11f;

    /// <summary>What is left of it between two beats.</summary>
    private const float Calm = 0.45f;
    private const float PulseSeconds = 0.45f;
    private const float FadeSeconds = 0.4f;

    private static readonly Color Red = Color.Hex("#FF3B4E");

    private float shown;
    private float sinceBeat = PulseSeconds;

    public override void Draw(DrawList list)
    {
        if (shown <= 0)
        {
            return;
        }

        float height = Get<Camera>()!.Size;
        float width = height * Screen.Shared.Aspect;
        float beat = SettingController.isFlashLightEnable ? Math.Max(0, 1 - (sinceBeat / PulseSeconds)) : 0;
        float pulse = Calm + ((1 - Calm) * beat);
        var (edge, inner) = (Red with { A = Strength * shown * pulse }, Red with { A = 0 });
        var matrix = Transform.WorldMatrix;
        for (int side = -1; side <= 1; side += 2)
        {
            float outside = side * width, inside = side * (width - (2 * height * Reach));
            list.Quad(
                Texture.White,
                new(At(outside, height), default, edge),
                new(At(inside, height), default, inner),
                new(At(inside, -height), default, inner),
                new(At(outside, -height), default, edge));
        }

        Vector3 At(float x, float y) => Vector3.Transform(new Vector3(x, y, 0), matrix);
    }

    protected override void Start() => GameController.THIS!.musicController.onBPMTick += _ => sinceBeat = 0;

    protected override void Update()
    {
        sinceBeat += Time.FrameSeconds;
        float share = GameController.THIS is { gameState: GameState.PLAYING } play ? play.healthBar.Share : 1;
        float goal = share <= WarningShare ? 1 - share : 0;
        float step = Time.FrameSeconds / FadeSeconds;
        shown = Math.Clamp(goal, shown - step, shown + step);
    }
}
