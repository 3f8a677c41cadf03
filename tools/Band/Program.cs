using Band;
using Band.Check;
using Band.Notation;

if (args.Length == 0)
{
    Console.Error.WriteLine("usage: Band SONG.song ...    tells how loud, how exact and how hard a song is, and draws it beside its score");
    return 2;
}

try
{
    foreach (string path in args)
    {
        Song song = SongReader.Read(path);
        Report.Write(song, Console.Out);
        using Picture roll = Roll.Draw(song);
        roll.Save(Path.ChangeExtension(path, ".png"));
    }

    return 0;
}
catch (Exception e) when (e is ContentException or IOException)
{
    Console.Error.WriteLine(e.Message);
    return 1;
}
