/*
 * Signs the player in with a typed id, a guest id, a platform's token or a Game Center identity.
 * Each request joins that proof of identity with data about the device, which most of them take
 * from LoginDevice.Here at the moment of sending. All lead to AnsLogin, which has its own rules on
 * top of the common parsing: it expects the end of a ban only for banned accounts, and turns a
 * success without a cookie into an error.
 */
namespace Orvo.Game;

public static partial class Packet
{
    /// <summary>Requests for signing in, and for what belongs to the account rather than to the town.</summary>
    public static partial class Account
    {
        /// <summary>
        /// Translated anew at each access, so a login uses the language that is set at that moment.
        /// </summary>
        static string Language => LocalHelper.GameLanguageToServerLanguage(Options.language);

        /// <summary>The data of the device that is sent with a login.</summary>
        public record struct LoginDevice
        {
            public OS_TYPE OS;
            public MARKET_TYPE MARKET;
            /// <summary>
            /// Each of these may be null, and ReqLogin makes use of that for LANGUAGE.
            /// </summary>
            [OrNone] public string? LANGUAGE, PUSH_TOKEN, TIMEZONE, ADID;
            public string VS;

            /// <summary>
            /// Builds a new value at each access instead of keeping one, so a push token that
            /// becomes known later is included in the next login.
            /// </summary>
            internal static LoginDevice Here => new()
            {
                OS = PluginDevice.osType, MARKET = PluginDevice.marketType, LANGUAGE = Language,
                PUSH_TOKEN = PluginDevice.pushToken, TIMEZONE = PluginDevice.timeZoneID, ADID = PluginDevice.Adid_Idfa,
                VS = Kernel.version.ToNameString(),
            };
        }

        /// <summary>
        /// A player's identity, signed by Game Center: its key's address, player, app, signature, salt and time.
        /// </summary>
        public struct GameCenterIdentity(
            string publicKeyUrl, string id, string bundleId, string signature, string salt, long time)
        {
            /// <summary>
            /// The first five constructor parameters are all strings, so a wrong order would still
            /// compile. Check each against its field: the signature goes to SIG, the salt to SLT.
            /// </summary>
            public string PKU = publicKeyUrl, PLI = id, BDI = bundleId, SIG = signature, SLT = salt;
            /// <summary>
            /// Game Center signs the time together with the other data, so it must be passed on
            /// exactly as received, or the signature no longer matches.
            /// </summary>
            public long TSP = time;
        }

        /// <summary>Logs in with an id that was typed.</summary>
        [Route("acc/login_ombrel.orvo")]
        public sealed class ReqLogin : PacketReqWeb<AnsLogin>
        {
            public string ID;
            [Inline] public LoginDevice device;

            /// <summary>
            /// The with expression changes a copy: only the language is left out, and the other
            /// device data is sent as in the guest login.
            /// </summary>
            public static void Send(string id, Action<AnsLogin>? onResult) =>
                new ReqLogin { ID = id, device = LoginDevice.Here with { LANGUAGE = null } }.Post(onResult);
        }

        [Route("acc/login_guest.orvo")]
        public sealed class ReqLogin_Guest : PacketReqWeb<AnsLogin>
        {
            public string ID;
            [Inline] public LoginDevice device;

            public static void Send(string id, Action<AnsLogin>? onResult) =>
                new ReqLogin_Guest { ID = id, device = LoginDevice.Here }.Post(onResult);
        }

        [Route("acc/login_fb.orvo")]
        public sealed class ReqLogin_FB : PacketReqWeb<AnsLogin>
        {
            public string ACCESSTOKEN;
            [Inline] public LoginDevice device;

            public static void Send(string accesstoken, Action<AnsLogin>? onResult) =>
                new ReqLogin_FB { ACCESSTOKEN = accesstoken, device = LoginDevice.Here }.Post(onResult);
        }

        [Route("acc/login_google.orvo")]
        public sealed class ReqLogin_Google : PacketReqWeb<AnsLogin>
        {
            public string AUTHTOKEN;
            [Inline] public LoginDevice device;

            public static void Send(string authToken, Action<AnsLogin>? onResult) =>
                new ReqLogin_Google { AUTHTOKEN = authToken, device = LoginDevice.Here }.Post(onResult);
        }

        [Route("acc/login_gamecenter.orvo")]
        public sealed class ReqLogin_GameCenter : PacketReqWeb<AnsLogin>
        {
            [Inline] public GameCenterIdentity identity;
            /// <summary>
            /// The device data is listed field by field here and not taken from LoginDevice. A
            /// field added to that struct must therefore be added to this request and its Send too.
            /// </summary>
            public OS_TYPE OS;
            public MARKET_TYPE MARKET;
            [OrNone] public string? PUSH_TOKEN, TIMEZONE, LANGUAGE, ADID;
            public string VS;

            public static void Send(
                string publicKeyUrl, string id, string bundleId, string signature, string salt, long timeStamp,
                Action<AnsLogin>? onResult) =>
                new ReqLogin_GameCenter
                {
                    identity = new(publicKeyUrl, id, bundleId, signature, salt, timeStamp), OS = PluginDevice.osType,
                    MARKET = PluginDevice.marketType, PUSH_TOKEN = PluginDevice.pushToken, TIMEZONE = PluginDevice.timeZoneID,
                    LANGUAGE = Language, ADID = PluginDevice.Adid_Idfa, VS = Kernel.version.ToNameString(),
                }.Post(onResult);
        }

        /// <summary>The answer to every request that signs in or links a platform.</summary>
        public sealed class AnsLogin : PacketAnsWeb
        {
            /// <summary>All platforms with which this account can sign in.</summary>
            public PLATFORM_TYPE[] platforms;

            /// <summary>The time at which a ban ends.</summary>
            public long s_endtime;

            /// <summary>
            /// Expects the end of a ban only if there is one: with SUCCESS the key s_endtime gives
            /// false, with ACC_BAN true. This relies on result being set before the key is asked
            /// about. Other keys follow the base rule.
            /// </summary>
            private protected override bool Carries(string key) =>
                key == PK.s_endtime ? result is RESULT_CODE.ACC_BAN or RESULT_CODE.ACC_FULLBAN : base.Carries(key);

            /// <summary>
            /// Makes sure that callers who see SUCCESS also have a cookie. Other results, such as a
            /// ban, are kept even if the cookie is empty.
            /// </summary>
            private protected override void ReadKeys(JSONNode node)
            {
                // Must come first, since the check below looks at the result and the cookie after
                // the base class has read its keys.
                base.ReadKeys(node);
                if (result == RESULT_CODE.SUCCESS && string.IsNullOrEmpty(cookie))
                    result = RESULT_CODE.WRONG_COOKIE;
            }
        }
    }
}
