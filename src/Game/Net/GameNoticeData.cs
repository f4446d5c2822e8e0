using System.Text.Json;

namespace Orvo.Game;

/// <summary>What the server wants all players to know: mostly that it will close for a while. Times are server seconds.</summary>
/// <param name="sn">Its number; 0 where there is no notice.</param>
/// <param name="sid">The key of its text.</param>
/// <param name="et">From when on it is announced.</param>
/// <param name="sat">When that begins which it announces.</param>
/// <param name="eat">When that ends.</param>
public readonly record struct GameNoticeData(long sn, string? sid, long et, long sat, long eat)
{
    public static readonly GameNoticeData Empty;

    /// <summary>Reads an answer's notice; the word null, or nothing, stands for none.</summary>
    public static GameNoticeData Parse(JSONNode node) => !node.IsObject
        ? Empty
        : new GameNoticeData(node["sn"].Long, node["sid"].Text, node["et"].Long, node["sat"].Long, node["eat"].Long);

    internal void Write(Utf8JsonWriter json)
    {
        if (this == Empty)
        {
            json.WriteString(PK.gameNotice, PK.null_str);
            return;
        }
        json.WriteStartObject(PK.gameNotice);
        json.WriteNumber(PK.sn, sn);
        json.WriteString(PK.sid, sid ?? "");
        json.WriteNumber(PK.et, et);
        json.WriteNumber(PK.sat, sat);
        json.WriteNumber(PK.eat, eat);
        json.WriteEndObject();
    }
}
