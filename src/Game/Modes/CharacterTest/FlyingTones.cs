namespace Bopster;

/// <summary>Lets a tone fly up beside a singer with every note; the higher the note, the higher it starts.</summary>
public sealed class FlyingTones : Component
{
    /// <summary>So many are in the air at once, one lane's beside the other's.</summary>
    private const int Count = 12;
    private const int Lanes = 4;

    // For a singer of natural size, from its middle.
    private const float Size = 0.6f;
    private const float MiddleY = -0.1f;
    private const float OctaveY = 0.75f;

    private const int MiddleNote = 73;

    /// <summary>How far beside a singer of natural size.</summary>
    public float aside = 1.7f;

    /// <summary>In front of the singer, behind the lanes.</summary>
    public int sortingOrder = 60;

    private readonly ParticleSystem[] tones = new ParticleSystem[Count];
    private int flown;

    /// <param name="midi">The note's height.</param>
    public void Fly(Character singer, int lane, int midi = MiddleNote)
    {
        flown++;
        var tone = tones[((flown * Lanes) + lane) % Count];
        float scale = MathF.Abs(singer.Transform.Scale.X), octaves = Math.Clamp((midi - MiddleNote) / 12f, -1, 1.5f);
        tone.Transform.Position = singer.GetCenterPosition() + (new Vector3(flown % 2 == 0 ? aside : -aside, MiddleY + (octaves * OctaveY), 0) * scale);
        tone.Size = Size * scale;
        tone.Restart();
    }

    protected override void OnWake()
    {
        for (int i = 0; i < Count; i++)
        {
            tones[i] = Object.AddChild("tone").Add<ParticleSystem>(tone =>
            {
                tone.PlaysOnEnable = false;
                tone.Sprites = [Resources.Sprite($"voice/tone-{i % Lanes}")!];
                tone.SortingOrder = sortingOrder;
                tone.Burst = 1;
                tone.Life = 1.3f;
                tone.Speed = (1.3f, 1.7f);
                tone.Direction = (75, 105);
                tone.Drag = 0.8f;
                tone.EndSize = 1.2f;
                tone.Angle = (-14, 14);
                tone.EndColor = Color.White with { A = 0 };
            });
        }
    }
}
