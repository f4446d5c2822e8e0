/*
 * Answers the game's two start-up questions with JSON and leaves other paths to the caller by
 * returning null. GetServiceInfo builds the main reply from the conditions of the moment, the
 * newest content version and the world's id, which are read anew for each question.
 */
using System.Globalization;
using Orvo.Game;
using Codes = Orvo.Game.Service.ServiceCode;
using KEY = Orvo.Game.Service.KEY;
using Versions = Orvo.Game.Service.ServiceVersionCode;

namespace Orvo.LocalWorld;

/// <summary>Tells the game whether it is open and where everything is; and when the notice board changed last.</summary>
sealed class InformationService(string endpoint, ContentServer content, ConditionFile conditions, Func<string> worldId)
{
    /// <summary>
    /// The guarded case must stand before the plain one for the same path. It sends the bare error
    /// text in place of the JSON object.
    /// </summary>
    public Answer? Answer(Question question) => question.Path switch
    {
        "/API/GetServiceInfo.aspx" when conditions.Now.Service == ServiceState.Confused => Json(KEY.ERROR_CODE),
        "/API/GetServiceInfo.aspx" => Json(GetServiceInfo(conditions.Now).ToString()),
        "/api/baseinfo.aspx" => Json(Node((KEY.OUT_data, Node((KEY.OUT_LatestStamp, "20260101090000")))).ToString()),
        _ => null,
    };

    static Answer Json(string text) => LocalWorld.Answer.Text("application/json", text);

    /// <summary>
    /// The state feeds two separate fields, and each falls back to its normal value. Review gives
    /// RUN with REVIEW, while Maintenance gives MAINTENANCE with LIVE. The messages go out in every
    /// state.
    /// </summary>
    JSONNode GetServiceInfo(Conditions now)
    {
        string address = "http://" + endpoint;
        return Node(
            (KEY.OUT_Code, (int)(now.Service switch
            {
                ServiceState.Maintenance => Codes.MAINTENANCE,
                ServiceState.Update => Codes.APP_UPDATE,
                _ => Codes.RUN,
            })),
            (KEY.OUT_Url, address + GameServer.Root),
            (KEY.OUT_Msg, ""),
            (KEY.OUT_world, worldId()),
            (KEY.OUT_ext, $"{address},{content.Newest.ToNameString()},{address}/pages/store"),
            (KEY.OUT_data, Node((KEY.OUT_versionStatus, (int)(now.Service switch
            {
                ServiceState.Newer => Versions.KEEPLIVE,
                ServiceState.Review => Versions.REVIEW,
                _ => Versions.LIVE,
            })))),
            (KEY.OUT_globalMsg, Node(
                (KEY.OUT_maintenance, Node(
                    (KEY.OUT_utcStartTime, Date(0)),
                    (KEY.OUT_utcEndTime, Date(now.Minutes)),
                    Messages(
                        "We are tidying up the island. It opens again in {0} minutes, at {1:HH:mm}.",
                        "섬을 정비하고 있습니다. {0}분 뒤인 {1:HH:mm}에 다시 열립니다."))),
                (KEY.OUT_marketUpdate, Node(
                    Messages(
                        "There is a new version of the game. Please fetch it to go on.",
                        "새 버전이 나왔습니다. 업데이트한 뒤 계속해 주세요."))))));
    }

    /// <summary>
    /// The invariant culture keeps digits, separators and calendar the same on every machine. At
    /// 10:00:00, 15 minutes give 10:15:00.
    /// </summary>
    static string Date(double minutes) =>
        NetTimer.NowDateTime().AddMinutes(minutes).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    /// <summary>
    /// The placeholders in the texts leave here unfilled, so they must stay the same in both
    /// languages.
    /// </summary>
    static (string, JSONNode) Messages(string english, string korean) =>
        (KEY.OUT_messages, Node((KEY.OUT_en, english), (KEY.OUT_ko, korean)));

    static JSONNode Node(params ReadOnlySpan<(string Key, JSONNode Value)> members) => JSONNode.Object(members);
}
