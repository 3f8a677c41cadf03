namespace Bopster;

public static class CommonUtils
{
    /// <summary>Runs an action if there is one.</summary>
    public static void Invoke(Action? action) => action?.Invoke();
}
