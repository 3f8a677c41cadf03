namespace Bopster;

/// <summary>Lets a tone fly up beside a singer with every note; the higher the note, the higher it starts.</summary>
public sealed class FlyingTones : Component
{
    /// <summary>So many are in the air at once, one lane's beside the other's.</summary>
    private const int Count = 12;
    private const int Lanes = 4;

    /// <summary>From the singer's middle: how far the middle of the keyboard and an octave more start.</summary>
    private const float MiddleY = -0.2f;
    private const float OctaveY = 1.1f;
    private const int MiddleNote = 73;

    /// <summary>How far aside of the singer's middle.</summary>
    public float aside = 2.45f;
    public float size = 0.85f;

    /// <summary>In front of the singer, behind the lanes.</summary>
    public int sortingOrder = 60;

    private readonly ParticleSystem[] tones = new ParticleSystem[Count];
    private int flown;

    /// <param name="from">The singer's middle.</param>
    /// <param name="midi">The note's height.</param>
    public void Fly(int lane, Vector3 from, int midi = MiddleNote)
    {
        flown++;
        var tone = tones[((flown * Lanes) + lane) % Count];
        float height = MiddleY + (Math.Clamp((midi - MiddleNote) / 12f, -1, 1.5f) * OctaveY);
        tone.Transform.Position = from + (new Vector3(flown % 2 == 0 ? aside : -aside, height, 0) * Transform.Scale.X);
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
                tone.Size = size;
                tone.EndSize = 1.2f;
                tone.Angle = (-14, 14);
                tone.EndColor = Color.White with { A = 0 };
            });
        }
    }
}
