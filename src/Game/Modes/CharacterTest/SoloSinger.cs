namespace Bopster;

/// <summary>A singer who stands in a menu, moves to its tune and gives a sound when asked to. Who is locked stands still in the dark.</summary>
public sealed class SoloSinger : Component
{
    private const float SoundSeconds = 0.5f;
    private const int Lanes = 4;

    private static readonly Color Dark = Color.Hex("#7D66CC");

    public MenuBeat beat = null!;
    public FlyingTones? tones;
    public int sortingOrder;

    /// <summary>A singer who is broader is shown smaller, in world units.</summary>
    public float maxWidth = float.MaxValue;

    private CharacterData data = null!;
    private Character? figure;
    private int lane = 1;

    public void Show(CharacterData character)
    {
        if (figure.IsAlive())
        {
            beat.RemoveFromList(figure.Object);
            figure.Object.Destroy();
        }

        data = character;
        figure = Resources.Load<Template>("chars_test_sim/" + character.characterID)!.Create<Character>(Object);
        figure.SetSortingOrder(sortingOrder);
        figure.Object.Find("shadow")?.Get<SpriteRenderer>()?.SortingOrder = sortingOrder - 1;

        // Tails and loudspeakers count too: the whole drawing stands in the middle.
        var drawing = figure.spriteRenderer!.Sprite?.Box ?? Vector4.Zero;
        float scale = Math.Min(1, maxWidth / (drawing.Z - drawing.X));
        figure.Transform.LocalScale = new(scale, scale, 1);
        figure.Transform.LocalX = -(drawing.X + drawing.Z) / 2 * scale;
    }

    public void SetLocked(bool isLocked)
    {
        figure!.animator!.Speed = isLocked ? 0 : 1;
        figure.SetColor(isLocked ? new() { r = Dark.R, g = Dark.G, b = Dark.B } : new() { time = 0.4f });
        if (!isLocked)
        {
            beat.AddToList(figure.Object);
        }
    }

    /// <summary>One of the singer's four vowels, in its pose.</summary>
    public void SingOnce()
    {
        lane = (lane + 1) % Lanes;
        figure!.Sing(lane);
        tones?.Fly(figure, lane);
        var piano = PianoSoundController.Instance;
        piano.PlaySound(piano.InstOffsets[lane], SoundSeconds, 1, data.voices[lane], lane);
    }

    public void Jump() => figure!.PlayAnimationByName("hey");
}
