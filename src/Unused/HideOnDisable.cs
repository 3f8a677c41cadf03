namespace Bopster;

/// <summary>Once a panel has hidden this object, it stays hidden when the panel comes back, until something shows it.</summary>
public sealed class HideOnDisable : Component
{
    protected override void OnDisable() => Object.SetActive(false);
}
