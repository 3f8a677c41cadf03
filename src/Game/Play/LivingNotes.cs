namespace Bopster;

/// <summary>The notes that are on their way, from whichever pool. Going through them takes no memory.</summary>
public readonly struct LivingNotes(List<SpawnPool> pools)
{
    public Enumerator GetEnumerator() => new(pools);

    public struct Enumerator(List<SpawnPool> pools)
    {
        private int pool;
        private int next;

        public BoxBase Current { get; private set; } = null!;

        public bool MoveNext()
        {
            while (pool < pools.Count)
            {
                var used = pools[pool].usedObjects;
                if (next >= used.Count)
                {
                    (pool, next) = (pool + 1, 0);
                }
                else if (used[next++].Get<BoxBase>() is { } note)
                {
                    Current = note;
                    return true;
                }
            }

            return false;
        }
    }
}
