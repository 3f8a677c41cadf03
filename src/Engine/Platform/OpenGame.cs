using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text;

namespace Engine.Platform;

/// <summary>
/// The one program that works on a data folder: two would overwrite each other's values. It holds a lock that ends with
/// its process, however that ends. Who comes second asks it to show itself.
/// </summary>
public sealed partial class OpenGame : IDisposable
{
    /// <summary>A program that is just ending gives its folder free by then, and one that is just starting has its window.</summary>
    private const int LongestWait = 6000;

    private const int BetweenTries = 100;

    private const int HeldOnLinux = 11;
    private const int HeldOnMac = 35;
    private const int HeldOnWindows = unchecked((int)0x80070020);

    private readonly FileStream? hold;
    private readonly NamedPipeServerStream? door;
    private readonly CancellationTokenSource end = new();

    private OpenGame(FileStream? hold, NamedPipeServerStream? door)
    {
        this.hold = hold;
        this.door = door;
    }

    /// <summary>Takes the folder for this program. Null when another has it.</summary>
    /// <param name="isAnswered">Whether the other one has come to the front.</param>
    public static OpenGame? TryTake(DataFolder data, out bool isAnswered)
    {
        string door = "open-" + Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(data.Root)))[..16];
        isAnswered = false;
        for (long start = Environment.TickCount64; Environment.TickCount64 - start < LongestWait; Thread.Sleep(BetweenTries))
        {
            try
            {
                Directory.CreateDirectory(data.Root);
                FileStream hold = new(Path.Combine(data.Root, "open.lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
                return new OpenGame(hold, OpenDoor(door));
            }
            catch (IOException e) when (e.HResult is HeldOnLinux or HeldOnMac or HeldOnWindows)
            {
                if (isAnswered = Knock(door))
                {
                    return null;
                }
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // Where nothing can be written, nothing can be overwritten.
                return new OpenGame(null, null);
            }
        }

        return null;
    }

    /// <summary>From now on, who comes second is answered as soon as the game has come to the front.</summary>
    public async void Answer(Func<Task> comeToFront)
    {
        try
        {
            while (door is not null)
            {
                await door.WaitForConnectionAsync(end.Token).ConfigureAwait(false);
                try
                {
                    await comeToFront().WaitAsync(end.Token).ConfigureAwait(false);
                    door.WriteByte(1);
                }
                catch (IOException)
                {
                    // It has not waited so long.
                }

                door.Disconnect();
            }
        }
        catch (Exception e) when (e is OperationCanceledException or ObjectDisposedException or IOException)
        {
            // The game ends, and nobody is answered any more.
        }
    }

    public void Dispose()
    {
        end.Cancel();
        door?.Dispose();
        hold?.Dispose();
        end.Dispose();
    }

    private static NamedPipeServerStream? OpenDoor(string name)
    {
        try
        {
            return new(name, PipeDirection.Out, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static bool Knock(string name)
    {
        using NamedPipeClientStream visitor = new(".", name, PipeDirection.In, PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly);
        try
        {
            visitor.Connect(BetweenTries);
            if (OperatingSystem.IsWindows())
            {
                // Only the program that the player has just started may put a window before the others, or let another do so.
                const int Anyone = -1;
                AllowSetForegroundWindow(Anyone);
            }

            byte[] answer = new byte[1];
            return visitor.ReadAsync(answer).AsTask().WaitAsync(TimeSpan.FromMilliseconds(LongestWait / 2)).GetAwaiter().GetResult() == 1;
        }
        catch (Exception e) when (e is TimeoutException or IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }

    [LibraryImport("user32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AllowSetForegroundWindow(int process);
}
