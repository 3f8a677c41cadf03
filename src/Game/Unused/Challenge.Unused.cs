namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class ChallengeGameController
{
    /// <summary>Leads to the hub, where home leads to the road.</summary>
    public void GoToModeSelect() => Leave(LeaveToMenu(isFromResult: true));
}

public sealed partial class ChallengeController
{
    public string Id { get; } = Chance.Shared.NewGuid();
}
