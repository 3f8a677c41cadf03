using Bopster;
using Bopster.Desktop;
using Engine;
using Engine.Audio;
using Engine.Platform;

if (!Options.TryRead(args, out var options, out string? problem))
{
    Refuse(problem);
    return 2;
}

var data = options.Data is { } folder ? new DataFolder(folder) : Options.UsualData;
using var place = OpenGame.TryTake(data, out bool isAnswered);
if (place is null)
{
    if (!isAnswered)
    {
        Tell("Bopster is open already. Look for its window.");
    }

    return 0;
}

LogBook log = new();
using LogFile logFile = new(log, data);
log.Written += static line =>
{
    if (line.Level >= LogLevel.Warning)
    {
        Console.Error.WriteLine(line.Text);
    }
};

log.Write(LogLevel.Info, $"Bopster {GameSettings.VERSION_TEXT}");
AppDomain.CurrentDomain.UnhandledException += (_, e) =>
{
    log.Write(LogLevel.Exception, $"The game ends: {e.ExceptionObject}");
    Tell($"Bopster can't go on. What happened is written in\n{Path.Combine(data.Root, "log.txt")}");
    Environment.Exit(1);
};

var content = Folders.Content();
if (!Directory.Exists(content.Root))
{
    log.Write(LogLevel.Error, $"The game's content is missing: {content.Root}");
    Tell("Bopster can't be started alone. Unpack the whole folder first, then start it from there.");
    return 1;
}

using HttpWeb web = new();
using SqlitePreferences preferences = new(Path.Combine(data.Root, "preferences.db"), log);
using DesktopWindow window = new("Bopster", options.Window) { Icon = "app/icon" };
place.Answer(window.ComeToFront);
using var world = BopsterGame.Start(new Sources
{
    Clock = new RealClock(),
    Window = window,
    Input = window.Input,
    AudioOutput = new DeviceOutput(log),
    Preferences = preferences,
    Data = data,
    Package = content,
    Web = web,
    Remote = RemoteTable.Read(log, "remote.json", content, data),
    Application = new DesktopApplication(window, "example.bopster"),
    Log = log,
    Seed = Environment.TickCount,
}, firstScene: null);
if (!world.Scenes.Knows(options.Scene))
{
    Refuse($"There is no scene \"{options.Scene}\".");
    return 2;
}

world.Scenes.Load(options.Scene);
if (options.HasConsole)
{
    ConsolePanel.Add(world);
}

window.Run(world);
return 0;

// A program with a window has no terminal on Windows, whoever starts it there.
static void Refuse(string text)
{
    if (OperatingSystem.IsWindows())
    {
        Tell(text);
    }
    else
    {
        Console.Error.WriteLine(text);
    }
}

static void Tell(string text)
{
    if (!MessageBox.Show("Bopster", text))
    {
        Console.Error.WriteLine(text);
    }
}
