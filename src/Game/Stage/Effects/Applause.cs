using System.Collections;

namespace Bopster;

/// <summary>
/// The harbour's answer to the player. At every fiftieth hit in a row the companion jumps, the lanes light up and some confetti
/// flies. And a song has an end: when the last note is sung and the music rings out, the singer jumps and everybody cheers; when
/// it is lost, the singer sinks together and the other one jumps.
/// </summary>
public sealed class Applause : Component
{
    private const int LongStreak = 50;
    private const int StreakConfetti = 9;
    private const int EndConfetti = 45;

    private const string Cheers = "cheeringppl";
    private const string Lost = "songLost";
    private const string Jump = "hey";

    /// <summary>What singers hear with every beat.</summary>
    private const string Beat = "Idle";
    private const float JumpSeconds = 0.7f;

    /// <summary>Behind the singers, whose faces stay free.</summary>
    private const int ConfettiOrder = 6;

    /// <summary>How much closer the stage comes at the end.</summary>
    private const float Zoom = 0.07f;
    private const float ZoomSeconds = 0.35f;

    public LaneShine? shine;

    private ParticleSystem[] guns = [];
    private int streak;
    private bool isAtEnd;
    private bool isLost;

    /// <summary>Opens the sounds beforehand: each would cost a frame some milliseconds.</summary>
    public static void Read()
    {
        Resources.Load<AudioClip>(AudioPrefKeys.SfxFolder + Cheers)?.Load();
        Resources.Load<AudioClip>(AudioPrefKeys.SfxFolder + Lost)?.Load();
    }

    /// <summary>Cheers for something in the middle of a song.</summary>
    public void Cheer()
    {
        AudioManager2.Instance.PlaySFX(Cheers);
        CheerStreak(GameController.THIS!);
    }

    protected override void OnWake() => guns = [Gun(-1), Gun(1)];

    protected override void Update()
    {
        if (GameController.THIS is not { mapData: not null } play)
        {
            return;
        }

        bool wasAtEnd = isAtEnd;
        isAtEnd = play.HasSungAll;
        if (isAtEnd && !wasAtEnd)
        {
            StartRoutine(CheerAtEnd(play));
        }
        else if (play.hitStreak / LongStreak > streak / LongStreak)
        {
            CheerStreak(play);
        }

        bool wasLost = isLost;
        isLost = play.gameState == GameState.GAME_OVER;
        if (isLost && !wasLost)
        {
            StartRoutine(MournLoss(play));
        }

        streak = play.hitStreak;
    }

    private void CheerStreak(GameController play)
    {
        Shoot(StreakConfetti);
        play.mapData.girlFriendPlayer.Live()?.PlayAnimationByName(Jump);
        if (!play.IsLineCovered)
        {
            shine?.LightAll();
        }
    }

    private IEnumerator CheerAtEnd(GameController play)
    {
        var winner = play.mapData.myPlayer.Live();
        AudioManager2.Instance.PlaySFX(Cheers);
        play.FocusCharacter(winner);
        play.SetMapZoom(Zoom, ZoomSeconds);
        Shoot(EndConfetti);
        winner?.PlayAnimationByName(Jump);
        play.mapData.girlFriendPlayer.Live()?.PlayAnimationByName(Jump);
        yield return Wait.Seconds(JumpSeconds);
        winner?.animator.Live()?.Play(SingerMoves.Cheer);
    }

    private static IEnumerator MournLoss(GameController play)
    {
        AudioManager2.Instance.PlaySFX(Lost);
        play.ScreenShakePosition("0.4,0.12", null);

        // The miss that was one too many is still to be seen first.
        yield return null;
        if (play.mapData.myPlayer.Live()?.animator.Live() is { } loser)
        {
            // A beat that was heard while stumbling would put the singer on its feet.
            loser.ResetTrigger(Beat);
            loser.Play(SingerMoves.Beaten);
        }

        play.mapData.opPlayer.Live()?.PlayAnimationByName(Jump);
    }

    private void Shoot(int confetti)
    {
        Transform.LocalX = PlayLayout.StageX;
        foreach (var gun in guns)
        {
            gun.Burst = confetti;
            gun.Play();
        }
    }

    // They stand beside the stage and shoot up across it.
    private ParticleSystem Gun(int side)
    {
        const float X = 3.4f, Upwards = 90, Slant = 24, Width = 14;
        var place = Object.AddChild("confetti");
        place.Transform.LocalPosition = new(side * X, 0, 0);
        return place.Add<ParticleSystem>(p =>
        {
            p.PlaysOnEnable = false;
            p.Burst = EndConfetti + StreakConfetti;
            p.Sprites = [.. Enumerable.Range(0, 4).Select(i => Resources.Sprite($"hud/confetti-{i}")!)];
            p.SortingOrder = ConfettiOrder;
            p.Life = (3, 4.5f);
            p.Speed = (7, 17);
            p.Direction = (Upwards + (side * Slant) - Width, Upwards + (side * Slant) + Width);
            p.Gravity = new(0, -5);
            p.Drag = 1.5f;
            p.Size = (0.25f, 0.45f);
            p.Angle = (0, 360);
            p.Spin = (-260, 260);
            p.EndColor = Color.White;
        });
    }
}
