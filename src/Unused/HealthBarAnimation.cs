namespace Bopster;

/// <summary>Shows an animation as a still that follows the health.</summary>
public sealed class HealthBarAnimation : Component
{
    /// <summary>A smaller change downwards is the bar's own trembling.</summary>
    private const float SmallestFall = 0.0001f;

    public Animator? animator;
    public string animationName = "";
    public bool runWhenIncrease = true;
    public bool runWhenDescrease = true;
    public bool isReverse;

    /// <summary>The share shown last; below 0 for none yet.</summary>
    public float lastValue = -1;

    protected override void Update()
    {
        if (GameController.THIS is not { } controller || !animator.IsAlive() || !controller.isPlaying() || controller.healthBar.Live()?.iconSlider is not { } slider)
        {
            return;
        }

        float value = slider.Value;
        if (lastValue < 0 || (value > lastValue && runWhenIncrease) || (value - lastValue < -SmallestFall && runWhenDescrease))
        {
            lastValue = value;
        }

        animator.Speed = 0;
        animator.Play(animationName, isReverse ? 1 - lastValue : lastValue);
    }
}
