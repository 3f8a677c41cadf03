namespace Bopster.Skyrail;

/// <summary>
/// The ball. It travels along the road with the music and hops from platform to platform, so that it comes down with each note; the player
/// only steers it to the side. While the next note is far, it rides on the platform on which it stands.
/// </summary>
public sealed partial class Player : Component
{
    /// <summary>The longest time in the air, in seconds.</summary>
    private const float LongestHop = 1;

    /// <summary>After a picture that stood still for longer nobody could have steered: the ball goes back, and the music with it.</summary>
    private const float LongestFrame = 1;

    private const float MostHeight = 4;
    private const float HeightShare = 0.1f;
    private const float Radius = 0.5f;

    /// <summary>The ball comes down so far above the middle of a platform.</summary>
    private static readonly Vector3 Above = new(0, 0.3f, 0);

    public SkyrailGameController gameController = null!;

    /// <summary>World units a second.</summary>
    public float SpeedMoving = 10;
    public float jumpHeigh = 5;
    public ParticleSystem? hitEffect;

    /// <summary>The ball itself; its parent is the place on the road.</summary>
    public Transform jumpingPart = null!;
    public FallingBody ballBody = null!;
    public BallLook look = null!;

    /// <summary>How much of the hop is done, from 0 to 1, and how high the ball is then, as a share of its highest.</summary>
    public float hopProgress;
    public float arcFactor;
    public bool isMoving;

    /// <summary>From here the ball hops, or has hopped.</summary>
    public Transform? currentPlatform;
    public Transform? targetPlatform;
    public Transform? targetBackPlate;

    // Where the hop begins: on the platform, wherever that has drifted, or in the water beside it.
    private Vector3 hopStart;
    private bool isOnPlatform;
    private float lastSongTime;

    /// <summary>Where the ball came down last.</summary>
    public Vector3 Landing { get; private set; }

    /// <summary>Seconds until the ball comes down; 0 while it waits for the music.</summary>
    public float SecondsToLanding => targetPlatform is { } target ? Math.Max(0, (target.Position.Z - Transform.Position.Z) / SpeedMoving) : 0;

    private static LevelGenerator Road => SkyrailGameManager.ins!.levelGenerator;

    private float SongTime => gameController.musicController.GetCurrentTimePlay();

    /// <summary>Takes the speed of the song; it stays the same to its end.</summary>
    public void ChangeSpeed()
    {
        var level = LevelController.ins!;
        SpeedMoving = (SkyrailTuning.BASE_SPEED + gameController.musicController.levelData.speedOffset)
            * level.GetCurrentSong().GetSpeedMultiple(level.gameDifficultMode) * ActiveBoostFlags.GetSpeedFactor();
    }

    public void StartMoving()
    {
        isMoving = true;
        lastSongTime = SongTime;
    }

    /// <summary>Lets the ball go: it flies on and falls into the water.</summary>
    public void StopMoving()
    {
        if (isMoving)
        {
            isMoving = false;
            ballBody.Throw(Vector3.UnitZ * SpeedMoving);
        }
    }

    /// <summary>Puts the ball back on the platform from which it hopped last, and the music to that moment.</summary>
    public void Revive()
    {
        isMoving = false;
        ballBody.isKinematic = true;
        if (currentPlatform?.Object.Get<Platform>() is not { } platform)
        {
            return;
        }

        platform.Get<MovingLoop>()?.Enabled = false;
        platform.look?.Rise();
        currentPlatform.Position = currentPlatform.Position with { Z = Road.PlaceOf(platform.timePlay) };
        StandOn(currentPlatform);
        gameController.musicController.SetTimePlayMusic(platform.timePlay);
    }

    /// <summary>Puts the ball at the beginning of the road.</summary>
    public void Reset()
    {
        isMoving = false;
        ballBody.isKinematic = true;
        currentPlatform = targetPlatform = targetBackPlate = null;
        StandOn(Road.GetSpecificPlatform(0));
    }

    protected override void Update()
    {
        if (IsSteered)
        {
            Steer(Time.FrameSeconds);
        }
        else
        {
            LetGo();
        }

        if (gameController.gameState == GameState.PAUSE)
        {
            return;
        }

        if (isMoving)
        {
            Travel();
        }
        else if (IsSteered && isOnPlatform)
        {
            Ride();
        }
    }

    private void Travel()
    {
        float time = SongTime;
        if (time - lastSongTime > LongestFrame)
        {
            Revive();
            StartMoving();
            return;
        }

        lastSongTime = time;
        currentPlatform ??= Road.GetSpecificPlatform(0);
        targetPlatform ??= Road.GetSpecificPlatform(1);
        targetBackPlate ??= Road.GetSpecificPlatformBack(1);
        while (isMoving && time * SpeedMoving >= targetPlatform.Position.Z)
        {
            Land(targetPlatform);
        }

        if (!isMoving)
        {
            // That was one miss too many.
            return;
        }

        // Who stands on a platform waits there until the music has come to it.
        MoveTo(Math.Max(time * SpeedMoving, hopStart.Z));
        if (targetPlatform.Position.Z - Transform.Position.Z > LongestHop * SpeedMoving)
        {
            Ride();
        }
        else
        {
            Hop(targetPlatform.Position);
        }
    }

    private void MoveTo(float z) => Transform.Position = Transform.Position with { Z = z };

    // Platform and ball drift along together, wherever the player steers.
    private void Ride()
    {
        Vector3 place = new(lateralOffset, 0, Transform.Position.Z);
        if (isOnPlatform)
        {
            (currentPlatform ?? Road.GetSpecificPlatform(0)).Position += place - hopStart;
        }

        hopStart = place;
        (hopProgress, arcFactor) = (0, 0);
        jumpingPart.LocalPosition = new(lateralOffset, 0, 0);
    }

    private void Hop(Vector3 target)
    {
        if (hopProgress == 0 && Transform.Position.Z > hopStart.Z)
        {
            currentPlatform!.Object.Get<Platform>()!.look?.Sink();
            look.Leap();
        }

        float way = target.Z - hopStart.Z;
        hopProgress = way > 0 ? Math.Clamp((Transform.Position.Z - hopStart.Z) / way, 0, 1) : 1;
        arcFactor = MathF.Sin(hopProgress * MathF.PI);
        float distance = Vector3.Distance(hopStart, target);
        jumpingPart.LocalPosition = new(lateralOffset, Math.Clamp(arcFactor * jumpHeigh * distance * HeightShare, 0, MostHeight), 0);
    }

    private void Land(Transform target)
    {
        MoveTo(target.Position.Z);
        jumpingPart.LocalPosition = new(lateralOffset, 0, 0);
        Landing = hopStart = new(lateralOffset, 0, target.Position.Z);
        hopProgress = 0;
        isOnPlatform = Road.IsTouched(jumpingPart.Position, Radius);
        var platform = target.Object.Get<Platform>()!;
        if (isOnPlatform)
        {
            Hit(platform);
        }
        else
        {
            Miss(platform);
        }

        gameController.countBoxPass(true);
    }

    private void Hit(Platform platform)
    {
        var at = platform.Transform.Position;
        if (SettingController.IsShowNoteSplash)
        {
            hitEffect?.Transform.Position = at;
            hitEffect?.Play();
        }

        float distance = Vector3.Distance(jumpingPart.Position, at + Above);
        platform.Get<MovingLoop>()?.Enabled = false;
        platform.Hit(distance < SkyrailTuning.PERFECT_DISTANCE);
        look.Land(distance < SkyrailTuning.PERFECT_DISTANCE);
        Sing(platform);
        GoOn();
        SkyrailGameManager.ins!.AddScore(distance);
        gameController.healthBar.Increase(1);
        gameController.TruePressButton(false);
        Show(platform.noteData);
    }

    private void Miss(Platform platform)
    {
        targetBackPlate!.Object.Get<Platform>()!.PlayFailEff();
        look.Miss();
        Show(platform.noteData);
        GoOn();
        gameController.MissPressButton(targetBackPlate.Object.Get<Platform>()!.noteID, false);
        gameController.PlayCharacterMiss(targetPlatform!.Object.Get<Platform>()!.noteID, true);
    }

    private void GoOn()
    {
        currentPlatform = targetPlatform;
        targetPlatform = Road.GetNextPlatform;
        targetBackPlate = Road.GetSpecificPlatformBack(1);
    }

    private void Sing(Platform platform)
    {
        if (platform.noteData is not { } note)
        {
            return;
        }

        if (!SkyrailGameController.IsLong(note))
        {
            gameController.PlayCharacterSing(platform.noteID, true);
        }
        else if (!note.isContinuation)
        {
            gameController.PlayCharacterSingLongStart(platform.noteID, true);
        }
        else if (note.isLastPart)
        {
            gameController.PlayCharacterSingLongEnd(platform.noteID, true);
        }
    }

    private void Show(SkyrailTileNote? note)
    {
        if (note is not null)
        {
            gameController.OnBoxTriggerPrefectLine(note);
        }
    }

    private void StandOn(Transform platform)
    {
        var at = platform.Position;
        MoveTo(at.Z);
        lateralOffset = at.X;
        jumpingPart.LocalPosition = new(at.X, 0, 0);
        hopStart = new(at.X, 0, at.Z);
        hopProgress = 0;
        isOnPlatform = true;
        look.Rest();
    }
}
