using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>Gives a window the picture that the desktop shows for it.</summary>
internal static unsafe partial class WindowIcon
{
    // Red, green, blue and opacity as they lie in memory, read as one little-endian number.
    private const uint Red = 0xFF, Green = 0xFF00, Blue = 0xFF0000, Alpha = 0xFF000000;

    public static void Set(nint window, Sprite icon)
    {
        byte[] page = icon.Page.Value.ReadLevels()[0];
        int rowBytes = icon.Page.Value.Width * 4;
        int first = ((int)icon.Source.Y * rowBytes) + ((int)icon.Source.X * 4);
        fixed (byte* pixels = &page[first])
        {
            nint surface = CreateSurface(pixels, (int)icon.Source.Z, (int)icon.Source.W, 32, rowBytes, Red, Green, Blue, Alpha);
            if (surface != 0)
            {
                SetIcon(window, surface);
                FreeSurface(surface);
            }
        }
    }

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_CreateRGBSurfaceFrom")]
    private static partial nint CreateSurface(byte* pixels, int width, int height, int depth, int rowBytes, uint red, uint green, uint blue, uint alpha);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_SetWindowIcon")]
    private static partial void SetIcon(nint window, nint surface);

    [LibraryImport(Sdl.Library, EntryPoint = "SDL_FreeSurface")]
    private static partial void FreeSurface(nint surface);
}
