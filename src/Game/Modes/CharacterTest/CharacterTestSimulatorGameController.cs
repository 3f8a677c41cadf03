using System.Collections;

namespace Bopster;

/// <summary>
/// A tune without a band: every touch lets one singer sing the next note, and the song waits for as long as the player does. It
/// can't be lost.
/// </summary>
public sealed partial class CharacterTestSimulatorGameController : GameController
{
    /// <summary>The song stops for a note that is so far past its line: a little before it.</summary>
    public float pauseLineOffset = -0.2f;

    public FlyingTones tones = null!;

    private CharacterData? currentCharacter;

    /// <summary>The song stands still until the player touches a lane.</summary>
    public bool IsWaiting => gameState == GameState.PAUSE_TUTORIAL;

    protected override int WordsOrder => OrderBehindNotes;

    public static CharacterData LoadCurrentCharacter() =>
        Resources.Load<CharacterConfig>(nameof(CharacterConfig))!.characterData[LevelController.ins!.currentCharacterIndex];

    /// <summary>Only a special note gets this far; the others have stopped the song before.</summary>
    public override void MissNote(int lane, int damage)
    {
        hitStreak = 0;
        PauseTutorial();
    }

    public override void PauseGame()
    {
        if (IsWaiting)
        {
            // It waits anew when the player comes back.
            gameState = GameState.PLAYING;
        }

        base.PauseGame();
    }

    public override void OnTouchedBox(BoxBase? box)
    {
        base.OnTouchedBox(box);
        if (box is { isOpponent: false })
        {
            var piano = PianoSoundController.Instance;
            piano.PlaySound(box.midi, box.midiLengthNote, 1, piano.customInstruments[box.lane], box.lane);
            tones.Fly(mapData.myPlayer!, box.lane, box.midi);
        }
    }

    /// <summary>Nobody is late here. What is sung ahead is judged by how far the note still was, and needs no figures.</summary>
    public override BoxState PlayBoxTouchedEffectText(BoxBase box)
    {
        var state = IsWaiting ? BoxState.PERFECT : GetBoxTouchState(box);
        PlayBoxTouchedEffectTextByState(state);
        return state;
    }

    /// <summary>There is nobody else to look at.</summary>
    public override void FocusCharacter(Character? character)
    {
    }

    /// <summary>A hit gives no health: this mode has none.</summary>
    public override void HandleTouchSuccessNote(BoxBase box)
    {
    }

    public override void NextLevel()
    {
        gameState = GameState.PRE_GAME_OVER;
        SendProgressionComplete();
        GoToHome();
    }

    protected override void Start()
    {
        currentCharacter = LoadCurrentCharacter();
        SetupCharacterVoices(currentCharacter, LevelController.ins!.GetCurrentSong());
        base.Start();
    }

    protected override void OnDestroy()
    {
        currentCharacter?.Silence();
        base.OnDestroy();
    }

    /// <summary>The stage stands in the scene already.</summary>
    protected override IEnumerator LoadStage(Song song)
    {
        mapData.textScoreBonusEffect ??= defaultTextScoreBonusEffect;
        yield break;
    }

    /// <summary>Puts the player's choice into the place of the stage's own singer.</summary>
    protected override IEnumerator LoadSingers(Song song)
    {
        var load = Resources.LoadAside<Template>("chars_test_sim/" + currentCharacter!.characterID);
        yield return load;
        var own = mapData.myPlayer!;
        var singer = load.Result!.Create<Character>(mapData.Object);
        mapData.SwapCharacter(singer, own, forSelection: true);
        own.Object.Destroy();
        mapData.myPlayer = singer;
        LevelController.ins!.isSwapCharacter = false;
    }

    protected override void SetUpBars()
    {
    }

    private static void SetupCharacterVoices(CharacterData character, Song song)
    {
        var piano = PianoSoundController.Instance;
        for (int lane = 0; lane < character.voices.Count; lane++)
        {
            piano.customInstruments[lane] = character.voices[lane] ?? piano.Instrument1;
            piano.customInstruments[lane]?.Load();
        }

        piano.SetInstOffsets(character.GetInstOffsets(song.id));
    }
}
