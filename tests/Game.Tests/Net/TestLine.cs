namespace Orvo.Game.Tests;

/// <summary>Stands in for the game server: keeps the requests of a game, until the test answers them.</summary>
sealed class TestLine
{
    readonly List<Action<JSONNode>> waiting = [];
    readonly HashSet<int> answered = [];

    public TestLine() => Packet.detour = (path, form, handler) =>
    {
        Sent.Add(Endpoint.Find(path)!.ReadRequest(form));
        waiting.Add(handler);
    };

    /// <summary>All requests so far, as a server reads them.</summary>
    public List<PacketReqWeb> Sent { get; } = [];

    public string Paths => string.Join(" ", Sent.Select(request => request.url));

    /// <summary>Answers every request of a kind that still waits, with a plain success.</summary>
    public void AnswerAll(Predicate<PacketReqWeb> which)
    {
        for (int i = 0; i < Sent.Count; i++)
        {
            if (which(Sent[i]) && answered.Add(i))
                waiting[i](JsonHelper.Deserialize(Endpoint.Find(Sent[i].url)!.NewAnswer(NetTimer.Now).ToBody()));
        }
    }

    /// <summary>Answers the latest request.</summary>
    public void Answer(PacketAnsWeb answer, RESULT_CODE result = RESULT_CODE.SUCCESS) =>
        AnswerLast<PacketReqWeb>(answer, result);

    /// <summary>Answers the latest request of a kind.</summary>
    public void AnswerLast<TRequest>(PacketAnsWeb answer, RESULT_CODE result = RESULT_CODE.SUCCESS)
    {
        int index = Sent.FindLastIndex(static request => request is TRequest);
        (answer.result, answer.now) = (result, long.Max(1, NetTimer.Now));
        answered.Add(index);
        waiting[index](JsonHelper.Deserialize(answer.ToBody()));
    }
}
