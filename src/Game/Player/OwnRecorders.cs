using System.Runtime.CompilerServices;

namespace Orvo.Game;

/// <summary>A record of numbers and flags, whose properties are members of one document.</summary>
public abstract class ValueRecorder : NoticeRecorder
{
    readonly JSONNode document = JSONNode.Object();

    /// <param name="key">The key under which the record is stored.</param>
    /// <param name="members">The properties in the order of the document, with their default values.</param>
    protected ValueRecorder(string key, params (string Name, JSONNode Empty)[] members) : base(key)
    {
        var stored = ReadStored();
        foreach (var (name, empty) in members)
            document[name] = stored[name] is { IsNone: false } known ? known : empty;
    }

    public override JSONNode Serialize() => document;

    public void Save() => RefreshPlayerPrefs();

    protected JSONNode Get([CallerMemberName] string property = "") => document[property];

    /// <summary>Changes a property in memory only; <see cref="Save"/> stores it.</summary>
    protected void Set(JSONNode value, [CallerMemberName] string property = "") => document[property] = value;

    protected void Keep(JSONNode value, [CallerMemberName] string property = "")
    {
        document[property] = value;
        Save();
    }
}

/// <summary>A record that maps ids to numbers.</summary>
public abstract class PairRecorder : NoticeRecorder
{
    readonly OrderedDictionary<uint, long> numbers = [];
    readonly string idName, numberName;

    /// <param name="key">The key under which the record is stored.</param>
    /// <param name="idName">The name of an id in the document.</param>
    /// <param name="numberName">The name of a number in the document.</param>
    protected PairRecorder(string key, string idName, string numberName) : base(key)
    {
        (this.idName, this.numberName) = (idName, numberName);
        foreach (var pair in ReadStored().Items)
            numbers[pair[idName].UInt] = pair[numberName].Long;
    }

    /// <summary>The number of an id; 0 if there is none.</summary>
    protected long this[uint id] { get => numbers.GetValueOrDefault(id); set => numbers[id] = value; }

    protected bool Has(uint id) => numbers.ContainsKey(id);

    public override JSONNode Serialize() => JSONNode.Array(numbers, pair =>
    {
        var node = JSONNode.Object();
        node[idName] = pair.Key;
        node[numberName] = pair.Value;
        return node;
    });

    public void Save() => RefreshPlayerPrefs();
}
