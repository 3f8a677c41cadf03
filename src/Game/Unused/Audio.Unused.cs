/*
 * Plays a chosen stretch of the background music, single piano notes and a repeating pattern of
 * two short effects, and keeps one volume setting in the preferences. A music range is checked by
 * SetBGMLoop and then carried out by a coroutine held in bgmRangeRoutine. A piano note takes a
 * source of its own, sets its clip, pitch and volume, and hands it to backSoundToCache together
 * with the note's length.
 */
using System.Collections;

namespace Bopster;

// What the game's design names in this room and nothing needs.

public sealed partial class AudioManager2
{
    public Routine? bgmRangeRoutine;

    public float AllSoundValue
    {
        get => Prefs.GetFloat(AudioPrefKeys.AllSound, 1);
        set => Prefs.SetFloat(AudioPrefKeys.AllSound, value);
    }

    public AudioClip? GetBgmClip() => audioSourceBGM.Clip;

    /// <summary>Plays a range of the music, in seconds, once or over and over.</summary>
    public void SetBGMLoop(bool isLoop, float loopStart, float loopEnd)
    {
        // Equal ends are refused too, so 0 and 0, which the routine treats as a return to the
        // start of the clip, reaches it only through a direct call.
        if (loopEnd <= loopStart)
        {
            Log.Error("Loop end time must be bigger than loop start time");
            return;
        }

        if (loopStart < 0 || loopEnd < 0)
        {
            Log.Error("Loop time must be bigger than 0");
            return;
        }

        if (audioSourceBGM.Clip is not { } clip)
        {
            return;
        }

        if ((clip.Seconds < loopStart || clip.Seconds < loopEnd) && audioSourceBGM.IsPlaying)
        {
            Log.Error("Loop time must be bigger than audio clip length");
        }

        // Two of these routines would both move the position of the one music source, so the older
        // has to stop first.
        bgmRangeRoutine?.Stop();
        bgmRangeRoutine = StartRoutine(SetRangeBGMMusic(isLoop, loopStart, loopEnd));
    }

    public IEnumerator SetRangeBGMMusic(bool isLoop, float loopStart, float loopEnd)
    {
        if (!audioSourceBGM.IsPlaying)
        {
            yield break;
        }

        if (loopStart == 0 && loopEnd == 0)
        {
            audioSourceBGM.Position = 0;
            audioSourceBGM.Loop = bgmISLOOP;
            yield break;
        }

        bgmISLOOP = isLoop;
        // The field is read again after each pass, so clearing it elsewhere ends the loop once the
        // current wait is over.
        do
        {
            audioSourceBGM.Position = loopStart;
            if (!bgmISLOOP)
            {
                // The stop is set on the mixer's clock: a range from 10 to 14 begun at 100 ends at
                // 104.
                audioSourceBGM.StopAt(AudioMixer.Shared.OutputSeconds + loopEnd - loopStart);
            }

            yield return Wait.Seconds(loopEnd - loopStart);
        }
        while (bgmISLOOP);

        // Without its clip, the source makes later calls of SetBGMLoop return early until another
        // is set.
        audioSourceBGM.Stop();
        audioSourceBGM.Clip = null;
    }
}

public sealed partial class PianoSoundController
{
    public const int START_INDEX_NOTE = 21;
    public const int END_INDEX_NOTE = 108;

    /// <summary>Where the sample of a note outside the piano sounds at its own height, above <see cref="offsetInst"/>.</summary>
    private const int OutsideOffset = 45;

    /// <summary>How much softer a quiet piano note is.</summary>
    private const float QuietBy = 0.4f;

    /// <summary>The samples of the notes 21 to 108.</summary>
    public AudioClip?[] listPianoNotes = [];
    public float noteVolume;

    /// <summary>Nothing has to be loaded any more.</summary>
    public bool checkInit() => true;

    /// <summary>Plays a piano note.</summary>
    public void playSound(int note, float length, bool isUnused = false, float volume = 0.85f)
    {
        // Has to be set first, as PlayPianoNote reads the volume from this field.
        noteVolume = volume;
        PlayPianoNote(note, length, isQuieter: false);
    }

    public void UpdateOffsetInst()
    {
        offsetInst = (int)(offsetInstSlider?.Value ?? offsetInst);
        ShowOffset();
    }

    private void PlayPianoNote(int note, float length, bool isQuieter)
    {
        var source = TakeSource();
        if (note is < START_INDEX_NOTE or > END_INDEX_NOTE)
        {
            Log.Warning("PLAY UNWANT NOTE ID " + note);
            source.Clip = Instrument1;
            // With an offset of 0, note 110 gets the pitch of 65.
            source.Pitch = PitchOf(note - offsetInst - OutsideOffset);
        }
        else
        {
            // Note 21 reads index 0 and note 108 index 87, so the array needs 88 entries.
            source.Clip = listPianoNotes[note - START_INDEX_NOTE];
            source.Pitch = 1;
        }

        source.Volume = isQuieter ? noteVolume - QuietBy : noteVolume;
        source.Play();
        StartRoutine(backSoundToCache(source, length));
    }
}

public sealed partial class SoundManager
{
    private const int BlipEvery = 4;

    public AudioClip? blip;
    public AudioClip? blop;
    public int blipCounter;

    public void BitSound()
    {
        // The counter runs 0, 1, 2, 3 and round again: one blip, then three blops. Each clip is
        // loaded on first use and kept; a load that gives null is tried again at its next turn.
        if ((blipCounter == 0 ? blip ??= Effect("blip") : blop ??= Effect("blop")) is { } clip)
        {
            SFX.PlayOneShot(clip);
        }

        blipCounter = (blipCounter + 1) % BlipEvery;
    }

    private static AudioClip? Effect(string name) => Resources.Load<AudioClip>(AudioPrefKeys.SfxFolder + name);
}

public static partial class AudioPrefKeys
{
    public const string AllSound = "ALL_SOUND_KEY";
}
