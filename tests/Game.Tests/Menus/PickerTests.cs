using Bopster.Game.Tests.Ads;

namespace Bopster.Game.Tests.Menus;

/// <summary>The dressing room.</summary>
public sealed class PickerTests : IDisposable
{
    private readonly GameRun run = new();

    [Fact]
    public void ARewardUnlocksWhatItWasAskedFor()
    {
        ScriptedMainNetwork network = new(AdKind.Rewarded);
        AdsManager.ins!.MainNetwork = network;
        var singers = OpenRoom();
        run.Click("juno");
        run.Frames(10);

        // Brine is still on his way when the card is asked for, and there when it has ended.
        singers.OnCellClick(CellOf(singers, "brine"));
        singers.OnPreviewUnlockWithAds();
        run.Frames(10);
        Assert.Equal("brine", singers.currentCell!.characterModel);
        network.Shown!.Rewarded!();
        network.Shown.Closed!();
        run.Frames(5);

        Assert.Equal("juno", Prefs.GetText("InUseCharacter"));
        Assert.Equal((1, 0), (Prefs.GetInt("UnlockCharacterjuno"), Prefs.GetInt("UnlockCharacterbrine")));
        Assert.True(CellOf(singers, "brine").isLock);
    }

    /// <summary>Opening a picker puts its first item in use, and that must change nothing in any song.</summary>
    [Fact]
    public void LookingAtEveryPickerChoosesNothing()
    {
        OpenRoom();
        foreach (string tab in (string[])["RIVAL", "FRIEND", "STAGE", "NOTES"])
        {
            run.Click(tab);
            run.Seconds(1);
        }

        var store = StorageRegistry.Instance.GetLoadoutStore();
        Assert.Equal(
            (LoadoutStore.DEFAULT_CHARACTER, LoadoutStore.DEFAULT_OPPONENT, LoadoutStore.DEFAULT_GIRL_FRIEND, LoadoutStore.DEFAULT_MAP, LoadoutStore.DEFAULT_NOTE),
            (store.GetInUseCharacter(), store.GetInUseOpponent(), store.GetInUseGirlFriend(), store.GetInUseMap(), store.GetInUseNote()));
        Assert.Empty(run.Errors);
    }

    [Fact]
    public void ALockedStageThatIsLookedAtWhileTheListFillsIsNotPutInUse()
    {
        OpenRoom();
        run.Click("STAGE");
        var stages = run.World.Scenes.Find<MapSelect>()!;
        run.Until(() => stages.tParentIcon!.Children.Count > 2);
        stages.OnCellClick(stages.tParentIcon!.Children[2].Get<CharacterSelectCell>()!);
        run.Click("NOTES");
        run.Click("STAGE");
        run.Seconds(2);

        Assert.Equal(LoadoutStore.DEFAULT_MAP, Prefs.GetText("MAP-InUseCharacter"));
        Assert.Equal(LoadoutStore.DEFAULT_MAP, stages.currentCell!.characterModel);
        int selectable = LevelController.ins!.songData.listSong.Count(static s => s is { isSelectBackground: true, isIncludeInBuild: true });
        Assert.Equal(1 + selectable, stages.tParentIcon.Children.Count);
    }

    /// <summary>A closed panel ends what it was loading.</summary>
    [Fact]
    public void AStageThatWasOnItsWayWhenTheTabChangedIsShownAfterAll()
    {
        OpenRoom();
        run.Click("STAGE");
        var stages = run.World.Scenes.Find<MapSelect>()!;
        run.Seconds(1);
        stages.OnCellClick(stages.tParentIcon!.Children[0].Get<CharacterSelectCell>()!);
        LookAside();
        Assert.Single(stages.tCharacterShow!.Children);

        stages.OnCellClick(stages.tParentIcon.Children[1].Get<CharacterSelectCell>()!);
        run.Frames(2);
        Assert.Empty(stages.tCharacterShow.Children);
        stages.PreviewMap();
        LookAside();
        Assert.Single(stages.tCharacterShow.Children);

        void LookAside()
        {
            stages.Object.SetActive(false);
            run.Frames(2);
            stages.Object.SetActive(true);
            run.Seconds(0.5);
        }
    }

    /// <summary>Also one that changes in the course of its song.</summary>
    [Fact]
    public void EveryStageCanBeLookedAt()
    {
        OpenRoom();
        run.Click("STAGE");
        var stages = run.World.Scenes.Find<MapSelect>()!;
        run.Seconds(1);
        foreach (var cell in stages.tParentIcon!.Children.ToArray())
        {
            stages.OnCellClick(cell.Get<CharacterSelectCell>()!);
            stages.PreviewMap();
            run.Seconds(0.5);
            Assert.NotEmpty(stages.tCharacterShow!.GetAllInChildren<SpriteRenderer>());
        }

        Assert.Empty(run.Errors);
    }

    /// <summary>A song that is dropped on the window opens the room, whatever is open.</summary>
    [Theory]
    [InlineData("Story")]
    [InlineData("Settings")]
    [InlineData("Looks", "STAGE")]
    public void ADroppedSongFindsTheRoomForItself(params string[] open)
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        foreach (string button in open)
        {
            run.Click(button);
            run.Seconds(1);
        }

        run.World.Scenes.Find<RhythmDataConverter>()!.characterSelect!.Open(null);
        run.Seconds(1);
        Assert.All(run.InReach(), static b => Assert.Equal("DressingRoom", b.Object.GetInParent<Canvas>()!.Object.Name));
        Assert.Equal("", Assert.Single(run.World.Scenes.FindAll<CharacterSelect>()).selectId);
    }

    public void Dispose() => run.Dispose();

    private static CharacterSelectCell CellOf(CharacterSelect picker, string id) =>
        picker.tParentIcon!.GetAllInChildren<CharacterSelectCell>().Single(c => c.characterModel == id);

    private CharacterSelect OpenRoom()
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Looks");
        run.Frames(10);
        return run.World.Scenes.FindAll<CharacterSelect>().Single(static p => p.selectId.Length == 0);
    }
}
