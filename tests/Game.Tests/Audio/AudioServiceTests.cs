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
