using System.Diagnostics.CodeAnalysis;

namespace Bopster.Desktop;

/// <summary>What can be asked for when the program is started.</summary>
internal sealed record Options
{
    public const string Usage = """
        usage: Bopster [--window WIDTHxHEIGHT] [--data FOLDER] [--scene NAME] [--console]
               --window   the size of the window in pixels
               --data     where scores, settings and the log are kept
               --scene    opens this scene instead of the title
               --console  F1 opens a line for developers' commands
        """;

    public (int Width, int Height)? Window { get; private set; }

    public string? Data { get; private set; }

    public string Scene { get; private set; } = "Home";

    public bool HasConsole { get; private set; }

    public static bool TryRead(string[] args, [NotNullWhen(true)] out Options? options)
    {
        Options read = new();
        options = null;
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
                    read.Window = (width, height);
                    break;
                case "--data" when value is not null:
                    read.Data = value;
                    break;
                case "--scene" when value is not null:
                    read.Scene = value;
                    break;
                default:
                    return false;
            }
        }

        options = read;
        return true;
    }
}
