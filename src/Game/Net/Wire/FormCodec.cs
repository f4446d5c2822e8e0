/*
 * Converts requests to forms and back. A FormCodec collects the wire fields of a type once and
 * walks that same list in both directions, so Write and Read agree on keys and order. An inline
 * field gets a codec of its own that works on the same form, which puts its fields flat among
 * those of the holder. Write leaves the choice of text to AddField, which goes by the runtime
 * type; Read goes by the declared type.
 */
using System.Collections;
using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Writes values into forms.</summary>
public static class Extension_Form
{
    /// <summary>Adds a text, a number, a flag, an enumerator or a file. A list adds each element under the same name.</summary>
    public static void AddField(this FormFields form, string fieldName, object value)
    {
        // A byte[] is also an IList, so the file case has to stand before the list case, or a file
        // would be added byte by byte as numbers.
        switch (value)
        {
            case string text:
                form.Add(fieldName, text);
                break;
            case byte[] file:
                form.Add(fieldName, file);
                break;
            case IList list:
                for (int i = 0; i < list.Count; i++)
                    form.AddField(fieldName, list[i]!);
                break;
            // These enums go by name, while others reach the "D" format below and go as numbers. A
            // bool has to be caught here because it is not IFormattable.
            case bool or RESOURCE_TYPE or AD_TYPE or MATERIAL_CRAFT_TYPE:
                form.Add(fieldName, value.ToString()!);
                break;
            default:
                form.Add(fieldName, ((IFormattable)value).ToString("D", CultureInfo.InvariantCulture));
                break;
        }
    }
}

/// <summary>Converts a request to a form, and a form to a request.</summary>
sealed class FormCodec(Type type)
{
    readonly Type type = type;
    readonly (WireField Field, FormCodec? Inner)[] fields =
        [.. WireField.Of(type).Select(field => (field, field.IsInline ? new FormCodec(field.Type) : null))];

    public void Write(object holder, FormFields form)
    {
        foreach (var (field, inner) in fields)
        {
            // A null string without OrNone still sends its key, with an empty text; other null
            // values leave the key out.
            object? value = field.Get(holder);
            if (inner is not null)
                inner.Write(value!, form);
            else if (field.Type == typeof(string) && !field.OrNone)
                form.Add(field.Key, (string?)value ?? "");
            else if (value is not (null or ""))
                form.AddField(field.Key, value);
        }
    }

    public object Read(FormFields form)
    {
        // The holder stays boxed, so the fields of a struct are set in the very box that is
        // returned.
        object holder = Activator.CreateInstance(type)!;
        foreach (var (field, inner) in fields)
        {
            // A null result leaves the field as the constructor set it.
            if ((inner is null ? Read(field, form) : inner.Read(form)) is { } value)
                field.Set(holder, value);
        }
        return holder;
    }

    static object? Read(WireField field, FormFields form)
    {
        if (field.Type == typeof(byte[]))
            return form.File(field.Key) ?? [];
        if (field.Type == typeof(string))
            return form.Last(field.Key) ?? (field.OrNone ? null : "");
        if (!field.Type.IsArray)
            return form.Last(field.Key) is { } text ? ValueOf(text, field.Type) : null;

        var element = field.Type.GetElementType()!;
        var texts = form.All(field.Key);
        var array = Array.CreateInstanceFromArrayType(field.Type, texts.Count);
        for (int i = 0; i < texts.Count; i++)
            array.SetValue(ValueOf(texts[i], element), i);
        return array;
    }

    static object ValueOf(string text, Type type)
    {
        try
        {
            if (!type.IsEnum)
                return Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
            // Enum.Parse also accepts digits, even for a number that no member has, so IsDefined
            // has to check the result.
            object value = Enum.Parse(type, text);
            return Enum.IsDefined(type, value) ? value : throw new FormatException($"A field is no {type.Name}.");
        }
        catch (Exception exception) when (exception is OverflowException or ArgumentException)
        {
            // For example, "-1" for a uint overflows and an unknown enum name is an
            // ArgumentException; both leave here as the FormatException that malformed digits
            // already cause.
            throw new FormatException($"A field is no {type.Name}.", exception);
        }
    }
}
