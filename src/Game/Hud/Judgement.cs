namespace Bopster;

/// <summary>Builds the judgement pop-up: the word at the left, usually below the left lanes, the combo at the right.</summary>
internal static class Judgement
{
    /// <summary>The play makes pop-ups at this place and size.</summary>
    private const float PlaceY = -2;
    private const float PlaceScale = 1.3f;

    /// <summary>Below the lane buttons, in a window of 9 to 16.</summary>
    private const float WordY = -4.57f;

    /// <summary>The same in a wide one, where the info line stands elsewhere and leaves more room.</summary>
    private const float WideWordY = -4.93f;
    public const float DesignCameraSize = 5.69f;
    private const float WordX = -1.15f;
    private const float ComboX = 1.28f;

    /// <summary>Digits that have grown with a long combo keep off the button above them.</summary>
    private const float ComboY = -0.06f;
    private const float DigitWidth = 0.37f;
    private const int Digits = 3;

    /// <summary>Where it ends: below the last digit of the combo, above the info line, and in the picture when the camera comes nearer.</summary>
    private const float TextX = 3;
    private const float TextY = -0.11f;
    private const int TextOrder = 121;

    public static SceneObject Build() => Build(new(0, (PlayLayout.IsWide ? WideWordY : WordY) * PlayLayout.CameraSize / DesignCameraSize));

    /// <param name="place">The middle between word and combo, in the world.</param>
    /// <param name="apart">So much farther than usual both are from there.</param>
    /// <param name="textPlace">Where the line of text ends, if not beside the combo.</param>
    public static SceneObject Build(Vector2 place, float scale = 1, float apart = 0, Vector2? textPlace = null)
    {
        SceneObject root = new("judgement");
        var container = root.AddChild("container");
        container.Transform.LocalScale = new(scale / PlaceScale, scale / PlaceScale, 1);
        container.Transform.LocalPosition = new(place.X / PlaceScale, (place.Y - PlaceY) / PlaceScale, 0);
        var rating = container.AddChild("rating");
        rating.Transform.LocalX = WordX - apart;
        var combo = container.AddChild("combo");
        combo.Transform.LocalPosition = new(ComboX + apart, ComboY, 0);
        root.Add<TextScoreBonusEffect>(effect =>
        {
            effect.container = container;
            effect.ratingContainer = rating;
            effect.comboContainer = combo;
            effect.gTextPerfect = Word("perfect");
            effect.gTextGood = Word("good", 0.96f);
            effect.gTextCool = Word("cool", 0.82f);
            effect.gTextBad = Word("bad", 0.7f);
            effect.numSpritesSource = [.. Enumerable.Range(0, 10).Select(d => Resources.Sprite($"hud/digit-{d}")!)];
            for (int i = 0; i < Digits; i++)
            {
                var digit = combo.AddChild("digit").Add<SpriteRenderer>();
                digit.Transform.LocalX = i * DigitWidth;
                effect.numSprites.Add(digit);
            }

            effect.mainText = Ui.Text(container.AddCanvas("text", textPlace ?? new(TextX + apart, TextY), TextOrder), "", 40, Palette.Lilac);
            effect.mainText.Rect.Pivot = Anchor.Right;
        });
        container.SetActive(false);
        return root;

        // The better one is the larger.
        SceneObject Word(string name, float size = 1)
        {
            var word = rating.AddChild(name);
            word.Transform.LocalScale = new(size);
            word.Add<SpriteRenderer>(r => r.Sprite = Resources.Sprite("hud/" + name));
            word.SetActive(false);
            return word;
        }
    }
}
