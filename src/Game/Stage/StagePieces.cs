namespace Bopster;

/// <summary>
/// Holds what a stage plays before and after its song. A stage is moved and zoomed while it is looked at; signs and papers,
/// which lie over the window, must not follow, so they leave it as soon as it stands in a scene, and end with it.
/// </summary>
public sealed class StagePieces : Component
{
    private readonly List<SceneObject> pieces = [];

    public SceneObject Add(SceneObject piece)
    {
        pieces.Add(Object.AddChild(piece));
        return piece;
    }

    protected override void OnWake()
    {
        foreach (var piece in pieces.Where(p => p.Get<Canvas>() is not null))
        {
            piece.SetParent(null, keepWorld: false);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var piece in pieces)
        {
            piece.Destroy();
        }
    }
}
