namespace Bopster;

/// <summary>
/// The info line of a play in two rows: what is counted, large and with quiet names, and below it who and what is sung.
/// </summary>
public sealed class InfoRows : Component
{
    private const float CountsY = 25;
    private const float SongY = -14;
    private const float CountsDistance = 190;
    private const float SideX = 200;

    /// <summary>Between a name and its value, whose outline would lie over the colon.</summary>
    private const float Gap = 6;

    private static readonly Color NameColor = Color.Hex("#B9A7F0");

    private readonly List<(Text Name, Text Value)> counts = [];
    private Text? song;

    /// <summary>All stands at the two sides and leaves the middle free.</summary>
    public bool IsParted { get; set; }

    /// <summary>Most hits change one or two of the numbers; the others keep their text.</summary>
    public void Show(string sung, params ReadOnlySpan<(string Name, string Value)> counted)
    {
        (song ??= Ui.Text(Object, "", 17, Palette.Lilac, "song").Outlined(3).Place(Anchor.Center, 0, SongY)).Content = sung;
        song.Transform.LocalX = IsParted ? -SideX : 0;
        for (int i = 0; i < counted.Length; i++)
        {
            if (i == counts.Count)
            {
                counts.Add((MakePart(NameColor, "name"), MakePart(Palette.Paper, "value")));
            }

            // The two parts of a count stand in the middle of its place as if they were one.
            var (name, value) = counts[i];
            (name.Content, value.Content) = counted[i];
            var (middle, y) = IsParted
                ? (i == 0 ? -SideX : SideX, i == 1 ? SongY : CountsY)
                : ((i - ((counted.Length - 1) / 2f)) * CountsDistance, CountsY);
            name.Transform.LocalPosition = new(middle - ((value.PreferredSize.X + Gap) / 2), y, 0);
            value.Transform.LocalPosition = new(middle + ((name.PreferredSize.X + Gap) / 2), y, 0);
        }
    }

    private Text MakePart(Color color, string name) => Ui.Text(Object, "", 27, color, name).Heavy().Outlined(4).Place(Anchor.Center, 0, CountsY);
}
