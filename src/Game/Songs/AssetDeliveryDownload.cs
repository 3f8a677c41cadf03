using System.Collections;

namespace Bopster;

/// <summary>Fetches the pack of a story week when a song needs it, and holds the one that was fetched last.</summary>
public sealed class AssetDeliveryDownload : Singleton<AssetDeliveryDownload>
{
    /// <summary>The last load has ended, well or not.</summary>
    public bool isDone;

    /// <summary>The week of the pack that is held, "" for none.</summary>
    public string weekId = "";

    /// <summary>What the running load does, for the loading overlay; the number comes after it.</summary>
    public string statusText = "";

    /// <summary>The pack that is held, and the song for which it was fetched.</summary>
    internal SongPack? loadedBundle { get; private set; }

    internal Song? Song { get; private set; }

    /// <summary>How far the running load is, 0 to 1.</summary>
    public float Progress { get; private set; }

    /// <summary>Lets go of the pack that is held and fetches that of the song's week, also when it is the same one.</summary>
    public void LoadPack(Song song, Action? onSuccess, Action? onFail)
    {
        isDone = false;
        weekId = "";
        loadedBundle = null;
        Song = song;
        StartRoutine(LoadRoutine(song.weekId, onSuccess, onFail));
    }

    public bool HasLoadedMap() => loadedBundle is not null;

    /// <summary>The last load has brought nothing.</summary>
    public bool HasFailed => isDone && !HasLoadedMap();

    private IEnumerator LoadRoutine(string wanted, Action? onSuccess, Action? onFail)
    {
        Progress = 0;
        statusText = "Downloading data...";
        SongPack? pack = null;
        var sources = World.Current.Sources;
        var work = sources.RunAside(() => pack = SongPack.Unpack(sources.Package, sources.Data, wanted, p => Progress = p));
        while (!work.IsCompleted)
        {
            yield return null;
        }

        isDone = true;
        if (work.Exception?.GetBaseException() is { } problem)
        {
            Log.Error($"Couldn't load pack {wanted} : {problem.Message}");
            onFail?.Invoke();
            yield break;
        }

        loadedBundle = pack;
        weekId = wanted;
        onSuccess?.Invoke();
        Log.Info("All asset packs loaded");
    }
}
