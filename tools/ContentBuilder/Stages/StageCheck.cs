using System.Globalization;
using System.Text.Json;
using Bopster;
using Bopster.Zorv;
using ContentBuilder.Music.Notation;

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
            Need(StagePlan.Stages(content).Any(other => other.Id == next.Stage), next.Stage, "there is no stage of this name");
        }

        StageAnimationData[] pieces = [.. stage.Start, .. stage.End, .. stage.Lose];
        foreach (string film in pieces.Select(piece => piece.Film).Append(stage.Film).OfType<string>())
        {
            NeedFile($"films/{Path.GetFileName(film)}.json", film, "there is no film of this name");
        }

        if (pieces.Any(piece => piece.Dialogue))
        {
            Need(File.Exists(SongFolder.Of(content, id).Talk), "dialogue", "there is no talk.json beside the stage");
        }

        CheckEvents();
        CheckReactions();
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

    private void CheckReactions()
    {
        string score = SongFolder.Of(content, id).Score;
        if (stage.Reactions.Count == 0 || !File.Exists(score))
        {
            return;
        }

        string[] tags = [.. SongReader.Read(score).Parts.Select(part => part.Tag)];
        foreach (ReactionData reaction in stage.Reactions)
        {
            Need(tags.Contains(reaction.Tag), reaction.Tag, "no voice of the song has this tag");
        }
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
