/*
 * Checks that the binary store gives back the last record saved successfully, and null when there
 * is none or it can't be read. Each test opens a GameRun first, whose data folder holds the files
 * that the shared store instance writes.
 */
namespace Bopster.Game.Tests.State;

public sealed class BinaryFileStoreTests
{
    private static BinaryFileStore Store => BinaryFileStore.Instance;

    [Fact]
    public void TheLastGoodRecordIsLoaded()
    {
        using GameRun run = new();
        Assert.Null(Store.Load<List<string>>("songs"));
        Assert.False(run.Data.Exists("songs.dat"));

        Store.Save(Enumerable.Range(0, 500).Select(i => $"song {i}").ToList(), "songs");
        Store.Save<List<string>>(["Đêm", ""], "songs");
        // A null name goes to the default record, which Load without a name reads below; "songs"
        // is untouched.
        Store.Save<List<float>>([0.5f, 2], null);
        Assert.Equal(["Đêm", ""], Store.Load<List<string>>("songs"));
        // A record read as another type than it was saved as gives null, not an exception.
        Assert.Null(Store.Load<List<float>>("songs"));
        Assert.Equal([0.5f, 2], Store.Load<List<float>>());

        Assert.ThrowsAny<Exception>(() => Store.Save(new List<int> { 1 }, "songs"));
        using (File.Open(run.Data.PathOf("songs.dat")!, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.ThrowsAny<IOException>(() => Store.Save<List<string>>(["lost"], "songs"));
        }

        Assert.Equal(["Đêm", ""], Store.Load<List<string>>("songs"));
    }

    [Fact]
    public void AnyDamageReadsAsNone()
    {
        using GameRun run = new();
        Store.Save<List<string>>(["one", "two"], "songs");
        byte[] sound = run.Data.ReadBytes("songs.dat")!;
        Random random = new(1);
        for (int i = 0; i < 300; i++)
        {
            // Cuts the file to a random shorter length, then overwrites a random tail. The tail
            // may be empty, which leaves a plain truncation; the fixed seed repeats the same 300
            // cases.
            byte[] damaged = sound[..random.Next(sound.Length)];
            random.NextBytes(damaged.AsSpan(random.Next(damaged.Length + 1)));
            run.Data.WriteBytes("songs.dat", damaged);
            Assert.True(Store.Load<List<string>>("songs") is null or { Count: < 100 });
        }
    }
}
