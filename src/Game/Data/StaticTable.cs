using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>One client setting as its author wrote it. A value that cannot be read as the requested type is 0.</summary>
public class StaticData
{
    [Setting] public string key = "";
    [Setting] public string? data;

    JSONNode Value => data;

    public int AsInt => Value.Int;
    public virtual uint AsUint => Value.UInt;
    public virtual long AsLong => Value.Long;
    public float AsFloat => Value.Float;
    public virtual double AsDouble => Value.Double;

    /// <summary>The value as a flag: any text but "false" and the empty one is true.</summary>
    public virtual bool AsBool => Value.Bool;

    public virtual string AsString => Value.Text;
}

/// <summary>The settings for the client's behaviour and looks: the source of <see cref="SV"/>.</summary>
public sealed class StaticTable : NamedList<StaticData>
{
    public string? this[string key] => FindData(key)?.data;

    private protected override string NameOf(StaticData entry) => entry.key;

    private protected override StaticData Make(string name) => new() { key = name };
}
