using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>
/// Code is compiled when it is first called, which can cost that frame several milliseconds. What must not stumble is compiled
/// beforehand, beside the frames.
/// </summary>
public static class Precompiled
{
    private const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    /// <summary>Compiles these types with their lambdas and routines.</summary>
    public static void Make(params ReadOnlySpan<Type> types)
    {
        foreach (var type in types)
        {
            RuntimeTypeHandle[] arguments = [.. type.GenericTypeArguments.Select(a => a.TypeHandle)];
            foreach (var method in type.GetMembers(Own).OfType<MethodBase>())
            {
                if (!method.ContainsGenericParameters && method.GetMethodBody() is not null)
                {
                    // A virtual method that nobody has asked for yet has no entrance, and would be passed over.
                    method.MethodHandle.GetFunctionPointer();
                    RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
                }
            }

            Make(type.GetNestedTypes(Own));
        }
    }
}
