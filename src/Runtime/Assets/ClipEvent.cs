using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Orvo.Runtime;

/// <summary>Marks a method of a component that animation clips call by its name. It takes nothing, a text or a number.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class ClipEventAttribute : Attribute;

/// <summary>Calls the marked methods of components. A name is looked up once for each type.</summary>
public static class ClipEvents
{
    static readonly ConcurrentDictionary<(Type, string), Action<Component, string>?> known = new();

    /// <summary>Calls a method on every component of an object that has it marked.</summary>
    /// <returns>Whether there was one.</returns>
    public static bool Call(SceneObject target, string method, string value = "")
    {
        bool found = false;
        for (int i = 0; i < target.Components.Count; i++)
        {
            var component = target.Components[i];
            if (Find(component.GetType(), method) is not { } call)
                continue;
            call(component, value);
            found = true;
        }
        return found;
    }

    /// <summary>Whether components of a type have a marked method of this name.</summary>
    public static bool Has(Type component, string method) => Find(component, method) is not null;

    static Action<Component, string>? Find(Type type, string method) => known.GetOrAdd((type, method), static key => Make(key.Item1, key.Item2));

    static Action<Component, string>? Make(Type type, string name)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var at = type; at != typeof(Component) && at is not null; at = at.BaseType)
        {
            foreach (var method in at.GetMethods(own))
            {
                if (method.Name != name || !method.IsDefined(typeof(ClipEventAttribute)))
                    continue;
                var parameter = method.GetParameters() is [var only] ? only.ParameterType : typeof(void);
                string maker = parameter == typeof(void) ? nameof(Plain)
                    : parameter == typeof(string) ? nameof(WithText)
                    : parameter == typeof(float) ? nameof(WithNumber)
                    : parameter == typeof(int) ? nameof(WithWhole)
                    : throw new InvalidOperationException($"{at.Name}.{name} takes what no clip can give.");
                return (Action<Component, string>)typeof(ClipEvents)
                    .GetMethod(maker, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(at).Invoke(null, [method])!;
            }
        }
        return null;
    }

    static Action<Component, string> Plain<T>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T>>();
        return (component, _) => call((T)component);
    }

    static Action<Component, string> WithText<T>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T, string>>();
        return (component, text) => call((T)component, text);
    }

    static Action<Component, string> WithNumber<T>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T, float>>();
        return (component, text) => call((T)component, float.TryParse(text, CultureInfo.InvariantCulture, out float value) ? value : 0);
    }

    static Action<Component, string> WithWhole<T>(MethodInfo method) where T : Component
    {
        var call = method.CreateDelegate<Action<T, int>>();
        return (component, text) => call((T)component, int.TryParse(text, CultureInfo.InvariantCulture, out int value) ? value : 0);
    }
}
