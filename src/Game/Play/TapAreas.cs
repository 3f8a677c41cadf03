namespace Bopster;

/// <summary>The drawing order of a tap area's two layers of lane signs.</summary>
public sealed class TapAreaController : Component
{
    public SpriteRenderer[] sNotesLayer1 = [];
    public SpriteRenderer[] sNotesLayer2 = [];

    public void ChangeLayer1(int order) => ChangeLayer(sNotesLayer1, order);

    public void ChangeLayer2(int order) => ChangeLayer(sNotesLayer2, order);

    private static void ChangeLayer(SpriteRenderer[] layer, int order)
    {
        foreach (var sprite in layer)
        {
            sprite.SortingOrder = order;
        }
    }
}

/// <summary>Marks on the two halves of the tap area that show when a chord arrives there.</summary>
public sealed class TapAreaGroupButton : Component
{
    private static readonly PerRun<TapAreaGroupButton?> Current = new(static () => null);
    private static readonly PerRun<TapAreaGroupButton?> Second = new(static () => null);

    /// <summary>They belong to the second of two players.</summary>
    public bool isUpper;
    public SceneObject? groupButtonLeft;
    public SceneObject? groupButtonRight;

    public static TapAreaGroupButton? ins => Current.Value;

    /// <summary>Those of the second of two players.</summary>
    public static TapAreaGroupButton? upper => Second.Value;

    public void SetGroupLeftActive(bool active) => groupButtonLeft?.SetActive(active);

    public void SetGroupRightActive(bool active) => groupButtonRight?.SetActive(active);

    /// <summary>Puts both marks at the height of the lanes' buttons.</summary>
    public void PutOn(float line)
    {
        foreach (var mark in (SceneObject?[])[groupButtonLeft, groupButtonRight])
        {
            mark?.Transform.LocalY = line;
        }
    }

    protected override void OnWake()
    {
        (isUpper ? Second : Current).Value = this;
        SetGroupLeftActive(false);
        SetGroupRightActive(false);
    }
}
