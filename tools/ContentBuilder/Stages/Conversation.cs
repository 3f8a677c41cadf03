namespace ContentBuilder.Stages;

/// <summary>What is said before a song or in a lesson.</summary>
internal sealed record Conversation
{
    public required IReadOnlyList<Line> Dialogue { get; init; }

    /// <summary>The game takes a line apart at its colons.</summary>
    public void Check(string file)
    {
        foreach (Line line in Dialogue)
        {
            if ((line.Portrait + line.Text + line.Expression).AsSpan().IndexOfAny(':', '\n') >= 0)
            {
                throw new ContentException(file, line.Text, "a line can have no colon and no line break");
            }
        }
    }

    /// <param name="Portrait">"bf" for the player's singer, any other name for the opponent.</param>
    internal sealed record Line(string Portrait, string Text, string Expression = "");
}
