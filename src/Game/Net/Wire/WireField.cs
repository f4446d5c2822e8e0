using System.Reflection;

namespace Orvo.Game;

/// <summary>
/// A public field of a request, an answer or a record. The fields are found by reflection once, when the codecs are created.
/// </summary>
sealed class WireField(FieldInfo info)
{
    public string Key { get; } = info.GetCustomAttribute<KeyAttribute>()?.Key ?? info.Name;
    public Type Type { get; } = info.FieldType;
    public bool IsInline { get; } = info.IsDefined(typeof(InlineAttribute));
    public bool OrNone { get; } = info.IsDefined(typeof(OrNoneAttribute));
    public bool IsRank { get; } = info.IsDefined(typeof(RankAttribute));
    public Func<object, object?> Get { get; } = info.GetValue;
    public Action<object, object?> Set { get; } = info.SetValue;

    /// <summary>The fields of a class in the order in which they are sent: those of its base classes first.</summary>
    public static IEnumerable<WireField> Of(Type? type) => type is null
        ? []
        : Of(type.BaseType).Concat(type.GetFields(BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly)
            .OrderBy(field => field.MetadataToken)
            .Select(field => new WireField(field)));
}
