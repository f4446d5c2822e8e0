using System.Collections;

namespace Orvo.Runtime;

/// <summary>Converts attributes and inner elements to settings of components, records and data assets.</summary>
public sealed partial class TemplateReader
{
    readonly List<Reference> references = [];

    /// <summary>
    /// A setting that refers to elements or assets. It is resolved at the end, because elements may come later in the text.
    /// </summary>
    readonly record struct Reference(Element Element, ElementAttribute Attribute, object Target, Setting Setting, Scope? Scope);

    /// <summary>Applies all attributes and inner elements to a component, a record or a data asset.</summary>
    void SetAll(Element element, object target)
    {
        foreach (var attribute in element.Attributes)
        {
            if (!attribute.IsRead)
                Set(element, attribute, target, attribute.Name);
        }
        foreach (var child in element.Children)
            AddRecord(child, target);
    }

    void Set(Element element, ElementAttribute attribute, object target, Setting setting)
    {
        attribute.IsRead = true;
        var type = setting.Field.FieldType;
        if (IsReference(Values.ItemType(type) ?? type))
            references.Add(new Reference(element, attribute, target, setting, scope));
        else if (Values.TryRead(type, attribute.Value, out object? value))
            setting.Field.SetValue(target, value);
        else
            element.Fault(attribute, Values.Complaint(attribute.Name, attribute.Value, type));
    }

    static bool IsReference(Type type) => typeof(Thing).IsAssignableFrom(type) || type.IsInterface;

    /// <summary>
    /// Sets the first setting with a name that is found in an object or in what its maker has created below it.
    /// </summary>
    void SetBelow(Element element, ElementAttribute attribute, SceneObject made)
    {
        if (!TrySetBelow(element, attribute, made, attribute.Name) && !incomplete.Contains(made))
            element.Fault(attribute, $"<{element.Name}> has no \"{attribute.Name}\"");
    }

    bool TrySetBelow(Element element, ElementAttribute attribute, SceneObject owner, string name)
    {
        foreach (var component in owner.Components)
        {
            if (component.Kind.Settings.Find(name) is not { } setting)
                continue;
            Set(element, attribute, component, setting);
            return true;
        }
        foreach (var child in owner.Children)
        {
            if (TrySetBelow(element, attribute, child, name))
                return true;
        }
        return false;
    }

    /// <summary>Adds a record or value to the list that an element within a component names.</summary>
    void AddRecord(Element element, object target)
    {
        element.Begin();
        if (Settings.Of(target.GetType()).Find(element.Name) is not { } setting)
        {
            element.Fault($"{target.GetType().Name} has no \"{element.Name}\"");
            return;
        }
        var type = setting.Field.FieldType;
        var item = Values.ItemType(type);
        object? present = setting.Field.GetValue(target), made;
        if (Settings.IsRecord(item ?? type))
        {
            made = item is null && present is not null ? present : Activator.CreateInstance(item ?? type, nonPublic: true)!;
            SetAll(element, made);
        }
        else if (!Values.TryRead(item ?? type, element.Text("value", ""), out made))
        {
            element.Fault(Values.Complaint("value", element.Text("value", ""), item ?? type));
            return;
        }
        if (item is not null)
            made = Values.MakeList(type, new ArrayList(present as IList ?? Array.Empty<object>()) { made });
        setting.Field.SetValue(target, made);
    }

    void Connect(Reference reference)
    {
        var type = reference.Setting.Field.FieldType;
        string text = reference.Attribute.Value;
        if (Values.ItemType(type) is not { } item)
        {
            if (Find(reference, text, type) is { } found)
                reference.Setting.Field.SetValue(reference.Target, found);
            return;
        }
        var items = new List<object>();
        foreach (string name in text.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries))
        {
            if (reference.Scope?.FindRow(name, item) is { Count: > 0 } row)
                items.AddRange(row);
            else if (Find(reference, name, item) is { } found)
                items.Add(found);
        }
        reference.Setting.Field.SetValue(reference.Target, Values.MakeList(type, items));
    }

    object? Find(Reference reference, string name, Type type)
    {
        object? found = null;
        if (type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type) || type.IsInterface)
        {
            for (var at = reference.Scope; at is not null && found is null; at = at.Object.Parent?.GetInParents<Scope>())
                found = at.Find(name, type);
        }
        found ??= FindAsset(name, type);
        if (found is null && !IsBroken(name))
            reference.Element.Fault(reference.Attribute, $"{reference.Attribute.Name}=\"{name}\": there is no such {type.Name}");
        return found;
    }
}
