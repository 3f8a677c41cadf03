namespace Bopster;

/// <summary>How a buoy swims and shines: red while somebody waits there, teal once a level of it is won, dark while the way is closed.</summary>
public sealed class BuoyLight : Component
{
    private const float Reach = 3;
    private const float Degrees = 1;
    private const float Seconds = 3;

    /// <summary>Each buoy comes so much later than the one above it.</summary>
    private const float Lag = 0.35f;

    public Image buoy = null!;

    /// <summary>The water around an open buoy shines in the colour of the one who sings there.</summary>
    public Image halo = null!;

    /// <summary>Its row on the road, from 0.</summary>
    public int row;

    public void Show(BaseChallenge challenge)
    {
        ShowBuoy(challenge.IsGotOver ? "challenge/buoy-won" : challenge.Locked ? "challenge/buoy-locked" : "challenge/buoy");
        halo.Object.SetActive(!challenge.IsGotOver && !challenge.Locked);
        if (challenge.ChallengeAchievements is [var level, ..] && LevelController.ins!.GetSong(level.SongId) is { } song)
        {
            halo.Color = Resources.Load<SingerData>("chars/" + song.singer.ToLowerInvariant())?.HealthColor ?? Color.White;
        }
    }

    protected override void Update()
    {
        float angle = (float)((Time.Now - (row * Lag)) % Seconds) * MathF.Tau / Seconds;
        Transform.LocalY = Reach * MathF.Sin(angle);
        Transform.Angle = Degrees * MathF.Cos(angle);
    }

    private void ShowBuoy(string sprite)
    {
        buoy.Sprite = Resources.Sprite(sprite);
        buoy.Rect.Pivot = buoy.Sprite?.Pivot ?? Anchor.Center;
        buoy.UseSpriteSize();
    }
}
