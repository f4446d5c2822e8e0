/*
 * Builds, by reflection, a pair of functions that read and write a type in JSON, and composes them
 * for nested types. JsonCodec.Of picks the pair; a list wraps the codec of its element, and a
 * record wraps its JsonMembers, each of which joins a field to the codec made for it. The whole
 * tree is built before the first value is read, so a record type must not contain itself, even
 * through an array, or the building would not end. Values travel boxed, and the number writers
 * unbox them to the exact declared type.
 */
using System.Text.Json;

namespace Orvo.Game;

/// <summary>Reads and writes the values of one type in answers.</summary>
sealed record JsonCodec(Func<JSONNode, object?> Read, Action<Utf8JsonWriter, object?> Write)
{
    /// <summary>
    /// A rank of 0 in the message is 1 in the program, and 1 is written back as 0. The cast
    /// requires a rank field to be a long.
    /// </summary>
    public static JsonCodec Of(WireField field) =>
        field.IsRank ? new(node => node.Long + 1, (json, value) => json.WriteNumberValue((long)value! - 1))
        : field.IsInline ? Inline(Nullable.GetUnderlyingType(field.Type) ?? field.Type)
        : Of(field.Type, field.OrNone);

    public static JsonCodec Of(Type type, bool orNone = false)
    {
        // Enums must be caught first, because GetTypeCode reports the underlying number type for
        // them.
        if (type.IsEnum)
            return Enumerator(type);
        if (type.IsArray)
            return List(type, orNone);
        // A ushort above its range reads as 0 instead of wrapping: 65537 gives 0, not 1. Types
        // without a case of their own are treated as records, where a nullable one has null as its
        // empty value and others their default.
        return Type.GetTypeCode(type) switch
        {
            TypeCode.Int32 => new(node => node.Int, (json, value) => json.WriteNumberValue((int)value!)),
            TypeCode.UInt32 => new(node => node.UInt, (json, value) => json.WriteNumberValue((uint)value!)),
            TypeCode.Int64 => new(node => node.Long, (json, value) => json.WriteNumberValue((long)value!)),
            TypeCode.UInt16 => new(
                node => (ushort)(node.UInt <= ushort.MaxValue ? node.UInt : 0),
                (json, value) => json.WriteNumberValue((ushort)value!)),
            TypeCode.Boolean => new(node => node.Bool, (json, value) => json.WriteBooleanValue((bool)value!)),
            TypeCode.String when orNone => new(
                node => node.IsNone || node.IsNull ? null : node.Text,
                (json, value) => json.WriteStringValue((string?)value ?? PK.null_str)),
            TypeCode.String => new(node => node.Text, (json, value) => json.WriteStringValue((string?)value ?? "")),
            _ => Nullable.GetUnderlyingType(type) is { } optional ? Record(optional, null) : Record(type, New(type)),
        };
    }

    /// <summary>
    /// The two guild war enums travel as numbers, the rest by name. The cast to int works only
    /// while the underlying type of those two is int.
    /// </summary>
    static JsonCodec Enumerator(Type type) => type == typeof(GUILD_WAR_STATE_TYPE) || type == typeof(GUILD_WAR_RESULT_TYPE)
        ? new(node => Enum.ToObject(type, node.Int), (json, value) => json.WriteNumberValue((int)value!))
        : new(node => ConvertHelper.ToEnum(node.Text, type), (json, value) => json.WriteStringValue(value!.ToString()));

    static JsonCodec List(Type type, bool orNone)
    {
        var element = Of(type.GetElementType()!);
        return new(Read, Write);

        object? Read(JSONNode node)
        {
            var items = node.Items;
            // With OrNone, null and an empty array are both written as [] and both come back as
            // null; without it, the result is an empty array.
            if (orNone && items.Count == 0)
                return null;
            var array = Array.CreateInstanceFromArrayType(type, items.Count);
            for (int i = 0; i < items.Count; i++)
                array.SetValue(element.Read(items[i]), i);
            return array;
        }

        void Write(Utf8JsonWriter json, object? value)
        {
            json.WriteStartArray();
            foreach (object? item in (Array?)value ?? Array.Empty<object>())
                element.Write(json, item);
            json.WriteEndArray();
        }
    }

    /// <param name="type">The class of the record.</param>
    /// <param name="empty">The value for which the word null stands.</param>
    static JsonCodec Record(Type type, object? empty)
    {
        var inside = Inline(type);
        bool takesNull = !type.IsDefined(typeof(NeverNullAttribute), false);
        bool mayBeAbsent = type.IsDefined(typeof(MayBeAbsentAttribute), false);
        return new(Read, Write);

        // A record with neither attribute may be null but not missing: Money accepts null and
        // fails if its key is absent, Equipment accepts both, and Building accepts neither.
        object? Read(JSONNode node) =>
            node.IsObject ? inside.Read(node)
            : (node.IsNull && takesNull) || (node.IsNone && mayBeAbsent) ? empty
            : throw new FormatException($"An answer lacks its {type.Name}.");

        void Write(Utf8JsonWriter json, object? value)
        {
            // Equality decides here, so a record's Equals affects what is sent. A Money of zeros
            // that counts as valid differs from the default and goes out as an object, while the
            // default goes out as the null text.
            if (takesNull && Equals(value, empty))
            {
                json.WriteStringValue(PK.null_str);
                return;
            }
            json.WriteStartObject();
            inside.Write(json, value);
            json.WriteEndObject();
        }
    }

    /// <summary>A codec for the members of a record, without the brackets around them.</summary>
    static JsonCodec Inline(Type type)
    {
        var members = JsonMember.Of(type);
        return new(Read, Write);

        object Read(JSONNode node)
        {
            // The record must stay in this one box: the members and Arrived change it in place,
            // and unboxing it in between would change a copy.
            object record = New(type);
            foreach (var member in members)
                member.Read(record, node);
            (record as IKnowsItsArrival)?.Arrived();
            return record;
        }

        void Write(Utf8JsonWriter json, object? value)
        {
            // A null value, such as an unset nullable inline field, is written with the members of
            // a default record.
            value ??= New(type);
            foreach (var member in members)
                member.Write(value, json);
        }
    }

    static object New(Type type) => Activator.CreateInstance(type)!;
}

/// <summary>A record that can tell whether it was sent with zeros or not sent at all.</summary>
interface IKnowsItsArrival
{
    /// <summary>
    /// Called after the members are set. A record that is null or absent in the message is returned
    /// without this call, which keeps it apart from one sent with zeros.
    /// </summary>
    void Arrived();
}

/// <summary>A field of an answer or a record, under its key in a JSON object.</summary>
sealed class JsonMember(WireField field)
{
    readonly WireField field = field;
    readonly JsonCodec codec = JsonCodec.Of(field);

    public string Key => this.field.Key;

    public static JsonMember[] Of(Type type) => [.. WireField.Of(type).Select(field => new JsonMember(field))];

    /// <summary>
    /// An inline record has no key, so it looks up its members in the holder's own node.
    /// </summary>
    public void Read(object holder, JSONNode node) => field.Set(holder, codec.Read(field.IsInline ? node : node[Key]));

    public void Write(object holder, Utf8JsonWriter json)
    {
        if (!field.IsInline)
            json.WritePropertyName(Key);
        codec.Write(json, field.Get(holder));
    }
}
