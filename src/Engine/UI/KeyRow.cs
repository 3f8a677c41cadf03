namespace Engine.UI;

/// <summary>
/// On a row with several controls: up and down lead the keys to the same control of the next row, left and right through those
/// of this one, one after another.
/// </summary>
public sealed class KeyRow : Component;
