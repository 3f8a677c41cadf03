namespace Bopster;

/// <summary>The singers that the player can be. Everywhere a singer is known by its place in the list.</summary>
public sealed class CharacterConfig
{
    public List<CharacterData> characterData = [];

    /// <summary>Teaches the resources of a game to load the list by the name of its file.</summary>
    internal static void Register(World world) => world.Resources.AddLoader(path =>
        DataFile.Read<RosterData>(world.Sources.Package, path + ".json") is { } roster
            ? new CharacterConfig { characterData = [.. roster.Singers.Select(static singer => new CharacterData(singer))] }
            : null);
}

/// <summary>One singer: how it looks, with what voice it sings, and which tunes.</summary>
public sealed class CharacterData
{
    private const int Lanes = 4;

    public string characterID = "";
    public string characterName = "";
    public Sprite? characterIcon;

    /// <summary>What the voice is like, and what the player is told above the tunes.</summary>
    public string voiceWords = "";
    public string invitation = "";

    /// <summary>For each lane the note at which its voice sounds at its own height.</summary>
    public List<int> commonInstOffsets = [];

    /// <summary>The same for single songs.</summary>
    public List<CharacterSongData> instOffsets = [];

    /// <summary>The first one comes with the singer.</summary>
    public List<string> songIds = [];

    private List<AudioClip?>? openedVoices;

    internal CharacterData(RosterSinger singer)
    {
        characterID = singer.Id;
        characterName = singer.Name;
        characterIcon = Resources.Sprite($"singers/{singer.Id}/icon");
        voiceWords = singer.Voice;
        invitation = singer.Invitation;
        commonInstOffsets = [.. singer.Tuning];
        instOffsets = [.. singer.TuneTunings.Select(static tune => new CharacterSongData { songId = tune.Key, instOffsets = [.. tune.Value] })];
        songIds = [.. singer.Tunes];
    }

    /// <summary>One for each lane; opened when somebody asks for them.</summary>
    public List<AudioClip?> voices =>
        openedVoices ??= [.. Enumerable.Range(0, Lanes).Select(lane => Resources.Load<AudioClip>($"Audio/voice-{characterID}-{lane}"))];

    /// <summary>The tuning for a song: its own, or else the common one.</summary>
    public List<int> GetInstOffsets(string songId) => instOffsets.Find(song => song.songId == songId)?.instOffsets ?? commonInstOffsets;

    /// <summary>Gives the memory of the voices back when nobody is to hear them for now.</summary>
    internal void Silence() => openedVoices?.ForEach(static voice => voice?.Unload());
}

/// <summary>The tuning of a singer's voices for one song.</summary>
public sealed class CharacterSongData
{
    public string songId = "";
    public List<int> instOffsets = [];
}
