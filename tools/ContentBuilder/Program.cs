using System.Diagnostics;
using ContentBuilder;
using ContentBuilder.Art;
using ContentBuilder.Icons;
using ContentBuilder.Music;
using ContentBuilder.Music.Check;
using ContentBuilder.Music.Notation;
using ContentBuilder.Packs;
using ContentBuilder.Stages;

if (args is ["measure", ..] && args.Length > 1)
{
    return Measure(args[1..]);
}

if (args.Length != 2)
{
    Console.Error.WriteLine("""
        usage: ContentBuilder CONTENT_FOLDER OUTPUT_FOLDER
               ContentBuilder measure SONG.song ...    tells how loud, how exact and how hard a song is, and draws it in build/scores
        """);
    return 2;
}

string content = Path.GetFullPath(args[0]);
string output = Path.GetFullPath(args[1]);
var watch = Stopwatch.StartNew();
try
{
    // Each room of the content plans its own items here.
    var catalogue = CataloguePlan.Read(content);
    List<BuildItem> items =
    [
        .. ArtPlan.Items(content), .. MusicPlan.Items(content), .. CopyPlan.Items(content), .. StagePlan.Items(content),
        .. CataloguePlan.Items(content, catalogue), .. IconPlan.Items(content),
    ];
    items = PackPlan.Separate(items, catalogue, Path.GetFullPath(Path.Combine(output, "..", "packed")));
    var (built, kept) = IncrementalBuild.Run(items, output);
    new NameCheck(content, output).Run(catalogue);
    Console.WriteLine($"content: {built} built, {kept} unchanged, {watch.Elapsed.TotalSeconds:0.0} s");
    return 0;
}
catch (AggregateException e)
{
    foreach (var problem in e.Flatten().InnerExceptions)
    {
        Console.Error.WriteLine($"content error: {(problem is ContentException ? problem.Message : problem)}");
    }

    return 1;
}
catch (Exception e) when (e is ContentException or IOException)
{
    Console.Error.WriteLine($"content error: {e.Message}");
    return 1;
}

static int Measure(string[] songs)
{
    try
    {
        foreach (string path in songs)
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
}
