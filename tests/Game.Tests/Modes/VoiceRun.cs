namespace Bopster.Game.Tests.Modes;

/// <summary>A tune that one singer sings alone.</summary>
internal sealed class VoiceRun : GameRun
{
    /// <param name="chart">As <see cref="Play.ChartText"/> reads it; null for the tune's own.</param>
    public VoiceRun(string singer = "pip", string tune = "hold-the-evening", string? chart = null, DifficultyMode level = DifficultyMode.normal,
        IAudioOutput? sound = null)
        : base(sound: sound)
    {
        Frame();
        if (chart is not null)
        {
            World.Resources.Register("LevelCharacterTest/" + tune, new TextAsset(tune, Play.ChartText.Write(chart)));
        }

        var selection = LevelController.ins!;
        selection.currentCharacterIndex = Resources.Load<CharacterConfig>("CharacterConfig")!.characterData.FindIndex(s => s.characterID == singer);
        selection.gameDifficultMode = level;
        selection.StartGame(GameMode.CharacterTest, tune, false);
        selection.OpenRecords($"ctest-{singer}-");
        World.Scenes.Load(LevelController.GetSceneGameName());
        Frames(2);
    }

    public new CharacterTestSimulatorGameController Game => (CharacterTestSimulatorGameController)base.Game;

    /// <summary>The note that comes next.</summary>
    public BoxBase Next => Notes.Where(static n => !n.isTouched).MinBy(static n => n.noteStartTime)!;

    /// <summary>What is sung now.</summary>
    public AudioSource Voice => PianoSoundController.Instance.soundPool.usedObjects[^1].Get<AudioSource>()!;

    /// <summary>A finger taps a lane, at a height in world units.</summary>
    public void Tap(int lane, float y = -2)
    {
        var place = Game.mainCamera.ToScreen(new(Game.defaulBoxPos[lane].Position.X, y, 0));
        Input.Press(1, place);
        Frame();
        Input.Release(1, place);
        Frame();
    }

    /// <summary>Sings on whenever the song waits, until it has reached its result.</summary>
    public void SingToEnd(double frameSeconds = FrameSeconds)
    {
        while (DataTransaction.Instance.matchRecorder is null && Clock.Seconds < 200)
        {
            if (GameController.THIS is CharacterTestSimulatorGameController { IsWaiting: true, WaitsFor: { } note })
            {
                Tap(note.lane);
            }

            Frame(frameSeconds);
        }
    }
}
