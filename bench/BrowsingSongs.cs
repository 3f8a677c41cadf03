using BenchmarkDotNet.Attributes;
using Engine;

namespace Bopster.Bench;

/// <summary>The song browser with 2,000 songs. A frame of it may take 1 ms, whether the list glides by or the player types.</summary>
[MemoryDiagnoser]
public class BrowsingSongs : GameBench
{
    private const int Songs = 2000;

    /// <summary>A fast glide: a new row every fifth frame.</summary>
    private const float UnitsAFrame = 60;

    private static readonly string[] typed = ["l", "li", "lig", "ligh", "n", "no", ""];

    private ListSongController list = null!;
    private int key;

    [GlobalSetup]
    public void SetUp()
    {
        StartGame();
        var level = LevelController.ins!;
        var shipped = level.songData.listSong;
        level.songData.listSong = [.. Enumerable.Range(0, Songs).Select(i => Copy(shipped[i % shipped.Count], i))];
        level.PrepareListSong();
        World.Scenes.Load(SceneController.SCENE_LEVEL_SELECT);
        Frames(60);

        list = World.Scenes.Find<ListSongController>()!;
        for (int i = 0; i < 100; i++)
        {
            Glide();
        }

        int row = list.scroller!.FirstVisible;
        if (row < 15 || list.scroller.CellOf(row)?.Get<SongUI>()?.songID != list.listSongs[row].id)
        {
            throw new InvalidOperationException("The list doesn't glide.");
        }
    }

    [Benchmark]
    public void Glide()
    {
        var view = list.scroller!;
        view.Offset = view.Position <= 0 ? 0 : view.Offset + UnitsAFrame;
        NextFrame();
    }

    [Benchmark]
    public void Type()
    {
        key = (key + 1) % typed.Length;
        list.searchInputField!.Content = typed[key];
        NextFrame();
    }

    private static Song Copy(Song song, int number) => new(song.id + number, "", $"{song.songName} {number}", song.singer, song.unlock, false, true, true)
    {
        week = song.week,
        weekId = song.weekId,
        myCharacterIcon = song.myCharacterIcon,
        opCharacterIcon = song.opCharacterIcon,
    };
}
