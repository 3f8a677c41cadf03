using Engine.Drawing;

namespace Bopster;

/// <summary>
/// Warns a player who is nearly out of breath: the sides of the picture glow red, stronger with every beat. Without flashes of
/// light they glow evenly. Stands on the camera.
/// </summary>
public sealed class DangerGlow : Renderer
{
    private const float Strength = 0.55f;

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
        bool isInDanger = GameController.THIS is { gameState: GameState.PLAYING, healthBar.IsLosing: true };
        shown = Math.Clamp(shown + ((isInDanger ? 1 : -1) * Time.FrameSeconds / FadeSeconds), 0, 1);
    }
}
