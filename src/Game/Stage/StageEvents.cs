using System.Text.Json;

namespace Bopster;

/// <summary>Gives a stage what it does on its own: events at moments of the song, reactions to notes, and a second health.</summary>
internal static class StageEvents
{
    /// <summary>V2 events have no note of their own.</summary>
    private const int NoNote = -1;
    private const int LyricOrder = 60;
    private const int CandleOrder = 16;

    /// <summary>A longer row would not fit into the picture.</summary>
    private const int MostCandles = 12;

    public static void Add(SceneObject root, SceneObject view, StageData data)
    {
        if (data.Events.Count + data.Reactions.Count > 0)
        {
            root.Add<DataEventHandler>(reader =>
            {
                reader.eventJsonV2 = new("events", Write(data.Events));
                reader.listNoteEvents = [.. data.Events.DistinctBy(TagOf).Select(e => Item(root, e)), .. data.Reactions.Select(r => Item(root, r))];
            });
        }

        if (data.Events.Any(e => e.Name == "Lyric"))
        {
            AddLyric(view);
        }

        if (data.Counter.Count > 0)
        {
            AddCounter(view, data.Counter);
        }

        if (data.Candles > 0)
        {
            AddCandles(view, Math.Min(data.Candles, MostCandles));
        }
    }

    private static string TagOf(StageEventData e) => $"{e.Name}-{e.Value1}-{e.Value2}";

    private static Zorv.NoteEventItem Item(SceneObject root, StageEventData e) =>
        new(NoNote, TagOf(e), e.Name, e.Value1, e.Value2, mustHitSection: true, Zorv.ChartEventType.DATA_MUSIC_TRIGGER)
        {
            onTrigger = e.Clip is { } clip ? Playing(root, clip) : null,
        };

    private static Zorv.NoteEventItem Item(SceneObject root, ReactionData reaction) => new()
    {
        eventType = reaction.When switch
        {
            NoteMoment.Comes => Zorv.ChartEventType.GENERATE_NOTE,
            NoteMoment.Hit => Zorv.ChartEventType.TOUCHED_NOTE,
            _ => Zorv.ChartEventType.MISS_NOTE,
        },
        noteID = Zorv.EventHandler.ID_FOR_ALL_NOTE,
        noteTag = reaction.Tag,
        mustHitSection = reaction.Player,
        delayTime = reaction.After,
        ignoreGenerateNote = reaction.DropsNote,
        onTrigger = Playing(root, reaction.Clip),
    };

    // The player stands on the stage itself, so that the clip can move every part.
    private static Action Playing(SceneObject root, ClipData clip)
    {
        var played = clip.ToClip("event");
        AnimationTool.Prepare(played);
        var player = root.Add<ClipPlayer>(p => (p.Clip, p.PlaysOnEnable) = (played, false));
        root.GetOrAdd<AnimationTool>();
        if (played.Events.Any(static e => e.Hook == nameof(AnimationTool.ShowTextGameController)))
        {
            root.AddChild(Resources.Load<Template>(TextGameController.TemplatePath)!.Build());
        }

        root.GetOrAdd<SoftLight>().Watch(played);
        return () => player.Play();
    }

    private static string Write(IReadOnlyList<StageEventData> events) => JsonSerializer.Serialize(new
    {
        song = new
        {
            events = events.Select(e => new object[] { (e.At + GameSettings.ChartDelay) * 1000, new[] { new[] { e.Name, e.Value1, e.Value2 } } }),
        },
    });

    // The words stay between what stands in the corners when the camera turns.
    private static void AddLyric(SceneObject view)
    {
        var place = view.AddCanvas("lyric", new(0, 3.1f), LyricOrder);
        place.Add<ParallaxBackground>(static p => p.parallaxEffectMultiplier = -1);
        var text = Ui.Text(place, "", 44, Palette.Paper, "words").Outlined(6);
        text.Object.Add<TextAnimation>(t => (t.textUI, t.autoHideWhenFinish) = (text, false));
        text.Object.SetActive(false);
    }

    private static void AddCounter(SceneObject view, IReadOnlyList<CountData> moments)
    {
        var sign = view.AddCanvas("counter", new(-1.75f, 3.75f), CandleOrder);
        var text = Ui.Text(sign, "", 54, Palette.Lantern, "number").Outlined(7);
        sign.Add<GameCounter>(c => c.counterText = text);
        sign.Add<CountingSign>(c => c.Moments = moments);
    }

    private static void AddCandles(SceneObject view, int count)
    {
        const float Distance = 0.42f, Height = 3.75f;
        var row = view.AddChild("candles");
        row.Add<PlayerHealth2>(health =>
        {
            health.maxHealth = health.currentHealth = count;
            health.listHealthChangeTrigger = [.. Enumerable.Range(0, count).SelectMany(i => Candle(row, i, count, new((i - ((count - 1) / 2f)) * Distance, Height)))];
        });
    }

    // Each candle burns while the health is above its number.
    private static IEnumerable<PlayerHealthChange> Candle(SceneObject row, int number, int count, Vector2 place)
    {
        var candle = row.AddChild("candle").AddSprite("hud/health-flame", CandleOrder);
        candle.Transform.LocalPosition = new(place, 0);
        yield return new(number + 1, count, Light(candle, 1));
        yield return new(0, number, Light(candle, 0.18f));
    }

    private static LogicTrigger Light(SpriteRenderer candle, float alpha) =>
        candle.Object.Add<LogicTrigger>(t => t.OnTrigger = () => candle.FadeTo(alpha, 0.3f));
}
