namespace Bopster;

/// <summary>
/// On the number of cards that are missing until a song is open. While they are several, one only lets the song be sung
/// once: then a line in place of the number says how many keep the song.
/// </summary>
public sealed class MissingCards : Component
{
    /// <summary>Free at the right of the label, where the number stood.</summary>
    private const float Margin = 18;

    private Text note = null!;
    private Text? label;
    private string unlocks = "";
    private string singsOnce = "";
    private Vector4 usual;
    private bool areSeveral;

    /// <summary>Lets a button say what one of several cards gives.</summary>
    /// <param name="note">The line of its own; it is hidden for the last card.</param>
    /// <param name="label">The words above that line, which make room for it.</param>
    /// <param name="once">What they say while several cards are missing.</param>
    public static void Explain(Text number, Text note, Text? label = null, string? once = null) => number.Object.Add<MissingCards>(m =>
    {
        (m.note, m.label) = (note, label);
        m.usual = label?.Rect.Offsets ?? default;
        m.unlocks = label?.Content ?? "";
        m.singsOnce = once ?? m.unlocks;
        note.Object.SetActive(false);
    });

    public void Tell(int missing)
    {
        note.Content = $"{missing} cards keep it";
        if (areSeveral == missing > 1)
        {
            return;
        }

        areSeveral = !areSeveral;
        Object.SetActive(!areSeveral);
        note.Object.SetActive(areSeveral);
        label?.Content = areSeveral ? singsOnce : unlocks;
        label?.Rect.Offsets = areSeveral ? usual with { Y = usual.Y + note.Size, Z = Margin } : usual;
    }
}
