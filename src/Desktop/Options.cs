using System.Diagnostics.CodeAnalysis;
using Engine;

namespace Bopster.Desktop;

/// <summary>What can be asked for when the program is started.</summary>
internal sealed record Options
{
    /// <summary>Pixels. No system opens a window with longer sides, and the attempt would end the program.</summary>
    private const int LongestSide = 16384;

    /// <summary>Where a game keeps its files that was asked for nothing else.</summary>
    public static readonly DataFolder UsualData = Folders.Player("Bopster");

    private static readonly string Usage = $"""
        usage: Bopster [--window WIDTHxHEIGHT] [--data FOLDER] [--scene NAME] [--console]
               --window   the size of the window in pixels
               --data     where scores, settings and the log are kept, usually
                          {UsualData.Root}
               --scene    opens this scene instead of the title
               --console  F1 opens a line for developers' commands
        """;

    public (int Width, int Height)? Window { get; private set; }

    public string? Data { get; private set; }

    public string Scene { get; private set; } = "Home";

    public bool HasConsole { get; private set; }

    /// <param name="problem">What to tell whoever asked for something that can't be had.</param>
    public static bool TryRead(string[] args, [NotNullWhen(true)] out Options? options, [NotNullWhen(false)] out string? problem)
    {
        Options read = new();
        options = null;
        problem = null;
        for (int i = 0; i < args.Length; i++)
        {
            if (args[i] == "--console")
            {
                read.HasConsole = true;
                continue;
            }

            string name = args[i++];
            string? value = i < args.Length ? args[i] : null;
            switch (name)
            {
                case "--window" when value?.Split('x') is [var w, var h] && int.TryParse(w, out int width) && int.TryParse(h, out int height)
                    && width > 0 && height > 0:
                    if (Math.Max(width, height) > LongestSide)
                    {
                        problem = $"A window can't be larger than {LongestSide}x{LongestSide}.";
                        return false;
                    }

                    read.Window = (width, height);
                    break;
                case "--data" when value is "":
                    problem = "--data needs the name of a folder.";
                    return false;
                case "--data" when value is not null:
                    read.Data = value;
                    break;
                case "--scene" when value is not null:
                    read.Scene = value;
                    break;
                default:
                    problem = Usage;
                    return false;
            }
        }

        options = read;
        return true;
    }
}
