namespace Bopster.Skyrail;

/// <summary>A platform of the road, which stands for a note, or the plate behind one that blinks when the ball misses it.</summary>
public sealed partial class Platform : Component
{
    private const int Signs = 4;
    private const int NeutralID = 1;
    private const int Blinks = 3;
    private const float BlinkSeconds = 0.1f;

    /// <summary>Without flashes of light it comes and goes once.</summary>
    private const float SoftBlinkSeconds = 0.3f;

    /// <summary>What the ball can land on, from the middle to each side.</summary>
    private static readonly Vector3 HalfSize = new(1.07f, 0, 1.6f);

    public Animator? anim;

    /// <summary>The signs of the lanes.</summary>
    public Sprite[] noteSprites = [];
    public SpriteRenderer? sprite;

    /// <summary>Seconds of song time.</summary>
    public float timePlay;

    /// <summary>0 to 4, from left to right.</summary>
    public int currentLane;
    public int noteID;
    public SkyrailTileNote? noteData;

    /// <summary>What blinks; null where nothing does.</summary>
    public IColored? meshRenderer;

    /// <summary>Everything around the sign.</summary>
    public PlatformLook? look;

    public void SetSprite(int noteId, Sprite icon)
    {
        noteID = noteId;
        sprite!.Object.SetActive(true);
        sprite.Sprite = icon;
        look?.Show(noteId % Signs);
    }

    /// <summary>Stands for no note, and shows no sign. The road goes on from it to either side.</summary>
    public void Clear()
    {
        noteID = NeutralID;
        look?.ShowPlain();
    }

    public void Hit(bool perfect)
    {
        anim?.SetTrigger("Hit");
        if (perfect)
        {
            anim?.SetTrigger("Perfect");
        }
    }

    public void PlayFailEff()
    {
        if (meshRenderer is null)
        {
            return;
        }

        Tween.Stop(this);
        bool isSoft = !SettingController.isFlashLightEnable;
        float seconds = isSoft ? SoftBlinkSeconds : BlinkSeconds;
        Tween.Sequence().Append(meshRenderer.FadeTo(1, seconds)).Append(meshRenderer.FadeTo(0, seconds)).Repeat(isSoft ? 1 : Blinks).Named(this);
    }

    /// <summary>Ends a blink at once.</summary>
    public void Reset()
    {
        Tween.Stop(this);
        meshRenderer?.Color = meshRenderer.Color with { A = 0 };
    }

    /// <summary>Whether a ball of a size touches it.</summary>
    public bool IsTouchedBy(Vector3 middle, float radius)
    {
        var at = Transform.Position;
        return Vector3.Distance(middle, Vector3.Clamp(middle, at - HalfSize, at + HalfSize)) <= radius;
    }
}
