namespace Bopster;

/// <summary>Plays a clip of the object's animator on request, or any one of a list.</summary>
public sealed class AnimationController : Component
{
    public Clip[] animationClips = [];
    public Animator? animator;

    public void PlayAnimation(Clip clip) => animator?.Play(clip.Name);

    public void PlayRandomAnimation()
    {
        if (animationClips.Length > 0)
        {
            PlayAnimation(animationClips[Chance.Shared.Range(0, animationClips.Length)]);
        }
    }

    protected override void Start() => animator = Get<Animator>();
}
