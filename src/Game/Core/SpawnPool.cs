namespace Bopster;

/// <summary>
/// Lends out scene objects and takes them back. It makes none itself: who finds it empty makes an object and tells it
/// with <see cref="AddUsed"/>, so it grows to the most that were ever in use at once.
/// </summary>
public sealed class SpawnPool
{
    public List<SceneObject> freeObjects = [];
    public List<SceneObject> usedObjects = [];

    public void AddUsed(SceneObject sceneObject) => usedObjects.Add(sceneObject);

    /// <summary>A free object, switched on; null when there is none.</summary>
    public SceneObject? Get()
    {
        while (freeObjects.Count > 0)
        {
            var first = freeObjects[0];
            freeObjects.RemoveAt(0);
            if (first.IsAlive())
            {
                usedObjects.Add(first);
                first.SetActive(true);
                return first;
            }
        }

        return null;
    }

    /// <summary>Takes an object back; it stays as it is. What is not in use here is left alone.</summary>
    public void Release(SceneObject sceneObject)
    {
        if (usedObjects.Remove(sceneObject))
        {
            freeObjects.Add(sceneObject);
        }
    }

    public void Release(SceneObject sceneObject, bool active)
    {
        if (sceneObject.IsAlive())
        {
            sceneObject.SetActive(active);
        }

        Release(sceneObject);
    }

    public void ReleaseAll()
    {
        foreach (var used in usedObjects)
        {
            if (used.IsAlive())
            {
                used.SetActive(false);
                freeObjects.Add(used);
            }
        }

        usedObjects.Clear();
    }

    public void DestroyAll()
    {
        foreach (var one in (SceneObject[])[.. usedObjects, .. freeObjects])
        {
            one.DestroyNow();
        }

        usedObjects.Clear();
        freeObjects.Clear();
    }
}
