using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Keeps the end of a battle on the disk until the server has answered it. What a dead line or a closed window has left here goes
/// out at the next login, before the player is asked for. The server books a battle once, however often it hears of it.
/// </summary>
public static class Outbox
{
    /// <summary>In the order in which they leave.</summary>
    public enum Letter { Report, Replay }

    const string FileField = nameof(Packet.Replay.ReqUpload.RP_FILE);

    public static void Keep(Letter letter, PacketReqWeb request)
    {
        var form = request.ToStream();
        var kept = JSONNode.Object(
            ("path", request.url), ("file", Convert.ToBase64String(form.File(FileField) ?? [])),
            ("fields", JSONNode.Array(form.Texts, field => JSONNode.Array(field.Key, field.Value))));
        Try(() => FileHelper.WriteJSON(PathOf(letter), kept));
    }

    public static void Drop(Letter letter) => Try(() => FileHelper.DeleteFile(PathOf(letter)));

    /// <summary>A refusal is an answer too, and no news to the player: the battle is too old, or was another account's.</summary>
    public static void SendAgain()
    {
        foreach (var letter in Enum.GetValues<Letter>())
            Try(() => Send(letter, FileHelper.ReadJSON(PathOf(letter))));
    }

    static void Send(Letter letter, JSONNode kept)
    {
        if (Endpoint.Find(kept["path"].Text) is not { } endpoint)
            return;
        var form = new FormFields();
        foreach (var field in kept["fields"].Items)
            form.Add(field[0].Text, field[1].Text);
        if (ConvertHelper.ToBytes(kept["file"].Text) is { } file)
            form.Add(FileField, file);
        Packet.SendWeb(endpoint.Path, form, answer =>
        {
            if (!answer.IsNone)
                Drop(letter);
        });
    }

    static string PathOf(Letter letter) => $"{OrvoPath.GetOutboxPath()}/{letter}.json";

    /// <summary>A full disk or a damaged file must stop neither a battle's end nor a login.</summary>
    static void Try(Action work)
    {
        try
        {
            work();
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or FormatException)
        {
            Stage.Current.Log.Line($"Outbox: {fault.Message}");
        }
    }
}
