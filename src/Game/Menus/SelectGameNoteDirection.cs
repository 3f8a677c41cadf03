namespace Bopster;

/// <summary>Chooses whether a song's notes fall or rise. Rising notes are unlocked for each song by one reward card.</summary>
public sealed class SelectGameNoteDirection : Component
{
    public NoteDirection noteDirection = NoteDirection.UP_TO_DOWN;
    public TabHeader? tabNoteUp;
    public TabHeader? tabNoteDown;
    public SceneObject? iconNoteUpLock;
    public Song? song;

    /// <summary>Shows a song, and what was chosen for it last.</summary>
    public void Init(Song song)
    {
        this.song = song;
        Choose(song.noteDirection);
        Object.SetActive(song.hasNoteUpMode && ObjectEnableController.IsOn(RemoteSwitch.NOTE_UP_MODE));
        iconNoteUpLock?.SetActive(!song.IsNoteUpUnlocked());
    }

    public void SwapGameNote()
    {
        if (noteDirection == NoteDirection.DOWN_TO_UP)
        {
            SelectGameNoteDown();
        }
        else
        {
            SelectGameNoteUp();
        }
    }

    public void SelectGameNoteDown() => Choose(NoteDirection.UP_TO_DOWN);

    public void SelectGameNoteUp()
    {
        if (song is not { } asked)
        {
            return;
        }

        if (asked.IsNoteUpUnlocked())
        {
            Choose(NoteDirection.DOWN_TO_UP);
            return;
        }

        AdsManager.ins?.ShowRewardedAd(
            () =>
            {
                asked.UnlockNoteUp();
                if (song == asked)
                {
                    iconNoteUpLock?.SetActive(false);
                    Choose(NoteDirection.DOWN_TO_UP);
                }

                Analytics.Design("SelectGameNoteDirection:Unlock:" + asked.id);
            },
            Notices.TellNoAds,
            static () => Notices.TellSkipped("The way up"),
            true,
            gift: PlayMode.Of(GameMode.FreePlayNoteUp).Title);
    }

    private void Choose(NoteDirection direction)
    {
        noteDirection = direction;
        song?.noteDirection = direction;
        tabNoteDown?.setActive(direction == NoteDirection.UP_TO_DOWN);
        tabNoteUp?.setActive(direction == NoteDirection.DOWN_TO_UP);
    }
}
