namespace Bopster;

/// <summary>The name of a story week and a line about its singer.</summary>
public sealed record WeekPoster(string weekId, string title, string saying);

/// <summary>A catalogue of songs, in its own order.</summary>
public sealed partial class SongData
{
    public List<Song> listSong = [];

    /// <summary>The songs that the free-play list shows as new.</summary>
    public List<string> listNewSongsID = [];

    /// <summary>The song that is news once the story is told; "" for none.</summary>
    public string songAfterStoryID = "";

    /// <summary>What the posters of the weeks say.</summary>
    public List<WeekPoster> listWeekPoster = [];

    /// <summary>The event whose songs these are; null for an ordinary catalogue.</summary>
    public EventData? eventData;

    public List<Song> GetFavoriteSongs() => listSong.FindAll(s => GameStatic.ins?.isFavoriteSong(s.id) ?? false);
}
