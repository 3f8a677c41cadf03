namespace Engine;

/// <summary>Lends out lists for the length of one call, so that a frame allocates none.</summary>
public static class ListPool<T>
{
    [ThreadStatic]
    private static Stack<List<T>>? free;

    public static List<T> Take() => free is not null && free.TryPop(out var list) ? list : [];

    public static void Return(List<T> list)
    {
        list.Clear();
        (free ??= new()).Push(list);
    }
}
