namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class TwoBopsterSongUIDetail
{
    /// <summary>The first player sings the player's part of the song.</summary>
    public void SelectCharacter1() => Select(true);

    /// <summary>The first player sings the opponent's part.</summary>
    public void SelectCharacter2() => Select(false);
}

public sealed partial class TwoBopsterGameController
{
    // What belongs to the upper lanes, under the names that the design gives it here.
    public SceneObject boxsContainer2 => upperLanes!.container;

    public Transform[] defaulBoxPos2 => upperLanes!.spawns;

    public Transform bottom2Transform => upperLanes!.exit;
}
