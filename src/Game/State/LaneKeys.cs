namespace Bopster;

/// <summary>
/// The keys of the lanes, from left to right: a letter and an arrow for each. What they touch and steer, the caps that show them and the
/// texts that name them follow what stands here.
/// </summary>
public static class LaneKeys
{
    public static readonly Key[] Letters = [Key.D, Key.F, Key.J, Key.K];
    public static readonly Key[] Arrows = [Key.Left, Key.Down, Key.Up, Key.Right];

    /// <summary>Of two players the upper one has the arrows.</summary>
    public static Key[] Of(bool isUpper) => isUpper ? Arrows : Letters;
}
