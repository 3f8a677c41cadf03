using Bopster;
using Engine;

namespace Playtest;

/// <content>Where the song waits for its player, one who never comes is no fault of the game, and the run ends after a minute.</content>
internal sealed partial class Session
{
    private const string Waits = "WAITS";
    private const double LongestWait = 60;

    private double waitingSince = double.NaN;
    private double? longestWait;

    private bool IsLeftWaiting => player is AbsentPlayer && longestWait >= LongestWait;

    private void MeasureWait()
    {
        if (Game is not CharacterTestSimulatorGameController game)
        {
            return;
        }

        waitingSince = !game.IsWaiting ? double.NaN : double.IsNaN(waitingSince) ? Time.RealNow : waitingSince;
        longestWait = Math.Max(longestWait ?? 0, double.IsNaN(waitingSince) ? 0 : Time.RealNow - waitingSince);
    }
}
