namespace Bopster;

/// <summary>
/// Shows the info line in two rows: what is counted, large and with quiet names, and below it who and what is sung. The text
/// itself is not drawn.
/// </summary>
public sealed class InfoRows : Component
{
    private const string Between = " | ";
    private const float CountsY = 14;
    private const float SongY = -14;
    private const float CountsDistance = 190;

    private static readonly Color NameColor = Color.Hex("#B9A7F0");

    private readonly List<(Text Name, Text Value)> counts = [];
    private string content = "";
    private Text song = null!;

    public Text told = null!;

    protected override void OnWake()
    {
        told.Enabled = false;
        song = Ui.Text(Object, "", 17, Palette.Lilac, "song").Outlined(3).Place(Anchor.Center, 0, SongY);
    }

    // The hits of a frame are counted by now, so they are seen in the same one.
    protected override void LateUpdate()
    {
        if (ReferenceEquals(content, told.Content))
        {
            return;
        }

        content = told.Content;
        int end = Math.Max(0, content.IndexOf('\n'));
        Tell(song, content.AsSpan(0, end));
        int number = 0;
        var line = content.AsSpan(end);
        foreach (var range in line.Split(Between))
        {
            var piece = line[range].Trim();
            int value = piece.IndexOf(':') + 1;
            if (number == counts.Count)
            {
                counts.Add((MakePart(NameColor, "name"), MakePart(Palette.Paper, "value")));
            }

            Tell(counts[number].Name, piece[..value]);
            Tell(counts[number].Value, piece[value..]);
            number++;
        }

        for (int i = 0; i < counts.Count; i++)
        {
            // The two parts of a count stand in the middle of its place as if they were one.
            var (name, value) = counts[i];
            float middle = (i - ((number - 1) / 2f)) * CountsDistance;
            name.Transform.LocalX = middle - (value.PreferredSize.X / 2);
            value.Transform.LocalX = middle + (name.PreferredSize.X / 2);
        }
    }

    private Text MakePart(Color color, string name) => Ui.Text(Object, "", 27, color, name).Heavy().Outlined(4).Place(Anchor.Center, 0, CountsY);

    // Most hits change one or two of the numbers; the others keep their text.
    private static void Tell(Text text, ReadOnlySpan<char> content)
    {
        if (!content.SequenceEqual(text.Content))
        {
            text.Content = content.ToString();
        }
    }
}
