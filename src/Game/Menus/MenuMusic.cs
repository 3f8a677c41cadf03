namespace Bopster;

/// <summary>The tune of a menu: it begins with the scene, or goes on from the menu before. A song that starts ends it.</summary>
public sealed class MenuMusic : Component
{
    public string tune = "";

    public void Play() => AudioManager2.Instance.PlayBGMusic(tune);

    protected override void Start() => Play();
}

/// <summary>Lets the singers of the menus move to the tune that is heard there.</summary>
public sealed class MenuBeat : BPMTick
{
    /// <summary>The tempo of the hub's tune.</summary>
    public const int TuneBpm = 108;

    public MenuBeat() => bpm = TuneBpm;

    protected override void Update()
    {
        if (AudioManager2.Instance.audioSourceBGM is { IsPlaying: true } tune)
        {
            if (tune.Position < elapsedTime - timePerBeat)
            {
                // From its end the tune went back to its first beat.
                beatIndex = 0;
            }

            elapsedTime = (float)tune.Position - Time.FrameSeconds;
        }

        base.Update();
    }
}
