using System.Collections;

namespace Bopster;

/// <summary>
/// Takes one song through a series of stages: keeps the next few loaded, and when the song reaches one, shows it behind a
/// short fade and hands its singers to the play.
/// </summary>
public sealed class AllModLoader : Component
{
    private const float FadeSeconds = 0.1f;

    /// <summary>The stages in the order of their times.</summary>
    public List<TimingMap> listMapId = [];

    /// <summary>How many stages stay loaded, the one that is shown included.</summary>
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
            stage.textScoreBonusEffect = shown.textScoreBonusEffect ?? stage.textScoreBonusEffect;
            stage.tapEffect = shown.tapEffect;
            stage.animCustomGameOver = shown.animCustomGameOver;
            stage.listTick.AddRange([entry.map, .. shown.listTick]);
        }

        entry.map.SetParent(controller.background, keepWorld: false);
        entry.map.SetActive(true);
    }

    protected override void Start()
    {
        AlphaLoading.Instance.StartLoading(FadeSeconds);
        StartRoutine(PreloadMaps(showLoading: true));
    }

    protected override void Update()
    {
        // A stage that isn't there yet is waited for; the one on screen stays as long.
        if (!isSwitchingMap && Controller is { } controller && GetNextMap() is { } next
            && controller.musicController.GetCurrentTimePlay() > next.time && (next.map.IsAlive() || isLoadMapDone))
        {
            StartRoutine(SwitchMap());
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

            if (load.Result is { } template)
            {
                entry.map = template.Build();

                // It lends its look; what happens in the song is told by the stage on which it began.
                entry.map.Get<DataEventHandler>()?.DestroyComponent();
                entry.map.SetActive(false);
                entry.map.SetParent(Object, keepWorld: false);
            }
        }

        isLoadMapDone = true;
        if (showLoading)
        {
            AlphaLoading.Instance.EndLoading(FadeSeconds);
        }
    }

    private IEnumerator SwitchMap()
    {
        isSwitchingMap = true;
        AlphaLoading.Instance.StartLoading(FadeSeconds);
        yield return Wait.Seconds(FadeSeconds);
        if (!GetNextMap()!.map.IsAlive())
        {
            // It can't be had: the song keeps its stage, and the next one comes at its own time.
            listMapId.RemoveAt(currentMapIndex + 1);
        }
        else if (Controller is { } controller)
        {
            var stage = controller.mapData;
            controller.RemoveTick(stage);
            GetCurrentMap().map.Live()?.DestroyNow();
            stage.listTick.RemoveAll(static o => !o.IsAlive());
            currentMapIndex++;
            if (LevelController.ins is { isSwapCharacter: true })
            {
                GetCurrentMap().map!.Get<MapData>()?.SwapCharacter();
            }

            SetCurrentMap();
            controller.AddTick(stage);
            controller.healthBar.UpdateBar();
            StartRoutine(PreloadMaps(showLoading: false));
        }

        AlphaLoading.Instance.EndLoading(FadeSeconds);
        isSwitchingMap = false;
    }
}
