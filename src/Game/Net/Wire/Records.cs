namespace Orvo.Game;

/// <summary>A record inside answers. The word null stands for an empty record.</summary>
public interface IWireRecord;

/// <summary>An optional record inside answers. The word null stands for none.</summary>
public interface IOptionalRecord;

/// <summary>Static members of every record.</summary>
public static class WireRecords
{
    extension<T>(T) where T : struct, IWireRecord
    {
        public static T Empty => default;

        /// <summary>Parses the record; throws a <see cref="FormatException"/> if the node is no record.</summary>
        public static T Parse(JSONNode node) => (T)CodecOf<T>.Value.Read(node)!;
    }
}

public static class OptionalRecords
{
    extension<T>(T) where T : struct, IOptionalRecord
    {
        /// <summary>
        /// Parses the record; throws a <see cref="FormatException"/> if the node is neither a record nor the word null.
        /// </summary>
        public static T? Parse(JSONNode node) => (T?)CodecOf<T?>.Value.Read(node);
    }
}

static class CodecOf<T>
{
    public static readonly JsonCodec Value = JsonCodec.Of(typeof(T));
}
