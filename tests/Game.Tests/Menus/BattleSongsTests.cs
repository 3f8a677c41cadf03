using Bopster.Game.Tests.Ads;

namespace Bopster.Game.Tests.Menus;

/// <summary>The songs for two, and the card on which they choose who sings whom.</summary>
public sealed class BattleSongsTests : IDisposable
{
    private readonly GameRun run = new();

    private static TwoBopsterSongUIDetail Card => TwoBopsterSongUIDetail.ins!;

    [Fact]
    public void TheTwoChooseTheirSingersAndSing()
    {
        var row = OpenFirstRow();
        string[] singers = [Shown(Card.character1), Shown(Card.character2)];
        Assert.Equal(["singers/pip/idle", "singers/juno/idle"], singers);
        run.Click("UpperSinger");
        run.Seconds(1);
        Assert.Equal(singers.Reverse(), [Shown(Card.character1), Shown(Card.character2)]);

        // The choice outlives the card, and the card a window that changes.
        run.Click("CloseSides");
        run.Click("Play", row.Object);
        Assert.Equal("singers/juno/idle", Shown(Card.character1));
        (run.Window.Width, run.Window.Height) = (1280, 720);
        run.Frames(5);
        run.Click("Sing");
        run.Until(() => run.Scene() == SceneController.SCENE_GAME_TWO_BOPSTER);
        var level = LevelController.ins!;
        Assert.Equal((GameMode.TwoBopster, Song.TutorialId, false), (level.gameMode, level.GetCurrentSong().id, level.isSelectPlayer1));
        Assert.Empty(run.Errors);
    }

    /// <summary>When the row's own swap is chosen, the singers change sides in the play as well.</summary>
    [Fact]
    public void TheCardKnowsTheRowsSwap()
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT_TWO_BOPSTER);
        var row = FirstRow();
        row.song!.UnlockSwapCharacter();
        row.swapCharacterSelect!.SelectChar2();
        run.Click("Play", row.Object);
        Assert.Equal("singers/juno/idle", Shown(Card.character1));
        run.Click("Sing");
        run.Until(() => GameController.THIS is TwoBopsterGameController { battleMatch: not null });
        Assert.Equal("singers/juno/icon", ((TwoBopsterGameController)run.Game).battleMatch!.FirstPlayer.Icon!.Name);
    }

    /// <summary>Every card lets the two sing once; the last one opens the song, and only for them.</summary>
    [Fact]
    public void ACardOpensASongForTwoAlone()
    {
        AdsManager.ins!.MainNetwork = new ScriptedMainNetwork(AdKind.Rewarded);
        run.Open(SceneController.SCENE_LEVEL_SELECT_TWO_BOPSTER);
        run.Seconds(1);
        var row = run.World.Scenes.FindAll<SongUI>().Find(static r => r.unlockButton!.IsActive)!;
        run.Click("Unlock", row.Object);
        var shown = ((ScriptedMainNetwork)AdsManager.ins.MainNetwork).Shown!;
        shown.Rewarded!();
        shown.Closed!();
        run.Until(() => Card.container.IsActive);
        var state = GameStatic.ins!;
        Assert.Equal((true, false), (state.isSongUnlock(row.songID + "-2bopster"), state.isSongUnlock(row.songID)));
    }

    public void Dispose() => run.Dispose();

    private static string Shown(Image singer) => singer.Sprite!.Name;

    private SongUI FirstRow() => run.World.Scenes.Find<ListSongController>()!.scroller!.CellOf(0)!.Get<SongUI>()!;

    private SongUI OpenFirstRow()
    {
        run.Open(SceneController.SCENE_LEVEL_SELECT_TWO_BOPSTER);
        var row = FirstRow();
        run.Click("Play", row.Object);
        return row;
    }
}
