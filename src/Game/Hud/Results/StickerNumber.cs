using System.Globalization;

namespace Bopster;

/// <summary>A number in the large lantern digits of the combo. It ends at its place and grows to the left.</summary>
public sealed class StickerNumber : Component
{
    private const float DigitWidth = 39;
    private const float CommaWidth = 18;

    private readonly List<Image> signs = [];
    private Sprite[] digits = [];
    private Sprite comma = null!;

    /// <param name="number">Digits; every other character is a comma.</param>
    public void Show(string number)
    {
        if (digits.Length == 0)
        {
            digits = [.. Enumerable.Range(0, 10).Select(static d => Resources.Sprite("hud/digit-" + d.ToString(CultureInfo.InvariantCulture))!)];
            comma = Resources.Sprite("hud/digit-comma")!;
        }

        float x = 0;
        for (int i = 0; i < number.Length; i++)
        {
            if (i == signs.Count)
            {
                signs.Add(Ui.Image(Object, comma, "sign"));
            }

            char character = number[^(i + 1)];
            var (sprite, width) = char.IsAsciiDigit(character) ? (digits[character - '0'], DigitWidth) : (comma, CommaWidth);
            signs[i].Sprite = sprite;
            signs[i].Object.SetActive(true);
            signs[i].Place(Anchor.Center, x - (width / 2), 0, sprite.Size.X, sprite.Size.Y);
            x -= width;
        }

        for (int i = number.Length; i < signs.Count; i++)
        {
            signs[i].Object.SetActive(false);
        }
    }
}
