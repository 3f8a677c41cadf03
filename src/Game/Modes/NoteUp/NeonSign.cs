namespace Bopster;

/// <summary>
/// The sign of a word puzzle: it comes up on its posts, its letters light up one after another, and its tube tells how much time is
/// left. It shows how the puzzle has ended, sinks, and gives the lanes back.
/// </summary>
public sealed class NeonSign : Component
{
    private const float SinkSeconds = 0.22f;

    /// <summary>The sign stands so long after its word was lost or found.</summary>
    private const float LostSeconds = 0.6f;
    private const float FoundSeconds = 0.9f;

    /// <summary>So long before the player's next note it is gone in any case.</summary>
    private const float FreeSeconds = 1.05f;

    /// <summary>In this time the letters of a lost word go out one after another, and the wrong key shakes.</summary>
    private const float DarkenSeconds = 0.3f;
    private const float ShakeWay = 6;

    /// <summary>A found word is a little larger, and of three bulbs two are lit, which run round it step by step.</summary>
    private const float FoundScale = 1.12f;
    private const float GrowSeconds = 0.12f;
    private const float StepSeconds = 0.08f;
    private const int DarkBulb = 3;

    /// <summary>A right key flashes and is gone.</summary>
    private const float FlashSeconds = 0.22f;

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

    /// <summary>Around a word that was found.</summary>
    private static readonly (float X, float Y, float Scale)[] WordGlints = [(-279, 62, 0.65f), (-4, 66, 0.6f), (-222, -30, 0.55f), (276, -27, 0.65f)];

    public required TextGameController Puzzle { get; init; }

    /// <summary>All that moves.</summary>
    public required SceneObject Board { get; init; }

    /// <summary>The keys of the letters, and the coloured one that lies over the key that was pressed.</summary>
    public required SceneObject Keys { get; init; }
    public required Image Pressed { get; init; }

    /// <summary>Round the sign, each lying over one that is drawn there.</summary>
    public required Image[] Bulbs { get; init; }

    public required Image Time { get; init; }

    /// <summary>Burns at the end of the time that is left.</summary>
    public required Image Spark { get; init; }

    /// <summary>They shine around a letter that has just been found.</summary>
    public required Image[] Sparks { get; init; }

    private readonly Sprite? litBulb = Resources.Sprite("puzzle/bulb-lit");
    private readonly Sprite? darkBulb = Resources.Sprite("puzzle/bulb-out");
    private double openedAt;
    private double foundAt = double.NegativeInfinity;
    private double closedAt;
    private float endSeconds;
    private bool isUp;

    private static float RestY => GameController.THIS is { isNoteDownToUp: true } && !PlayLayout.IsWide ? Lift : 0;

    private bool IsFound => Puzzle.nextLetterIndex == Puzzle.currentWord.Length;

    private SceneObject PressedKey => Puzzle.pressedLetter!.Object.Parent!;

    private SceneObject? LastLetter => Puzzle.nextLetterIndex > 0 ? Puzzle.missingTextList[Puzzle.nextLetterIndex - 1].Object : null;

    protected override void OnWake()
    {
        Board.SetActive(false);
        Puzzle.onOpen += Rise;
        Puzzle.onTrueText += Find;
        Puzzle.onWrongText += () =>
        {
            endSeconds = LostSeconds;
            Press("puzzle/wrong", Palette.Paper);
        };
        Puzzle.onOutOfTime += () =>
        {
            endSeconds = LostSeconds;
            Pressed.Object.SetActive(false);
        };
        Puzzle.onClose += End;
    }

    protected override void Update()
    {
        if (!isUp)
        {
            return;
        }

        double now = Engine.Time.RealNow;
        if (!Puzzle.IsOpen)
        {
            ShowEnd((float)(now - closedAt));
            return;
        }

        float left = Math.Clamp(1 - ((float)(now - openedAt) / Puzzle.countdownSeconds), 0, 1);
        Time.FillAmount = left;
        Spark.Transform.LocalX = Time.Transform.LocalX + ((left - 0.5f) * Time.Rect.Size.X);
        ShowFound((float)(now - foundAt));
    }

    private static void Scale(Component part, float size) => part.Transform.LocalScale = new(size, size, 1);

    private void Rise()
    {
        GameController.THIS?.CoverLanes(true);
        openedAt = Engine.Time.RealNow;
        foundAt = double.NegativeInfinity;
        endSeconds = 0;
        isUp = true;
        Tween.Stop(Keys);
        Keys.Group().Alpha = 1;
        Keys.SetActive(false);
        Keys.SetActive(true);
        Pressed.Object.SetActive(false);
        ShowTime(true);
        Arrange(Puzzle.currentWord.Length);
        Tween.Stop(Board);
        Board.SetActive(true);
        Board.Transform.LocalY = Below;
        Board.Transform.MoveLocalYTo(RestY, TextGameController.RiseSeconds).With(Ease.OutBack);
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
            Press("puzzle/right", Palette.Ink);
            foreach (var (glint, place) in Sparks.Zip(Glints))
            {
                glint.Transform.LocalPosition = letter.Parent!.Transform.LocalPosition + new Vector3(place.X, place.Y, 0);
            }
        }
    }

    private void Press(string sprite, Color color)
    {
        var place = PressedKey.Parent!.Transform;
        var letter = Pressed.Object.GetInChildren<Text>(hidden: true)!;
        (Pressed.Sprite, letter.Content, letter.Color) = (Resources.Sprite(sprite), Puzzle.pressedLetter!.Content, color);
        PressedKey.SetActive(false);
        Pressed.Transform.LocalPosition = place.LocalPosition;
        Pressed.Transform.LocalScale = place.LocalScale;
        Pressed.Object.Group().Alpha = 1;
        Pressed.Object.SetActive(true);
    }

    private void ShowFound(float age)
    {
        Pressed.Object.Group().Alpha = Math.Clamp(1 - (age / FlashSeconds), 0, 1);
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

    private void ShowTime(bool isShown)
    {
        Time.Object.SetActive(isShown);
        Spark.Object.SetActive(isShown);
        Puzzle.timeCountDown.Object.SetActive(isShown);
        foreach (var bulb in Bulbs)
        {
            bulb.Object.SetActive(!isShown);
        }
    }

    // A puzzle that was broken off has nothing to show.
    private void End()
    {
        closedAt = Engine.Time.RealNow;
        endSeconds = IsFound ? FoundSeconds : endSeconds;
        ShowTime(false);
        ShowEnd(0);
    }

    private void ShowEnd(float age)
    {
        if (IsFound)
        {
            Celebrate(age);
        }
        else
        {
            GoDark(age);
        }

        if (age >= endSeconds || IsNoteNear())
        {
            Sink();
        }
    }

    private void Celebrate(float age)
    {
        ShowFound((float)(Engine.Time.RealNow - foundAt));
        float grown = Math.Clamp(age / GrowSeconds, 0, 1);
        for (int i = 0; i < Puzzle.currentWord.Length; i++)
        {
            var letter = Puzzle.missingTextList[i];
            Scale(letter, Math.Max(letter.Transform.LocalScale.X, 1 + ((FoundScale - 1) * grown)));
        }

        for (int i = 0; i < Sparks.Length; i++)
        {
            Sparks[i].Transform.LocalPosition = new(WordGlints[i].X, WordGlints[i].Y, 0);
            Scale(Sparks[i], WordGlints[i].Scale * grown);
        }

        bool runs = SettingController.isFlashLightEnable;
        for (int i = 0; i < Bulbs.Length; i++)
        {
            Light(Bulbs[i], !runs || (i + (int)(age / StepSeconds)) % DarkBulb != 1);
        }
    }

    private void GoDark(float age)
    {
        foreach (var bulb in Bulbs)
        {
            Light(bulb, false);
        }

        if (Pressed.Object.ActiveSelf)
        {
            float shake = MathF.Sin(Math.Min(age / DarkenSeconds, 1) * 4 * MathF.PI);
            Pressed.Transform.LocalX = PressedKey.Parent!.Transform.LocalX + (shake * ShakeWay);
        }

        for (int i = 0; i < Puzzle.nextLetterIndex; i++)
        {
            Light(Puzzle.missingTextList[i], age < DarkenSeconds * (i + 1) / Puzzle.nextLetterIndex ? 1 : Dark);
        }
    }

    private static bool IsNoteNear()
    {
        if (GameController.THIS is { } play)
        {
            foreach (var note in play.Notes)
            {
                if (!note.isTouched && play.IsForTouch(note) && play.IsBoxOverLine(note, -(FreeSeconds + SinkSeconds) * play.boxSpeed))
                {
                    return true;
                }
            }
        }

        return false;
    }

    private void Sink()
    {
        isUp = false;
        Keys.Group().FadeTo(0, SinkSeconds).Then(() => Keys.SetActive(false));
        GameController.THIS?.CoverLanes(false);
        Board.Transform.MoveLocalYTo(Below, SinkSeconds).With(Ease.InQuad).Then(() => Board.SetActive(false));
    }

    private void Light(Image bulb, bool isLit)
    {
        var sprite = isLit ? litBulb : darkBulb;
        if (bulb.Sprite != sprite)
        {
            bulb.Sprite = sprite;
            bulb.UseSpriteSize();
        }
    }

    private static void Light(ImageAnimate letter, float light) => letter.Get<Image>()!.Color = new(light, light, light);
}
