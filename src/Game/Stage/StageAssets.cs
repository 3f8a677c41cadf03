using System.Text.Json;

namespace Bopster;

/// <summary>
/// The one way from the data files of stages, singers and note skins to templates: the game loads "maps/", "chars/" and
/// "notes/" with an id behind it, and a pack hands its folder in.
/// </summary>
public static class StageAssets
{
    private const string Stages = "maps/";
    private const string Singers = "chars/";
    private const string Notes = "notes/";

    /// <summary>Under this name the singers are found who sing alone; they look the same there.</summary>
    private const string SoloSingers = "chars_test_sim/";

    /// <summary>Teaches the resources of a game to find stages, singers, note skins, figures, films and the singers' movements.</summary>
    public static void Register(World world)
    {
        var package = world.Sources.Package;
        world.Resources.AddLoader(path => ReadFigure(package, path));
        world.Resources.AddLoader(path => DataFile.Read<VideoClip>(package, path + ".json"));
        world.Resources.AddLoader(path => IdIn(path, Singers) is { } id ? ReadSinger(package, id) : null);
        world.Resources.AddLoader(path => IdIn(path, Singers) is { } id && ReadSinger(package, id) is { } data ? SingerMoves.Make(id, data) : null);
        world.Resources.AddLoader(path => Find(package, path));
        world.Resources.Register("tutorial-opponent-note", new Template("tutorial-opponent-note", DialogBox.BuildLesson));
        world.Resources.Register(HintHand.Name, new Template(HintHand.Name, static () => new SceneObject("hand").Add<HintHand>().Object));
        world.Resources.Register("tutorial-warning", new Template("tutorial-warning", static () => Warning()));
    }

    /// <summary>The stage with this id in a folder, such as that of a downloaded pack; null when it has none.</summary>
    public static Template? ReadStage(DataFolder folder, string id) =>
        DataFile.Read<StageData>(folder, $"{Stages}{id}.json") is { } data ? new Template(id, () => StageBuilder.Build(id, data)) : null;

    /// <summary>Something that is shown around a song tells of a moment of this name.</summary>
    public static bool TellsOf(string songId, string eventId) =>
        DataFile.Read<StageData>(World.Current.Sources.Package, $"{Stages}{songId}.json") is { } stage
        && stage.Start.Concat(stage.End).Concat(stage.Lose).SelectMany(static piece => piece.Clip?.Events ?? [])
            .Any(e => e.Hook == nameof(AnimationTool.FireActionEvent) && Equals(e.Argument, eventId));

    /// <summary>A stage out of the pack that is held, with the song's sound; null when it has none of this name.</summary>
    public static Template? LoadMap(this AssetDeliveryDownload packs, string name)
    {
        if (packs is not { loadedBundle.Files: var files, Song: { } song } || ReadStage(files, name) is not { } stage)
        {
            return null;
        }

        var music = AudioClip.Open(files, "Audio/" + song.GetInstFileName());
        var voices = song.hasVocal ? AudioClip.Open(files, "Audio/" + song.GetVoicesFileName()) : null;
        return new Template(name, () =>
        {
            var made = stage.Build();
            var map = made.Get<MapData>()!;
            map.musicInst ??= music;
            map.musicVoice ??= voices;
            return made;
        });
    }

    // Stands above the notes, and hangs below the lane and its key, so that both can be seen.
    private static SceneObject Warning()
    {
        SceneObject warning = new("warning");
        var picture = warning.AddChild("picture").AddSprite("lesson/warning", 205).Transform;
        (picture.LocalY, picture.LocalScale) = (-1.17f, new(0.46f));
        return warning;
    }

    private static Template? Find(DataFolder package, string path) =>
        IdIn(path, Stages) is { } stage ? ReadStage(package, stage)
        : (IdIn(path, Singers) ?? IdIn(path, SoloSingers)) is { } singer ? MakeSinger(package, singer)
        : IdIn(path, Notes) is { } notes && DataFile.Read<NoteSkinData>(package, path + ".json") is { } skin ? NoteSkin.Make(notes, skin.Art, skin.Heads)
        : null;

    private static string? IdIn(string path, string folder) =>
        path.StartsWith(folder, StringComparison.Ordinal) ? path[folder.Length..] : null;

    private static SingerData? ReadSinger(DataFolder package, string id) => DataFile.Read<SingerData>(package, $"{Singers}{id}.json");

    private static Template? MakeSinger(DataFolder package, string id)
    {
        if (ReadSinger(package, id) is not { } data || Resources.Load<AnimatorController>(Singers + id) is not { } controller)
        {
            return null;
        }

        var figure = data.Sways.Count > 0 ? Resources.Load<Figure>(data.Art ?? id) : null;
        return new Template(id, () => SingerBuilder.Build(id, data, figure, controller));
    }

    private static Figure? ReadFigure(DataFolder package, string name) =>
        package.ReadBytes($"art/figures/{name}.json") is { } bytes ? JsonSerializer.Deserialize<Figure>(bytes, JsonSerializerOptions.Web) : null;
}
