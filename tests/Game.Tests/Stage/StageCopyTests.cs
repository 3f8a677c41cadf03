namespace Bopster.Game.Tests.Stage;

/// <summary>Each song gets a stage of its own.</summary>
public class StageCopyTests
{
    [Fact]
    public void WhatIsDoneToOneCopyOfAStageReachesNoOther()
    {
        using GameRun run = new();
        var template = Resources.Load<Template>("maps/ninety-nine-stairs")!;
        var changed = template.Create();
        var singer = changed.Get<MapData>()!.opPlayer!;
        var events = changed.Get<DataEventHandler>()!.listNoteEvents;
        int count = events.Count;
        events[1].noteTag = "changed";
        events[0].onTrigger = null;
        events.RemoveAt(count - 1);
        changed.Get<MapData>()!.opPlayers.Clear();
        singer.tags = ["changed"];
        singer.Object.DestroyNow();

        var fresh = template.Create();
        var map = fresh.Get<MapData>()!;
        Assert.Equal("ninety-nine-stairs", fresh.Name);
        Assert.Equal(count, fresh.Get<DataEventHandler>()!.listNoteEvents.Count);
        Assert.DoesNotContain(fresh.Get<DataEventHandler>()!.listNoteEvents, e => e.noteTag == "changed");
        Assert.Equal(["brine", "saffron", "juno"], map.opPlayers.Select(static singer => singer.tag));
        Assert.Empty(map.opPlayer!.tags);

        // What belongs together inside the copy leads into it; what all copies share is there once.
        Assert.Same(fresh.Find("view/singers/orrin"), map.opPlayer.Object);
        Assert.Same(Resources.Load<AnimatorController>("chars/orrin"), map.opPlayer.animator!.Controller);
        fresh.Get<DataEventHandler>()!.listNoteEvents.First(e => e.noteTag == "Lights out--").onTrigger!();
        run.Seconds(0.5);
        Assert.Equal(0.8f, VeilOf(fresh), 0.01f);
        Assert.Equal(0, VeilOf(changed));
        Assert.Empty(run.Errors);
    }

    private static float VeilOf(SceneObject stage) => stage.Find("view/veil")!.Get<SpriteRenderer>()!.Color.A;
}
