namespace Orvo.Game;

/// <summary>A record inside answers. The word null stands for the empty one.</summary>
public interface IWireRecord;

/// <summary>A record inside answers that is held as optional. The word null stands for none.</summary>
public interface IOptionalRecord;

/// <summary>What every record has.</summary>
public static class WireRecords
{
    extension<T>(T) where T : struct, IWireRecord
    {
        public static T Empty => default;

        /// <summary>Reads the record; a <see cref="FormatException"/> if the node is none.</summary>
        public static T Parse(JSONNode node) => (T)CodecOf<T>.Value.Read(node)!;
    }
}

public static class OptionalRecords
{
    extension<T>(T) where T : struct, IOptionalRecord
    {
        /// <summary>Reads the record; a <see cref="FormatException"/> if the node is neither one nor the word null.</summary>
        public static T? Parse(JSONNode node) => (T?)CodecOf<T?>.Value.Read(node);
    }
}

static class CodecOf<T>
{
    public static readonly JsonCodec Value = JsonCodec.Of(typeof(T));
}
