namespace Bopster;

/// <summary>
/// Lends out copies of one template and takes them back, first in, first out. It makes more when none is left and
/// never destroys any.
/// </summary>
public sealed class Pool : Component
{
    private readonly Queue<SceneObject> itemQueue = new();

    /// <summary>Copies that are made when the pool wakes.</summary>
    public int startAmount = 1;

    public Template itemPrefab = null!;

    /// <summary>An active copy, where and how its last user left it.</summary>
    public SceneObject GetItem
    {
        get
        {
            if (itemQueue.Count == 0)
            {
                CreateItems(1);
            }

            var item = itemQueue.Dequeue();
            item.SetActive(true);
            return item;
        }
    }

    /// <summary>Adds sleeping copies.</summary>
    public void CreateItems(int count)
    {
        for (int i = 0; i < count; i++)
        {
            var item = itemPrefab.Build();
            item.SetActive(false);
            itemQueue.Enqueue(Object.AddChild(item));
        }
    }

    /// <summary>Takes a copy back, switched on or off. Each must come back at most once.</summary>
    public void ReturnItem(SceneObject item, bool active)
    {
        item.SetActive(active);
        ReturnItem(item);
    }

    /// <summary>Takes a copy back as it is.</summary>
    public void ReturnItem(SceneObject item)
    {
        item.Name = itemPrefab.Name;

        // A platform that comes back must not play the "Perfect" of its last landing.
        item.Get<Animator>()?.ResetTrigger("Perfect");
        itemQueue.Enqueue(item);
    }

    protected override void OnWake() => CreateItems(startAmount - itemQueue.Count);
}
