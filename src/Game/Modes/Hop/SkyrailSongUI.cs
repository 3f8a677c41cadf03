namespace Bopster.Skyrail;

/// <summary>A row of the hop mode's song list.</summary>
public sealed class SkyrailSongUI : SongUI
{
    protected override GameMode ModeToPlay => GameMode.SkyrailFreePlay;
}
