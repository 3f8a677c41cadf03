namespace Bopster;

/// <summary>The picker of what the player's singer waves about. It changes nothing but the look.</summary>
public sealed class WeaponSelect : CharacterSelect
{
    protected override string Kind => "Weapon";
}

/// <summary>On something that a singer can hold: how it lies in the hand.</summary>
public sealed partial class WeaponProperty : Component
{
    public float scale = 1;
    public Vector3 offsetPosition;
    public Vector3 offsetRotation;
    public Vector3 offsetScale = Vector3.One;
    public string? description;
}
