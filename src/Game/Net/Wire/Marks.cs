namespace Orvo.Game;

// A request, an answer or a record travels as its public fields, in their order, each under its own name.
// These marks tell the exceptions.

/// <summary>Where a request is posted. One that has two paths takes the first unless its sender chooses.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RouteAttribute(params string[] paths) : Attribute
{
    public string[] Paths => paths;
}

/// <summary>The field travels under another name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class KeyAttribute(string key) : Attribute
{
    public string Key => key;
}

/// <summary>The fields of this record stand among those of its holder, without a key around them.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class InlineAttribute : Attribute;

/// <summary>
/// The field may be null. A form leaves out such a text when it is empty; an answer gives null for a text that is missing or
/// "null", and for a list without elements.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OrNoneAttribute : Attribute;

/// <summary>A rank: the field counts from 1, the wire from 0.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RankAttribute : Attribute;

/// <summary>An answer that lacks this record is still good: the record is then empty.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class MayBeAbsentAttribute : Attribute;

/// <summary>The word null cannot stand for this record.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class NeverNullAttribute : Attribute;
