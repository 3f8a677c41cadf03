namespace Bopster;

/// <summary>One row that turns notes of a chart into others, or drops them.</summary>
public sealed class NoteMappingItem
{
    /// <summary>The note id that the row is for; <see cref="NoteMappingData.ID_FOR_ALL_NOTE"/> is for all.</summary>
    public int id = NoteMappingData.ID_FOR_ALL_NOTE;

    /// <summary>The new id; <see cref="NoteMappingData.ID_FOR_ALL_NOTE"/> keeps it.</summary>
    public int mappingId = NoteMappingData.ID_FOR_ALL_NOTE;
    public string tag = "";
    public string mappingTag = "";

    /// <summary>0 for both sides, 1 for the opponent's in the chart, 2 for the player's.</summary>
    public int noteType;

    /// <summary>-1 drops the note, 1 gives it to the opponent's side, 2 to the player's, others keep the side.</summary>
    public int mappingNoteType;
}

/// <summary>The templates of a special kind of note.</summary>
public sealed class NoteMappingTemplate
{
    public int id = NoteMappingData.ID_FOR_ALL_NOTE;
    public string tag = "";
    public Template? template;
    public Template? templateLong;
    public bool isShortNoteOnly;

    /// <summary>0 for both sides, 1 for opponent notes, 2 for player notes.</summary>
    public int noteType;
}

/// <summary>A stage's own kinds of notes: which notes of the chart become them, and how they look.</summary>
public sealed class NoteMappingData
{
    public const int ID_FOR_ALL_NOTE = -2;

    public List<NoteMappingItem> list = [];

    /// <summary>Rows that were added while the game runs; they come first.</summary>
    public List<NoteMappingItem> listRuntime = [];
    public List<NoteMappingTemplate> listNoteTemplate = [];

    public NoteMappingItem? FindMapping(int id, string tag, bool mustHit) =>
        Find(listRuntime, id, tag, mustHit) ?? Find(list, id, tag, mustHit);

    public NoteMappingTemplate? FindTemplateRow(int id, string tag, bool isPlayer)
    {
        foreach (var row in listNoteTemplate)
        {
            if (Matches(row.id, id) && row.tag == tag && IsForSide(row.noteType, isPlayer))
            {
                return row;
            }
        }

        return null;
    }

    public Template? GetTemplate(int id, string tag, bool isPlayer, bool isLong) =>
        FindTemplateRow(id, tag, isPlayer) is not { } row ? null
        : row.isShortNoteOnly || !isLong ? row.template
        : row.templateLong;

    private static NoteMappingItem? Find(List<NoteMappingItem> rows, int id, string tag, bool mustHit)
    {
        foreach (var row in rows)
        {
            if (Matches(row.id, id) && row.tag == tag && IsForSide(row.noteType, mustHit))
            {
                return row;
            }
        }

        return null;
    }

    private static bool Matches(int rowId, int id) => rowId == ID_FOR_ALL_NOTE || rowId == id;

    private static bool IsForSide(int noteType, bool isPlayer) => noteType == 0 || noteType == (isPlayer ? 2 : 1);
}
