namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class WebResponse
{
    public byte[] GetBytes() => bytes;
}

public sealed partial class NetworkConnectionStatus
{
    public void SetActive(bool active) => isActive = active;
}
