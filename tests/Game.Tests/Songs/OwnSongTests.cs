using System.Text;
using Bopster.Game.Tests.Ads;
using Bopster.Game.Tests.Menus;

namespace Bopster.Game.Tests.Songs;

public sealed class OwnSongTests : IDisposable
{
    private const double SecondsBetweenClicks = 0.5;

    private readonly GameRun run = new();
    private readonly ScriptedMainNetwork cards = new(AdKind.Rewarded);

    public OwnSongTests()
    {
        AdsManager.ins!.MainNetwork = cards;
        foreach (string scene in (string[])["Hub", SceneController.SCENE_GAME])
        {
            run.World.Scenes.Register(scene, s =>
            {
                Notices.Add(s);
                s.Add("controller").Add<SceneController>();
                s.Add("own").Add<RhythmDataConverter>();
            });
        }

        run.World.Scenes.Load("Hub");
        run.Frames(3);
    }

    private static LevelController Level => LevelController.ins!;

    [Fact]
    public void ADroppedSongIsPlayedOnAStageInUseUntilThePlayerIsBackInAMenu()
    {
        run.Data.WriteBytes("clicks.wav", Clicks(seconds: 12));
        run.Input.Drop(run.Data.PathOf("clicks.wav")!);
        run.Seconds(1);

        // Notes arrive a little after their time in a chart.
        var onsets = Level.customSongData!.Onsets;
        Assert.InRange(onsets.Count, 22, 25);
        Assert.All(onsets.Skip(1), o => Assert.InRange(Math.Abs(Math.IEEERemainder(o.Time + 0.225, SecondsBetweenClicks)), 0, 0.03));
        Assert.Equal(12, Level.customAudioClip!.Seconds, 2);

        // What was chosen for the song before is forgotten.
        (Level.isSwapCharacter, Level.gameDifficultMode) = (true, DifficultyMode.hard);
        cards.Shown!.Rewarded!();
        cards.Shown.Closed!();
        run.Seconds(0.9);
        Assert.NotEmpty(run.World.Scenes.FindAll<AlphaLoading>());
        run.Seconds(3.1);
        Assert.Equal(SceneController.SCENE_GAME, run.World.Scenes.Active.Name);
        Assert.NotNull(Level.customSongData);
        Assert.Equal((false, DifficultyMode.normal), (Level.isSwapCharacter, Level.gameDifficultMode));
        Assert.True(Level.GetCurrentSong().isIncludeInBuild);
        Assert.Equal(Level.GetCurrentSong().id, Prefs.GetText("MAP-InUseCharacter"));
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());

        SceneController.ins!.LoadScene("Hub");
        run.Seconds(2);
        Assert.Null(Level.customSongData);
        Assert.Null(Level.customAudioClip);
    }

    [Fact]
    public void TheDressingRoomNamesTheSongAndWhoIsSeenThereSingsItAsHardAsWasChosen()
    {
        Prefs.SetInt("UnlockCharacterjuno", 1);
        Level.gameDifficultMode = DifficultyMode.easy;
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Data.WriteBytes("clicks.wav", Clicks(seconds: 6));
        run.Input.Drop(run.Data.PathOf("clicks.wav")!);
        run.Seconds(2);
        var own = run.World.Scenes.Find<RhythmDataConverter>()!;
        Assert.Equal(("clicks", true, DifficultyMode.normal), (own.songName!.Content, own.ticket!.IsActive, own.selectMode!.currentDifficultMode));
        run.Click("NextMode");
        run.Click("juno");
        run.Seconds(1);
        run.Click("Next");
        cards.Shown!.Rewarded!();
        cards.Shown.Closed!();
        run.Until(() => run.Scene() == SceneController.SCENE_GAME, "The song");
        Assert.Equal((DifficultyMode.hard, "juno"), (Level.gameDifficultMode, Prefs.GetText("InUseCharacter")));
        Assert.Equal(DifficultyMode.normal, Level.ChosenDifficulty);
    }

    [Fact]
    public void OnlyWhoWillSingIsSeenBesideAButtonThatSings()
    {
        run.Open(SceneController.SCENE_MODE_SELECT);
        run.Click("Looks");
        run.Click("brine");
        run.Seconds(1);
        run.Click("CloseLooks");
        run.Data.WriteBytes("clicks.wav", Clicks(seconds: 6));
        run.Input.Drop(run.Data.PathOf("clicks.wav")!);
        run.Seconds(2);
        var singers = run.World.Scenes.Find<CharacterSelect>()!;
        Assert.Equal((LoadoutStore.DEFAULT_CHARACTER, true), (singers.currentCell!.characterModel, singers.nextButton!.IsInReach));
        run.Click("brine");
        run.Seconds(1);
        Assert.False(singers.nextButton.IsInReach);
    }

    [Fact]
    public void WhoLooksForASongGetsItLikeADroppedOneAndWhoChoosesNoneCanTryAgain()
    {
        var own = run.World.Scenes.Find<RhythmDataConverter>()!;
        own.ChooseFile();
        run.Seconds(1);
        Assert.Null(Level.customSongData);

        run.Data.WriteBytes("clicks.wav", Clicks(seconds: 6));
        ((SilentApplication)run.World.Sources.Application).ChosenFile = run.Data.PathOf("clicks.wav");
        own.ChooseFile();
        run.Seconds(1);
        Assert.NotNull(Level.customSongData);
    }

    [Fact]
    public void AFileThatIsNoSoundIsRefusedAndTheNextOneIsHeard()
    {
        run.Data.WriteText("letter.mp3", "Dear Pip, this is no music.");
        run.Input.Drop(run.Data.PathOf("letter.mp3")!);
        run.Seconds(1);
        Assert.True(CommonPopup.ins!.container.IsActive);
        Assert.Null(Level.customSongData);
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());

        run.Data.WriteBytes("clicks.wav", Clicks(seconds: 6));
        run.Input.Drop(run.Data.PathOf("clicks.wav")!);
        run.Seconds(1);
        Assert.NotNull(Level.customSongData);
    }

    /// <summary>Most of this file is a hole, which takes no room on the disk.</summary>
    [Fact]
    public void ASoundThatIsTooLongIsCalledThat()
    {
        run.Data.WriteBytes("night.wav", Clicks(seconds: 6));
        using (var night = File.OpenWrite(run.Data.PathOf("night.wav")!))
        {
            night.SetLength(300 << 20);
        }

        run.Input.Drop(run.Data.PathOf("night.wav")!);
        run.Seconds(1);
        Assert.StartsWith("Nobody can sing that long", CommonPopup.ins!.messageText.Content, StringComparison.Ordinal);
    }

    /// <summary>For the first sixteen of these beats it is the player's turn, up to 8 seconds.</summary>
    [Theory]
    [InlineData(2, true)]
    [InlineData(-0.1f, false)]
    [InlineData(9, false)]
    public void AFileMustGiveThePlayerSomethingToSing(float onset, bool isSung) => Assert.Equal(isSung, GameController.HasPlayersNote(new()
    {
        Onsets = [new(onset, 0.1f, 10)],
        Beats = [.. Enumerable.Range(0, 30).Select(i => new Beat(i / 2f, 120))],
    }));

    /// <summary>Dropped in front of the press, its beats are found when the other scene is already on its way.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoHasChosenSomethingElseGetsThat(bool isDroppedFirst)
    {
        run.Data.WriteBytes("clicks.wav", Clicks(seconds: 6));
        if (isDroppedFirst)
        {
            run.Input.Drop(run.Data.PathOf("clicks.wav")!);
            run.Frames();
        }

        SceneController.ins!.EnterGame(Level.listSong.First(s => s.isIncludeInBuild), GameMode.FreePlay, DifficultyMode.normal, false);
        run.Frames(2);
        run.Input.Drop(run.Data.PathOf("clicks.wav")!);
        run.Seconds(3);
        Assert.Equal(SceneController.SCENE_GAME, run.World.Scenes.Active.Name);
        Assert.Null(Level.customSongData);
        Assert.Empty(run.World.Scenes.FindAll<AlphaLoading>());
    }

    public void Dispose() => run.Dispose();

    /// <summary>A wave file with a short tone every half second.</summary>
    private static byte[] Clicks(int seconds)
    {
        const int Rate = 22050;
        int samples = seconds * Rate;
        using MemoryStream file = new();
        using BinaryWriter writer = new(file);
        writer.Write(Encoding.ASCII.GetBytes("RIFF"));
        writer.Write(36 + (samples * 2));
        writer.Write(Encoding.ASCII.GetBytes("WAVEfmt "));
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)1);
        writer.Write(Rate);
        writer.Write(Rate * 2);
        writer.Write((short)2);
        writer.Write((short)16);
        writer.Write(Encoding.ASCII.GetBytes("data"));
        writer.Write(samples * 2);
        for (int i = 0; i < samples; i++)
        {
            double since = i / (double)Rate % SecondsBetweenClicks;
            writer.Write((short)(20000 * Math.Exp(-since * 40) * Math.Sin(since * 2 * Math.PI * 900)));
        }

        return file.ToArray();
    }
}
