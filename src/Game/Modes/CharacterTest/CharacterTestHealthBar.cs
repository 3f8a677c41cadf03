namespace Bopster;

/// <summary>Where nothing can be lost, no health is shown.</summary>
public sealed class CharacterTestHealthBar : HealthBar
{
    public override void UpdateBar()
    {
    }
}
