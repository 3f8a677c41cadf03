namespace Bopster;

/// <summary>Where nothing can be lost, health counts all the same, but is not shown.</summary>
public sealed class CharacterTestHealthBar : HealthBar
{
    public override void UpdateBar()
    {
    }
}
