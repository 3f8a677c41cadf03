namespace Engine.UI;

/// <summary>Where the rows of a <see cref="RecyclingList"/> come from.</summary>
public interface IRowSource
{
    int Count { get; }

    float HeightOf(int row);

    /// <summary>The template of the row's cell; cells of one template are used again for other rows.</summary>
    Template TemplateOf(int row);

    /// <summary>Shows a row in a cell, which may have shown another before.</summary>
    void Bind(int row, SceneObject cell);
}

/// <summary>A vertical list that makes no more cells than can be seen.</summary>
public sealed class RecyclingList : ScrollArea
{
    private readonly List<Cell> shown = [];
    private readonly List<Cell> spare = [];

    // Where each row begins, and at the end where one more would begin.
    private float[] tops = [0];
    private int count;

    public IRowSource? Source { get; set; }

    public float Spacing { get; set; }

    /// <summary>Space above the first and below the last row.</summary>
    public float Padding { get; set; }

    /// <summary>-1 when there are no rows.</summary>
    public int FirstVisible => count == 0 ? -1 : RowAt(Offset + 0.01f);

    public int LastVisible => count == 0 ? -1 : RowAt(Offset + ViewLength - 0.01f);

    protected override float ContentLength => tops[count] - Spacing + Padding;

    /// <summary>Asks the source for everything anew; the rows can be read right after.</summary>
    public void Reload()
    {
        count = Source?.Count ?? 0;
        if (tops.Length <= count)
        {
            tops = new float[count + 1];
        }

        tops[0] = Padding;
        for (int row = 0; row < count; row++)
        {
            tops[row + 1] = tops[row] + Source!.HeightOf(row) + Spacing;
        }

        spare.AddRange(shown);
        shown.Clear();
        foreach (var cell in spare)
        {
            cell.Row = -1;
        }

        Offset = Math.Clamp(Offset, 0, Range);
        foreach (var cell in spare)
        {
            cell.Object.SetActive(false);
        }
    }

    /// <summary>Brings a row to the top, some units lower when asked, at once when the seconds are 0.</summary>
    public void JumpTo(int row, float offset = 0, float seconds = 0, Ease ease = Ease.OutQuad) =>
        ScrollTo((row <= 0 ? 0 : tops[Math.Min(row, count)] - Spacing) - offset, seconds, ease);

    /// <summary>The cell that now shows a row; null when the row is out of sight.</summary>
    public SceneObject? CellOf(int row) => shown.Find(c => c.Row == row)?.Object;

    protected override void Arrange()
    {
        int first = FirstVisible;
        int last = LastVisible;
        for (int i = shown.Count - 1; i >= 0; i--)
        {
            if (shown[i].Row < first || shown[i].Row > last)
            {
                spare.Add(shown[i]);
                shown.RemoveAt(i);
            }
        }

        for (int row = Math.Max(0, first); row <= last; row++)
        {
            Show(row);
        }

        foreach (var cell in shown)
        {
            Place(cell);
        }

        // A spare cell stays switched on beyond the edge, where the next row will need it.
        foreach (var cell in spare)
        {
            if (cell.Row >= 0)
            {
                Place(cell);
            }
        }
    }

    private int RowAt(float at)
    {
        int found = Array.BinarySearch(tops, 0, count, at);
        return Math.Clamp(found >= 0 ? found : ~found - 1, 0, count - 1);
    }

    private void Show(int row)
    {
        for (int i = 0; i < shown.Count; i++)
        {
            if (shown[i].Row == row)
            {
                return;
            }
        }

        var template = Source!.TemplateOf(row);
        int best = -1;
        for (int i = 0; i < spare.Count; i++)
        {
            if (ReferenceEquals(spare[i].Template, template) && (best < 0 || spare[i].Row == row))
            {
                best = i;
            }
        }

        Cell cell;
        if (best >= 0)
        {
            cell = spare[best];
            spare.RemoveAt(best);
        }
        else
        {
            cell = new Cell(template, template.Create(Object));
        }

        shown.Add(cell);
        if (cell.Row == row)
        {
            return;
        }

        cell.Row = row;
        cell.Object.SetActive(true);
        try
        {
            Source.Bind(row, cell.Object);
        }
        catch (Exception e)
        {
            Log.Exception(e, this);
        }
    }

    private void Place(Cell cell)
    {
        var rect = cell.Rect;
        float height = tops[cell.Row + 1] - tops[cell.Row] - Spacing;
        rect.AnchorMin = rect.AnchorMin with { Y = 1 };
        rect.AnchorMax = rect.AnchorMax with { Y = 1 };
        rect.SizeDelta = rect.SizeDelta with { Y = height };
        rect.AnchoredPosition = rect.AnchoredPosition with { Y = Offset - tops[cell.Row] - ((1 - rect.Pivot.Y) * height) };
    }

    private sealed class Cell(Template template, SceneObject o)
    {
        public Template Template { get; } = template;

        public SceneObject Object { get; } = o;

        public RectTransform Rect { get; } = (RectTransform)o.Transform;

        public int Row { get; set; } = -1;
    }
}
