namespace Bopster;

/// <summary>The singers to choose from, one after another. Some are there from the start, each with its first tune.</summary>
public sealed class ListCharacterController : Component
{
    private static readonly PerRun<ListCharacterController?> Current = new(static () => null);

    private bool isListLoaded;

    public CharacterConfig characterConfig = null!;

    /// <summary>Makes items with a <see cref="CharacterItemUI"/>.</summary>
    public Template itemTemplate = null!;
    public SceneObject container = null!;

    /// <summary>The one of the scene now running.</summary>
    public static ListCharacterController? ins => Current.Value;

    /// <summary>Builds the list, once.</summary>
    public void LoadListCharacter()
    {
        if (isListLoaded)
        {
            return;
        }

        isListLoaded = true;
        for (int i = 0; i < characterConfig.characterData.Count; i++)
        {
            itemTemplate.Create<CharacterItemUI>(container).SetInfo(i, characterConfig.characterData[i]);
        }
    }

    protected override void Start()
    {
        Current.Value = this;
        UnlockCharacterDefault();
    }

    protected override void OnDestroy() => characterConfig.characterData.ForEach(static character => character.Silence());

    // They are gifts: they don't count as unlocked songs, which would make the next one dearer.
    private void UnlockCharacterDefault()
    {
        if (GameStatic.ins is not { } state)
        {
            return;
        }

        foreach (string id in GameSettings.DEFAULT_UNLOCKED_CHARACTERS.Split(','))
        {
            if (characterConfig.characterData.Find(c => c.characterID == id) is not { songIds: [var first, ..] })
            {
                continue;
            }

            string key = GameStatic.MakeKeyForCharacterTestMode(first, id);
            if (!PlayerStats.IsCharacterUnlocked(id))
            {
                PlayerStats.SetCharacterUnlock(id, true);
            }

            if (!state.isSongUnlock(key))
            {
                state.setSongStatus(key, 1);
            }
        }
    }
}
