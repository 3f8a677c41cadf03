namespace Bopster;

/// <summary>How a buoy swims and shines: red while somebody waits there, teal once a level of it is won, dark while the way is closed.</summary>
public sealed class BuoyLight : Component
{
    private const string Won = "challenge/buoy-won";
    private const string Locked = "challenge/buoy-locked";
    private const string Waiting = "challenge/buoy";
    private const float Reach = 3;
    private const float Sway = 1;
    private const float Seconds = 3;

    /// <summary>Each buoy comes so much later than the one above it.</summary>
    private const float Lag = 0.35f;

    public Image buoy = null!;

    /// <summary>The water around an open buoy shines in the colour of the one who sings there.</summary>
    public Image halo = null!;

    /// <summary>The tarpaulin over the portraits, with its lock.</summary>
    public SceneObject cover = null!;

    /// <summary>Its row on the road, from 0.</summary>
    public int row;

    public void Show(BaseChallenge challenge)
    {
        ShowBuoy(challenge.IsGotOver ? Won : challenge.Locked ? Locked : Waiting);
        if (challenge.ChallengeAchievements is [var level, ..] && LevelController.ins!.GetSong(level.SongId) is { } song)
        {
            halo.Color = Resources.Load<SingerData>("chars/" + song.singer.ToLowerInvariant())?.HealthColor ?? Color.White;
        }
    }

    /// <summary>Shows the buoy as it was before its level was won, and lets it light up. The answer is when that is done, in seconds from now.</summary>
    public float LightUp(float after)
    {
        const float Down = 0.1f, Up = 0.25f;
        ShowBuoy(Waiting);
        Tween.Sequence()
            .Wait(after)
            .Append(Transform.ScaleTo(new Vector3(1, 0.85f, 1), Down))
            .Do(() =>
            {
                ShowBuoy(Won);
                AudioManager2.Instance.PlaySFX("buoy");
            })
            .Append(Transform.ScaleTo(1, Up).With(Ease.OutBack))
            .On(Object);
        return after + Down + Up;
    }

    /// <summary>Shows the buoy as it was while the way to it was closed. Who is in a hurry can press it already.</summary>
    public void Close()
    {
        ShowBuoy(Locked);
        cover.SetActive(true);
        cover.Get<Button>()!.Enabled = false;
        cover.GetAllInChildren<Image>().ForEach(static image => image.IsTouchable = false);
    }

    /// <summary>Lets the tarpaulin fly off. The answer is when it is gone, in seconds from now.</summary>
    public float Open(float after)
    {
        const float Seconds = 0.3f, Height = 60, Degrees = 25;
        Tween.Sequence()
            .Wait(after)
            .Do(() => ShowBuoy(Waiting))
            .Append(cover.Transform.MoveLocalYTo(cover.Transform.LocalY + Height, Seconds))
            .Join(cover.Transform.TurnTo(new Vector3(0, 0, Degrees), Seconds))
            .Join(cover.Group().FadeTo(0, Seconds))
            .Do(() => cover.SetActive(false))
            .On(Object);
        return after + Seconds;
    }

    protected override void Update()
    {
        float angle = (float)((Time.Now - (row * Lag)) % Seconds) * MathF.Tau / Seconds;
        Transform.LocalY = Reach * MathF.Sin(angle);
        Transform.Angle = Sway * MathF.Cos(angle);
    }

    private void ShowBuoy(string sprite)
    {
        buoy.Sprite = Resources.Sprite(sprite);
        buoy.Rect.Pivot = buoy.Sprite?.Pivot ?? Anchor.Center;
        buoy.UseSpriteSize();
        halo.Object.SetActive(sprite == Waiting);
    }
}
