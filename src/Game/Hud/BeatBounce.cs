namespace Bopster;

/// <summary>Lets its object jump a little towards the player with the beat of the song.</summary>
public sealed class BeatBounce : Component
{
    /// <summary>It jumps at every so many beats; at 0 only when it is told to.</summary>
    public int beats = 1;

    /// <summary>How much larger it is then, and in how many seconds it is back.</summary>
    public float reach = 0.13f;
    public float seconds = 0.28f;

    private int heard;
    private float shown = 1;
    private float sinceJump = float.MaxValue;

    protected override void Start() => GameController.THIS!.musicController.onBPMTick += _ =>
    {
        if (beats > 0 && heard++ % beats == 0)
        {
            Jump();
        }
    };

    public void Jump() => sinceJump = 0;

    protected override void Update()
    {
        if (sinceJump >= seconds)
        {
            return;
        }

        sinceJump = Math.Min(seconds, sinceJump + Time.FrameSeconds);
        float left = 1 - (sinceJump / seconds);
        float scale = 1 + (reach * left * left);

        // The object may have a size of its own, and change it meanwhile.
        Transform.LocalScale *= new Vector3(scale / shown, scale / shown, 1);
        shown = scale;
    }
}
