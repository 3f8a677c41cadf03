namespace Bopster;

/// <summary>A tune that one singer can sing. It is unlocked, and keeps its best score, for this singer alone.</summary>
public sealed class CharacterTestSongUI : SongUI
{
    private CharacterData currentCharacter = null!;

    protected override GameMode ModeToPlay => GameMode.CharacterTest;

    protected override string ScorePrefix => RecordKeyOf("");

    /// <summary>Before the row is filled.</summary>
    public void SetCurrentCharacter(CharacterData character) => currentCharacter = character;

    public override string RecordKeyOf(string songId) => GameStatic.MakeKeyForCharacterTestMode(songId, currentCharacter.characterID);

    /// <summary>What the tune costs, and whether it is open, the row finds out itself.</summary>
    public override void SetInfo(string indexText, Song song, int stars, int adsRemaining, bool isFavourite, bool isUnlocked, int adsToUnlock)
    {
        string key = RecordKeyOf(song.id);
        base.SetInfo(indexText, song, stars, SongUnlock.Remaining(song, key), isFavourite, song.IsOpen(key), SongUnlock.CostOf(song));
        avatar?.Sprite = currentCharacter.characterIcon;
        lockedFace?.Sprite = currentCharacter.characterIcon;
    }

    protected override string WatchEventOf(string songId) => $"CharacterTest:WatchAds:{currentCharacter.characterID}:{songId}";
}
