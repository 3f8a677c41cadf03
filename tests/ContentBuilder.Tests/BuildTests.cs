namespace ContentBuilder.Tests;

public sealed class BuildTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("build").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void WhatABuildThatWasCutShortLeavesIsMadeAnew()
    {
        string source = Path.Combine(folder, "source"), state = Path.Combine(folder, "out", ".state.json"), leftBehind = "";
        File.WriteAllText(source, "old");
        Build();
        File.WriteAllText(source, "new");
        Build();
        File.WriteAllText(state, leftBehind);
        File.WriteAllText(source, "old");
        Build();
        Assert.Equal("old", File.ReadAllText(Path.Combine(folder, "out", "copy")));

        void Build() => IncrementalBuild.Run(
            [
                new("copy", [source], ["copy"], output =>
                {
                    // Were it ended now, this is what the next one would find.
                    leftBehind = File.Exists(state) ? File.ReadAllText(state) : "";
                    File.Copy(source, Path.Combine(output, "copy"));
                })
                { Planned = folder },
            ],
            Path.Combine(folder, "out"));
    }

    [Fact]
    public void WhatIsBuiltWhileItsSourceChangesIsNotKept()
    {
        string source = Path.Combine(folder, "source"), savedMeanwhile = "new";
        File.WriteAllText(source, "old");
        Assert.Throws<AggregateException>(Build);
        File.WriteAllText(source, savedMeanwhile = "old");
        Build();
        Assert.Equal("old", File.ReadAllText(Path.Combine(folder, "out", "copy")));

        void Build() => IncrementalBuild.Run(
            [
                new("copy", [source], ["copy"], output =>
                {
                    File.WriteAllText(source, savedMeanwhile);
                    File.Copy(source, Path.Combine(output, "copy"));
                })
                { Planned = folder },
            ],
            Path.Combine(folder, "out"));
    }
}
