namespace Bopster;

/// <summary>Sets one trigger on every animator that knows it.</summary>
public class AnimationTrigger : DoTrigger
{
    public Animator[] animators = [];
    public string triggerName = "";

    public override void Trigger()
    {
        // Players who can't stand flashes switch off every effect that names itself so.
        if (triggerName.Contains("flash") && !SettingController.isFlashLightEnable)
        {
            return;
        }

        foreach (var animator in animators)
        {
            if (MiscUtils.HasParameter(triggerName, animator))
            {
                animator.SetTrigger(triggerName);
            }
        }
    }
}

/// <summary>Does the same on every beat.</summary>
public sealed class AnimationTick : AnimationTrigger, ITickReceiver
{
    public void Tick(int bpm) => Trigger();
}

/// <summary>Plays the default clips of all its animators, or of some drawn anew each time.</summary>
public sealed class AnimationClipTrigger : DoTrigger
{
    public Animator[] animations = [];

    /// <summary>Below 1 all are played, otherwise this many.</summary>
    public int numAnimationRandom;

    public override void Trigger()
    {
        if (numAnimationRandom < 1)
        {
            TriggerAll();
        }
        else
        {
            TriggerRandom();
        }
    }

    public void TriggerAll()
    {
        foreach (var animation in animations)
        {
            PlayDefault(animation);
        }
    }

    public void TriggerRandom()
    {
        List<Animator> drawn = [.. animations];
        ListShuffler.Shuffle(drawn);
        numAnimationRandom = Math.Min(numAnimationRandom, drawn.Count);
        foreach (var animation in drawn.Take(numAnimationRandom))
        {
            PlayDefault(animation);
        }
    }

    private static void PlayDefault(Animator? animator)
    {
        if (animator.IsAlive() && animator.Controller is { States: [var first, ..] })
        {
            animator.Play(first.Name, 0);
        }
    }
}

/// <summary>Plays each of its clips once, all at the same time.</summary>
public sealed class PlaySoundTrigger : DoTrigger
{
    public List<AudioClip?> listAudioClip = [];

    public override void Trigger()
    {
        foreach (var clip in listAudioClip)
        {
            AudioManager2.Instance.PlaySFX(clip);
        }
    }
}
