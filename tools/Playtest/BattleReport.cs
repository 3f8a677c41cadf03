using Bopster;

namespace Playtest;

/// <summary>What two players came to against each other.</summary>
/// <param name="Balance">The first player's share.</param>
internal sealed record BattleReport(BattleReport.Side First, BattleReport.Side Second, double Balance, string Outcome)
{
    public static BattleReport? Of(GameController? game) => game is TwoBopsterGameController { battleMatch: { } match }
        ? new(Side.Of(match.FirstPlayer), Side.Of(match.SecondPlayer), Math.Round(match.GetBalance(), 2), match.Result.ToString())
        : null;

    /// <param name="Units">Notes, a held one for each note length of it.</param>
    internal sealed record Side(string Name, int UnitsHit, int Units, int NotesPerfect, int Notes, int EmptyPresses)
    {
        public static Side Of(IBattlePlayerStats player) =>
            new(player.Name, player.HitCount, player.TotalNotes, player.PerfectCount, player.NoteCount, player.MissCount);
    }
}
