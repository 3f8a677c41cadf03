namespace Bopster;

// What the game's design names in this room and nothing needs.

public partial class SceneController
{
    /// <summary>Loads the active scene again, at once.</summary>
    public void ReloadScene() => World.Current.Scenes.Load(World.Current.Scenes.Active.Name);
}
