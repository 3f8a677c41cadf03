using Bopster;
using Bopster.Desktop;
using Engine;
using Engine.Audio;
using Engine.Platform;

if (!Options.TryRead(args, out var options))
{
    Console.Error.WriteLine(Options.Usage);
    return 2;
}

var data = options.Data is { } folder ? new DataFolder(folder) : Folders.Player("Bopster");
using var place = OpenGame.TryTake(data, out bool isAnswered);
if (place is null)
{
    const string IsOpen = "Bopster is open already. Look for its window.";
    if (!isAnswered && !MessageBox.Show("Bopster", IsOpen))
    {
        Console.Error.WriteLine(IsOpen);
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

AppDomain.CurrentDomain.UnhandledException += (_, e) => log.Write(LogLevel.Exception, $"The game ends: {e.ExceptionObject}");

var content = Folders.Content();
if (!Directory.Exists(content.Root))
{
    log.Write(LogLevel.Error, $"The game's content is missing: {content.Root}");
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
    AudioOutput = SdlOutput.Open(log),
    Preferences = preferences,
    Data = data,
    Package = content,
    Web = web,
    Remote = RemoteTable.Read(log, "remote.json", content, data),
    Application = new DesktopApplication(window, "example.bopster"),
    Log = log,
    Seed = Environment.TickCount,
}, options.Scene);
if (options.HasConsole)
{
    ConsolePanel.Add(world);
}

window.Run(world);
return 0;
