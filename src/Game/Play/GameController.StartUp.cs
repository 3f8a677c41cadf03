using System.Collections;

namespace Bopster;

/// <content>From the opened scene to a stage that is ready: stage, singers, music, lanes and bars.</content>
public partial class GameController
{
    public string songID = Song.TutorialId;
    public string inUseMapId = "";

    /// <summary>The song's own stage, while another one is being put into its place: singers may still come over from it.</summary>
    private MapData? replacedStage;

    /// <summary>Prepares the play of a song. The text and the flag are for modes that need them.</summary>
    public virtual void initGame(Song song, string text, bool flag)
    {
        var level = LevelController.ins!;
        MatchRecorder = CreateMatchRecorder(song);
        StorageRegistry.Instance.GetLoadoutStore().ForgetTakenLooks();
        songID = song.id;
        isDataSwap = song.isDataSwap && level.customSongData is null;
        InitLayoutConstants();
        StartRoutine(LoadSong(song));
        if (level.currentSongId == 0 && level.gameMode == GameMode.StoryMode)
        {
            Object.GetOrAdd<TutorialController>();
        }
    }

    public virtual IEnumerator LoadSong(Song song) => LoadSongRoutine(song);

    /// <summary>The stage stands; the song clock comes next.</summary>
    public virtual void OnSongReady()
    {
    }

    /// <summary>Puts the singer that the player chose into the place of the stage's own.</summary>
    public virtual IEnumerator LoadMyPlayer(MapData? replacedStage) => ReplacePlayer(mapData, replacedStage);

    /// <summary>The same for the opponent, whose choice holds for one song only.</summary>
    public virtual IEnumerator LoadOPPlayer(MapData? replacedStage) => ReplaceSinger(
        mapData, StorageRegistry.Instance.GetLoadoutStore().GetInUseOpponent(), LoadoutStore.DEFAULT_OPPONENT,
        () => mapData.opPlayer, singer => mapData.opPlayer = singer, replacedStage?.opPlayer,
        StorageRegistry.Instance.GetLoadoutStore().ResetInUseOpponent);

    public virtual IEnumerator LoadGFPlayer(MapData? replacedStage) => ReplaceCompanion(mapData, replacedStage);

    /// <summary>Whom the player has chosen to sing with comes along to another place of the song, on the side where the player sings.</summary>
    public IEnumerator BringChosenSingers(MapData place)
    {
        yield return ReplacePlayer(place, null);
        yield return ReplaceCompanion(place, null);
        yield return PartDoubles(place);
        CallAwayCompanion(place);
        if (LevelController.ins is { isSwapCharacter: true } level && level.GetCurrentSong().IsSwapCharacterUnlocked())
        {
            place.SwapCharacter();
        }
    }

    /// <summary>Puts the stage's own health bar into the place of the common one.</summary>
    public virtual void LoadCustomHealthBar(MapData stage)
    {
        if (stage.healthBarCustom is not null)
        {
            healthBar = ReplaceBar(healthBar, stage.healthBarCustom);
        }
    }

    public virtual void LoadCustomTimeBar()
    {
        if (mapData.timeBarCustom is not null && World.Current.Scenes.Find<MusicTimeBar>(hidden: true) is { } bar)
        {
            ReplaceBar(bar, mapData.timeBarCustom);
        }
    }

    /// <summary>Gives the sides of the health bar the singers' colours.</summary>
    public virtual void LoadCustomCharacterHealthBar(Character? player, Character? opponent)
    {
        Colour(player, healthBar.myHealthImage);
        Colour(opponent, healthBar.opHealthImage);

        static void Colour(Character? singer, Image? side)
        {
            if (side is not null && singer is { isCustomHealthBarColor: true })
            {
                side.Color = singer.healthBarColor;
            }
        }
    }

    protected override void Start()
    {
        base.Start();
        SceneLoading.Instance.CoverBeginning();
        StartRoutine(WatchStart());
        LevelController.ins!.BeginSong();
        initGame(LevelController.ins!.GetCurrentSong(), "", false);
        gameUI.UpdateScoreInfo();
        AudioManager2.Instance.StopBGM();
        SendProgressionStart();
    }

    /// <summary>Puts the song's stage into the scene, or the one that the player has chosen for it. Without any the song can't be played.</summary>
    protected virtual IEnumerator LoadStage(Song song)
    {
        inUseMapId = StorageRegistry.Instance.GetLoadoutStore().GetInUseMap();
        bool isTest = TestMap.Instance.mapData is not null;
        Slot<Template> found = new() { Value = TestMap.Instance.mapData };
        if (!isTest)
        {
            yield return FindStage(song, found);
        }

        if (found.Value is null)
        {
            yield break;
        }

        var own = found.Value.Build().Get<MapData>()!;
        mapData = own;
        if (!isTest && IsChoice(inUseMapId, LoadoutStore.DEFAULT_MAP) && own.isAllowChangeCharacter)
        {
            found.Value = null;
            yield return FindPackagedStage(inUseMapId, found);
            if (found.Value is { } chosen)
            {
                replacedStage = own;
                ReplaceStage(own, chosen);
            }

            StorageRegistry.Instance.GetLoadoutStore().ResetInUseMap();
        }

        if (LevelController.ins!.customSongData is not null || (replacedStage is not null && inUseMapId != song.id))
        {
            mapData.ForgetSong();
        }

        PlaceStage();
        if (mapData.allModLoader is { } medley)
        {
            yield return Wait.Until(() => medley.isLoadMapDone);
            medley.SetCurrentMap();
        }
    }

    protected virtual void LoadMusic(Song song)
    {
        musicController.Init(song, this);
        musicController.LoadMusic(song);
        focusPeriod = GameSettings.FOCUS_SWITCH_BEATS * 60f / musicController.bpm;
        Log.Info($" time change focus num {GameSettings.FOCUS_SWITCH_BEATS} + bpm {musicController.bpm} ");
    }

    /// <summary>Lets everybody take their place who was chosen to sing, and exchanges the sides when the player sings the opponent's.</summary>
    protected virtual IEnumerator LoadSingers(Song song)
    {
        var level = LevelController.ins!;
        level.isSwapCharacter &= song.IsSwapCharacterUnlocked();
        bool isRivalChosen = IsChoice(StorageRegistry.Instance.GetLoadoutStore().GetInUseOpponent(), LoadoutStore.DEFAULT_OPPONENT);
        yield return LoadMyPlayer(replacedStage);
        yield return LoadGFPlayer(replacedStage);
        yield return LoadOPPlayer(replacedStage);
        if (!isRivalChosen)
        {
            yield return PartDoubles(mapData);
        }

        CallAwayCompanion(mapData);
        replacedStage?.Object.Destroy();
        replacedStage = null;
        if (level.isSwapCharacter)
        {
            mapData.SwapCharacter();
        }
    }

    protected virtual void SetUpBars()
    {
        LoadCustomHealthBar(mapData);
        LoadCustomCharacterHealthBar(mapData.myPlayer, mapData.opPlayer);
        healthBar.onDie += PreGameOver;
        LoadCustomTimeBar();
    }

    /// <summary>Stage, singers, lanes and music are there: brings them together, and everything to where it begins.</summary>
    protected virtual void SetUpPlay()
    {
        AddTick(mapData);
        SetUpBars();
        if (Zorv.EventHandler.ins is { } dispatcher && DataEventHandler.ins is { } reader)
        {
            dispatcher.AppendNoteEventListener(reader.listNoteEvents);
        }

        InitPerfectArea();
        FitToWindow(DesignCameraSize);
        CentreStage();
        baseMapScale = currentMapZoom = mapData.Transform.LocalScale.X;
        ResetGame();
        FillPools();
        gameUI.UpdateScoreInfo();
    }

    // What may differ from mode to mode is a step of its own.
    private IEnumerator LoadSongRoutine(Song song)
    {
        yield return LoadStage(song);
        if (!mapData.IsAlive())
        {
            Log.Error("Map is not found from downloaded asset " + song.weekId);
            ShowLoadFailure();
            yield break;
        }

        OnSongReady();
        LoadMusic(song);
        yield return LoadSingers(song);
        yield return LoadTapArea();
        SetUpPlay();

        // The files of stage and charts leave megabytes behind, and later no frame may be disturbed.
        GC.Collect(2, GCCollectionMode.Aggressive, blocking: true, compacting: true);
        SceneLoading.Instance.EndLoading();
        if (mapData.listStartAnimation.Count == 0)
        {
            BeginPlay();
        }
        else
        {
            isGameReady = false;
            currentAnimations = mapData.listStartAnimation;
            animationRoutine = StartRoutine(PlayStartAnimations());
        }

        var level = LevelController.ins!;
        level.mapPreload = null;
        level.mapPreloadId = "";
        ApplyMapDataConfig();
        healthBar.Reset(mapData);
    }

    private static IEnumerator FindStage(Song song, Slot<Template> found)
    {
        var level = LevelController.ins!;
        string id = song.id;
        if (song.isIncludeInBuild)
        {
            if (level.mapPreload is { } preloaded && level.mapPreloadId == id && level.gameDifficultMode == DifficultyMode.normal)
            {
                found.Value = preloaded;
                yield break;
            }

            yield return FindPackagedStage(id, found);
            yield break;
        }

        var pack = AssetDeliveryDownload.Instance;
        if (pack.HasLoadedMap() && pack.weekId == song.weekId)
        {
            found.Value = pack.LoadMap(id + level.DifficultySuffix) ?? pack.LoadMap(id);
        }
    }

    // A stage may be another one at another difficulty.
    private static IEnumerator FindPackagedStage(string id, Slot<Template> found)
    {
        if (LevelController.ins!.DifficultySuffix is { Length: > 0 } suffix)
        {
            var atDifficulty = Resources.LoadAside<Template>($"maps/{id}{suffix}");
            yield return atDifficulty;
            found.Value = atDifficulty.Result;
        }

        if (found.Value is null)
        {
            var common = Resources.LoadAside<Template>("maps/" + id);
            yield return common;
            found.Value = common.Result;
        }
    }

    // Another stage, but the same song: its music and its notes belong together. Singers may still come over from the old stage.
    private void ReplaceStage(MapData own, Template chosen)
    {
        mapData = chosen.Build().Get<MapData>()!;
        mapData.musicInst = own.musicInst;
        mapData.musicVoice = own.musicVoice;
        mapData.noteDatas = own.noteDatas;
        own.Object.SetActive(false);
        own.Object.SetParent(background, keepWorld: false);
    }

    private void PlaceStage()
    {
        mapData.myPlayer?.Object.SetActive(false);
        mapData.opPlayer?.Object.SetActive(false);
        mapData.girlFriendPlayer?.Object.SetActive(false);
        mapData.textScoreBonusEffect ??= defaultTextScoreBonusEffect;
        mapData.Object.SetParent(background, keepWorld: false);
        mapData.Object.SetActive(true);
    }

    private static IEnumerator ReplacePlayer(MapData stage, MapData? replaced) => ReplaceSinger(
        stage, StorageRegistry.Instance.GetLoadoutStore().GetInUseCharacter(), LoadoutStore.DEFAULT_CHARACTER,
        () => stage.myPlayer, singer => stage.myPlayer = singer, replaced?.myPlayer);

    private static IEnumerator ReplaceCompanion(MapData stage, MapData? replaced) => ReplaceSinger(
        stage, StorageRegistry.Instance.GetLoadoutStore().GetInUseGirlFriend(), LoadoutStore.DEFAULT_GIRL_FRIEND,
        () => stage.girlFriendPlayer, singer => stage.girlFriendPlayer = singer, replaced?.girlFriendPlayer);

    private static IEnumerator ReplaceSinger(
        MapData stage, string id, string defaultId, Func<Character?> get, Action<Character> set, Character? fromReplaced, Action? taken = null)
    {
        if (get() is not { } own)
        {
            yield break;
        }

        var next = fromReplaced;
        if (IsChoice(id, defaultId) && stage.isAllowChangeCharacter)
        {
            next = null;
            taken?.Invoke();
            var load = Resources.LoadAside<Template>("chars/" + id);
            yield return load;
            if (load.Result is null)
            {
                Log.Error("Character selection khong ton tai trong Resources/chars. Kiem tra lai id cua nhan vat trong CharacterSelectCell->characterModel: " + id);
            }
            else
            {
                next = load.Result.Create<Character>(stage.Object);
            }
        }

        if (next.IsAlive())
        {
            stage.SwapCharacter(next, own, true);
            next.standsInFor = own.Object.Name;
            own.Object.Destroy();
            set(next);
        }

        get()!.Object.SetActive(true);
    }

    // When the same singer stands on both sides, the one on the side that the player doesn't sing is exchanged for Pip. In a battle it is
    // the first player's.
    private IEnumerator PartDoubles(MapData stage)
    {
        if (stage.myPlayer?.icon is { } face && face == stage.opPlayer?.icon)
        {
            yield return LevelController.ins!.isSwapCharacter || isTwoBopsterMode
                ? ReplaceSinger(stage, SingerIds.DefaultPlayer, "", () => stage.myPlayer, singer => stage.myPlayer = singer, null)
                : ReplaceSinger(stage, SingerIds.DefaultPlayer, "", () => stage.opPlayer, singer => stage.opPlayer = singer, null);
        }
    }

    // The companion goes when the same character sings in this song, unless the player has chosen that companion.
    private static void CallAwayCompanion(MapData stage)
    {
        if (stage.girlFriendPlayer is { icon: { } face } companion
            && !IsChoice(StorageRegistry.Instance.GetLoadoutStore().GetInUseGirlFriend(), LoadoutStore.DEFAULT_GIRL_FRIEND)
            && (face == stage.myPlayer?.icon || face == stage.opPlayer?.icon))
        {
            companion.Object.Destroy();
            stage.girlFriendPlayer = null;
        }
    }

    private T ReplaceBar<T>(T old, Template template)
        where T : Component
    {
        var made = template.Build();
        made.SetActive(false);
        made.SetParent(old.Object.Parent!, keepWorld: false);
        made.Transform.LocalScale = old.Transform.LocalScale;
        made.Transform.LocalPosition = old.Transform.LocalPosition;
        made.SiblingIndex = old.Object.SiblingIndex;
        old.Object.SetActive(false);
        int shown = gameUI.listStartGame.FindIndex(o => o.Get<T>() is not null);
        if (shown >= 0)
        {
            gameUI.listStartGame[shown] = made;
        }

        return made.Get<T>()!;
    }

    /// <summary>Takes over the stage's own settings for the current difficulty.</summary>
    protected void ApplyMapDataConfig()
    {
        var c = mapData.mapDataConfig;
        (bfDamageReceivedRatio, minTimeBetweenTwoNote, minTimeBetweenTwoSpecialNote, maxHealth, damageReceivedWhenMissNote) =
            LevelController.ins!.gameDifficultMode switch
            {
                DifficultyMode.easy => (
                    c.bfDamageReceivedRatioEasy, c.minTimeBetweenTwoNoteEasy, c.minTimeBetweenTwoSpecialNoteEasy, c.maxHealthEasy, c.damageReceivedWhenMissNoteEasy),
                DifficultyMode.normal => (
                    c.bfDamageReceivedRatioNormal, c.minTimeBetweenTwoNoteNormal, c.minTimeBetweenTwoSpecialNoteNormal, c.maxHealthNormal, c.damageReceivedWhenMissNoteNormal),
                _ => (
                    c.bfDamageReceivedRatioHard, c.minTimeBetweenTwoNoteHard, c.minTimeBetweenTwoSpecialNoteHard, c.maxHealthHard, c.damageReceivedWhenMissNoteHard),
            };
        if (damageReceivedWhenMissNote == -1)
        {
            damageReceivedWhenMissNote = GameSettings.MISS_DAMAGE;
        }
    }

    /// <summary>Takes what an iterator finds.</summary>
    private sealed class Slot<T>
        where T : class
    {
        public T? Value { get; set; }
    }
}
