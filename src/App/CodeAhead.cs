using System.Reflection;
using System.Runtime.CompilerServices;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>
/// Compiles methods ahead while the film and the title are on. The runtime would compile each when it is first called, and the
/// first frame of a page or a battle calls hundreds.
/// </summary>
public static class CodeAhead
{
    const BindingFlags All = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static
        | BindingFlags.DeclaredOnly;

    /// <summary>Starts compiling on a background thread, if there is a processor to spare.</summary>
    internal static void Start()
    {
        if (Environment.ProcessorCount > 2)
            new Thread(Compile) { IsBackground = true, Name = "Code ahead", Priority = ThreadPriority.Lowest }.Start();
    }

    public static void Compile()
    {
        foreach (var type in typeof(Stage).Assembly.GetTypes().Concat(typeof(Director).Assembly.GetTypes()))
        {
            foreach (var method in type.GetMethods(All).Concat<MethodBase>(type.GetConstructors(All)))
            {
                if (!method.ContainsGenericParameters && method.GetMethodBody() is not null)
                    Compile(method);
            }
        }
    }

    /// <summary>Compiles one method. A virtual one is only compiled if its function pointer was asked for first.</summary>
    static void Compile(MethodBase method)
    {
        _ = method.MethodHandle.GetFunctionPointer();
        RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }
}
