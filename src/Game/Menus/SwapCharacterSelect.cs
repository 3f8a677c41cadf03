namespace Bopster;

/// <summary>
/// Chooses the side from which a song is sung: the player's own singer, or the opponent, who is unlocked for each song
/// by one reward card.
/// </summary>
public sealed class SwapCharacterSelect : Component
{
    public Image? char1Image;
    public Image? char2Image;
    public SceneObject? gSelect1;
    public SceneObject? gSelect2;
    public SceneObject? gLockChar2;
    public Song? song;

    /// <summary>True while the opponent's side is chosen.</summary>
    public bool isSwapCharacter;

    public void Init(Song song)
    {
        this.song = song;
        isSwapCharacter = false;
        ImageUtils.Show(char1Image, song.myCharacterIcon);
        ImageUtils.Show(char2Image, song.opCharacterIcon);
        SelectChar1();
        RefreshLock();
    }

    public void SelectChar1() => Select(false);

    public void SelectChar2()
    {
        if (song is null)
        {
            return;
        }

        if (song.IsSwapCharacterUnlocked())
        {
            Select(true);
            return;
        }

        var asked = song;
        AdsManager.ins?.ShowRewardedAd(
            () =>
            {
                AlphaLoading.EndIfShown(0.5f);
                asked.UnlockSwapCharacter();
                if (song == asked)
                {
                    RefreshLock();
                    SelectChar2();
                }

                Analytics.Design("SwapCharacter:Unlock:" + asked.id);
            },
            Notices.TellNoAds,
            static () => Notices.TellSkipped("character"),
            true);
    }

    public void SwapCharacter()
    {
        if (isSwapCharacter)
        {
            SelectChar1();
        }
        else
        {
            SelectChar2();
        }
    }

    private void Select(bool opponent)
    {
        isSwapCharacter = opponent;
        gSelect1?.SetActive(!opponent);
        gSelect2?.SetActive(opponent);
    }

    private void RefreshLock() => gLockChar2?.SetActive(!song!.IsSwapCharacterUnlocked());
}
