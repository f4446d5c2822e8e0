namespace Orvo.Game;

// The public fields of a request, an answer or a record are sent in their order, each under its own name. These attributes mark
// the exceptions.

/// <summary>
/// The path to which a request is posted. A request with two paths uses the first one unless its sender chooses.
/// </summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RouteAttribute(params string[] paths) : Attribute
{
    public string[] Paths => paths;
}

/// <summary>The field is sent under another name.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class KeyAttribute(string key) : Attribute
{
    public string Key => key;
}

/// <summary>The fields of this record are sent among those of its holder, without a key around them.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class InlineAttribute : Attribute;

/// <summary>
/// The field may be null. A form leaves out such a text if it is empty. An answer gives null for a text that is missing or
/// "null", and for a list without elements.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class OrNoneAttribute : Attribute;

/// <summary>The field is a rank, which counts from 1 in the program and from 0 in the messages.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RankAttribute : Attribute;

/// <summary>An answer without this record is valid; the record is then empty.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class MayBeAbsentAttribute : Attribute;

/// <summary>The record is never sent as the word null.</summary>
[AttributeUsage(AttributeTargets.Struct)]
public sealed class NeverNullAttribute : Attribute;
