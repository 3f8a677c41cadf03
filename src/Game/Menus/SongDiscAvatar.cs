namespace Bopster;

/// <summary>Finds the round picture of a song by a part of its id.</summary>
public sealed class SongDiscAvatar : Component
{
    private static readonly PerRun<SongDiscAvatar?> Current = new(static () => null);

    public string[] listId = [];
    public Sprite[] listAvatar = [];

    public static SongDiscAvatar? ins => Current.Value;

    /// <summary>The picture of the first part that the id contains, otherwise the first picture of all.</summary>
    public Sprite? getAvatar(string songId)
    {
        int at = Array.FindIndex(listId, part => songId.Contains(part, StringComparison.Ordinal));
        return listAvatar.Length == 0 ? null : listAvatar[at < 0 || at >= listAvatar.Length ? 0 : at];
    }

    protected override void OnWake() => Current.Value = this;
}
