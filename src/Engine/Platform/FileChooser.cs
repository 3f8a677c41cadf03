using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>The system's own window in which a player looks for a file. It returns when that is closed.</summary>
public static unsafe partial class FileChooser
{
    private const int LongestPath = 4096;

    /// <summary>The file must exist, the program stays in its folder, and nobody is asked whether to write.</summary>
    private const uint OnlyFilesThatExist = 0x1000 | 0x800 | 0x8 | 0x4;

    /// <summary>A Linux desktop brings one of these, or none.</summary>
    private static readonly string? LinuxProgram =
        OperatingSystem.IsLinux() ? Array.Find(["zenity", "kdialog"], static name => FindProgram(name)) : null;

    /// <summary>There is such a window here.</summary>
    public static bool IsThere => !OperatingSystem.IsLinux() || LinuxProgram is not null;

    /// <summary>The path of the file, or null when the player chose none.</summary>
    /// <param name="endings">Of the files to show: "mp3".</param>
    public static string? Ask(string title, IReadOnlyList<string> endings)
    {
        if (OperatingSystem.IsWindows())
        {
            return AskWindows(title, string.Join(';', endings.Select(static e => "*." + e)));
        }

        string patterns = string.Join(' ', endings.Select(static e => "*." + e));
        string folder = MusicFolder();
        return LinuxProgram switch
        {
            "zenity" => Run("zenity", "--file-selection", "--title=" + title, $"--filename={folder}/", "--file-filter=" + patterns),
            "kdialog" => Run("kdialog", "--title", title, "--getopenfilename", folder, patterns),
            _ => Run("osascript", "-e", $"POSIX path of (choose file with prompt \"{title}\" of type {{{string.Join(", ", endings.Select(static e => $"\"{e}\""))}}})"),
        };
    }

    private static string MusicFolder()
    {
        string music = Environment.GetFolderPath(Environment.SpecialFolder.MyMusic);
        return Directory.Exists(music) ? music : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile);
    }

    private static bool FindProgram(string name) =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(folder => folder.Length > 0 && File.Exists(Path.Combine(folder, name)));

    // They write the path on a line of its own, and nothing when the player closes them.
    private static string? Run(string program, params string[] arguments)
    {
        using var window = Process.Start(new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true, RedirectStandardError = true })!;
        window.BeginErrorReadLine();
        string path = window.StandardOutput.ReadToEnd().TrimEnd('\n');
        window.WaitForExit();
        return path.Length > 0 ? path : null;
    }

    private static string? AskWindows(string title, string patterns)
    {
        char* path = stackalloc char[LongestPath];
        path[0] = '\0';
        fixed (char* titleText = title, filter = $"{patterns}\0{patterns}\0", folder = MusicFolder())
        {
            OpenFileName asked = new()
            {
                Size = (uint)sizeof(OpenFileName),
                Owner = GetForegroundWindow(),
                Filter = filter,
                File = path,
                MaxFile = LongestPath,
                InitialFolder = folder,
                Title = titleText,
                Flags = OnlyFilesThatExist,
            };
            return GetOpenFileName(&asked) != 0 ? new string(path) : null;
        }
    }

    [LibraryImport("comdlg32", EntryPoint = "GetOpenFileNameW")]
    private static partial int GetOpenFileName(OpenFileName* asked);

    [LibraryImport("user32")]
    private static partial nint GetForegroundWindow();

    [StructLayout(LayoutKind.Sequential)]
    private struct OpenFileName
    {
        public uint Size;
        public nint Owner;
        public nint Instance;
        public char* Filter;
        public char* CustomFilter;
        public uint MaxCustomFilter;
        public uint FilterIndex;
        public char* File;
        public uint MaxFile;
        public char* FileTitle;
        public uint MaxFileTitle;
        public char* InitialFolder;
        public char* Title;
        public uint Flags;
        public ushort FileOffset;
        public ushort ExtensionOffset;
        public char* DefaultExtension;
        public nint CustomData;
        public nint Hook;
        public char* TemplateName;
        public nint Reserved;
        public uint ReservedNumber;
        public uint MoreFlags;
    }
}
