namespace Bopster;

/// <summary>One of the singers to choose from: opens the list of its tunes, or is unlocked for a card first.</summary>
public sealed class CharacterItemUI : Component
{
    /// <summary>The singer's place in the list of all.</summary>
    public int id;
    public CharacterData data = null!;

    /// <summary>Shown while the singer is locked, and while it is not.</summary>
    public SceneObject? iconLock;
    public SceneObject? btnDetail;

    public Text[] nameTexts = [];
    public Text? voiceText;
    public SoloSinger singer = null!;

    public void SetInfo(int index, CharacterData character)
    {
        (id, data) = (index, character);
        Array.ForEach(nameTexts, text => text.Content = character.characterName);
        voiceText?.Content = character.voiceWords;
        singer.Show(character);
        ShowLock();
    }

    public void UnlockCharacter() => AdsManager.ins?.ShowRewardedAd(
        OnUnlockRewarded,
        Notices.TellNoAds,
        () => Notices.TellSkipped(data.characterName + "'s book"),
        true,
        gift: data.characterName);

    public void OnUnlockRewarded()
    {
        PlayerStats.SetCharacterUnlock(data.characterID, true);

        // The tune comes with the singer. It doesn't count as an unlocked song, which would make the next one dearer.
        GameStatic.ins!.setSongStatus(GameStatic.MakeKeyForCharacterTestMode(data.songIds[0], data.characterID), 1);
        ShowLock();
        singer.Jump();
    }

    /// <summary>The singer gives a sound, and the list of its tunes comes.</summary>
    public void ShowCharacterDetail()
    {
        LevelController.ins!.currentCharacterIndex = id;
        singer.SingOnce();
        CharacterDetailUI.ins!.Show(id, data);
    }

    private void ShowLock()
    {
        bool isOpen = PlayerStats.IsCharacterUnlocked(data.characterID);
        iconLock?.SetActive(!isOpen);
        btnDetail?.SetActive(isOpen);
        singer.SetLocked(!isOpen);
    }
}
