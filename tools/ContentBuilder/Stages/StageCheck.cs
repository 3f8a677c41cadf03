using System.Globalization;
using System.Text.Json;
using Band.Notation;
using Bopster;
using Bopster.Zorv;

namespace ContentBuilder.Stages;

/// <summary>
/// Follows the names of singers, scenery, conversation and voices that a stage mentions, before anything is built; what it
/// names of drawings and sounds is for <see cref="NameCheck"/>. What is named can go missing without a change of the stage
/// itself, so every build looks anew.
/// </summary>
internal sealed class StageCheck(string content, string id, string file, StageData stage)
{
    private static readonly string[] WantsNumbers = ["Add Camera Zoom", "Screen Shake", "Change Scroll Speed"];

    private readonly string[] cast = [stage.Player, stage.Opponent, stage.Companion, .. stage.MorePlayers, .. stage.MoreOpponents];

    public void Run()
    {
        NeedFile($"stages/sceneries/{stage.Scenery}.json", stage.Scenery, "there is no scenery of this name");
        foreach (string singer in cast.Where(singer => singer.Length > 0))
        {
            NeedFile($"singers/{singer}.json", singer, "there is no singer of this name");
        }

        foreach (MedleyData next in stage.Medley)
        {
            string? place = StagePlan.Stages(content).FirstOrDefault(other => other.Id == next.Stage).File;
            Need(place is not null, next.Stage, "there is no stage of this name");
            Need(StagePlan.ReadStage(content, next.Stage, place!).Medley.Count == 0, next.Stage, "a stage of a medley has no medley itself");
        }

        Need(stage.Medley.Zip(stage.Medley.Skip(1)).All(two => two.First.At < two.Second.At), "medley", "its moments stand in the order of their times");
        StageAnimationData[] pieces = [.. stage.Start, .. stage.End, .. stage.Lose];
        foreach (string film in pieces.Select(piece => piece.Film).Append(stage.Film).Append(stage.AfterLoss?.Film).OfType<string>())
        {
            NeedFile($"films/{Path.GetFileName(film)}.json", film, "there is no film of this name");
        }

        Array.ForEach(pieces, CheckPiece);
        Need(stage.StartMusic is null || stage.Start.Count > 0, "startMusic", "it plays while something is shown before the song; there is nothing in \"start\"");
        Need(stage.EndMusic is null || stage.End.Count + stage.Lose.Count > 0, "endMusic", "it plays while something is shown after the song; there is nothing in \"end\" or \"lose\"");
        Need(!stage.FilmSings || stage.Film is not null, "filmSings", "there is no film behind the singers");
        foreach (string look in stage.NoteLooks.Values)
        {
            NeedFile($"notes/{look}.json", look, "there is no look of notes of this name");
        }

        Need(stage.Counter.Zip(stage.Counter.Skip(1)).All(two => two.First.At < two.Second.At), "counter", "its moments stand in the order of their times");
        CheckEvents();
        CheckTags();
    }

    private void CheckPiece(StageAnimationData piece)
    {
        int kinds = new[] { piece.Dialogue, piece.Title is not null, piece.Film is not null, piece.Clip is not null }.Count(isSo => isSo);
        Need(kinds == 1, "a piece", "it is one of dialogue, title, film and clip");
        Need(piece.Clip is not null || (piece.Sprite is null && piece.X == 0 && piece.Y == 0), "sprite, x, y", "they belong to a clip");
        Need(piece.Title is null or { Count: 1 or 2 }, "title", "a sign has room for two lines");
        Need(!piece.Dialogue || File.Exists(SongFolder.Of(content, id).Talk), "dialogue", "there is no talk.json beside the stage");
    }

    private void CheckEvents()
    {
        string[] known = [.. Enum.GetNames<NoteEventTriggerType>().Select(name => name.Replace('_', ' '))];
        float before = 0;
        Dictionary<(string, string, string), string> clips = [];
        foreach (StageEventData e in stage.Events)
        {
            string where = $"{e.Name} at {e.At}";
            Need(e.At >= before, where, "events stand in the order of their times");
            Need(e.Clip is not null || known.Contains(e.Name), where, $"without a clip an event is one of: {string.Join(", ", known[1..])}");
            Need(e.Name != "Change Character" || cast.Contains(e.Value2), where, $"{e.Value2} is not among the singers of this stage");
            Need(!WantsNumbers.Contains(e.Name) || $"{e.Value1},{e.Value2}".Split(',').All(IsNumber), where, "the values of this event are numbers");

            // The game knows an event by its name and values.
            string clip = e.Clip is null ? "" : JsonSerializer.Serialize(e.Clip);
            Need(clips.TryAdd((e.Name, e.Value1, e.Value2), clip) || clips[(e.Name, e.Value1, e.Value2)] == clip, where, "an event above has the same name and another clip");
            before = e.At;
        }
    }

    private static bool IsNumber(string text) => text.Length == 0 || float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out _);

    private void CheckTags()
    {
        string[] named = [.. stage.Reactions.Select(reaction => reaction.Tag), .. stage.NoteLooks.Keys];
        string score = SongFolder.Of(content, id).Score;
        if (named.Length > 0 && File.Exists(score))
        {
            string[] tags = [.. SongReader.Read(score).Parts.Select(part => part.Tag)];
            Array.ForEach(named, tag => Need(tags.Contains(tag), tag, "no voice of the song has this tag"));
        }

        Need(stage.Reactions.All(reaction => !reaction.DropsNote || reaction.When == NoteMoment.Comes), "dropsNote", "only a note that comes can be dropped");
    }

    private void NeedFile(string path, string where, string problem) => Need(File.Exists(Path.Combine(content, path)), where, problem);

    private void Need(bool isTrue, string where, string problem)
    {
        if (!isTrue)
        {
            throw new ContentException(file, where, problem);
        }
    }
}
