using Engine.Platform;

namespace Engine.Tests;

public sealed class OpenGameTests : IDisposable
{
    private readonly DataFolder data = new(Path.Combine(Path.GetTempPath(), "open-game-" + Guid.NewGuid().ToString("N")));

    public void Dispose() => Directory.Delete(data.Root, recursive: true);

    [Fact]
    public void ASecondGameCallsTheFirstAndLeavesItsFolderAlone()
    {
        int calls = 0;
        using (var first = OpenGame.TryTake(data, out _))
        {
            first!.Answer(() =>
            {
                calls++;
                return Task.CompletedTask;
            });
            for (int i = 1; i <= 2; i++)
            {
                Assert.Null(OpenGame.TryTake(data, out bool isAnswered));
                Assert.True(isAnswered);
                Assert.Equal(i, calls);
            }
        }

        using var next = OpenGame.TryTake(data, out _);
        Assert.NotNull(next);
    }
}
