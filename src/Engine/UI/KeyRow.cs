namespace Engine.UI;

/// <summary>
/// On a row with several controls: up and down lead the keys to the same control of the next row, left and right through those
/// of this one, one after another.
/// </summary>
public class KeyRow : Component
{
    /// <summary>Where the keys come in, if not at the control that they would begin with.</summary>
    public virtual Control? Entrance => null;
}
