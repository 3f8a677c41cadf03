namespace Bopster;

public interface IGameIntroStore : IPrefsStore
{
    bool IsPlayed(GameIntroData intro);

    void SetPlayed(GameIntroData intro);
}

/// <summary>Remembers which intros the player has seen, by their addresses.</summary>
public sealed class GameIntroStore : PrefsStoreBase, IGameIntroStore
{
    public bool IsPlayed(GameIntroData intro) => Get(KeyOf(intro), 0) != 0;

    public void SetPlayed(GameIntroData intro) => Set(KeyOf(intro), 1);

    private static string KeyOf(GameIntroData intro) => "gameintro-" + intro.url;
}
