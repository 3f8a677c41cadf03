using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>
/// The SDL library that comes with the window, for what the window itself leaves out. Declare functions of it with
/// <c>[LibraryImport(Sdl.Library)]</c>, wherever they are needed; every system finds its own file.
/// </summary>
internal static class Sdl
{
    public const string Library = "SDL2";

    [ModuleInitializer]
    [SuppressMessage("Usage", "CA2255", Justification = "Sound and window both need the library, whichever starts first.")]
    internal static void Register() => NativeLibrary.SetDllImportResolver(typeof(Sdl).Assembly, Find);

    private static nint Find(string name, Assembly assembly, DllImportSearchPath? path)
    {
        if (name != Library)
        {
            return 0;
        }

        string file = OperatingSystem.IsWindows() ? "SDL2.dll"
            : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib"
            : "libSDL2-2.0.so.0";
        return NativeLibrary.TryLoad(file, assembly, path, out nint handle) ? handle : 0;
    }
}
