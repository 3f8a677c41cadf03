using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Says something to the player where the game has no window.</summary>
public static partial class MessageBox
{
    private const uint Information = 0x40;

    /// <summary>Returns when it has been read; false where there is no display for it.</summary>
    public static bool Show(string title, string text)
    {
        try
        {
            return OperatingSystem.IsWindows() ? ShowOnWindows(0, text, title, Information) != 0 : Show(Information, title, text, 0) == 0;
        }
        catch (DllNotFoundException)
        {
            return false;
        }
    }

    // Windows has its own, which is there even for a program that stands alone, without the libraries beside it.
    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int ShowOnWindows(nint window, string text, string title, uint kind);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_ShowSimpleMessageBox", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Show(uint kind, string title, string text, nint window);
}
