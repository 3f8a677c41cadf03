using System.Collections;

namespace Bopster;

/// <summary>
/// Makes a song out of an audio file of the player's own: listens for its beats, lets the player choose singers, and starts
/// a play on the stage in use, with notes that sit on the beat.
/// </summary>
public sealed class RhythmDataConverter : Component
{
    private const string Unreadable = "This file can't be sung to. Bring an MP3, Ogg Vorbis or WAV file!";
    private const string TooLong = "Nobody can sing that long. Bring a shorter one!";
    private const float Fade = 0.5f;

    /// <summary>What explains the player how to bring a song.</summary>
    public SceneObject? panel;

    public CharacterSelect? characterSelect;

    /// <summary>Tells in the dressing room what is about to be sung, and asks how difficult it shall be.</summary>
    public SceneObject? ticket;
    public Text? songName;
    public SelectMode? selectMode;

    public AudioClip? sourceClip;
    public BeatAnalysis? songAnalysis;

    private bool isBusy;
    private bool isTooLong;

    /// <summary>The player has chosen something else, which is on its way.</summary>
    private static bool IsLeaving => SceneController.ins is { isLoading: true };

    /// <summary>Opens the panel. A song can be dropped on the window with or without it.</summary>
    public void StartLoadData() => panel?.SetActive(true);

    /// <summary>Lets the player look for a song.</summary>
    public void ChooseFile()
    {
        if (!isBusy)
        {
            isBusy = true;
            StartRoutine(ChooseFileCor());
        }
    }

    /// <summary>A routine that opens a sound file; the action gets null when it is none.</summary>
    public IEnumerator LoadAudio(string url, Action<AudioClip?> onComplete)
    {
        AudioClip? clip = null;
        var opening = World.Current.Sources.RunAside(() => clip = AudioClip.Open(url));
        yield return Wait.Until(() => opening.IsCompleted);
        isTooLong = clip is { IsTooLong: true };
        if (clip is not { Error: null })
        {
            Log.Error("File load error.\n" + (clip?.Error ?? opening.Exception?.GetBaseException().Message));
            clip = null;
        }

        onComplete(clip);
    }

    public void OnAudioLoaded(AudioClip? clip)
    {
        if (clip is null)
        {
            Refuse(isTooLong ? TooLong : Unreadable);
            return;
        }

        sourceClip = clip;
        StartRoutine(AnalyzeCor());
    }

    public IEnumerator AnalyzeCor()
    {
        var clip = sourceClip!;
        AlphaLoading.Instance.StartLoading(Fade);
        var analysis = BeatAnalysis.Start(clip);
        try
        {
            yield return analysis;
        }
        finally
        {
            // The veil outlives the scene, which may end first.
            AlphaLoading.EndIfShown(Fade);
            isBusy = false;
        }

        if (IsLeaving)
        {
            yield break;
        }

        SceneLoading.Instance.EndLoading();
        songAnalysis = AsNoteTimes(analysis);
        if (analysis.HasFailed || !GameController.HasPlayersNote(songAnalysis))
        {
            Log.Error("File load error.\n" + (analysis.IsUnreadable ? "It breaks off." : "There is no beat in it."));
            Refuse(analysis.IsUnreadable ? Unreadable : "There is no beat in this file. Bring a whole song!");
            yield break;
        }

        clip.LoadAsSong();
        Log.Info($"Onset count {analysis.Onsets.Count}");
        LevelController.ins!.customAudioClip = clip;
        LevelController.ins.customSongData = songAnalysis;
        AudioManager2.Instance.PlaySFX("confirmMenu");
        panel?.SetActive(false);
        WriteTicket(clip.Name);
        if (characterSelect.IsAlive())
        {
            characterSelect.Open(EnterGame);
            characterSelect.SelectInUse();
        }
        else
        {
            EnterGame();
        }

        Analytics.Design("DataConvert:end-load-data");
    }

    /// <summary>The play costs a rewarded card.</summary>
    public void EnterGame() => AdsManager.ins?.ShowRewardedAd(StartCustomGame, Notices.TellNoAds, null, isHideLoading: true);

    public void StartCustomGame()
    {
        StartRoutine(StartSongCor(GameMode.FreePlay, false));
        Analytics.Design("DataConvert:start-game");
    }

    public IEnumerator StartSongCor(GameMode mode, bool isTryWeek)
    {
        isBusy = true;
        AudioManager2.Instance.PlaySFX("confirmMenu");

        // The card ends its own overlay first.
        yield return null;
        AlphaLoading.Instance.StartLoading(Fade);
        yield return Wait.Seconds(1);
        var level = LevelController.ins!;

        // Both belong to the song that was sung before.
        level.isSwapCharacter = false;
        level.gameDifficultMode = selectMode?.currentDifficultMode ?? DifficultyMode.normal;
        level.StartGame(mode, ChooseStage(), isTryWeek);
        AdGate.PassIntoScene(LoadGameScene);
    }

    /// <summary>Changes to the play. The overlay is taken away there, after this object has ended with its scene.</summary>
    public void LoadGameScene() => RoutineRunner.Run(LoadGameSceneRoutine());

    protected override void Update()
    {
        if (!isBusy && !IsLeaving && InputState.Shared.DroppedFiles is [var file, ..])
        {
            isBusy = true;
            StartRoutine(LoadAudio(file, OnAudioLoaded));
        }
    }

    private IEnumerator ChooseFileCor()
    {
        string? file = null;
        var sources = World.Current.Sources;
        var choice = sources.RunAside(() => file = sources.Application.ChooseFile("Your song", ["mp3", "ogg", "wav"]));
        yield return Wait.Until(() => choice.IsCompleted);
        if (file is null)
        {
            isBusy = false;
            yield break;
        }

        yield return LoadAudio(file, OnAudioLoaded);
    }

    private void WriteTicket(string name)
    {
        selectMode?.currentDifficultMode = DifficultyMode.normal;
        songName?.Content = name;
        ticket?.SetActive(true);
    }

    private static IEnumerator LoadGameSceneRoutine()
    {
        var load = World.Current.Scenes.Load(LevelController.GetSceneGameName());
        while (!load.IsDone)
        {
            AlphaLoading.Instance.ShowProgress(load.Progress);
            yield return null;
        }

        AlphaLoading.EndIfShown(Fade);
    }

    private static string ChooseStage()
    {
        var store = StorageRegistry.Instance.GetLoadoutStore();
        string stage = store.GetInUseMap();
        if (stage.Length == 0 || stage == LoadoutStore.DEFAULT_MAP)
        {
            stage = LevelController.ins!.SetRandomSong().id;
            store.Set(LookKeys.InUse(LookKeys.Stage), stage);
        }

        return stage;
    }

    /// <summary>A note of a chart arrives a little after its time. These are to arrive with the sound that they stand for.</summary>
    private static BeatAnalysis AsNoteTimes(BeatAnalysis heard)
    {
        return new BeatAnalysis
        {
            Onsets = [.. heard.Onsets.Select(o => o with { Time = o.Time - GameSettings.ChartDelay })],
            Beats = [.. heard.Beats.Select(b => b with { Time = b.Time - GameSettings.ChartDelay })],
            Silence = heard.Silence,
        };
    }

    private void Refuse(string why)
    {
        isBusy = false;
        CommonPopup.ins?.Show("ERROR", why, "OK", () => CommonPopup.ins?.Hide(), closeWhenTouchOut: true);
    }
}
