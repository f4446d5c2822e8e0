/*
 * Creates accounts, links outside identities to existing ones and handles the deletion of an
 * account. The ReqRegist types differ in the identity they send and share the answer AnsRegist;
 * all but ReqRegist_GameCenter describe the device through RegistDevice.Here. The connecting types
 * answer with AnsLogin and come in two modes, linking or only listing: Facebook and Google choose
 * between two routes by url, Game Center by a subclass. ReqUnreg_Account also has two routes, and
 * its answer turns a success without a cookie into a failure.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static partial class Account
    {
        /// <summary>The data of the device that is sent when a new account is requested.</summary>
        public record struct RegistDevice
        {
            public OS_TYPE OS;
            public MARKET_TYPE MARKET;
            [OrNone] public string? COUNTRY, LANGUAGE, TIMEZONE, PUSH_TOKEN;
            public SMS_ALARM_TYPE SMS_ALARM;
            public PUSH_ALARM_TYPE PUSH_ALARM;

            /// <summary>
            /// Builds a new value from PluginDevice at every access, so a push token that arrives
            /// later is picked up by the next registration but not by a request already built. Both
            /// alarm settings start as ALWAYS, whatever the device says.
            /// </summary>
            internal static RegistDevice Here => new()
            {
                OS = PluginDevice.osType, MARKET = PluginDevice.marketType, COUNTRY = PluginDevice.countryCode,
                LANGUAGE = Language, TIMEZONE = PluginDevice.timeZoneID, PUSH_TOKEN = PluginDevice.pushToken,
                SMS_ALARM = SMS_ALARM_TYPE.ALWAYS, PUSH_ALARM = PUSH_ALARM_TYPE.ALWAYS,
            };
        }

        /// <summary>Registers with an id that was typed.</summary>
        [Route("acc/2/regist_ombrel.orvo")]
        public sealed class ReqRegist : PacketReqWeb<AnsRegist>
        {
            public string ID;
            [Inline] public RegistDevice device;

            public static void Send(string id, Action<AnsRegist>? onResult) =>
                new ReqRegist { ID = id, device = RegistDevice.Here }.Post(onResult);
        }

        [Route("acc/regist_guest.orvo")]
        public sealed class ReqRegist_Guest : PacketReqWeb<AnsRegist>
        {
            /// <summary>
            /// The device data are the only content, as a guest has no id or token to send. The new
            /// account's id comes back in AnsRegist.id, which may be null.
            /// </summary>
            [Inline] public RegistDevice device;

            public static void Send(Action<AnsRegist>? onResult) =>
                new ReqRegist_Guest { device = RegistDevice.Here }.Post(onResult);
        }

        [Route("acc/regist_fb.orvo")]
        public sealed class ReqRegist_FB : PacketReqWeb<AnsRegist>
        {
            public string ACCESSTOKEN;
            [Inline] public RegistDevice device;

            public static void Send(string accesstoken, Action<AnsRegist>? onResult) =>
                new ReqRegist_FB { ACCESSTOKEN = accesstoken, device = RegistDevice.Here }.Post(onResult);
        }

        [Route("acc/regist_google.orvo")]
        public sealed class ReqRegist_Google : PacketReqWeb<AnsRegist>
        {
            public string AUTHTOKEN;
            [Inline] public RegistDevice device;

            public static void Send(string authToken, Action<AnsRegist>? onResult) =>
                new ReqRegist_Google { AUTHTOKEN = authToken, device = RegistDevice.Here }.Post(onResult);
        }

        [Route("acc/regist_gamecenter.orvo")]
        public sealed class ReqRegist_GameCenter : PacketReqWeb<AnsRegist>
        {
            [Inline] public GameCenterIdentity identity;
            /// <summary>
            /// Lists its device fields itself instead of using RegistDevice, and has no COUNTRY,
            /// SMS_ALARM or PUSH_ALARM. A field added to RegistDevice doesn't reach this request,
            /// so add it here as well if it is needed.
            /// </summary>
            public OS_TYPE OS;
            public MARKET_TYPE MARKET;
            [OrNone] public string? PUSH_TOKEN, TIMEZONE, LANGUAGE;

            /// <summary>
            /// Five strings in a row go by position into GameCenterIdentity, so the compiler can't
            /// detect two that are swapped. Keep the order the same here, in the constructor and in
            /// both connecting requests.
            /// </summary>
            public static void Send(
                string publicKeyUrl, string id, string bundleId, string signature, string salt, long timeStamp,
                Action<AnsRegist>? onResult) =>
                new ReqRegist_GameCenter
                {
                    identity = new(publicKeyUrl, id, bundleId, signature, salt, timeStamp), OS = PluginDevice.osType,
                    MARKET = PluginDevice.marketType, PUSH_TOKEN = PluginDevice.pushToken, TIMEZONE = PluginDevice.timeZoneID,
                    LANGUAGE = Language,
                }.Post(onResult);
        }

        public sealed class AnsRegist : PacketAnsWeb
        {
            /// <summary>The id of the new account.</summary>
            [OrNone] public string? id;
        }

        /// <summary>
        /// Links a Facebook identity to the account, or only asks which platforms that identity's own account has.
        /// </summary>
        [Route(_URL1_, _URL2_)]
        public sealed class ReqAccountConnect_FB : PacketReqWeb<AnsLogin>
        {
            /// <summary>
            /// These must be constants because the Route attribute uses them. Route lists both
            /// paths, and Send picks one through url.
            /// </summary>
            public const string _URL1_ = "acc/conn_fb.orvo", _URL2_ = "acc/conn_fb/list.orvo";

            public string COOKIE, ACCESSTOKEN;

            /// <summary>
            /// With isConn true the request goes to _URL1_ and links the identity; with false it
            /// goes to _URL2_ and only lists. The answer type is AnsLogin in both cases, so the
            /// callback must know which one it asked for.
            /// </summary>
            public static void Send(string accesstoken, string cookie, Action<AnsLogin>? onResult, bool isConn) =>
                new ReqAccountConnect_FB { url = isConn ? _URL1_ : _URL2_, COOKIE = cookie, ACCESSTOKEN = accesstoken }
                    .Post(onResult);
        }

        [Route(_URL1_, _URL2_)]
        public sealed class ReqAccountConnect_Google : PacketReqWeb<AnsLogin>
        {
            public const string _URL1_ = "acc/conn_google.orvo", _URL2_ = "acc/conn_google/list.orvo";

            public string COOKIE, AUTHTOKEN;

            /// <summary>
            /// Works as in ReqAccountConnect_FB, except that the token goes out as AUTHTOKEN and
            /// not as ACCESSTOKEN.
            /// </summary>
            public static void Send(string authToken, string cookie, Action<AnsLogin>? onResult, bool isConn) =>
                new ReqAccountConnect_Google { url = isConn ? _URL1_ : _URL2_, COOKIE = cookie, AUTHTOKEN = authToken }
                    .Post(onResult);
        }

        [Route("acc/conn_gamecenter.orvo")]
        public class ReqConn_GameCenter : PacketReqWeb<AnsLogin>
        {
            [Inline] public GameCenterIdentity identity;

            public static void Send(
                string publicKeyUrl, string id, string bundleId, string signature, string salt, long timeStamp,
                Action<AnsLogin>? onResult) =>
                new ReqConn_GameCenter { identity = new(publicKeyUrl, id, bundleId, signature, salt, timeStamp) }.Post(onResult);
        }

        /// <summary>
        /// Keeps the identity of the base class and changes only the route. Game Center thus has a
        /// type per mode, where Facebook and Google have the isConn flag.
        /// </summary>
        [Route("acc/conn_gamecenter/list.orvo")]
        public sealed class ReqConn_GameCenterList : ReqConn_GameCenter
        {
            /// <summary>
            /// Hides the base class's Send, which has the same parameters. Without it, a call
            /// through this type would create a ReqConn_GameCenter and link the identity instead of
            /// listing.
            /// </summary>
            public static new void Send(
                string publicKeyUrl, string id, string bundleId, string signature, string salt, long timeStamp,
                Action<AnsLogin>? onResult) =>
                new ReqConn_GameCenterList { identity = new(publicKeyUrl, id, bundleId, signature, salt, timeStamp) }
                    .Post(onResult);
        }

        /// <summary>
        /// Requests the deletion of the account, or withdraws that request. The sender tells the player the outcome.
        /// </summary>
        [Route(_URL1_, _URL2_)]
        public sealed class ReqUnreg_Account : PacketReqWeb<AnsUnreg_Account>
        {
            public const string _URL1_ = "acc/cancel_unreg.orvo", _URL2_ = "acc/unreg.orvo";

            public string COOKIE;

            /// <summary>
            /// The flag selects the opposite of a deletion: true posts to _URL1_ and withdraws the
            /// request, false posts to _URL2_ and asks for the deletion. Passing the wrong value
            /// therefore reverses what the player wanted.
            /// </summary>
            public static void Send(string cookie, Action<AnsUnreg_Account>? onResult, bool isCancel) =>
                new ReqUnreg_Account { url = isCancel ? _URL1_ : _URL2_, COOKIE = cookie }
                    .Post(onResult);

            /// <summary>
            /// Replaces the usual parsing with Read, in keeping with the rule that the sender
            /// reports the outcome to the player.
            /// </summary>
            private protected override AnsUnreg_Account Parse(JSONNode node) => PacketAnsWeb.Read<AnsUnreg_Account>(node);
        }

        public sealed class AnsUnreg_Account : PacketAnsWeb
        {
            private protected override void ReadKeys(JSONNode node)
            {
                // Must come first, because the check below needs the cookie that is read here. A
                // SUCCESS with a null or empty cookie then becomes WRONG_COOKIE, so callers that
                // test for SUCCESS can count on a cookie; an answer that failed keeps its own
                // code.
                base.ReadKeys(node);
                if (result == RESULT_CODE.SUCCESS && string.IsNullOrEmpty(cookie))
                    result = RESULT_CODE.WRONG_COOKIE;
            }
        }
    }
}
