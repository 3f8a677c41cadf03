namespace Bopster;

/// <summary>
/// The info line of a play in two rows: what is counted, large and with quiet names, and below it who and what is sung.
/// </summary>
public sealed class InfoRows : Component
{
    private const float CountsY = 14;
    private const float SongY = -14;
    private const float CountsDistance = 190;

    private static readonly Color NameColor = Color.Hex("#B9A7F0");

    private readonly List<(Text Name, Text Value)> counts = [];
    private Text? song;

    /// <summary>Most hits change one or two of the numbers; the others keep their text.</summary>
    public void Show(string sung, params ReadOnlySpan<(string Name, string Value)> counted)
    {
        (song ??= Ui.Text(Object, "", 17, Palette.Lilac, "song").Outlined(3).Place(Anchor.Center, 0, SongY)).Content = sung;
        for (int i = 0; i < counted.Length; i++)
        {
            if (i == counts.Count)
            {
                counts.Add((MakePart(NameColor, "name"), MakePart(Palette.Paper, "value")));
            }

            // The two parts of a count stand in the middle of its place as if they were one.
            var (name, value) = counts[i];
            (name.Content, value.Content) = counted[i];
            float middle = (i - ((counted.Length - 1) / 2f)) * CountsDistance;
            name.Transform.LocalX = middle - (value.PreferredSize.X / 2);
            value.Transform.LocalX = middle + (name.PreferredSize.X / 2);
        }
    }

    private Text MakePart(Color color, string name) => Ui.Text(Object, "", 27, color, name).Heavy().Outlined(4).Place(Anchor.Center, 0, CountsY);
}
