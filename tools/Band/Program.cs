using Band;
using Band.Check;
using Band.Notation;

if (args.Length == 0)
{
    Console.Error.WriteLine("usage: Band SONG.song ...    tells how loud, how exact and how hard a song is, and draws it in build/scores");
    return 2;
}

try
{
    foreach (string path in args)
    {
        Song song = SongReader.Read(path);
        Report.Write(song, Console.Out);
        using Picture roll = Roll.Draw(song);

        // The score of a song has the same name as all others; its folder tells which one it is.
        string name = Path.GetFileNameWithoutExtension(path), folder = Path.GetFileName(Path.GetDirectoryName(Path.GetFullPath(path))!);
        string picture = Path.Combine(Directory.CreateDirectory("build/scores").FullName, $"{folder}-{name}.png");
        roll.Save(picture);
        Console.WriteLine($"  drawn in {picture}");
    }

    return 0;
}
catch (Exception e) when (e is ContentException or IOException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
