namespace Bopster;

/// <summary>One song of the list that is open, by its id or by its place.</summary>
public sealed partial class SongFilter : PlayFilter, IKeywordFilter, IAvatarFilter
{
    public bool targetSpecificSong;
    public int songIndex;
    public string songId = "";

    public override string Description => $"Play {GetTargetSong().songName} song";

    public Sprite? Icon => FindSong()?.opCharacterIcon;

    public Song GetTargetSong() => FindSong() ?? throw new InvalidOperationException($"There is no song {songId} in the list.");

    /// <summary>The same, or null when the list doesn't have it.</summary>
    public Song? FindSong()
    {
        var songs = LevelController.ins!.listSong;
        if (targetSpecificSong)
        {
            return songs.Find(song => song.id == songId);
        }

        if (songIndex >= songs.Count)
        {
            Log.Error($"Song filter {achievementId} has index is out of range{songIndex}");
        }

        return songs.ElementAtOrDefault(Math.Min(songIndex, songs.Count - 1));
    }

    /// <summary>A song that the list doesn't have leaves the text as it is.</summary>
    public string ReplaceKeywords(string text) => FindSong() is not { } song ? text : text
        .Replace("~songName~", song.songName, StringComparison.Ordinal)
        .Replace("~singer~", song.singer, StringComparison.Ordinal)
        .Replace("~week~", song.week.ToString(), StringComparison.Ordinal);

    protected override bool IsMetBy(MatchRecorder record) => record.SongId == (targetSpecificSong ? songId : GetTargetSong().id);
}
