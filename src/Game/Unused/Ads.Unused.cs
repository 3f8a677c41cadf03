namespace Bopster;

// What the game's design names in this room and nothing needs.

public abstract partial class CloudAdsBanner
{
    public bool HasBackground => !string.IsNullOrEmpty(BackgroundUrl);
}
