namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class SongData
{
    public void ClearSongs() => listSong = [];

    public void AddSong(string songName, string fileId, string singer, string id) =>
        listSong.Add(new Song(id, fileId, songName, singer, unlock: false, isOnline: false, hasSongData: true, hasVocal: true));
}
