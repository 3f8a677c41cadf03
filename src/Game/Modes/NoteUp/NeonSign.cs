namespace Bopster;

/// <summary>
/// The sign of a word puzzle: it comes up on its posts, its letters light up one after another, and its tube tells how much time is
/// left. When the puzzle is over it goes dark and sinks.
/// </summary>
public sealed class NeonSign : Component
{
    private const float RiseSeconds = 0.35f;
    private const float SinkSeconds = 0.22f;

    /// <summary>From where it comes up, in canvas units.</summary>
    private const float Below = -900;

    /// <summary>So much higher it stands where the pause button is below it.</summary>
    private const float Lift = 56;

    /// <summary>From letter to letter in the sign, and from key to key below it.</summary>
    private const float SlotX = 88.9f;
    private const float SlotY = 14;
    private const float KeyX = 195.6f;
    private const float KeyY = 145.8f;
    private const int KeysInRow = 3;

    /// <summary>A new letter flickers, is larger than the others, and settles.</summary>
    private const float FlickerSeconds = 0.2f;
    private const float SettleSeconds = 0.5f;
    private const float NewLetterScale = 1.24f;
    private const float Dark = 0.25f;

    private static readonly (float X, float Y, float Scale)[] Glints = [(-51, 46, 0.8f), (52, 39, 1), (46, -39, 0.6f), (-49, -34, 0.55f)];

    public required TextGameController Puzzle { get; init; }

    /// <summary>All that moves.</summary>
    public required SceneObject Board { get; init; }

    public required Image Time { get; init; }

    /// <summary>Burns at the end of the time that is left.</summary>
    public required Image Spark { get; init; }

    /// <summary>They shine around a letter that has just been found.</summary>
    public required Image[] Sparks { get; init; }

    private double openedAt;
    private double foundAt = double.NegativeInfinity;

    private static float RestY => GameController.THIS is { isNoteDownToUp: true } && !PlayLayout.IsWide ? Lift : 0;

    private SceneObject? LastLetter => Puzzle.nextLetterIndex > 0 ? Puzzle.missingTextList[Puzzle.nextLetterIndex - 1].Object : null;

    protected override void OnWake()
    {
        Board.SetActive(false);
        Puzzle.onOpen += Rise;
        Puzzle.onTrueText += Find;
        Puzzle.onClose += Sink;
    }

    protected override void Update()
    {
        if (!Puzzle.IsOpen)
        {
            return;
        }

        double now = Engine.Time.RealNow;
        float left = Math.Clamp(1 - ((float)(now - openedAt) / Puzzle.countdownSeconds), 0, 1);
        Time.FillAmount = left;
        Spark.Transform.LocalX = Time.Transform.LocalX + ((left - 0.5f) * Time.Rect.Size.X);
        ShowFound((float)(now - foundAt));
    }

    private static void Scale(Component part, float size) => part.Transform.LocalScale = new(size, size, 1);

    private void Rise()
    {
        openedAt = Engine.Time.RealNow;
        foundAt = double.NegativeInfinity;
        Arrange(Puzzle.currentWord.Length);
        Tween.Stop(Board);
        Board.SetActive(true);
        Board.Transform.LocalY = Below;
        Board.Transform.MoveLocalYTo(RestY, RiseSeconds).With(Ease.OutBack);
        foreach (var letter in Puzzle.missingTextList)
        {
            Light(letter, 1);
            Scale(letter, 1);
        }

        ShowFound(SettleSeconds);
    }

    // Slots and keys stand in the middle, however many there are.
    private void Arrange(int count)
    {
        int rows = count > KeysInRow ? 2 : 1;
        int inRow = (count + rows - 1) / rows;
        for (int i = 0; i < Puzzle.missingTextList.Length; i++)
        {
            var slot = Puzzle.missingTextList[i].Object.Parent!;
            var key = Puzzle.textList[i].Object.Parent!.Parent!;
            slot.SetActive(i < count);
            key.SetActive(i < count);
            slot.Transform.LocalPosition = new((i - ((count - 1) / 2f)) * SlotX, SlotY, 0);
            int row = i / inRow, inThisRow = Math.Min(inRow, count - (row * inRow));
            key.Transform.LocalPosition = new(((i % inRow) - ((inThisRow - 1) / 2f)) * KeyX, RestY - (row * KeyY), 0);
        }
    }

    private void Find()
    {
        if (LastLetter is { } letter)
        {
            foundAt = Engine.Time.RealNow;
            foreach (var (glint, place) in Sparks.Zip(Glints))
            {
                glint.Transform.LocalPosition = letter.Parent!.Transform.LocalPosition + new Vector3(place.X, place.Y, 0);
            }
        }
    }

    private void ShowFound(float age)
    {
        float left = Math.Clamp(1 - (age / SettleSeconds), 0, 1);
        for (int i = 0; i < Sparks.Length; i++)
        {
            Scale(Sparks[i], Glints[i].Scale * left);
        }

        if (LastLetter?.Get<ImageAnimate>() is { } letter)
        {
            bool isOff = age < FlickerSeconds && SettingController.isFlashLightEnable && (int)(age / FlickerSeconds * 6) % 2 == 1;
            Light(letter, isOff ? Dark : 1);
            Scale(letter, 1 + ((NewLetterScale - 1) * left));
        }
    }

    // A word that was found keeps its light to the end.
    private void Sink()
    {
        if (Puzzle.nextLetterIndex < Puzzle.currentWord.Length)
        {
            foreach (var letter in Puzzle.missingTextList)
            {
                Light(letter, Dark);
            }
        }

        Board.Transform.MoveLocalYTo(Below, SinkSeconds).With(Ease.InQuad).Then(() => Board.SetActive(false));
    }

    private static void Light(ImageAnimate letter, float light) => letter.Get<Image>()!.Color = new(light, light, light);
}
