namespace Bopster;

/// <summary>Is collected by whoever is tagged as the player.</summary>
[Requires(typeof(ContactBox))]
public sealed class Star : Component, IContactHandler
{
    private const float EffectSeconds = 3;

    public Template? collectedEffect;

    public void OnEntered(SceneObject other)
    {
        if (other.Tag != "Player")
        {
            return;
        }

        if (collectedEffect?.Create() is { } effect)
        {
            effect.Transform.Position = Transform.Position;
            effect.Transform.LocalAngles = new(-90, 0, 0);
            effect.Destroy(EffectSeconds);
        }

        Object.Destroy();
    }
}

/// <summary>Gives something one of several colours.</summary>
public sealed class ChangeMaterialColor : Component
{
    public IColored? targetMaterial;
    public Color[] colors = [];

    public void ChangeColor()
    {
        if (targetMaterial.IsAlive() && colors.Length > 0)
        {
            targetMaterial.Color = colors[Chance.Shared.Range(0, colors.Length)];
        }
    }
}

/// <summary>Shows one of several things.</summary>
public sealed class RadomParticles : Component
{
    public SceneObject[] gos = [];

    protected override void OnWake()
    {
        if (gos.Length > 0)
        {
            gos[Chance.Shared.Range(0, gos.Length)].SetActive(true);
        }
    }
}

/// <summary>Hangs a film before the main camera, which from then on shows it wherever it looks.</summary>
public sealed class AutoSetMainCamera : Component
{
    public VideoPlayer? videoPlayer;

    protected override void OnWake()
    {
        if (videoPlayer.IsAlive() && Camera.Main is { } camera)
        {
            videoPlayer.Object.SetParent(camera.Object, keepWorld: false);
        }
    }
}

/// <summary>Ends its object after a while.</summary>
public sealed class ECdestroyMe : Component
{
    public float deathtimer = 10;

    private float elapsed;

    protected override void Update()
    {
        elapsed += Time.FrameSeconds;
        if (elapsed >= deathtimer)
        {
            Object.Destroy();
        }
    }
}
