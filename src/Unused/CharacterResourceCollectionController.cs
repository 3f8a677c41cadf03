namespace Bopster;

/// <summary>A picker whose cells are made from a collection of singers.</summary>
public sealed class CharacterResourceCollectionController : CharacterSelect
{
    public Template? characterResourceTemplate;
    public CharacterResourceCollection? collection;

    protected override void Init()
    {
        foreach (var old in tParentIcon?.GetAllInChildren<CharacterSelectCell>() ?? [])
        {
            // At once: the refresh below must not find them any more.
            old.Object.DestroyNow();
        }

        Log.Info("INIT: " + collection?.GetType().Name);
        foreach (var resource in collection?.characterResources.OfType<CharacterResource>() ?? [])
        {
            Log.Info("INIT: " + resource.Id);
            characterResourceTemplate!.Create<CharacterSelectCell>(tParentIcon!).Show(resource);
        }

        base.Init();
    }
}
