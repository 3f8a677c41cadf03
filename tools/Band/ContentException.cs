namespace Band;

/// <summary>A mistake in the content: names the file, the line or member, and what is wrong. It stops the build.</summary>
internal sealed class ContentException(string file, string where, string problem)
    : Exception($"{file}{(where.Length > 0 ? $" ({where})" : "")}: {problem}");
