using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Says something to the player where the game has no window.</summary>
public static partial class MessageBox
{
    private const uint Information = 0x40;

    /// <summary>Returns when it has been read; false where there is no display for it.</summary>
    public static bool Show(string title, string text) => Show(Information, title, text, 0) == 0;

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_ShowSimpleMessageBox", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int Show(uint kind, string title, string text, nint window);
}
