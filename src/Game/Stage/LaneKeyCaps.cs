namespace Bopster;

/// <summary>
/// Hangs the cap of its key on each lane until the player has found that key. Who opens the game again has to find it anew, and
/// who has skipped the first lesson learns it here.
/// </summary>
public sealed class LaneKeyCaps : Component
{
    private const int HitsToLearn = 3;

    /// <summary>Above the lanes' buttons, below the words for a hit.</summary>
    private const int Order = 118;
    private const float BelowButton = -0.66f;

    private static readonly string[] Letters = ["D", "F", "J", "K"];

    /// <summary>Of each lane, in all songs since the game was opened.</summary>
    private static readonly PerRun<int[]> Hits = new(static () => new int[Letters.Length]);

    private SceneObject?[] caps = [];

    /// <summary>Hangs the cap of a lane's key on something.</summary>
    public static SceneObject Hang(SceneObject on, int lane, float y, int order)
    {
        var cap = on.AddChild("key");
        cap.Transform.LocalY = y;
        cap.AddSprite("lesson/key", order);
        Ui.Text(cap.AddCanvas("letter", new(0, 0.04f), order + 1), Letters[lane], 32, Palette.Ink).Heavy();
        return cap;
    }

    protected override void Start() => GameController.THIS!.onTouchBox += Learn;

    // The lanes come with the song, which may still be on its way.
    protected override void Update()
    {
        if (caps.Length == 0 && GameController.THIS?.tTapArea is { } lanes)
        {
            caps = [.. Letters.Select((_, lane) => Hits.Value[lane] < HitsToLearn ? Hang(lanes.Object.Find($"lane {lane}") ?? lanes.Object, lane, BelowButton, Order) : null)];
        }
    }

    private void Learn(BoxBase? note)
    {
        if (note is { isOpponent: false } && note.lane < caps.Length && ++Hits.Value[note.lane] >= HitsToLearn)
        {
            caps[note.lane].Live()?.SetActive(false);
        }
    }
}
