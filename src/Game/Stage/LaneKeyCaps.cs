namespace Bopster;

/// <summary>
/// Hangs the cap of its key on each lane until the player has found that key. A song begins with all of them until all are found. Who
/// opens the game again has to find them anew, and who has skipped the first lesson learns them here.
/// </summary>
public sealed class LaneKeyCaps : Component
{
    private const int HitsToLearn = 3;

    /// <summary>Of each lane, in all songs since the game was opened, by the scene; each has its own place for the keys.</summary>
    private static readonly PerRun<Dictionary<(string Scene, bool IsUpper), int[]>> Hits = new(static () => []);

    /// <summary>The lanes at the top belong to a second player, who has the arrows.</summary>
    public bool isUpper;

    /// <summary>Above the middle of the lane's button.</summary>
    public float height = -0.54f;
    public float scale = 1;

    /// <summary>Above the lanes' buttons, below the words for a hit.</summary>
    public int order = 118;

    private SceneObject?[] caps = [];
    private int[] hits = null!;

    /// <summary>Some hang where the words for a hit usually stand.</summary>
    public bool AreBelowLanes => height < 0 && Array.Exists(caps, static cap => cap.Live() is { ActiveSelf: true });

    /// <summary>Hangs the cap of a key on something.</summary>
    public static SceneObject Hang(SceneObject on, Key key, Vector2 place, int order)
    {
        var cap = on.AddChild("key");
        cap.Transform.LocalPosition = new(place, 0);
        cap.AddSprite(DrawingOf(key), order);
        if (IsLetter(key))
        {
            Ui.Text(cap.AddCanvas("letter", new(0, 0.04f), order + 1), key.ToString(), 32, Palette.Ink).Heavy();
        }

        return cap;
    }

    /// <summary>The cap of a key for a menu.</summary>
    public static Image Picture(SceneObject parent, Key key, float width)
    {
        var cap = Ui.Image(parent, DrawingOf(key), "key");
        float scale = width / cap.Rect.SizeDelta.X;
        cap.Rect.SizeDelta *= scale;
        cap.IsTouchable = false;
        if (IsLetter(key))
        {
            Ui.Text(cap, key.ToString(), 32 * scale, Palette.Ink).Heavy().Place(Anchor.Center, 0, 4 * scale);
        }

        return cap;
    }

    protected override void Start()
    {
        var key = (World.Current.Scenes.Active.Name, isUpper);
        hits = Hits.Value.TryGetValue(key, out var known) && Array.TrueForAll(known, static count => count >= HitsToLearn)
            ? known
            : Hits.Value[key] = new int[NoteSkin.Lanes];
        GameController.THIS!.onTouchBox += Learn;
    }

    // The lanes come with the song, which may still be on its way.
    protected override void Update()
    {
        if (caps.Length == 0 && (isUpper ? GameController.THIS?.tTapArea2 : GameController.THIS?.tTapArea) is { } lanes)
        {
            caps = HangAll(lanes.Object);
        }
    }

    private static bool IsLetter(Key key) => key is >= Key.A and <= Key.Z;

    // A letter is written on the empty cap; every other key has a drawing of its own.
    private static string DrawingOf(Key key) => IsLetter(key) ? "lesson/key" : "battle/key-" + key.ToString().ToLowerInvariant();

    private SceneObject?[] HangAll(SceneObject lanes) => [.. hits.Select((count, lane) => count < HitsToLearn ? HangOn(lanes, lane) : null)];

    private SceneObject HangOn(SceneObject lanes, int lane)
    {
        var button = lanes.Find($"lane {lane}");
        var cap = Hang(button ?? lanes, LaneKeys.Of(isUpper)[lane], new(button is null ? NoteSkin.LaneX(lane) : 0, height), order);
        cap.Transform.LocalScale = new(scale);
        return cap;
    }

    private void Learn(BoxBase? note)
    {
        if (note is not null && GameController.THIS is { } play && play.IsForTouch(note) && play.IsOnSide(note, isUpper)
            && note.lane < caps.Length && ++hits[note.lane] >= HitsToLearn)
        {
            caps[note.lane].Live()?.SetActive(false);
        }
    }
}
