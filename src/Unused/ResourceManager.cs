using System.Collections;

namespace Bopster;

/// <summary>Singers in the order in which they are offered.</summary>
public class CharacterResourceCollection
{
    public List<CharacterResource?> characterResources = [];

    public CharacterResourceList Resources => new(characterResources);
}

/// <summary>A view of a collection's list: what is changed here is changed there.</summary>
public sealed class CharacterResourceList(List<CharacterResource?> resources) : IEnumerable<CharacterResource?>
{
    public IEnumerator<CharacterResource?> GetEnumerator() => resources.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>False when the id is there already. "To front" means behind the first, which keeps its place.</summary>
    public bool Add(CharacterResource resource, bool toFront)
    {
        if (Has(resource.id))
        {
            return false;
        }

        Log.Info("ADD " + resource.id);
        resources.Insert(toFront ? Math.Min(1, resources.Count) : resources.Count, resource);
        return true;
    }

    public bool Remove(string id)
    {
        int at = resources.FindIndex(r => r?.id == id);
        if (at >= 0)
        {
            resources.RemoveAt(at);
        }

        return at >= 0;
    }

    public void Clear() => resources.Clear();

    public void AddRange(IEnumerable<CharacterResource?> more) => resources.AddRange(more);

    internal bool Has(string id) => resources.Exists(r => r?.id == id);
}

/// <summary>All singers, and which of them play which part.</summary>
public sealed class ResourceManager
{
    public List<CharacterResource?> allCharacters = [];
    public CharacterResourceCollection? boyfriends;
    public CharacterResourceCollection? girlfriends;
    public CharacterResourceCollection? opponents;

    public CharacterResourceList Boyfriends => boyfriends!.Resources;

    public CharacterResourceList Girlfriends => girlfriends!.Resources;

    public CharacterResourceList Opponents => opponents!.Resources;

    public bool HasBoyfriends => boyfriends is not null;

    public bool HasGirlfriends => girlfriends is not null;

    public bool HasOpponents => opponents is not null;

    public void SetBoyfriends(CharacterResourceCollection? collection) => boyfriends = collection;

    public void SetGirlfriends(CharacterResourceCollection? collection) => girlfriends = collection;

    public void SetOpponents(CharacterResourceCollection? collection) => opponents = collection;

    public void AddCharacter(CharacterResource resource) => allCharacters.Add(resource);

    public void ClearCharacters() => allCharacters.Clear();

    public bool IsExisted(string id) => allCharacters.Exists(r => r?.id == id);

    public bool IsAssignedResource(string id) =>
        Array.Exists([boyfriends, girlfriends, opponents], c => c?.Resources.Has(id) ?? false);

    /// <summary>Removes one empty entry for each element given, as long as there are any.</summary>
    public void RemoveNullResources(IEnumerable<CharacterResource?> items)
    {
        foreach (var _ in items)
        {
            allCharacters.Remove(null);
        }
    }
}

/// <summary>Settings for taking over drawn animations: words for directions, and which frames are the idle ones.</summary>
public sealed class AnimatorImporter
{
    public string[] characterKeywords = ["left", "right", "up", "down"];
    public MappingKey[] mappingKeys = [];
    public string idleStateName = "Idle";
    public string idleXmlFilter = "idle";
}

/// <summary>Maps frames whose names hold one word, and not another, to an animation.</summary>
public sealed record MappingKey(string key, string notKey, string mappingKey);
