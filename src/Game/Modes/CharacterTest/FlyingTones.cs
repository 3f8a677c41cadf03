namespace Bopster;

/// <summary>Lets a tone fly up beside the singer with every note that is sung; the higher the note, the higher it starts.</summary>
public sealed class FlyingTones : Component
{
    /// <summary>So many are in the air at once, one lane's beside the other's.</summary>
    private const int Count = 12;
    private const int Lanes = 4;

    /// <summary>In front of the singer, behind the lanes.</summary>
    private const int Order = 60;

    /// <summary>From the singer's middle: how far aside, and how high the middle of the keyboard and an octave more start.</summary>
    private const float Aside = 2.45f;
    private const float MiddleY = -0.2f;
    private const float OctaveY = 1.1f;
    private const int MiddleNote = 73;

    public CharacterTestSimulatorGameController play = null!;

    private readonly ParticleSystem[] tones = new ParticleSystem[Count];
    private int flown;

    protected override void OnWake()
    {
        for (int i = 0; i < Count; i++)
        {
            tones[i] = Object.AddChild("tone").Add<ParticleSystem>(tone =>
            {
                tone.PlaysOnEnable = false;
                tone.Sprites = [Resources.Sprite($"voice/tone-{i % Lanes}")!];
                tone.SortingOrder = Order;
                tone.Burst = 1;
                tone.Life = 1.3f;
                tone.Speed = (1.3f, 1.7f);
                tone.Direction = (75, 105);
                tone.Drag = 0.8f;
                tone.Size = 0.85f;
                tone.EndSize = 1.2f;
                tone.Angle = (-14, 14);
                tone.EndColor = Color.White with { A = 0 };
            });
        }
    }

    protected override void Start() => play.onTouchBox += Fly;

    private void Fly(BoxBase? box)
    {
        if (box is null || !play.mapData.myPlayer.IsAlive())
        {
            return;
        }

        flown++;
        var tone = tones[((flown * Lanes) + box.lane) % Count];
        int side = flown % 2 == 0 ? 1 : -1;
        float height = MiddleY + (Math.Clamp((box.midi - MiddleNote) / 12f, -1, 1.5f) * OctaveY);
        tone.Transform.Position = play.mapData.myPlayer.GetCenterPosition() + new Vector3(side * Aside, height, 0);
        tone.Restart();
    }
}
