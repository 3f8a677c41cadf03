using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>What a component type takes part in, found out once for each type, so that a frame calls only what is there.</summary>
internal sealed class ComponentKind
{
    private static readonly ConcurrentDictionary<Type, ComponentKind> Known = new();

    private ComponentKind(Type type)
    {
        Order = type.GetCustomAttribute<RunOrderAttribute>()?.Order ?? 0;
        Required = [.. type.GetCustomAttributes<RequiresAttribute>().Select(r => r.Component)];
        IsSingle = type.IsDefined(typeof(SingleAttribute), inherit: true);
        HasStart = Overrides(type, nameof(Component.Start));
        HasFixedStep = Overrides(type, nameof(Component.FixedStep));
        HasUpdate = Overrides(type, nameof(Component.Update));
        HasLateUpdate = Overrides(type, nameof(Component.LateUpdate));
    }

    public int Order { get; }

    public Type[] Required { get; }

    /// <summary>An object carries at most one of it.</summary>
    public bool IsSingle { get; }

    public bool HasStart { get; }

    public bool HasFixedStep { get; }

    public bool HasUpdate { get; }

    public bool HasLateUpdate { get; }

    public static ComponentKind Of(Type type) => Known.GetOrAdd(type, static t => new ComponentKind(t));

    private static bool Overrides(Type type, string callback) =>
        type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Any(m => m.Name == callback && m.GetParameters().Length == 0
                && m.GetBaseDefinition().DeclaringType == typeof(Component) && m.DeclaringType != typeof(Component));
}
