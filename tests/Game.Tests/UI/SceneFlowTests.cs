/*
 * Checks how the game moves between scenes: the overlay, the advertising card in between, failed
 * loads, song packs and the sub screen that is remembered. The constructor registers three bare
 * scenes, each with its own SceneController, and loads the menu; Start then sets the ad networks
 * and runs the first frames. After a change of scene SceneController.ins is read afresh, since the
 * new scene brings its own controller. WritePack builds the zip files, good or damaged, that the
 * pack test unpacks.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using System.Text.Json;
using Bopster.Game.Tests.Ads;

namespace Bopster.Game.Tests.UI;

public sealed class SceneFlowTests : IDisposable
{
    private const string Week = "far-away";

    private readonly GameRun run = new();
    /// <summary>
    /// Not included in the build and tied to a week, so entering it needs a pack, and none has been
    /// written. Song "y" has no week and can be entered directly.
    /// </summary>
    private readonly Song song = new() { id = "x", weekId = Week, isIncludeInBuild = false };

    public SceneFlowTests()
    {
        foreach (string scene in (string[])["Menu", "Other", SceneController.SCENE_GAME])
        {
            run.World.Scenes.Register(scene, s =>
            {
                Notices.Add(s);
                s.Add("controller").Add<SceneController>();
            });
        }

        // The list must be set before PrepareListSong, which works on it.
        LevelController.ins!.songData = new SongData { listSong = [song, new Song { id = "y" }] };
        LevelController.ins.PrepareListSong();
        run.World.Scenes.Load("Menu");
    }

    private string Scene => run.World.Scenes.Active.Name;

    [Fact]
    public void OnlyTheFirstOfTwoChangesHappensAndWaitsForTheOverlay()
    {
        Start();
        SceneController.ins!.LoadScene("Other");
        SceneController.ins.LoadScene(SceneController.SCENE_GAME);

        // The overlay comes first: after 0.9 seconds the menu is still active beneath it, and by
        // 1.1 seconds the scene has changed.
        run.Seconds(0.9);
        Assert.Equal("Menu", Scene);
        Assert.True(SceneLoading.Instance.bg.IsActive);
        run.Seconds(0.2);
        Assert.Equal("Other", Scene);
        // A long wait shows that the second request was dropped and not merely queued.
        run.Seconds(5);
        Assert.Equal("Other", Scene);
    }

    /// <summary>A card stands between scenes only from the second launch on, and only if there is one.</summary>
    [Theory]
    [InlineData(1, true, false)]
    [InlineData(2, false, false)]
    [InlineData(2, true, true)]
    public void TheNewSceneWaitsForTheCardThatIsShown(int launches, bool hasCard, bool waits)
    {
        var network = Start(hasCard ? [AdKind.Interstitial] : []);
        PlayerStats.SetNumberTimePlayGame(launches);
        run.Seconds(61);

        SceneController.ins!.LoadScene("Other");
        // A change without a card takes little more than a second, so being in the menu after
        // three means that the card holds it back.
        run.Seconds(3);

        Assert.Equal(waits ? "Menu" : "Other", Scene);
        if (waits)
        {
            // Nobody touches a scripted card, so the test reports it closed; only then does the
            // change go on.
            network.Shown!.Closed!();
            run.Frames(5);
            Assert.Equal("Other", Scene);
        }
    }

    [Fact]
    public void AnUnknownSceneLeavesThePlayerWhereHeIs()
    {
        Start();
        SceneController.ins!.LoadScene("Nowhere");
        run.Seconds(2);
        Assert.False(SceneLoading.Instance.bg.IsActive);

        // The failed load must not leave the controller busy, or this request would be ignored.
        SceneController.ins.LoadScene("Other");
        run.Seconds(2);
        Assert.Equal("Other", Scene);
    }

    [Fact]
    public void AMissingPackIsToldAndTheNextSongCanBeEntered()
    {
        Start();
        SceneController.ins!.EnterGame(song, GameMode.FreePlay, DifficultyMode.normal, false);
        run.Seconds(1.5);

        Assert.Equal("Menu", Scene);
        // No half-loaded map may remain from the failed attempt.
        Assert.False(AssetDeliveryDownload.Instance.HasLoadedMap());
        Assert.Equal("Load asset fail, please try again!", run.World.Scenes.Find<Toast>()?.infoText);
        Assert.False(SceneLoading.Instance.bg.IsActive);
        SceneController.ins!.EnterGame(LevelController.ins!.GetSong("y")!, GameMode.FreePlay, DifficultyMode.hard, false);
        run.Seconds(2);
        Assert.Equal(SceneController.SCENE_GAME, Scene);
        // Song and difficulty both come from the second attempt.
        Assert.Equal(("y", DifficultyMode.hard), (LevelController.ins.GetCurrentSong().id, LevelController.ins.gameDifficultMode));
    }

    [Fact]
    public void APackIsUnpackedWholeOrNotAtAll()
    {
        List<float> progress = [];
        WritePack(("maps/x.json", "first"), ("Audio/x.ogg", "sound"));
        var pack = SongPack.Unpack(run.Data, run.Data, Week, progress.Add);
        Assert.Equal("first", pack.Files.ReadText("maps/x.json"));
        // One report for each of the two files: 1/2, then 2/2.
        Assert.Equal([0.5f, 1], progress);

        // The third file has a correct checksum, but its name climbs out of the pack's folder; the
        // whole pack is refused for it.
        WritePack(("maps/x.json", "second"), ("Audio/x.ogg", "sound"), ("../../outside.txt", "stranger"));
        Assert.ThrowsAny<Exception>(() => SongPack.Unpack(run.Data, run.Data, Week, _ => { }));
        // Null content gets a checksum that can't match.
        WritePack(("maps/x.json", "second"), ("Audio/x.ogg", null));
        Assert.Throws<InvalidDataException>(() => SongPack.Unpack(run.Data, run.Data, Week, _ => { }));
        // 40 << 20 is 41,943,040 spaces. They compress to very little and their checksum is right,
        // so what is refused is the unpacked size.
        WritePack(("maps/x.json", "second"), ("Audio/x.ogg", new string(' ', 40 << 20)));
        Assert.Throws<InvalidDataException>(() => SongPack.Unpack(run.Data, run.Data, Week, _ => { }));

        // After three failures the first pack is still readable through the object returned
        // earlier.
        Assert.Equal("first", pack.Files.ReadText("maps/x.json"));
        Assert.Equal([$"packs/{Week}.zip"], run.Data.Files("packs", "*"));
        // Only the week's own folder remains, so no failed attempt left a temporary one behind.
        Assert.Equal([Path.Combine(run.Data.Root, "packs", Week)], Directory.GetDirectories(Path.Combine(run.Data.Root, "packs")));
    }

    [Fact]
    public void ASceneOpensAgainWithTheSubScreenThatWasOpen()
    {
        Start();
        SceneController.ins!.OpenSubScreen("weeks");
        SceneController.ins.LoadScene("Other");
        run.Seconds(2);
        // The sub screen belongs to the menu and doesn't follow into another scene.
        Assert.Equal("", SceneController.ins!.currentSubScreen);
        SceneController.ins.LoadScene("Menu");
        run.Seconds(2);
        Assert.Equal("weeks", SceneController.ins!.currentSubScreen);

        // Closing forgets the name, so the reloaded menu comes up without a sub screen.
        SceneController.ins.OnCloseSubScreen();
        SceneController.ins.ReloadScene();
        run.Frames(2);
        Assert.Equal("", SceneController.ins!.currentSubScreen);
    }

    public void Dispose() => run.Dispose();

    /// <summary>Opens the menu, with these cards ready to stand between scenes.</summary>
    private ScriptedMainNetwork Start(params AdKind[] cards)
    {
        ScriptedMainNetwork network = new(cards);
        AdsManager.ins!.MainNetwork = network;
        AdsManager.ins.SecondNetwork = new ScriptedSecondNetwork();
        run.Frames(3);
        return network;
    }

    /// <summary>Writes a pack whose list names these files; one without content is damaged.</summary>
    private void WritePack(params (string Name, string? Content)[] files)
    {
        using MemoryStream bytes = new();
        // The archive must be closed before the bytes are taken, since it writes its directory on
        // closing. ToArray still works then, although the stream is closed too.
        using (ZipArchive archive = new(bytes, ZipArchiveMode.Create))
        {
            Dictionary<string, string> sums = [];
            foreach (var (name, content) in files)
            {
                byte[] data = System.Text.Encoding.UTF8.GetBytes(content ?? "damaged");
                // "00" is far shorter than the 64 digits of a SHA-256 sum, so it can never match.
                sums[name] = content is null ? "00" : Convert.ToHexString(SHA256.HashData(data));
                // An archive being created allows one open entry at a time; this one closes at the
                // end of each turn, before the next is created.
                using var entry = archive.CreateEntry(name).Open();
                entry.Write(data);
            }

            using var list = archive.CreateEntry("pack.json").Open();
            JsonSerializer.Serialize(list, sums);
        }

        run.Data.WriteBytes($"packs/{Week}.zip", bytes.ToArray());
    }
}
