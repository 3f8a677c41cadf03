namespace Bopster.Game.Tests.Play;

/// <summary>Presses every note at its time, and watches how far the notes are from the music.</summary>
/// <param name="isUpper">In a battle of two: sings the upper half, with the arrows, or the lower one.</param>
internal sealed class Robot(GameRun run, bool isUpper = false)
{
    private readonly Key[] keys = LaneKeys.Of(isUpper);

    private readonly Dictionary<int, BoxBase> held = [];

    /// <summary>Seconds by which every press comes too late.</summary>
    public float Late { get; init; }

    /// <summary>In seconds.</summary>
    public float WidestGap { get; private set; }

    /// <summary>How far the notes that are on their way stand from where the song time wants them, in seconds.</summary>
    public static float Gap(GameRun run) => run.Notes.Where(n => !n.isTouched).Select(note =>
    {
        float away = (note.Transform.Position.Y - run.Game.perfectArea.Position.Y) / run.Game.boxSpeed;
        return MathF.Abs(away - (GameRun.DueTime(note) - run.SongTime));
    }).DefaultIfEmpty().Max();

    public void Play(ScriptedInput input)
    {
        if (GameController.THIS is not { gameState: GameState.PLAYING })
        {
            return;
        }

        foreach (var (lane, note) in held.Where(h => h.Value.isTouchEnded || !h.Value.Object.IsActive).ToArray())
        {
            input.KeyUp(keys[lane]);
            held.Remove(lane);
        }

        foreach (var note in run.Notes)
        {
            float late = run.SongTime - GameRun.DueTime(note) - Late;
            if (run.Game.IsForTouch(note) && run.Game.IsOnSide(note, isUpper) && !note.isTouched && late >= 0 && held.TryAdd(note.lane, note))
            {
                input.KeyDown(keys[note.lane], late);
            }
        }
    }

    /// <summary>Measures the gap as the frame left it.</summary>
    public void Look()
    {
        if (run.SongTime > 0 && run.Game.isPlaying())
        {
            WidestGap = Math.Max(WidestGap, Gap(run));
        }
    }
}
