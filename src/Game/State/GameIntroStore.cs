namespace Bopster;

/// <summary>One intro: a video and the seconds of it that are shown. An end of 0 or less is the end of the video.</summary>
public sealed record GameIntroData(string url, int startTime, int endTime);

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
