using System.Buffers;
using System.Text.Json;
using Orvo.Runtime;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.Game;

/// <summary>
/// An answer of the game server. This class itself has only the header; the public fields of a derived class are its keys. They
/// come with <see cref="SUCCESS"/> alone: after any other result texts and lists are null, and records empty.
/// </summary>
public class PacketAnsWeb
{
    /// <summary>
    /// The result that the server sent. If the client finds the answer damaged afterwards, no message is shown.
    /// </summary>
    RESULT_CODE named;

    public RESULT_CODE result { get; set; }

    /// <summary>The time at which the server answered.</summary>
    public long now { get; set; }

    public GameNoticeData gameNoticeData { get; set; }

    /// <summary>The next session cookie, if the server has sent one.</summary>
    public string? cookie { get; set; }

    /// <summary>Parses an answer without side effects. A damaged one throws a <see cref="FormatException"/>.</summary>
    public static T Read<T>(JSONNode node) where T : PacketAnsWeb, new()
    {
        var answer = new T();
        answer.Read(node);
        return answer;
    }

    /// <summary>
    /// Parses an answer and shows the player its refusal or the server's notice. A damaged answer counts as none.
    /// </summary>
    public static T Parse<T>(JSONNode node, bool tellsOfFailure = true) where T : PacketAnsWeb, new()
    {
        T answer;
        try
        {
            answer = Read<T>(node);
        }
        catch (FormatException exception)
        {
            Stage.Current.Log.Line($"{typeof(T).Name}: {exception.Message}");
            answer = new T();
        }
        if (tellsOfFailure)
            answer.CheckResult();
        answer.CheckGameNotice();
        if (answer.result == SUCCESS)
            answer.Apply();
        return answer;
    }

    /// <inheritdoc cref="Read{T}"/>
    public void Read(JSONNode node)
    {
        ParseHeader(node);
        ReadKeys(node);
    }

    /// <summary>The answer in the form in which the server sends it: JSON in UTF-8.</summary>
    public byte[] ToBody()
    {
        var body = new ArrayBufferWriter<byte>(1024);
        using (var json = new Utf8JsonWriter(body))
        {
            json.WriteStartObject();
            json.WriteString(PK.result, result.ToString());
            json.WriteNumber(PK.now, now);
            gameNoticeData.Write(json);
            if (cookie is not null)
                json.WriteString(PK.cookie, cookie);
            foreach (var member in Endpoint.MembersOf(this))
            {
                if (Carries(member.Key))
                    member.Write(this, json);
            }
            json.WriteEndObject();
        }
        return body.WrittenSpan.ToArray();
    }

    void ParseHeader(JSONNode node)
    {
        result = named = node.IsNone ? UNKNOWN : RESULT_CODE_PARSE.GetType(node[PK.result].Text);
        if (result != SUCCESS)
            return;
        now = node[PK.now].Long;
        cookie = node[PK.cookie] is { IsNone: false, IsNull: false } mark ? mark.Text : null;
        if (now == 0)
            result = TIME_INVALID;
        gameNoticeData = GameNoticeData.Parse(node[PK.gameNotice]);
    }

    private protected virtual void ReadKeys(JSONNode node)
    {
        foreach (var member in Endpoint.MembersOf(this))
        {
            // The fields that accompany a refusal are optional.
            if (Carries(member.Key) && (result == SUCCESS || !node[member.Key].IsNone))
                member.Read(this, node);
        }
    }

    /// <summary>Whether a key belongs to this answer, depending on its result and the keys before.</summary>
    private protected virtual bool Carries(string key) => result == SUCCESS;

    /// <summary>Applies the effects that a successful answer always has, before its sender gets it.</summary>
    private protected virtual void Apply() { }

    private protected static void TakeProgress(UserAchievementInfo[] achievements, UserGuideQuestInfo[] guideQuests)
    {
        Director.my?.UpdateAchievements(achievements, false);
        Director.my?.UpdateGuideQuestInfos(guideQuests);
    }

    /// <summary>The latest battles, as many as the history keeps.</summary>
    private protected static BattleRecord[] Latest(BattleRecord[] records) =>
        records[..int.Clamp(Constants.REPORT_SAVING_COUNT, 0, records.Length)];

    void CheckResult()
    {
        if (named is not (SUCCESS or NO_ACCOUNT))
            SystemUI.ErrorMessage(named);
    }

    void CheckGameNotice()
    {
        if (gameNoticeData.sn >= 1)
            SystemUI.ShowAlarm(gameNoticeData);
    }
}

/// <summary>Static members of every class of answers.</summary>
public static class Answers
{
    extension<T>(T) where T : PacketAnsWeb, new()
    {
        /// <summary>An answer that stands for a request without one.</summary>
        public static T Empty => new();

        /// <inheritdoc cref="PacketAnsWeb.Parse"/>
        public static T Parse(JSONNode node) => PacketAnsWeb.Parse<T>(node);
    }
}
