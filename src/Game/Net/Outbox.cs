using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Keeps a battle's report and replay on the disk until the server has answered. Whatever a lost connection or a closed window
/// leaves here is sent at the next login, before the player's state is requested. The server books a battle once, however often
/// it is sent.
/// </summary>
public static class Outbox
{
    /// <summary>The files in the outbox, in the order in which they are sent.</summary>
    public enum Letter { Report, Replay }

    const string FileField = nameof(Packet.Replay.ReqUpload.RP_FILE);

    sealed class State
    {
        public Task Last = Task.CompletedTask;
    }

    static State Own => GameContext.Of<State>();

    /// <summary>Writes a letter to the disk.</summary>
    /// <param name="letter">The letter to write. It replaces an earlier one of its kind.</param>
    /// <param name="write">Creates the request. It runs on a background thread, without a game context.</param>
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
    /// Sends the letters that are left from an earlier run. A refused letter is dropped silently: the battle is too old, or was
    /// another account's.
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

    /// <summary>Runs disk access on a background thread, in the order of the calls, so that no frame waits for it.</summary>
    static void InTurn(Letter letter, Action<string> work)
    {
        string path = PathOf(letter);
        var turn = Own.Last = Own.Last.ContinueWith(_ => work(path), TaskScheduler.Default);
        Stage.Current.Parts.Get<OutsideWork>().Await(turn, () => Try(turn.GetAwaiter().GetResult));
    }

    static string PathOf(Letter letter) => $"{OrvoPath.GetOutboxPath()}/{letter}.json";

    /// <summary>
    /// Runs disk access and ignores its failure: a full disk or a damaged file must stop neither a battle's end nor a login.
    /// </summary>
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
