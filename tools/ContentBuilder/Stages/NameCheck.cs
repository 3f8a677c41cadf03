using System.Text.Json;
using System.Text.RegularExpressions;
using Bopster;

namespace ContentBuilder.Stages;

/// <summary>
/// Follows the names in the data files into what was built: every drawing and sound, every part that a clip moves, every hook
/// that it calls. One that leads nowhere would be something that doesn't happen in the game, which nobody notices in time.
/// </summary>
internal sealed partial class NameCheck(string content, string output)
{
    private static readonly string[] SingerDrawings = ["idle", "sing-0", "sing-1", "sing-2", "sing-3", "miss", "icon", "icon-losing"];

    /// <summary>What every look of the notes has for each lane.</summary>
    private static readonly string[] NoteDrawings =
        ["note-{0}", "note-{0}-other", "ribbon-{0}", "cap-{0}", "button-{0}-rest", "button-{0}-down", "button-{0}-lit", "splash-{0}-0"];

    /// <summary>The posters of a story week; one for free play only has none.</summary>
    private static readonly string[] WeekDrawings = ["posters/story-{0}", "posters/week-{0}", "posters/title-{0}"];

    private readonly BuiltArt art = new(output);
    private readonly List<ContentException> problems = [];
    private string file = "";

    public void Run(SongCatalogue catalogue)
    {
        Each<SingerData>("singers", CheckSinger);
        Each<SceneryData>("stages/sceneries", CheckScenery);
        foreach (var (id, path) in StagePlan.Stages(content))
        {
            file = path;
            CheckStage(id, StagePlan.ReadStage(content, id, path));
        }

        Each<NoteSkinData>("notes", (_, skin) => NeedSprites(
            from name in NoteDrawings
            from lane in Enumerable.Range(0, 4)
            select $"{(name.StartsWith("note-", StringComparison.Ordinal) ? skin.Heads ?? skin.Art : skin.Art)}/{string.Format(null, name, lane)}"));
        Each<VideoClip>("films", CheckFilm);
        CheckCards();
        CheckWords();
        CheckAchievements(catalogue);
        CheckEvent();
        CheckRoad(catalogue);
        foreach (string lesson in Directory.EnumerateFiles(Path.Combine(content, "texts"), "*.json").Order(StringComparer.Ordinal))
        {
            CheckSpeakers(SingerIds.DefaultPlayer, "juno", file = lesson);
        }

        file = Path.Combine(content, "songs", "catalogue.json");
        var storyWeeks = catalogue.Weeks.Where(week => week.Songs.Any(song => song.Story));
        NeedSprites(storyWeeks.SelectMany(week => WeekDrawings.Select(name => string.Format(null, name, week.Id))));
        if (problems.Count > 0)
        {
            throw new AggregateException(problems);
        }
    }

    private void Each<T>(string folder, Action<string, T> check)
        where T : class
    {
        foreach (string path in Directory.EnumerateFiles(Path.Combine(content, folder), "*.json").Order(StringComparer.Ordinal))
        {
            file = path;
            check(Path.GetFileNameWithoutExtension(path), StagePlan.Read<T>(path));
        }
    }

    private void CheckSinger(string id, SingerData singer)
    {
        Need(!id.Contains('-') || id.StartsWith("default-", StringComparison.Ordinal), id, "the id of a singer has no \"-\"");
        string drawings = singer.Art ?? id;
        NeedSprites(SingerDrawings.Concat(singer.IdleFrames).Select(name => $"singers/{drawings}/{name}"));
        foreach (string part in singer.Sways.Keys)
        {
            Need(art.PartsOf(drawings)?.Any(path => NameOf(path) == part) == true, part, $"the drawing of {drawings} has no part of this name");
        }
    }

    private void CheckScenery(string id, SceneryData scenery)
    {
        string figure = scenery.Figure ?? id;
        string[] parts = [.. (art.PartsOf(figure) ?? new HashSet<string>()).Select(NameOf)];
        Need(parts.Length > 0, figure, "there is no drawing whose data-figure has this name");
        foreach (string name in scenery.Moves.SelectMany(move => move.Parts))
        {
            Need(parts.Any(part => name.EndsWith('*') ? part.StartsWith(name[..^1], StringComparison.Ordinal) : part == name), name, $"{figure} has no such part");
        }

        if (scenery.Seat.Length > 0)
        {
            NeedSprites([scenery.Seat]);
        }
    }

    private void CheckStage(string id, StageData stage)
    {
        HashSet<string> places = PlacesOn(stage);
        foreach (StageAnimationData piece in stage.Start.Concat(stage.End).Concat(stage.Lose))
        {
            HashSet<string> parts = piece.Sprite is null ? [""] : ["", "picture"];
            CheckClip(piece.Clip, parts, places);
            if (piece.Sprite is not null)
            {
                NeedSprites([piece.Sprite]);
            }

            if (piece.Dialogue)
            {
                CheckSpeakers(stage.Player, stage.Opponent, SongFolder.Of(content, id).Talk);
            }
        }

        if (stage.AfterLoss is { } picture)
        {
            var shots = StagePlan.Read<VideoClip>(Path.Combine(content, "films", Path.GetFileName(picture.Film) + ".json")).Shots;
            Need(shots is [var waits, var sings] && waits.Figure == sings.Figure, picture.Film, "a picture after a loss is one drawing with two shots");
        }

        NeedSound(stage.StartMusic);
        NeedSound(stage.EndMusic);
        foreach (ClipData? clip in stage.Events.Select(e => e.Clip).Concat(stage.Reactions.Select(r => r.Clip)))
        {
            CheckClip(clip, places, places);
        }
    }

    // Besides the player's singer and the opponent, Juno may always say something.
    private void CheckSpeakers(string player, string opponent, string talk)
    {
        string[] speakers = [.. new[] { "bf", opponent, "juno" }.Distinct()];
        NeedSprites(new[] { player, opponent, "juno" }.SelectMany(singer => new[] { $"portraits/{singer}", $"portraits/{singer}-talks" }));
        NeedSound("Audio/blip-" + player);
        NeedSound("Audio/blip-" + opponent);
        foreach (var line in StagePlan.Read<Conversation>(talk).Dialogue.Where(line => !speakers.Contains(line.Portrait)))
        {
            problems.Add(new ContentException(talk, line.Text, $"\"{line.Portrait}\" is not there to say this; {string.Join(", ", speakers)} are"));
        }
    }

    private void CheckCards()
    {
        file = Path.Combine(content, "cards", "cards.json");
        using var cards = JsonDocument.Parse(File.ReadAllBytes(file));
        foreach (string scene in cards.RootElement.EnumerateArray().Select(card => card.GetProperty("scene").GetString()!))
        {
            Need(art.PartsOf(scene) is not null, scene, "there is no drawing whose data-figure has this name");
        }
    }

    // The words that the player puts together again on a neon sign.
    private void CheckWords()
    {
        const int MostLetters = 6;
        file = Path.Combine(content, "word-puzzle.json");
        foreach (string word in StagePlan.Read<List<TextGameTextList>>(file).SelectMany(static list => list.ListText))
        {
            Need(word.Length is > 0 and <= MostLetters, word, $"a word has up to {MostLetters} letters");
            NeedSprites(word.Select(static letter => $"puzzle/{(letter == '?' ? "question" : char.ToLowerInvariant(letter))}-0"));
        }
    }

    private void CheckFilm(string id, VideoClip film)
    {
        foreach (var shot in film.Shots)
        {
            var parts = art.PartsOf(shot.Figure);
            Need(parts is not null, shot.Figure, "there is no drawing whose data-figure has this name");
            Need(shot.Clip.Events.Length == 0, shot.Figure, "nobody answers the events of a film");
            CheckClip(shot.Clip, parts ?? new HashSet<string>(), []);
        }

        NeedSound(film.Sound);
    }

    /// <param name="parts">What its tracks can move.</param>
    /// <param name="places">What its hooks can name.</param>
    private void CheckClip(ClipData? data, IReadOnlySet<string> parts, HashSet<string> places)
    {
        if (data is null)
        {
            return;
        }

        Clip clip = data.ToClip("");
        foreach (ClipTrack track in clip.Tracks)
        {
            Need(parts.Contains(track.Path), track.Path, "the clip moves a part of this name, and there is none");
        }

        foreach (ClipEvent e in clip.Events)
        {
            string text = e.Argument as string ?? "";
            Need(StageHooks.Answer(e.Hook, e.Argument), e.Hook, "a stage has no such hook, or it takes another kind of value");
            if (e.Hook is "FireActionEvent")
            {
                firedEvents.Add(text);
            }

            Need(e.Hook is not ("SetPlayerHealth2" or "ChangePlayerHealth2") || places.Contains("view/candles"), e.Hook, "the stage has no candles");
            Need(e.Hook is not ("SetCameraZoom" or "SetMapZoom") || Zoom().IsMatch(text), text, "a zoom is \"how much:seconds\"");
            Need(!e.Hook.StartsWith("ScreenShake", StringComparison.Ordinal) || Shake().IsMatch(text), text, "a shake is \"seconds,strength:seconds,strength\", for the stage and for the camera");
            NeedSound(e.Hook is "PlaySound" or "PlayBGMusic" ? e.Argument as string : null);
            Need(e.Hook is not ("ChangeMyPlayer" or "ChangeOpponentPlayer" or "ChangeGirlfriendPlayer") || File.Exists(Path.Combine(output, text + ".json")), text, "there is no singer at this path");
            Need(e.Hook is not ("ChangeMyPlayerInMap" or "ChangeOpPlayerInMap" or "FocusSceneObject") || places.Contains(text), text, "the stage has nothing of this name");
        }
    }

    // The same tree that the game builds for a stage.
    private HashSet<string> PlacesOn(StageData stage)
    {
        string scenery = StagePlan.Read<SceneryData>(Path.Combine(content, "stages", "sceneries", stage.Scenery + ".json")).Figure ?? stage.Scenery;
        string[] singers = [stage.Player, stage.Opponent, stage.Companion, .. stage.MorePlayers, .. stage.MoreOpponents];

        // Of a medley the first place can be moved; the others aren't there yet when the song begins.
        string look = stage.Medley.Count == 0 ? "view" : "first/view";
        return
        [
            "", "view", "view/veil", $"{look}/singers", $"{look}/singers/seat", $"{look}/{scenery}",
            .. (art.PartsOf(scenery) ?? new HashSet<string>()).Select(part => $"{look}/{scenery}/{part}"),
            .. singers.SelectMany(singer => new[] { $"{look}/singers/{singer}", $"{look}/singers/{singer}/pose" }),
            .. stage.Events.Any(e => e.Name == "Lyric") ? ["view/lyric", "view/lyric/words"] : Array.Empty<string>(),
            .. stage.Candles > 0 ? ["view/candles"] : Array.Empty<string>(),
        ];
    }

    [GeneratedRegex(@"^-?[\d.]+:[\d.]+$")]
    private static partial Regex Zoom();

    [GeneratedRegex(@"^[\d.]+,[\d.]+:[\d.]+,[\d.]+$")]
    private static partial Regex Shake();

    private static string NameOf(string path) => path[(path.LastIndexOf('/') + 1)..];

    private void NeedSprites(IEnumerable<string> names)
    {
        foreach (string name in names.Distinct().Where(name => !art.HasSprite(name)))
        {
            Need(false, name, "the game shows a drawing of this name, and there is none in art");
        }
    }

    private void NeedSound(string? path) =>
        Need(path is null || File.Exists(Path.Combine(output, path + ".ogg")), path ?? "", "there is no sound at this path");

    private void Need(bool isTrue, string where, string problem)
    {
        if (!isTrue)
        {
            problems.Add(new ContentException(file, where, problem));
        }
    }
}
