namespace Bopster;

/// <summary>The splash where a note was hit, in the colour of its lane.</summary>
public sealed partial class TouchEffect : Component
{
    public ParticleSystem? particle;
    public Color[] colorLane = [];

    /// <summary>Fired for the lane of the same index.</summary>
    public DoTrigger[] listTrigger = [];

    /// <summary>Seconds until the play takes the copy back.</summary>
    public float time = 1;

    public void Play(int lane)
    {
        if (particle.IsAlive())
        {
            SetColorId(lane);
            Object.Get<ParticleSystem>()?.Play();
        }

        if (lane >= 0 && lane < listTrigger.Length)
        {
            listTrigger[lane].Trigger();
        }
    }

    public void SetColorId(int lane)
    {
        if (particle.IsAlive() && lane >= 0 && lane < colorLane.Length)
        {
            particle.StartColor = colorLane[lane];
        }
    }

    /// <summary>Turns the splash over for notes that travel upwards.</summary>
    public void SetEffectDirection(bool isUpward)
    {
        if (particle.IsAlive())
        {
            particle.Transform.LocalScale = new(1, isUpward ? -1 : 1, 1);
        }
    }
}
