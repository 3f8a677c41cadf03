/*
 * Drives the scene where singers and their tunes are listed, from opening a singer to playing a
 * tune and coming back. The tests click buttons found through the UI objects of the live scene, so
 * they look rows up again after each scene change. Ad cards come from a scripted network, whose
 * callbacks the test fires itself. xUnit makes a new instance for each test, so each one has its
 * own GameRun, which Dispose ends.
 */
using Bopster.Game.Tests.Ads;
using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Modes;

/// <summary>The scene in which a singer and a tune are chosen.</summary>
public sealed class SingersTests : IDisposable
{
    private readonly GameRun run = new();

    /// <summary>What comes with the game must not make other songs dearer, however often it is looked at.</summary>
    [Fact]
    public void TheFirstSingersAreGifts()
    {
        run.Frame();
        // The second visit would show whether listing the gifts had raised the count of unlocked
        // songs, which must still be 0.
        for (int visit = 0; visit < 2; visit++)
        {
            run.Open(SceneController.SCENE_MODE_SELECT);
            run.Open(SceneController.SCENE_LEVEL_SELECT_CHARACTER_TEST);
            Assert.Equal(0, GameStatic.ins!.getTotalNumberSongUnlock());
            Assert.Equal(["pip", "juno", "brine"], Items().Where(static i => i.btnDetail!.ActiveSelf).Select(static i => i.data.characterID));
        }

        var brine = ItemOf("brine");
        run.Click("Open", brine.Object);
        run.Seconds(1);
        // The rows must follow the order of the singer's songIds, and only the row at index 0
        // shows its unlock group.
        Assert.Equal(brine.data.songIds.Select(static (tune, i) => (tune, i == 0)), Rows().Select(static r => (r.songID, r.unlockGroup!.ActiveSelf)));
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void ASingerAndATuneComeForACardEach()
    {
        ScriptedMainNetwork network = new(AdKind.Rewarded);
        run.Frame();
        // The network is replaced after the first frame and before the scene opens, so both cards
        // of this test are shown by the scripted one.
        AdsManager.ins!.MainNetwork = network;
        run.Open(SceneController.SCENE_LEVEL_SELECT_CHARACTER_TEST);
        run.Click("Open", ItemOf("pip").Object);
        run.Seconds(1);

        // The last card also starts the tune; whoever leaves it is back among the singers.
        run.Click("Unlock", Rows().Find(static r => r.songID == "rain-check")!.Object);
        EndCard();
        run.Until(() => GameController.THIS is CharacterTestSimulatorGameController { IsWaiting: true });
        Assert.Equal(("ctest-pip-", "pip"), (LevelController.ins!.eventId, GameController.THIS!.mapData.myPlayer!.Object.Name));
        // Unlocks are kept per pair of tune and singer: the card opened rain-check for pip and
        // left it shut for saffron.
        Assert.Equal((true, false), (IsOpen("pip"), IsOpen("saffron")));
        GameController.THIS.GoToHome();
        run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT_CHARACTER_TEST && Items().Count > 0);
        // An empty eventId shows that the records opened for pip's tune are no longer selected
        // after going home.
        Assert.Equal("", LevelController.ins.eventId);

        run.Click("Unlock", ItemOf("saffron").Object);
        // The click alone opens nothing; the singer must wait for the reward in EndCard.
        Assert.False(ItemOf("saffron").btnDetail!.ActiveSelf);
        EndCard();
        // The singer's card also brings a tune: rain-check is now open for saffron without a
        // second card.
        Assert.Equal((true, true), (ItemOf("saffron").btnDetail!.ActiveSelf, IsOpen("saffron")));
        Assert.Empty(run.Errors);

        static bool IsOpen(string singer) => GameStatic.ins!.isSongUnlock(GameStatic.MakeKeyForCharacterTestMode("rain-check", singer));

        // Ends the shown card as a watched one: first the reward, then the closing. The second
        // that follows gives the game time to act on both.
        void EndCard()
        {
            network.Shown!.Rewarded!();
            network.Shown.Closed!();
            run.Seconds(1);
        }
    }

    [Fact]
    public void WhoLeavesOpensNobodyAnyMore()
    {
        run.Frame();
        run.Open(SceneController.SCENE_LEVEL_SELECT_CHARACTER_TEST);
        // The button is fetched before Back is clicked, since the check needs the old button while
        // the scene is still being left.
        var open = ItemOf("juno").btnDetail!.Get<Button>()!;
        run.World.Scenes.FindAll<Button>().Find(static b => b.Object.Name == "Back")!.Click();
        Assert.False(open.IsInReach);
        run.Until(() => run.Scene() == SceneController.SCENE_MODE_SELECT);
        Assert.Equal(GameMode.StoryMode, LevelController.ins!.gameMode);
        Assert.Empty(run.Errors);
    }

    public void Dispose() => run.Dispose();

    private List<CharacterItemUI> Items() => run.World.Scenes.FindAll<CharacterItemUI>();

    private CharacterItemUI ItemOf(string singer) => Items().Find(i => i.data.characterID == singer)!;

    private List<CharacterTestSongUI> Rows() => run.World.Scenes.FindAll<CharacterTestSongUI>();
}
