using System.Globalization;

namespace Bopster;

/// <summary>A number in the large lantern digits of the combo. It ends at its place and grows to the left.</summary>
public sealed class StickerNumber : Component
{
    private const float DigitWidth = 39;

    /// <summary>Between thousands.</summary>
    private const float Gap = 11;

    private readonly List<Image> digits = [];
    private Sprite[] pictures = [];

    /// <param name="number">Digits; every other character is a gap.</param>
    public void Show(string number)
    {
        if (pictures.Length == 0)
        {
            pictures = [.. Enumerable.Range(0, 10).Select(static d => Resources.Sprite("hud/digit-" + d.ToString(CultureInfo.InvariantCulture))!)];
        }

        int used = 0;
        float x = -DigitWidth / 2;
        for (int i = number.Length - 1; i >= 0; i--)
        {
            if (!char.IsAsciiDigit(number[i]))
            {
                x -= Gap;
                continue;
            }

            if (used == digits.Count)
            {
                digits.Add(Ui.Image(Object, pictures[0], "digit"));
            }

            var digit = digits[used++];
            digit.Sprite = pictures[number[i] - '0'];
            digit.Object.SetActive(true);
            digit.Place(Anchor.Center, x, 0, digit.Sprite.Size.X, digit.Sprite.Size.Y);
            x -= DigitWidth;
        }

        for (int i = used; i < digits.Count; i++)
        {
            digits[i].Object.SetActive(false);
        }
    }
}
