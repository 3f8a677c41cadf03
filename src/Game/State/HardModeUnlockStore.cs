namespace Bopster;

/// <summary>Remembers for which songs and story weeks the hard difficulty is open.</summary>
public interface IHardModeUnlockStore : IPrefsStore
{
    void SetUnlocked(string key, bool isUnlocked);

    bool IsUnlocked(string key);
}

public sealed class HardModeUnlockStore : PrefsStoreBase, IHardModeUnlockStore
{
    public void SetUnlocked(string key, bool isUnlocked) => Set(KeyOf(key), isUnlocked ? 1 : 0);

    public bool IsUnlocked(string key) => Get(KeyOf(key), 0) == 1;

    private static string KeyOf(string key) => key + "-hard-mode-unlock";
}
