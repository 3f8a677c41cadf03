namespace Bopster;

/// <summary>Puts a list into a random order, every order equally likely.</summary>
public static class ListShuffler
{
    /// <param name="list">Reordered in place.</param>
    /// <param name="random">The game's shared source of chance when none is given.</param>
    public static void Shuffle<T>(IList<T> list, Chance? random = null)
    {
        random ??= Chance.Shared;
        for (int n = list.Count; n > 1; n--)
        {
            int k = random.Range(0, n);
            (list[k], list[n - 1]) = (list[n - 1], list[k]);
        }
    }
}
