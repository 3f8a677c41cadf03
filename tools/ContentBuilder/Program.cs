using System.Diagnostics;
using ContentBuilder;
using ContentBuilder.Art;
using ContentBuilder.Icons;
using ContentBuilder.Music;
using ContentBuilder.Packs;
using ContentBuilder.Stages;

if (args.Length != 2)
{
    Console.Error.WriteLine("usage: ContentBuilder CONTENT_FOLDER OUTPUT_FOLDER");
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
