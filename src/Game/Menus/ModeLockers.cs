namespace Bopster;

public sealed class TwoBopsterModeLocker : ModeLocker
{
    protected override int GetUnlockWeek() => NotAfterLast(GameSettings.BATTLE_MODE_WEEK);

    protected override void OnClickLocked() => ShowWarningWith("2 Player vs offline in single screen.");
}

public sealed class SkyrailModeLocker : ModeLocker
{
    protected override int GetUnlockWeek() => NotAfterLast(GameSettings.HOP_MODE_WEEK);

    protected override void OnClickLocked() => ShowWarningWith("Hop the ball follow the music.");
}

public sealed class ShottingGameModeLocker : ModeLocker
{
    protected override int GetUnlockWeek() => NotAfterLast(GameSettings.SHOOTING_MODE_WEEK);

    protected override void OnClickLocked() => ShowWarningWith("Hold and drag the Gun follow the rhythm (music)");
}

public sealed class NodeUpModeLocker : ModeLocker
{
    protected override int GetUnlockWeek() => NotAfterLast(GameSettings.NOTE_UP_MODE_WEEK);

    protected override void OnClickLocked() => ShowWarningWith("Music note will move from bottom to top.");
}

public sealed class CharacterTestModeLocker : ModeLocker
{
    protected override int GetUnlockWeek() => NotAfterLast(GameSettings.CHARACTER_TEST_WEEK);

    protected override void OnClickLocked() => ShowWarningWith("Play test your character");
}

public sealed class ChallengeModeLocker : ModeLocker
{
    protected override int GetUnlockWeek() => NotAfterLast(GameSettings.CHALLENGE_MODE_WEEK);

    protected override void OnClickLocked() => ShowWarningWith("Hard mode with multi target, dare you to play.");
}
