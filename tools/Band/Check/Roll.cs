using Band.Notation;
using Band.Sound;

namespace Band.Check;

/// <summary>
/// Draws a song as a piano roll in rows of some seconds. Sung notes have the colour of their lane and their syllable beside
/// them; a dark foot marks what only the hard chart has, a light one what the easy chart leaves out. Instruments are grey.
/// </summary>
internal static class Roll
{
    private const int Width = 1800, RowHeight = 250, Margin = 34;
    private const double RowSeconds = 12;
    private static readonly uint[] LaneColours = [0xFFB627, 0x19C9B2, 0xFF5D5D, 0x8C5BFF];

    public static Picture Draw(Song song)
    {
        int rows = (int)Math.Ceiling(song.Length / RowSeconds);
        var picture = new Picture(Width, rows * RowHeight);
        picture.Fill(0, 0, Width, rows * RowHeight, 0x1B1633);
        Note[] sung = song.Parts.Where(part => part.Sings).SelectMany(part => part.Notes).ToArray();
        double low = sung.Select(note => note.Pitch).DefaultIfEmpty(48).Min() - 2;
        double high = sung.Select(note => note.Pitch).DefaultIfEmpty(72).Max() + 2;
        double semitone = (RowHeight - Margin - 6) / (high - low);

        for (int row = 0; row < rows; row++)
        {
            double from = row * RowSeconds, top = row * RowHeight;
            double X(double time) => Margin + (time - from) * (Width - Margin) / RowSeconds;
            double Y(double pitch) => top + Margin + (high - pitch) * semitone;

            for (double pitch = Math.Ceiling(low / 12) * 12; pitch < high; pitch += 12)
            {
                picture.Fill(Margin, Y(pitch) + semitone / 2, Width, 1, 0x3A3570);
                picture.Write(4, Y(pitch), Pitch.Name(pitch), 0x8A84B8);
            }
            string section = "";
            foreach (Bar bar in song.Bars)
            {
                if (bar.Start >= from - 0.001 && bar.Start < from + RowSeconds)
                {
                    picture.Fill(X(bar.Start), top + 16, 1, RowHeight - 18, 0x4A4590);
                    picture.Write(X(bar.Start) + 4, top + 4, section == bar.Section ? "" : bar.Section, 0xFFF4DC);
                }
                section = bar.Section;
            }
            foreach (Part part in song.Parts.Where(part => !part.IsDrum).OrderBy(part => part.Sings))
            {
                foreach (Note note in part.Notes.Where(note => note.Pitch >= low && note.Pitch <= high))
                {
                    if (note.End > from && note.Start < from + RowSeconds)
                    {
                        DrawNote(picture, part, note, X(note.Start), Math.Max(3, X(note.End) - X(note.Start) - 2), Y(note.Pitch), semitone);
                    }
                }
            }
        }
        return picture;
    }

    private static void DrawNote(Picture picture, Part part, Note note, double x, double width, double y, double height)
    {
        if (!part.Sings)
        {
            picture.Fill(x, y + height / 3, width, height / 3, 0x4F4A86);
            return;
        }
        picture.Fill(x, y, width, height - 1, LaneColours[note.Lane]);
        if (note.Charts != Charts.All)
        {
            picture.Fill(x, y + height - 3, width, 3, note.Charts >= Charts.HardOnly ? 0x000000u : 0xFFFFFFu);
        }

        picture.Write(x, y + height + 2, note.Syllable == "" ? part.Name[..1] : note.Syllable, 0xFFF4DC, 1);
    }
}
