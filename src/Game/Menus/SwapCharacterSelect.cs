namespace Bopster;

/// <summary>
/// Chooses the side from which a song is sung: the player's own singer, or the opponent, who is unlocked for each song
/// by one reward card.
/// </summary>
public sealed partial class SwapCharacterSelect : Component
{
    /// <summary>How much is seen of who doesn't sing. Dark would mean locked.</summary>
    private const float Pale = 0.42f;

    private const float ChangeSeconds = 0.15f;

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
        ImageUtils.Show(char1Image, song.myCharacterIcon);
        ImageUtils.Show(char2Image, song.opCharacterIcon);
        Select(song.isSwapCharacter, 0);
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
            static () => Notices.TellSkipped("The other side"),
            true,
            gift: asked.singer + "'s side");
    }

    private void Select(bool opponent, float seconds = ChangeSeconds)
    {
        isSwapCharacter = opponent;
        song?.isSwapCharacter = opponent;
        Show(char1Image, gSelect1, !opponent, seconds);
        Show(char2Image, gSelect2, opponent, seconds);

        // Who sings stands in front.
        if ((opponent ? char2Image : char1Image)?.Object.Parent is { } front && front.Parent!.Children[^1] != front)
        {
            front.MoveToEnd();
        }
    }

    private static void Show(Image? portrait, SceneObject? mark, bool isChosen, float seconds)
    {
        mark?.SetActive(isChosen);
        if (portrait is null)
        {
            return;
        }

        Tween.Stop(portrait);
        float alpha = isChosen ? 1 : Pale;
        if (seconds > 0)
        {
            portrait.FadeTo(alpha, seconds);
        }
        else
        {
            portrait.Color = Color.White with { A = alpha };
        }
    }

    private void RefreshLock() => gLockChar2?.SetActive(!song!.IsSwapCharacterUnlocked());
}
