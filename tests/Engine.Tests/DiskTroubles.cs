using System.Runtime.InteropServices;
using System.Runtime.Versioning;

namespace Engine.Tests;

/// <summary>Until it is disposed, no file of this process can grow, as on a disk without room.</summary>
[SupportedOSPlatform("linux")]
internal sealed partial class FullDisk : IDisposable
{
    private const int FileSize = 1;
    private const int HasGrown = 25;
    private const nint Ignored = 1;

    private readonly Limit before;

    public FullDisk()
    {
        // Otherwise it would end the process.
        _ = Answer(HasGrown, Ignored);
        Assert.Equal(0, GetLimit(FileSize, out before));
        Assert.Equal(0, SetLimit(FileSize, before with { Soft = 1 }));
    }

    public void Dispose() => Assert.Equal(0, SetLimit(FileSize, before));

    [LibraryImport("libc", EntryPoint = "signal")]
    private static partial nint Answer(int signal, nint how);

    [LibraryImport("libc", EntryPoint = "getrlimit")]
    private static partial int GetLimit(int what, out Limit limit);

    [LibraryImport("libc", EntryPoint = "setrlimit")]
    private static partial int SetLimit(int what, in Limit limit);

    private record struct Limit(nuint Soft, nuint Hard);
}

/// <summary>Until it is disposed, this thread can't write into a folder.</summary>
[SupportedOSPlatform("linux")]
internal sealed partial class ReadOnlyFolder : IDisposable
{
    private const UnixFileMode ReadOnly = UnixFileMode.UserRead | UnixFileMode.UserExecute
        | UnixFileMode.GroupRead | UnixFileMode.GroupExecute | UnixFileMode.OtherRead | UnixFileMode.OtherExecute;

    private const int Nobody = 65534;

    private readonly string folder;
    private readonly UnixFileMode before;
    private readonly int user;

    public ReadOnlyFolder(string folder)
    {
        this.folder = folder;
        before = File.GetUnixFileMode(folder);
        File.SetUnixFileMode(folder, ReadOnly);

        // The administrator may write everywhere, so the thread is somebody else meanwhile. Others can't change who they are.
        user = SetFileUser(Nobody);
    }

    public void Dispose()
    {
        _ = SetFileUser(user);
        File.SetUnixFileMode(folder, before);
    }

    [LibraryImport("libc", EntryPoint = "setfsuid")]
    private static partial int SetFileUser(int user);
}
