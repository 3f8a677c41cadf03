using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Ads;

public sealed class FreshPlayerTests
{
    /// <summary>By the real buttons and with the real cards, each shown to its end.</summary>
    [Fact]
    public void UnlocksASongAHardChartAndALook()
    {
        using GameRun run = new();
        run.Open(SceneController.SCENE_LEVEL_SELECT);
        run.Seconds(1);
        run.Click("Unlock", Row("harbour-hands"));
        LeaveSong("harbour-hands", DifficultyMode.normal);

        run.Click("NextMode", Row("hold-the-evening"));
        run.Click("Play", Row("hold-the-evening"));
        CommonPopup.ins!.button1.Click();
        LeaveSong("hold-the-evening", DifficultyMode.hard);

        run.Click("Back");
        run.Click("Looks");
        run.Click("juno");
        run.Click("Unlock");
        run.Until(() => StorageRegistry.Instance.GetLoadoutStore().GetInUseCharacter() == "juno");
        Assert.Equal(
            (1, 1, 1, 0),
            (Prefs.GetInt("unlock_song_harbour-hands"), Prefs.GetInt("hold-the-evening-hard-mode-unlock"), Prefs.GetInt("UnlockCharacterjuno"), Prefs.GetInt("unlock_song_rain-check")));
        Assert.Empty(run.Errors);

        SceneObject Row(string song)
        {
            SongUI? row = null;
            run.Until(() => (row = run.World.Scenes.FindAll<SongUI>().Find(r => r.songID == song)) is not null, song);
            return row!.Object;
        }

        void LeaveSong(string song, DifficultyMode difficulty)
        {
            run.Until(() => GameController.THIS is { gameState: GameState.PLAYING });
            Assert.Equal((song, difficulty), (LevelController.ins!.GetCurrentSong().id, LevelController.ins.gameDifficultMode));
            run.Click("pause");
            run.Click("LEAVE");
            run.Until(() => run.Scene() == SceneController.SCENE_LEVEL_SELECT);
        }
    }
}
