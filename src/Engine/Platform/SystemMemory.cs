using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>How the memory outside of the collected heap behaves. Without a graphics card all textures lie there.</summary>
internal static partial class SystemMemory
{
    // The number by which glibc knows the size from which a block of memory stands alone.
    private const int LoneBlocks = -3;

    /// <summary>Lets large blocks go back to the system as soon as nobody needs them.</summary>
    public static void GiveBackLargeBlocks()
    {
        if (!OperatingSystem.IsLinux())
        {
            return;
        }

        try
        {
            // By itself glibc raises this size to that of the largest block it has seen, and keeps what is smaller. Textures are
            // larger than this; the blocks that the software driver needs for every picture are smaller, and must stay at hand.
            _ = SetMemoryOption(LoneBlocks, 4 * 1024 * 1024);
        }
        catch (EntryPointNotFoundException)
        {
            // Another C library, without that habit.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetMemoryOption(int option, int value);
}
