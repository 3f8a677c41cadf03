namespace Bopster;

/// <summary>Gives a button the way to the game's page in the store.</summary>
public sealed class UiUtil : Component
{
    public void OpenStore() => Application.OpenLink(GameSettings.STORE_LINK);
}
