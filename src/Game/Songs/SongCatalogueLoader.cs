namespace Bopster;

/// <summary>Makes the songs of the game, and its event, out of a catalogue's file. One without weeks counts as missing.</summary>
internal static class SongCatalogueLoader
{
    /// <summary>Teaches the resources of a game to load a <see cref="SongData"/> by the name of its file.</summary>
    public static void Register(World world) => world.Resources.AddLoader(path => Read(world.Sources.Package, path));

    public static SongData? Read(DataFolder package, string path) =>
        DataFile.Read<SongCatalogue>(package, path + ".json") is not { Weeks.Count: > 0 } catalogue ? null : new SongData
        {
            listNewSongsID = [.. catalogue.New],
            songAfterStoryID = catalogue.AfterStory,
            listWeekPoster = [.. catalogue.Weeks.Select(static w => new WeekPoster(w.Id, w.Title, w.Saying))],
            listSong = [.. catalogue.Weeks.SelectMany((week, number) => week.Songs.Select(song => Make(song, number, week)))],
            eventData = catalogue.Event is { } held ? Make(held, catalogue.Weeks) : null,
        };

    private static EventData Make(EventEntry held, IReadOnlyList<WeekEntry> weeks) => new()
    {
        eventId = held.Id,
        eventName = held.Name,
        listWeekSetting = [.. weeks.Select(static (week, number) => new EventWeekSetting { index = number, weekName = week.Title, hardMode = week.Difficulty })],
        listEventReward = [.. weeks.SelectMany(static (week, number) => week.Rewards.Select(reward => new EventReward
        {
            weekIndex = number,
            rewardType = reward.Type,
            rewardId = reward.Id,
            rewardName = reward.Name,
            rewardIcon = Resources.Load<Sprite>(reward.Icon),
        }))],
    };

    private static Song Make(SongEntry song, int number, WeekEntry week) =>
        new(song.Id, "", song.Title, week.Singer, song.Open, isOnline: false, hasSongData: true, song.Vocals)
        {
            week = number,
            weekId = week.Id,
            isIncludeInBuild = !song.Packed,
            isDataSwap = song.SidesSwapped,
            hasNoteUpMode = song.NoteUp,
            isFreePlayOnly = !song.Story,
            speedMultipleEasy = song.EasySpeed,
            speedMultiple = song.Speed,
            speedMultipleHard = song.HardSpeed,
            myCharacterIcon = IconOf(SingerIds.DefaultPlayer),
            opCharacterIcon = IconOf(week.Singer.ToLowerInvariant()),
        };

    private static Sprite? IconOf(string singer) => Resources.Load<Sprite>($"singers/{singer}/icon");
}
