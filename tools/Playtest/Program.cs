using System.Globalization;
using Playtest;

CultureInfo.CurrentCulture = CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
if (args.Contains("--help"))
{
    Console.WriteLine(Options.Help);
    return 0;
}

Options options;
Session started;
try
{
    options = Options.Parse(args);
    if (options.Crowd is { } plays)
    {
        Console.WriteLine(Crowd.Sing(options, plays));
        return 0;
    }

    started = new Session(options);
}
catch (Exception e) when (e is FormatException or IOException)
{
    Console.Error.WriteLine(e.Message);
    Console.Error.WriteLine(Options.Help);
    return 2;
}

using var session = started;
var report = session.Run();
string json = report.ToJson();
Console.WriteLine(json);
if (options.Report is { } file)
{
    Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
    File.WriteAllText(file, json);
}

bool isWhole = options is { Song: null, OwnSong: null } or { IsRoad: true } || (report.Outcome is not null && (options.Song ?? report.Song) == report.Song);
return isWhole && report.Errors.Count == 0 ? 0 : 1;
