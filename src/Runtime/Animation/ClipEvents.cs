using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Orvo.Runtime;

/// <summary>
/// Marks a method that a motion may call at a moment of a clip. The method has no parameter, or one text or number.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ClipEventAttribute : Attribute;

/// <summary>
/// The methods that motions can call, by type of component. They are looked up once for each type, so that a frame needs no
/// reflection.
/// </summary>
public static class ClipEvents
{
    static readonly ConcurrentDictionary<Type, Dictionary<string, Action<Component, string>>> known = new();

    /// <summary>Whether a motion can call this method on components of a type.</summary>
    public static bool Has(Type component, string method) => Of(component).ContainsKey(method);

    /// <summary>Calls a method on every component of an object that has it. Returns false if none does.</summary>
    internal static bool Call(SceneObject target, string method, string argument)
    {
        bool found = false;
        for (int i = 0; i < target.Components.Count; i++)
        {
            var component = target.Components[i];
            if (!Of(component.GetType()).TryGetValue(method, out var call))
                continue;
            found = true;
            call(component, argument);
        }
        return found;
    }

    static Dictionary<string, Action<Component, string>> Of(Type type) => known.GetOrAdd(type, static type =>
    {
        var calls = new Dictionary<string, Action<Component, string>>();
        for (var at = type; at is not null && at != typeof(Component); at = at.BaseType)
        {
            const BindingFlags own =
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
            foreach (var method in at.GetMethods(own))
            {
                if (method.IsDefined(typeof(ClipEventAttribute), inherit: false))
                    calls.TryAdd(method.Name, Caller(at, method));
            }
        }
        return calls;
    });

    static Action<Component, string> Caller(Type type, MethodInfo method)
    {
        var parameters = method.GetParameters();
        string maker = parameters switch
        {
            [] => nameof(Plain),
            [{ ParameterType: var only }] when only == typeof(string) => nameof(WithText),
            [{ ParameterType: var only }] when only == typeof(float) => nameof(WithNumber),
            [{ ParameterType: var only }] when only == typeof(int) => nameof(WithInteger),
            _ => throw new InvalidOperationException(
                $"{type.Name}.{method.Name} cannot be a clip event: it takes more than a text or a number."),
        };
        return (Action<Component, string>)typeof(ClipEvents)
            .GetMethod(maker, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(type).Invoke(null, [method])!;
    }

    static Action<Component, string> Plain<T>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T>>();
        return (component, _) => call((T)component);
    }

    static Action<Component, string> WithText<T>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T, string>>();
        return (component, argument) => call((T)component, argument);
    }

    static Action<Component, string> WithNumber<T>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T, float>>();
        return (component, argument) => call((T)component, float.Parse(argument, CultureInfo.InvariantCulture));
    }

    static Action<Component, string> WithInteger<T>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T, int>>();
        return (component, argument) => call((T)component, int.Parse(argument, CultureInfo.InvariantCulture));
    }
}
