namespace Bopster.Skyrail;

/// <summary>
/// Lays the road: a short row of platforms ahead of the ball, one for each of the player's notes, where the ball will be shortly after the
/// note. At every landing the oldest goes and a new one comes.
/// </summary>
public sealed class LevelGenerator : Component
{
    private const int MostFailures = 50;

    /// <summary>The ball looks so far ahead.</summary>
    private const int LeastPlatforms = 3;

    /// <summary>Platforms behind the last note lie so many seconds apart.</summary>
    private const float EmptySeconds = 30;
    private const float NoGap = 9999;
    private const float SightDistance = 80;
    private const int MiddleLane = 2;

    /// <summary>From a lane's middle to the next.</summary>
    public const float LaneWidth = 2;
    private const string Moving = "Moving";

    private static readonly Vector3 PlateScale = new(4.5f, 1, 1);
    private const float PlateY = -0.2f;

    /// <summary>For players whose experience no entry of the table names.</summary>
    private static readonly DNBChangeLaneConfig OtherLaneConfig = new(0, 0, 1.5f, 0.9f, 0.4f, 0.2f);

    public int platformsDrawn = 7;
    public Player player = null!;
    public Pool platformPool = null!;
    public Pool movingPlatformPool = null!;
    public Pool platformBackPool = null!;
    public SkyrailGameController gameController = null!;

    /// <summary>The signs of the lanes, by the note's id.</summary>
    public Sprite[] iconSpriteList = [];

    public List<SceneObject> platforms = [];

    /// <summary>The plates behind them, in the same order.</summary>
    public List<SceneObject> platformBacks = [];
    public float[] lanePositions = [-2 * LaneWidth, -LaneWidth, 0, LaneWidth, 2 * LaneWidth];
    public DNBChangeLaneConfig laneConfig = OtherLaneConfig;

    /// <summary>Percent; it stays when a new run begins.</summary>
    public float movingChance;
    public float lastPlacedTime;

    /// <summary>Takes the platform that the ball has left away, adds one at the end, and gives the one to which the ball goes next.</summary>
    public Transform GetNextPlatform
    {
        get
        {
            var target = platforms[2].Transform;
            TakeBack(0);
            platforms.RemoveAt(0);
            platformBacks.RemoveAt(0);
            AddNext();
            return target;
        }
    }

    private SkyrailMusicController Notes => gameController.musicController;

    public Transform GetSpecificPlatform(int index) => platforms[index].Transform;

    public Transform GetSpecificPlatformBack(int index) => platformBacks[index].Transform;

    /// <summary>The place on the road at which the ball is when the note of a time is heard.</summary>
    public float PlaceOf(float time) => (time + SkyrailMusicController.ArrivalDelay) * player.SpeedMoving;

    /// <summary>Lays the beginning of the road.</summary>
    public void Init()
    {
        for (int i = 0; i < platforms.Count; i++)
        {
            TakeBack(i);
        }

        platforms.Clear();
        platformBacks.Clear();
        Add(platformPool.GetItem, null, 0);
        for (int failures = 0; platforms.Count < platformsDrawn && failures < MostFailures;)
        {
            if (Notes.GetNextNote(gameController.isMustHit) is { } note && note.time - lastPlacedTime >= SkyrailTuning.MIN_NOTE_GAP)
            {
                Add(platformPool.GetItem, note, note.time);
            }
            else
            {
                failures++;
            }
        }

        while (platforms.Count < LeastPlatforms)
        {
            AddNext();
        }
    }

    /// <summary>Whether a ball of a size touches any platform.</summary>
    public bool IsTouched(Vector3 middle, float radius)
    {
        foreach (var platform in platforms)
        {
            if (platform.IsActive && platform.Get<Platform>()!.IsTouchedBy(middle, radius))
            {
                return true;
            }
        }

        return false;
    }

    /// <summary>The lane of a new platform: to the side to which the notes go, and the farther the more time there is.</summary>
    public int ChooseLane(SceneObject? previous, SceneObject next)
    {
        if (previous?.Get<Platform>() is not { } before)
        {
            return MiddleLane;
        }

        var platform = next.Get<Platform>()!;
        if (platform.noteID == before.noteID || (platform.noteID, before.noteID) is (1, 2) or (2, 1))
        {
            return before.currentLane;
        }

        float gap = platform.timePlay - before.timePlay;
        int step = gap >= laneConfig.time_change_4_lane ? Chance.Shared.Range(3, 5)
            : gap >= laneConfig.time_change_3_lane ? Chance.Shared.Range(2, 4)
            : gap >= laneConfig.time_change_2_lane ? 2
            : 1;
        int lane = before.currentLane + (platform.noteID > before.noteID ? step : -step);
        return Math.Clamp(lane, 0, lanePositions.Length - 1);
    }

    /// <summary>Whether the new platform moves. Each that could and doesn't makes it likelier for the next.</summary>
    public bool IsPlatformMoving(float gapAfter, float gapBefore)
    {
        int draw = Chance.Shared.Range(0, 100);
        return gapAfter >= SkyrailTuning.MOVING_MIN_GAP_AFTER && gapBefore >= SkyrailTuning.MOVING_MIN_GAP_BEFORE && IsProbabilityMovingNote(draw);
    }

    public bool IsProbabilityMovingNote(float draw)
    {
        bool isMoving = draw <= movingChance;
        movingChance = isMoving ? SkyrailTuning.MOVING_CHANCE_STEP : movingChance + SkyrailTuning.MOVING_CHANCE_STEP;
        return isMoving;
    }

    protected override void Start() => InitPlatformPosXConfig();

    protected override void FixedStep()
    {
        foreach (var platform in platforms)
        {
            platform.SetActive(platform.Transform.Position.Z - player.Transform.Position.Z < SightDistance);
        }
    }

    private void InitPlatformPosXConfig()
    {
        int experience = PlayerStats.GetPlayerExp();
        laneConfig = SkyrailTuning.laneChangeConfigs.FirstOrDefault(c => experience >= c.exp_from && experience < c.exp_to) ?? OtherLaneConfig;
    }

    private void AddNext()
    {
        var note = Notes.GetNextNote(gameController.isMustHit);
        while (note is not null && note.time - lastPlacedTime < SkyrailTuning.MIN_NOTE_GAP)
        {
            note = Notes.GetNextNote(gameController.isMustHit);
        }

        float time = note?.time ?? lastPlacedTime + EmptySeconds;
        float gapAfter = Notes.GetNextNoteTemp(gameController.isMustHit)?.time - time ?? NoGap;
        var pool = IsPlatformMoving(gapAfter, time - lastPlacedTime) ? movingPlatformPool : platformPool;
        var platform = pool.GetItem;
        platform.Get<Animator>()?.SetTrigger("Spawn");
        Add(platform, note, time);
    }

    private void Add(SceneObject sceneObject, SkyrailTileNote? note, float time)
    {
        var platform = sceneObject.Get<Platform>()!;
        if (note is null)
        {
            platform.Clear();
        }
        else
        {
            platform.SetSprite(note.lane, iconSpriteList[note.lane % iconSpriteList.Length]);
        }

        platform.noteData = note;
        platform.timePlay = time;
        Reposition(sceneObject);
        platforms.Add(sceneObject);
        var plate = platformBackPool.GetItem;
        plate.Transform.LocalScale = PlateScale;
        plate.Transform.Position = new(0, PlateY, sceneObject.Transform.Position.Z);
        platformBacks.Add(plate);
    }

    private void Reposition(SceneObject sceneObject)
    {
        var platform = sceneObject.Get<Platform>()!;
        platform.currentLane = ChooseLane(platforms.LastOrDefault(), sceneObject);
        sceneObject.Transform.Position = new(lanePositions[platform.currentLane], sceneObject.Transform.Position.Y, PlaceOf(platform.timePlay));
        sceneObject.Get<MovingLoop>()?.Enabled = true;
        lastPlacedTime = platform.timePlay;
    }

    private void TakeBack(int index)
    {
        var platform = platforms[index];
        (platform.Tag == Moving ? movingPlatformPool : platformPool).ReturnItem(platform, false);
        platformBacks[index].Get<Platform>()!.Reset();
        platformBackPool.ReturnItem(platformBacks[index], false);
    }
}
