using System.Text.Json;
using System.Text.Json.Serialization;
using Orvo.Game;

namespace Orvo.LocalWorld;

sealed partial class Account
{
    /// <summary>The bytes from which the account was read, or as which it was saved last.</summary>
    internal byte[] Stored { get; set; } = [];

    /// <summary>The fields that a newer game has added. They are written back as they came.</summary>
    [JsonExtensionData]
    public Dictionary<string, JsonElement>? Unknown { get; set; }

    public static Account Read(byte[] bytes)
    {
        var account = JsonSerializer.Deserialize(bytes, AccountJson.Default.Account)!;
        account.Stored = bytes;
        return account;
    }

    public byte[] Write() => JsonSerializer.SerializeToUtf8Bytes(this, AccountJson.Default.Account);

    /// <summary>Whether the account differs from its stored bytes.</summary>
    public bool HasChanged() => !Write().AsSpan().SequenceEqual(Stored);
}

[JsonSerializable(typeof(Account))]
[JsonSourceGenerationOptions(
    IncludeFields = true, UseStringEnumConverter = true, Converters = [typeof(BuildingJson), typeof(PointJson)])]
sealed partial class AccountJson : JsonSerializerContext;

/// <summary>Stores a value as a short array of numbers, to keep accounts small: a town has many buildings and points.</summary>
abstract class NumbersJson<T> : JsonConverter<T>
{
    protected abstract long[] NumbersOf(T value);

    protected abstract T From(List<long> numbers);

    public override T Read(ref Utf8JsonReader reader, Type typeToConvert, JsonSerializerOptions options)
    {
        List<long> numbers = new(8);
        while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
            numbers.Add(reader.GetInt64());
        return From(numbers);
    }

    public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
    {
        writer.WriteStartArray();
        foreach (long number in NumbersOf(value))
            writer.WriteNumberValue(number);
        writer.WriteEndArray();
    }
}

sealed class PointJson : NumbersJson<Point2>
{
    protected override long[] NumbersOf(Point2 value) => [value.x, value.y];

    protected override Point2 From(List<long> numbers) => new((int)numbers[0], (int)numbers[1]);
}

sealed class BuildingJson : NumbersJson<OwnBuildingInfo>
{
    protected override long[] NumbersOf(OwnBuildingInfo value) =>
    [
        value.uid, value.dataID, value.level, value.centerPosition.x, value.centerPosition.y, value.buildStartTime,
        value.harvestTime, value.temporaryRes,
    ];

    protected override OwnBuildingInfo From(List<long> numbers) => new()
    {
        uid = numbers[0], dataID = (uint)numbers[1], level = (int)numbers[2],
        centerPosition = new Point2((int)numbers[3], (int)numbers[4]), buildStartTime = numbers[5], harvestTime = numbers[6],
        temporaryRes = (int)numbers[7],
    };
}
