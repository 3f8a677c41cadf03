/*
 * Gives each locker type its own fixed GameMode through the base constructor, so choosing the
 * component chooses the mode; ModeLocker holds the behaviour.
 */
namespace Bopster;

public sealed class TwoBopsterModeLocker() : ModeLocker(GameMode.TwoBopster);

public sealed class SkyrailModeLocker() : ModeLocker(GameMode.SkyrailFreePlay);

public sealed class ShottingGameModeLocker() : ModeLocker(GameMode.FreePlayShottingGame);

public sealed class NodeUpModeLocker() : ModeLocker(GameMode.StoryModeNoteUp);

public sealed class CharacterTestModeLocker() : ModeLocker(GameMode.CharacterTest);

public sealed class ChallengeModeLocker() : ModeLocker(GameMode.Challenge);
