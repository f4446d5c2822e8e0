using System.Text.Json;

namespace Orvo.Game;

/// <summary>A notice of the server for all players, mostly that it will close for a while. Times are server seconds.</summary>
/// <param name="sn">The notice's number; 0 if there is no notice.</param>
/// <param name="sid">The key of the notice's text.</param>
/// <param name="et">The time from which the notice is shown.</param>
/// <param name="sat">The time at which the announced maintenance begins.</param>
/// <param name="eat">The time at which it ends.</param>
public readonly record struct GameNoticeData(long sn, string? sid, long et, long sat, long eat)
{
    public static readonly GameNoticeData Empty;

    /// <summary>Parses an answer's notice; the word null, or nothing, stands for none.</summary>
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
