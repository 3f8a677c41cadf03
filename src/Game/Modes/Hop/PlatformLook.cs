namespace Bopster.Skyrail;

/// <summary>The drawings of a platform beside its sign: the edge below it and the light that a perfect landing brings. It comes up and sinks.</summary>
public sealed class PlatformLook : Component
{
    private const string Ready = "ready";

    public Animator anim = null!;

    /// <summary>Lets it go down behind the ball.</summary>
    public ClipPlayer sinking = null!;

    /// <summary>All that is seen of it.</summary>
    public SceneObject raft = null!;
    public SpriteRenderer sign = null!;
    public SpriteRenderer lit = null!;
    public SpriteRenderer edge = null!;

    /// <summary>What carries it through the water comes and goes with it.</summary>
    public SpriteRenderer[] bearers = [];

    /// <summary>By lane.</summary>
    public Sprite[] litSprites = [];
    public Sprite[] edgeSprites = [];
    public Sprite? plainSprite;
    public Sprite? plainEdge;

    public void Show(int lane)
    {
        lit.Sprite = litSprites[lane];
        edge.Sprite = edgeSprites[lane];
    }

    public void ShowPlain() => (sign.Sprite, lit.Sprite, edge.Sprite) = (plainSprite, null, plainEdge);

    public void Rise()
    {
        sinking.Stop();
        anim.Play(Ready, 0);
    }

    public void Sink() => sinking.Play();

    protected override void LateUpdate()
    {
        raft.SetActive(Transform.Position.Z - SkyrailGameManager.ins!.player.Transform.Position.Z < RoadView.Horizon);
        foreach (var bearer in bearers)
        {
            bearer.Color = bearer.Color with { A = edge.Color.A };
        }
    }
}
