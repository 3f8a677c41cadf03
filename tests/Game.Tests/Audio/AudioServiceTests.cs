using Bopster.Game.Tests.Play;

namespace Bopster.Game.Tests.Audio;

public class AudioServiceTests
{
    private static readonly AudioClip Tone = AudioClip.FromSamples("tone", 8000, 1, new short[80000]);

    [Fact]
    public void ASeventhEffectTakesThePlaceOfTheFirstAndLeavesTheOthersAlone()
    {
        using PlayRun run = new("3:0");
        var sound = AudioManager2.Instance;
        for (int i = 0; i < 7; i++)
        {
            sound.PlaySFX(Tone);
            run.Frame();
        }

        Assert.Equal(6, sound.audioSourcesSFX.Count);
        Assert.All(sound.audioSourcesSFX, s => Assert.True(s.IsPlaying));
        sound.PlaySFX("no such sound");
        Assert.Contains("Not found", run.Log);
    }

    [Fact]
    public void SoundComesBackAfterAMuteAsLoudAsItWas()
    {
        using PlayRun run = new("3:0");
        var sound = AudioManager2.Instance;
        Assert.Equal((0.3f, 0.5f, 0.5f, true), (sound.musicVolume, sound.sfxVolume, sound.voiceVolume, sound.bgmISLOOP));
        sound.ChangeSFXVolume(0.8f);
        sound.Mute(true);
        sound.Mute(true);
        Assert.True(sound.IsMute());
        sound.Mute(false);
        Assert.Equal((0.3f, 0.8f, 0.5f), (sound.musicVolume, sound.sfxVolume, sound.voiceVolume));
    }

    /// <summary>Scenes load meanwhile, so some frames are long.</summary>
    [Fact]
    public void MusicFadesEvenly()
    {
        using PlayRun run = new("3:0");
        run.Until(() => run.Game.isPlaying());
        var sound = AudioManager2.Instance;
        sound.PlayBGMusic(Tone, isFade: false);
        List<float> heard = [sound.audioSourceBGM.Volume];
        sound.PlayBGMusic(AudioClip.FromSamples("other", 8000, 1, new short[80000]));
        for (int frame = 0; frame < 50; frame++)
        {
            run.Frame(frame == 5 ? 0.4 : GameRun.FrameSeconds);
            heard.Add(sound.audioSourceBGM.Volume);
        }

        Assert.Equal((0.3f, 0f, 0.3f), (heard[0], heard.Min(), heard[^1]));
        Assert.All(heard.Zip(heard.Skip(1)), pair => Assert.InRange(Math.Abs(pair.First - pair.Second), 0, 0.051f));
        sound.PlayPreview(Tone, isBand: true);
        run.Seconds(1);
        Assert.Equal(0.61f, sound.audioSourceBGM.Volume, 0.01f);
    }

    /// <summary>The switch is stored, and holds from the first note of the next start on.</summary>
    [Fact]
    public void TheSwitchOfTheMusicReachesTheSongToo()
    {
        using PlayRun run = new("3:0");
        run.Until(() => run.Game.isPlaying());
        var setting = run.Add<Setting>(s => (s.on, s.off) = (new SceneObject("on"), new SceneObject("off")));
        setting.ChangeSetting();
        Assert.Equal(-80, AudioMixer.Shared.GetParameter("Music Volume"));
        Assert.All(run.World.Scenes.FindAll<AudioSource>().Where(s => s.Clip is not null && s.IsPlaying), s => Assert.Equal("Music", s.Group));

        using GameRun next = new(preferences: run.Preferences);
        next.Frame();
        Assert.Equal(-80, AudioMixer.Shared.GetParameter("Music Volume"));
    }

    [Fact]
    public void EveryKindOfButtonHasItsSound()
    {
        using GameRun run = new();
        foreach (var kind in Enum.GetValues<ButtonSoundType>())
        {
            run.Add<ButtonSound>(s => s.buttonType = kind).PlayButtonSound();
        }

        Assert.DoesNotContain("Not found", run.Log);
    }

    /// <summary>What is short sounds a little different each time, but the countdown gives the singers their note.</summary>
    [Fact]
    public void TheCountdownIsAlwaysInTune()
    {
        using GameRun run = new();
        var sound = AudioManager2.Instance;
        for (int step = 1; step <= 5; step++)
        {
            sound.PlaySFX($"intro{step}");
            run.Frame();
        }

        Assert.Equal(5, sound.audioSourcesSFX.Count);
        Assert.All(sound.audioSourcesSFX, source => Assert.Equal(1, source.Pitch));
    }

    [Fact]
    public void MusicChangesByAFadeThatGivesWayToTheNextWishOrAStop()
    {
        using PlayRun run = new("3:0");
        run.Until(() => run.Game.isPlaying());
        var sound = AudioManager2.Instance;
        sound.PlayBGMusic(Tone);
        run.Until(() => sound.audioSourceBGM is { IsPlaying: true } source && source.Clip == Tone, within: 1);
        var other = AudioClip.FromSamples("other", 8000, 1, new short[80000]);
        sound.PlayBGMusic(other);
        run.Frame();
        sound.PlayBGMusic(Tone);
        Wait();
        Assert.Same(Tone, sound.audioSourceBGM.Clip);
        sound.PlayBGMusic(other);
        run.Frame();
        sound.StopBGM();
        Wait();
        Assert.False(sound.audioSourceBGM.IsPlaying);

        void Wait()
        {
            run.Frames(60);
        }
    }
}
