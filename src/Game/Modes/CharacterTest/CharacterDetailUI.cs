using System.Globalization;

namespace Bopster;

/// <summary>The sheet with the tunes of one singer. Its object stays active; what is shown and hidden is the container.</summary>
public sealed class CharacterDetailUI : Component
{
    private static readonly PerRun<CharacterDetailUI?> Current = new(static () => null);

    /// <summary>Whose rows the sheet holds; -1 for nobody's.</summary>
    public int charId = -1;
    public SceneObject container = null!;
    public SceneObject listSongContainer = null!;

    /// <summary>Makes rows with a <see cref="CharacterTestSongUI"/>.</summary>
    public Template songUITemplate = null!;
    public Text? titleText;
    public Text? invitationText;

    /// <summary>The one of the scene now running.</summary>
    public static CharacterDetailUI? ins => Current.Value;

    /// <summary>Whose rows these are.</summary>
    public CharacterData? Shown { get; private set; }

    /// <summary>Somebody's tunes are shown.</summary>
    public event Action<CharacterData>? Opened;

    public event Action? Closed;

    public void Show(int index, CharacterData character)
    {
        if (index != charId)
        {
            (charId, Shown) = (index, character);
            titleText?.Content = character.characterName + " sings";
            invitationText?.Content = character.invitation;
            Fill(character);
        }

        container.SetActive(true);
        Opened?.Invoke(character);
    }

    public void Hide()
    {
        container.SetActive(false);
        Closed?.Invoke();
    }

    protected override void OnWake() => Current.Value = this;

    private void Fill(CharacterData character)
    {
        foreach (var old in listSongContainer.Children)
        {
            old.Destroy();
        }

        for (int i = 0; i < character.songIds.Count; i++)
        {
            var row = songUITemplate.Create<CharacterTestSongUI>(listSongContainer);
            var song = LevelController.ins!.GetSong(character.songIds[i])!;
            row.SetCurrentCharacter(character);
            row.SetInfo((i + 1).ToString(CultureInfo.InvariantCulture), song, GameStatic.getHighScoreStar(song.id), 0, false, false, 0);
        }
    }
}
