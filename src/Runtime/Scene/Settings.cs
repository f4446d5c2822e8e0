using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Orvo.Runtime;

/// <summary>
/// Marks a field that templates can set and copies take over. Its name in a template lacks a leading "_" or "m".
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class SettingAttribute(string? name = null) : Attribute
{
    public string? Name => name;
}

/// <summary>
/// Marks a field that is bound to the element with its name, or with another given one, in the scope of its object.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class WiredAttribute(string? name = null) : Attribute
{
    public string? Name => name;
}

/// <summary>One field of a component or of a record within one, as templates and copies see it.</summary>
sealed class Setting
{
    public required FieldInfo Field { get; init; }

    /// <summary>The name of the attribute in a template.</summary>
    public required string Name { get; init; }

    /// <summary>The name of the element to which the field is wired; null for a plain setting.</summary>
    public required string? Element { get; init; }

    /// <summary>Whether a copy can take the value as it is.</summary>
    public required bool IsPlain { get; init; }
}

/// <summary>The fields of a type that templates set and copies take over, base types first.</summary>
sealed class Settings
{
    static readonly ConcurrentDictionary<Type, Settings> known = new();

    public Setting[] Fields { get; }

    /// <summary>The fields that are wired to elements.</summary>
    public Setting[] Wired { get; }

    Settings(Type type)
    {
        var fields = new List<Setting>();
        for (var at = type; at is not null && at != typeof(Component) && at != typeof(object); at = at.BaseType)
            fields.InsertRange(0, Declared(at));
        Fields = [.. fields];
        Wired = [.. fields.Where(field => field.Element is not null)];
    }

    public static Settings Of(Type type) => known.GetOrAdd(type, static type => new Settings(type));

    public Setting? Find(string name) =>
        Array.Find(Fields, field => field.Name.Equals(name, StringComparison.OrdinalIgnoreCase) || field.Field.Name == name);

    /// <summary>Whether a type is a record within a component, which has settings of its own.</summary>
    public static bool IsRecord(Type type) =>
        type.IsClass && type != typeof(string) && !typeof(Thing).IsAssignableFrom(type) && Of(type).Fields.Length > 0;

    static IEnumerable<Setting> Declared(Type type)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var field in type.GetFields(own))
        {
            var setting = field.GetCustomAttribute<SettingAttribute>();
            var wired = field.GetCustomAttribute<WiredAttribute>();
            if (setting is null && wired is null)
                continue;
            yield return new Setting
            {
                Field = field,
                Name = setting?.Name ?? Plain(field.Name),
                Element = wired is null ? null : wired.Name ?? field.Name,
                IsPlain = field.FieldType.IsValueType || field.FieldType == typeof(string),
            };
        }
    }

    static string Plain(string field)
    {
        if (field.StartsWith('_'))
            field = field[1..];
        if (field.Length > 1 && field[0] == 'm' && char.IsUpper(field[1]))
            field = char.ToLowerInvariant(field[1]) + field[2..];
        return field;
    }
}

/// <summary>
/// Copies trees of objects. A copy takes over everything that a template can set: transforms, settings and wired fields, with
/// references within the tree changed to the copy. Everything else starts as the constructor leaves it, listeners too.
/// </summary>
static class Copier
{
    public static SceneObject Copy(SceneObject source, SceneObject? parent, bool keepWorldPlacement)
    {
        var (position, rotation, scale) = (source.Position, source.Rotation, source.LossyScale);
        var copy = CopyApart(source);
        copy.SetParent(parent, keepWorldPlacement: false);
        if (keepWorldPlacement)
            copy.SetWorldPlacement(position, rotation, scale);
        return copy;
    }

    /// <summary>Creates a copy that is not on the stage, like templates.</summary>
    public static SceneObject CopyApart(SceneObject source)
    {
        var copy = CopyObjects(source);
        CopySettings(source);
        Forget(source);
        return copy;
    }

    static SceneObject CopyObjects(SceneObject source)
    {
        var copy = new SceneObject(source.Stage, source.Name, source.Active) { Layer = source.Layer };
        copy.SetLocalPlacement(source.LocalPosition, source.LocalRotation, source.LocalScale);
        source.Copy = copy;
        foreach (var component in source.Components)
        {
            var twin = component.Kind.Make();
            component.Copy = twin;
            copy.Attach(twin);
        }
        foreach (var child in source.Children)
            copy.Adopt(CopyObjects(child));
        return copy;
    }

    static void CopySettings(SceneObject source)
    {
        foreach (var component in source.Components)
            component.Copy!.TakeSettings(component);
        foreach (var child in source.Children)
            CopySettings(child);
    }

    static void Forget(SceneObject source)
    {
        source.Copy = null;
        foreach (var component in source.Components)
            component.Copy = null;
        foreach (var child in source.Children)
            Forget(child);
    }

    public static void CopyFields(Settings settings, object from, object to)
    {
        foreach (var setting in settings.Fields)
        {
            object? value = setting.Field.GetValue(from);
            setting.Field.SetValue(to, setting.IsPlain ? value : Moved(value));
        }
    }

    /// <summary>The counterpart of a thing in the copy: its own copy, or the thing itself if it is outside the tree.</summary>
    public static Thing Twin(Thing thing) => thing switch
    {
        SceneObject sceneObject => sceneObject.Copy ?? sceneObject,
        Component component => component.Copy ?? component,
        _ => thing,
    };

    /// <summary>
    /// Converts a value for the copy: things of the tree are replaced by their copies, and lists and records are copied.
    /// </summary>
    static object? Moved(object? value)
    {
        switch (value)
        {
            case null or string:
                return value;
            case Thing thing:
                return Twin(thing);
            case Array array:
                var copy = Array.CreateInstance(array.GetType().GetElementType()!, array.Length);
                for (int i = 0; i < array.Length; i++)
                    copy.SetValue(Moved(array.GetValue(i)), i);
                return copy;
            case IList list:
                var items = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (object? item in list)
                    items.Add(Moved(item));
                return items;
        }
        var settings = Settings.Of(value.GetType());
        if (settings.Fields.Length == 0)
            return value;
        object record = Activator.CreateInstance(value.GetType(), nonPublic: true)!;
        CopyFields(settings, value, record);
        return record;
    }
}
