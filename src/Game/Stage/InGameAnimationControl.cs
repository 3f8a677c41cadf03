namespace Bopster;

/// <summary>Remembers of an animation before, after or at the loss of a song whether it was played, and whether it may be skipped.</summary>
public sealed class InGameAnimationControl : Component
{
    public bool canIgnore = true;
    public bool isPlayed;
}
