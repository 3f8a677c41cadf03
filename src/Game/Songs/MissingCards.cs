namespace Bopster;

/// <summary>
/// On the number of cards that are missing until a song is open. In its place a line says what to do: while several are
/// missing, one only lets the song be sung once.
/// </summary>
public sealed class MissingCards : Component
{
    private Text note = null!;
    private Text? label;
    private string sings = "";
    private string singsOnce = "";

    /// <summary>Lets a button say what a card gives.</summary>
    /// <param name="note">The line of its own.</param>
    /// <param name="label">The words above that line, which make room for it.</param>
    /// <param name="once">What they say while several cards are missing.</param>
    public static void Explain(Text number, Text note, Text? label = null, string? once = null)
    {
        number.Object.Add<MissingCards>(m =>
        {
            (m.note, m.label) = (note, label);
            m.sings = label?.Content ?? "";
            m.singsOnce = once ?? m.sings;
        });
        number.Object.SetActive(false);
        if (label is not null)
        {
            label.Rect.Offsets = label.Rect.Offsets with { Y = label.Rect.Offsets.Y + note.Size };
        }
    }

    public void Tell(int missing)
    {
        note.Content = missing > 1 ? $"keep it: {missing} cards" : "watch a card";
        label?.Content = missing > 1 ? singsOnce : sings;
    }
}
