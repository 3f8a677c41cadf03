namespace Bopster;

/// <summary>For a won song, or a moment on the stage. Five of them are built in: they announce that a mode has opened.</summary>
public sealed class GeneralAchievement : BaseAchievement
{
    public bool show = true;

    private PlayMode? openedMode;

    public static GeneralAchievement TwoBopsterModeAchievement =>
        Announce(GameMode.TwoBopster, StoryModeWeekFilter.UnlockTwoBopsterFilter);

    public static GeneralAchievement ShottingModeAchievement =>
        Announce(GameMode.FreePlayShottingGame, StoryModeWeekFilter.UnlockShottingModeFilter);

    public static GeneralAchievement SkyrailModeAchievement =>
        Announce(GameMode.SkyrailFreePlay, StoryModeWeekFilter.UnlockSkyrailModeFilter);

    public static GeneralAchievement ChallengeAchievement =>
        Announce(GameMode.Challenge, StoryModeWeekFilter.UnlockChallengeModeFilter);

    public static GeneralAchievement NodeUpModeAchievement =>
        Announce(GameMode.StoryModeNoteUp, StoryModeWeekFilter.UnlockNoteUpModeFilter);

    public override bool Show => show;

    // A mode that is switched off has no card in the hub: its notice waits.
    private bool IsOffered => openedMode is null || ObjectEnableController.IsOn(openedMode.Card!.Switch);

    public override bool Match(IActivity? activity) =>
        IsOffered && (activity is ActionEventActivity || IsWonSong(activity)) && CollectWhenMet(activity!);

    /// <summary>Modes that have opened together are told together, before everything else.</summary>
    public static IReadOnlyList<IAchievement> Gather(IReadOnlyList<IAchievement> collected)
    {
        GeneralAchievement[] opened = [.. collected.OfType<GeneralAchievement>().Where(static one => one.openedMode is not null)];
        return opened.Length < 2 ? collected :
        [
            new GeneralAchievement
            {
                title = $"{opened.Length} more ways to play",
                content = $"Below FREE PLAY: {string.Join(", ", opened.Select(static one => one.openedMode!.Title))}",
                icon = opened[0].icon,
            },
            .. collected.Except(opened),
        ];
    }

    private static GeneralAchievement Announce(GameMode mode, StoryModeWeekFilter opensWith) => new()
    {
        show = false,
        openedMode = PlayMode.Of(mode),
        id = PlayMode.Of(mode).Card!.Notice!,
        title = $"{PlayMode.Of(mode).Title} mode is unlocked",
        content = $"You unlock {PlayMode.Of(mode).Title} mode! Let's enjoy!",
        filters = [opensWith],
        icon = Resources.Sprite("achievements/unlock-mode-icon"),
    };
}
