namespace ContentBuilder;

/// <summary>
/// One piece of work of the content build: the files it reads, the files it writes, and the work itself.
/// It runs again only when an input or the builder itself has changed, or an output is missing.
/// </summary>
/// <param name="Name">Shown in the log and in error messages.</param>
/// <param name="Inputs">Every source file that the result depends on, as full paths.</param>
/// <param name="Outputs">
/// Every file that the work writes, relative to the output folder, with "/". A "*" in the file name stands for
/// any number of files, at least one. The old ones are gone when the work begins.
/// </param>
/// <param name="Build">Does the work; it gets the output folder. Items run side by side and must not share state.</param>
internal sealed record BuildItem(string Name, IReadOnlyList<string> Inputs, IReadOnlyList<string> Outputs, Action<string> Build)
{
    /// <summary>What the result depends on besides the inputs: it was worked out already when the build was planned.</summary>
    public string Planned { get; init; } = "";
}
