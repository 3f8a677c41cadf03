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

    private const float AboveButton = 0.86f;

    private static readonly string[] Letters = ["D", "F", "J", "K"];
    private static readonly string[] Arrows = ["left", "down", "up", "right"];

    /// <summary>Of each lane, in all songs since the game was opened: first those of the letters, then those of the arrows.</summary>
    private static readonly PerRun<int[]> Hits = new(static () => new int[Letters.Length + Arrows.Length]);

    /// <summary>The lanes at the top belong to a second player, who has the arrows.</summary>
    public bool isUpper;

    private SceneObject?[] caps = [];

    private int FirstHit => isUpper ? Letters.Length : 0;

    /// <summary>Hangs the cap of a lane's key on something.</summary>
    public static SceneObject Hang(SceneObject on, int lane, float y, int order)
    {
        var cap = on.AddChild("key");
        cap.Transform.LocalY = y;
        cap.AddSprite("lesson/key", order);
        Ui.Text(cap.AddCanvas("letter", new(0, 0.04f), order + 1), Letters[lane], 32, Palette.Ink).Heavy();
        return cap;
    }

    /// <summary>The cap of a lane's key for a menu.</summary>
    public static Image Picture(SceneObject parent, int lane, bool isUpper, float width)
    {
        var cap = Ui.Image(parent, isUpper ? "battle/key-" + Arrows[lane] : "lesson/key", "key");
        float scale = width / cap.Rect.SizeDelta.X;
        cap.Rect.SizeDelta *= scale;
        cap.IsTouchable = false;
        if (!isUpper)
        {
            Ui.Text(cap, Letters[lane], 32 * scale, Palette.Ink).Heavy().Place(Anchor.Center, 0, 4 * scale);
        }

        return cap;
    }

    protected override void Start() => GameController.THIS!.onTouchBox += Learn;

    // The lanes come with the song, which may still be on its way.
    protected override void Update()
    {
        if (caps.Length == 0 && (isUpper ? GameController.THIS?.tTapArea2 : GameController.THIS?.tTapArea) is { } lanes)
        {
            caps = HangAll(lanes.Object);
        }
    }

    private SceneObject?[] HangAll(SceneObject lanes) =>
        [.. Letters.Select((_, lane) => Hits.Value[FirstHit + lane] < HitsToLearn ? HangOn(lanes.Find($"lane {lane}") ?? lanes, lane) : null)];

    private SceneObject HangOn(SceneObject button, int lane)
    {
        if (!isUpper)
        {
            return Hang(button, lane, BelowButton, Order);
        }

        var cap = button.AddChild("key");
        cap.Transform.LocalY = AboveButton;
        cap.AddSprite("battle/key-" + Arrows[lane], Order);
        return cap;
    }

    private void Learn(BoxBase? note)
    {
        if (note is not null && GameController.THIS is { } play && play.IsForTouch(note) && play.IsOnSide(note, isUpper)
            && note.lane < caps.Length && ++Hits.Value[FirstHit + note.lane] >= HitsToLearn)
        {
            caps[note.lane].Live()?.SetActive(false);
        }
    }
}
