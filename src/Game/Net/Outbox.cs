using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Keeps a battle's report and replay on the disk until the server has answered. What a lost connection or a closed window leaves
/// here is sent at the next login, before the player's state is requested. The server books a battle once, however often it is
/// sent.
/// </summary>
public static class Outbox
{
    /// <summary>What the outbox holds, in the order in which it is sent.</summary>
    public enum Letter { Report, Replay }

    const string FileField = nameof(Packet.Replay.ReqUpload.RP_FILE);

    sealed class State
    {
        public Task Last = Task.CompletedTask;
    }

    static State Own => GameContext.Of<State>();

    /// <param name="letter">It takes the place of the one before.</param>
    /// <param name="write">Runs beside the frames, where there is no game.</param>
    public static void Keep(Letter letter, Func<PacketReqWeb> write) => InTurn(letter, path =>
    {
        var request = write();
        var form = request.ToStream();
        FileHelper.WriteJSON(path, JSONNode.Object(
            ("path", request.url), ("file", Convert.ToBase64String(form.File(FileField) ?? [])),
            ("fields", JSONNode.Array(form.Texts, field => JSONNode.Array(field.Key, field.Value)))));
    });

    public static void Drop(Letter letter) => InTurn(letter, FileHelper.DeleteFile);

    /// <summary>Waits until all pending writes and deletions are done.</summary>
    public static void Settle() => Task.WaitAny(Own.Last);

    /// <summary>
    /// Sends what is left from before. A refusal drops it silently: the battle is too old, or was another account's.
    /// </summary>
    public static void SendAgain()
    {
        Settle();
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

    /// <summary>No frame waits for the disk: its work is done beside them, in the order in which it was asked for.</summary>
    static void InTurn(Letter letter, Action<string> work)
    {
        string path = PathOf(letter);
        var turn = Own.Last = Own.Last.ContinueWith(_ => work(path), TaskScheduler.Default);
        Stage.Current.Parts.Get<OutsideWork>().Await(turn, () => Try(turn.GetAwaiter().GetResult));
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
