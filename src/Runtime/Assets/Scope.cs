using System.Collections;
using System.Reflection;

namespace Orvo.Runtime;

/// <summary>
/// The named elements of a template, or of a part with names of its own. It is a component of their root object. A name stands
/// for an object or one of its components, and "a.b" finds b in the scope of a.
/// </summary>
public class Scope : Component
{
    Dictionary<string, int> places = [];
    readonly List<Thing> elements = [];

    /// <summary>The place in the template where the scope begins, for faults.</summary>
    internal string Source { get; private set; } = "";

    /// <summary>All names, in the order of the template.</summary>
    public IReadOnlyCollection<string> Names => places.Keys;

    public Thing? Find(string name)
    {
        if (places.TryGetValue(name, out int at))
            return elements[at];
        for (int dot = name.IndexOf('.'); dot > 0; dot = name.IndexOf('.', dot + 1))
        {
            if (places.TryGetValue(name[..dot], out at) && Part(elements[at], typeof(Scope)) is Scope inner)
                return inner.Find(name[(dot + 1)..]);
        }
        return null;
    }

    /// <summary>The object with a name, or one of its components.</summary>
    public T? Find<T>(string name) where T : class => Find(name, typeof(T)) as T;

    internal object? Find(string name, Type type) => Find(name) is { } found ? Part(found, type) : null;

    /// <summary>The elements "name[0]", "name[1]" and so on.</summary>
    internal List<object> FindRow(string name, Type type)
    {
        var row = new List<object>();
        while (Find($"{name}[{row.Count}]", type) is { } next)
            row.Add(next);
        return row;
    }

    internal bool HasBelow(string name)
    {
        foreach (string known in places.Keys)
        {
            if (known.Length > name.Length && known[name.Length] == '.' && known.StartsWith(name, StringComparison.Ordinal))
                return true;
        }
        return false;
    }

    internal void Open(string source) => Source = source;

    /// <summary>Adds an element.</summary>
    /// <returns>False if its name is already taken.</returns>
    internal bool Add(string name, Thing element)
    {
        if (!places.TryAdd(name, elements.Count))
            return false;
        elements.Add(element);
        return true;
    }

    private protected override void OnTakeSettings(Component source)
    {
        base.OnTakeSettings(source);
        var other = (Scope)source;
        Source = other.Source;
        places = other.places;
        foreach (var element in other.elements)
            elements.Add(Copier.Twin(element));
    }

    /// <summary>
    /// Returns the part of a thing that a field's type requires: the object itself, or its component of that type.
    /// </summary>
    internal static object? Part(Thing thing, Type type)
    {
        if (type.IsInstanceOfType(thing))
            return thing;
        var owner = thing as SceneObject ?? (thing as Component)?.Object;
        if (type == typeof(SceneObject) || owner is null)
            return owner;
        foreach (var component in owner.Components)
        {
            if (type.IsInstanceOfType(component))
                return component;
        }
        return null;
    }
}

/// <summary>Binds the wired fields of components to the elements of their scope.</summary>
static class Wiring
{
    /// <summary>Binds a component that was added by code, with the nearest names at or above its object.</summary>
    public static void Bind(Component component)
    {
        if (component.Kind.Settings.Wired.Length == 0)
            return;
        if (component.Object.GetInParents<Scope>() is { } scope)
            Bind(component, scope);
        else
            TellUnbound(component);
    }

    /// <summary>
    /// Binds a component that a template has just built. Outside of a scope's root, the template must have set the wired fields
    /// itself.
    /// </summary>
    public static void Arrive(Component component)
    {
        if (component.Kind.Settings.Wired.Length == 0)
            return;
        if (component.Object.Get<Scope>() is { } own)
            Bind(component, own);
        else
            TellUnbound(component);
    }

    static void TellUnbound(Component component)
    {
        foreach (var setting in component.Kind.Settings.Wired)
        {
            if (setting.Field.GetValue(component) is null && !MayBeNull(setting.Field))
            {
                string source = component.Object.GetInParents<Scope>()?.Source ?? component.Object.Path;
                string name = component.Object.Name;
                Assets.Current.Fault($"{source}: {component.GetType().Name} on \"{name}\" needs \"{setting.Name}\"");
            }
        }
    }

    public static void Bind(Component component, Scope scope) =>
        Bind(component, component.Kind.Settings, scope, "", component.GetType().Name);

    static void Bind(object target, Settings settings, Scope scope, string above, string owner)
    {
        foreach (var setting in settings.Wired)
        {
            object? present = setting.Field.GetValue(target);
            if (present is Thing or IList { Count: > 0 })
                continue;
            string name = above + setting.Element;
            if (Find(setting.Field.FieldType, present, scope, name, owner) is { } found)
                setting.Field.SetValue(target, found);
            else if (!MayBeNull(setting.Field))
                Assets.Current.Fault($"{scope.Source}: {owner} needs \"{name}\"{Lack(scope, name, setting.Field.FieldType)}");
        }
    }

    static object? Find(Type type, object? present, Scope scope, string name, string owner)
    {
        if (Values.ItemType(type) is { } item)
        {
            IList items = Settings.IsRecord(item) ? RecordRow(item, scope, name, owner) : scope.FindRow(name, item);
            return items.Count == 0 ? null : Values.MakeList(type, items);
        }
        return Settings.IsRecord(type) ? Record(type, present, scope, name, owner) : scope.Find(name, type);
    }

    static object? Record(Type type, object? present, Scope scope, string name, string owner)
    {
        if (!scope.HasBelow(name))
            return null;
        object record = present ?? Activator.CreateInstance(type, nonPublic: true)!;
        Bind(record, Settings.Of(type), scope, name + ".", owner);
        return record;
    }

    static List<object> RecordRow(Type type, Scope scope, string name, string owner)
    {
        var row = new List<object>();
        while (Record(type, null, scope, $"{name}[{row.Count}]", owner) is { } next)
            row.Add(next);
        return row;
    }

    static bool MayBeNull(FieldInfo field) => new NullabilityInfoContext().Create(field).ReadState == NullabilityState.Nullable;

    static string Lack(Scope scope, string name, Type type) =>
        scope.Find(name) is null ? ", which is not there" : $" to have a {type.Name}";
}
