using System.Globalization;

namespace Bopster;

/// <summary>
/// Who is ahead in a battle. The bar stands upright, and each player's share grows from that player's own edge. What the play does to
/// health leaves it alone.
/// </summary>
public sealed class TwoBopsterHealthBar : HealthBar
{
    public Text txtOpponentHealth = null!;
    public Text txtPlayerHealth = null!;

    public BeatBounce flame = null!;

    /// <summary>What has an upper side of its own, whichever way the bar stands.</summary>
    public Transform[] upright = [];

    private double? told;

    public override void UpdateBar()
    {
    }

    public override void Increase(int amount)
    {
    }

    public override void Decrease(float amount)
    {
    }

    public override void Decrease(float amount, int floor)
    {
    }

    /// <param name="balance">The share of the first player, from 0 to 1.</param>
    public void UpdateBar(float balance)
    {
        MoveTo(balance);
        if (GameController.THIS is { } play && play.mapData.IsAlive())
        {
            ShowIcon(myIcon, play.mapData.myPlayer.Live(), isLosing: balance <= LosingShare);
            ShowIcon(opIcon, play.mapData.opPlayer.Live(), isLosing: balance >= 1 - LosingShare);
        }

        UpdateHealthText(balance);
    }

    public void UpdateHealthText(float balance)
    {
        double share = BattleMatch.Round(balance);
        if (told != share)
        {
            told = share;
            txtPlayerHealth.Content = Percent(share);
            txtOpponentHealth.Content = Percent(1 - share);
        }

        static string Percent(double share) => (share * 100).ToString("F0", CultureInfo.InvariantCulture) + "%";
    }

    /// <summary>The first player's end is at the top, until the first player has the lower half.</summary>
    protected override void Start()
    {
        UpdateHealthText(0.5f);
        if (LevelController.ins!.isSelectPlayer1)
        {
            TurnOver(Transform);
            Array.ForEach(upright, TurnOver);
        }
    }

    /// <summary>The flame between the two draws a breath.</summary>
    protected override void Arrive() => flame.Jump();

    private static void TurnOver(Transform part) => part.LocalAngles = part.LocalAngles with { X = 180 };
}
