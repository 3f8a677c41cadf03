using System.Collections;

namespace Bopster;

/// <summary>
/// Takes one song through a series of stages: keeps the next few loaded, and when the song reaches one, a wave passes, behind
/// which it is shown and its singers come into the play.
/// </summary>
public sealed class AllModLoader : Component
{
    private const float FadeSeconds = 0.1f;

    /// <summary>So long the device needs to let go of the old stage's drawings. Two sceneries at once would be more than a song has room for.</summary>
    private const float ClearSeconds = 0.1f;

    private PassingWave wave = null!;
    private Routine? switching;

    /// <summary>The stages in the order of their times.</summary>
    public List<TimingMap> listMapId = [];

    /// <summary>How many stages are loaded ahead, the one that is shown included.</summary>
    public int mapPoolSize = 5;
    public bool isLoadMapDone;
    public int currentMapIndex;
    public bool isSwitchingMap;

    private static GameController? Controller => GameController.THIS;

    public TimingMap GetCurrentMap() => listMapId[currentMapIndex];

    public TimingMap? GetNextMap() => listMapId.ElementAtOrDefault(currentMapIndex + 1);

    /// <summary>Shows the current stage and gives the play its singers and effects.</summary>
    public void SetCurrentMap()
    {
        var entry = GetCurrentMap();
        if (Controller is not { } controller || !entry.map.IsAlive())
        {
            return;
        }

        Log.Info("All mod load map " + entry.mapId);
        if (entry.map.Get<MapData>() is { } shown)
        {
            var stage = controller.mapData;
            stage.myPlayer = shown.myPlayer ?? stage.myPlayer;
            stage.opPlayer = shown.opPlayer ?? stage.opPlayer;
            stage.girlFriendPlayer = shown.girlFriendPlayer;
            (stage.myPlayers, stage.opPlayers) = (shown.myPlayers, shown.opPlayers);
            stage.textScoreBonusEffect = shown.textScoreBonusEffect ?? stage.textScoreBonusEffect;
            stage.tapEffect = shown.tapEffect;
            stage.animCustomGameOver = shown.animCustomGameOver;
            stage.listTick.AddRange([entry.map, .. shown.listTick]);
        }

        // It stays a part of the song's own stage, so that zooms and shakes move it, and a song that starts over finds it as it was.
        entry.map.SetActive(true);
    }

    /// <summary>Shows the stage that belongs to an earlier moment of the song. The wave stands before it until it is whole.</summary>
    public void ReturnTo(float time)
    {
        switching?.Stop();
        isSwitchingMap = false;
        int index = Math.Max(0, LastReached(time));
        if ((index != currentMapIndex || GetCurrentMap().map is { ActiveSelf: false }) && Controller is { } controller)
        {
            wave.Cover();
            Leave(controller, listMapId[index]);
            Enter(controller, index);
        }
    }

    protected override void Start()
    {
        AlphaLoading.Instance.StartLoading(FadeSeconds);
        wave = PassingWave.Build(GameController.THIS!.mainCamera);
        StartRoutine(PreloadMaps(showLoading: true));
    }

    protected override void Update()
    {
        // A stage that isn't there yet is waited for; the one on screen stays as long.
        if (!isSwitchingMap && Controller is { } controller && GetNextMap() is { } next
            && controller.musicController.GetCurrentTimePlay() > next.time - PassingWave.PassSeconds && (next.map.IsAlive() || isLoadMapDone))
        {
            switching = StartRoutine(SwitchMap(controller));
        }
    }

    /// <summary>A stage that breaks counts as one that can't be had.</summary>
    protected override void OnError()
    {
        isLoadMapDone = true;
        isSwitchingMap = false;
        AlphaLoading.EndIfShown(FadeSeconds);
    }

    private IEnumerator PreloadMaps(bool showLoading)
    {
        isLoadMapDone = false;
        foreach (var entry in listMapId.Skip(currentMapIndex).Take(mapPoolSize).ToArray())
        {
            if (entry.map is not null)
            {
                continue;
            }

            var load = Resources.LoadAside<Template>("maps/" + entry.mapId);
            while (!load.IsDone)
            {
                if (showLoading)
                {
                    AlphaLoading.Instance.ShowCustomLoadingText($"Loading map {entry.mapId} - progress {load.Progress * 100}");
                }

                yield return null;
            }

            if (load.Result?.Build() is { } made)
            {
                // It lends its look; what happens in the song is told by the stage on which it began.
                made.Get<DataEventHandler>()?.DestroyComponent();
                made.SetActive(false);
                made.SetParent(Object, keepWorld: false);
                if (made.Get<MapData>() is { } place && Controller is { } controller)
                {
                    yield return controller.BringChosenSingers(place);
                }

                entry.map = made;
            }
        }

        isLoadMapDone = true;
        if (showLoading)
        {
            AlphaLoading.Instance.EndLoading(FadeSeconds);
        }
    }

    private IEnumerator SwitchMap(GameController controller)
    {
        isSwitchingMap = true;
        if (!GetNextMap()!.map.IsAlive())
        {
            // It can't be had: the song keeps its stage, and the next one comes at its own time.
            listMapId.RemoveAt(currentMapIndex + 1);
        }
        else
        {
            wave.Pass(fromLeft: currentMapIndex % 2 == 0);
            yield return Wait.Seconds(PassingWave.PassSeconds);

            // After a jump several may be due.
            int next = Math.Max(currentMapIndex + 1, LastReached(controller.musicController.GetCurrentTimePlay()));
            Leave(controller, listMapId[next]);
            yield return Wait.Seconds(ClearSeconds);
            Enter(controller, next);
            StartRoutine(PreloadMaps(showLoading: false));
        }

        isSwitchingMap = false;
    }

    private int LastReached(float time) => listMapId.FindLastIndex(entry => entry.time <= time && entry.map.IsAlive());

    private void Leave(GameController controller, TimingMap next)
    {
        var stage = controller.mapData;
        controller.RemoveTick(stage);
        if (GetCurrentMap().map.Live() is not { } left)
        {
            return;
        }

        // The singers are handed back to the stage that is left, so that they stand there when the song returns to it.
        if (left.Get<MapData>() is { } its)
        {
            (its.myPlayer, its.opPlayer, its.girlFriendPlayer) = (stage.myPlayer, stage.opPlayer, stage.girlFriendPlayer);
            stage.listTick.RemoveAll(o => o == left || its.listTick.Contains(o));
        }

        left.SetActive(false);
        var staying = next.map.IsAlive() ? PagesOf(next.map) : [];
        foreach (var page in PagesOf(left))
        {
            if (page.IsValueCreated && !staying.Contains(page))
            {
                page.Value.Release();
            }
        }
    }

    // Those who stand on the stage now hear the beat, and the health bar shows them.
    private void Enter(GameController controller, int index)
    {
        currentMapIndex = index;
        SetCurrentMap();
        var stage = controller.mapData;
        controller.AddTick(stage);
        controller.LoadCustomCharacterHealthBar(stage.myPlayer, stage.opPlayer);
        controller.healthBar.UpdateBar();
    }

    private static HashSet<Lazy<Texture>> PagesOf(SceneObject place) =>
        [.. place.GetAllInChildren<SpriteRenderer>(hidden: true).Select(static part => part.Sprite?.Page).OfType<Lazy<Texture>>()];
}
