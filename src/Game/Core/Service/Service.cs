namespace Orvo.Game;

/// <summary>The protocol of the publisher's service information: its codes, keys and addresses.</summary>
public static class Service
{
    public enum ServiceCode { ERROR = -2, RUN = 0, MAINTENANCE = 1, APP_UPDATE = 2 }

    /// <summary>The service's verdict on the version of the program that asks.</summary>
    public enum ServiceVersionCode
    {
        /// <summary>The answer contained no verdict.</summary>
        ERROR_CODE = int.MinValue,
        END = 0,
        DEV,
        TEST,
        LIVE,

        /// <summary>There is a newer version, but this one may still be played.</summary>
        KEEPLIVE,

        /// <summary>The store is reviewing this version.</summary>
        REVIEW,
    }

    /// <summary>The texts for the player that may come with an answer.</summary>
    public sealed record GlobalMsg(GlobalMsg.Maintenance? maintenance, GlobalMsg.MarketUpdate? marketUpdate)
    {
        /// <summary>
        /// The message for a maintenance. Its texts are formats: {0} stands for the minutes until the end, {1} for the end in the
        /// player's time.
        /// </summary>
        public sealed record Maintenance(string? utcStartTime, string? utcEndTime, Messages? messages);

        public sealed record MarketUpdate(Messages? messages);

        public sealed record Messages(string? en, string? ko);
    }

    public static class KEY
    {
        public const string HTTP = "http://";
        public const string ERROR_CODE = "-2";

        public const string IN_ssn = "?ssn=", IN_bundleid = "&bundleid=", IN_market = "&market=", IN_version = "&version=";
        public const string IN_lang = "&lang=", IN_country = "&country=", IN_zone = "&zone=";

        public const string OUT_Code = "Code", OUT_Url = "Url", OUT_Msg = "Msg", OUT_ext = "ext", OUT_world = "world";
        public const string OUT_data = "data", OUT_versionStatus = "versionStatus", OUT_LatestStamp = "latest_stamp";
        public const string OUT_globalMsg = "globalMsg", OUT_maintenance = "maintenance", OUT_marketUpdate = "marketUpdate";
        public const string OUT_utcStartTime = "utcStartTime", OUT_utcEndTime = "utcEndTime";
        public const string OUT_messages = "messages", OUT_en = "en", OUT_ko = "ko";
    }

    /// <summary>The web pages that the game opens, and the default content server.</summary>
    public static class URL
    {
        static ServiceSettings Settings => GameContext.Of<ServiceSettings>();
        static bool IsKorea => PluginDevice.countryCode == "KR";

        public static string TERMS_OF_SERVICE => Page(IsKorea ? "terms/ko" : "terms/en");
        public static string PRIVACY => Page(IsKorea ? "privacy/ko" : "privacy/en");

        /// <summary>The terms for all of the publisher's games, which apply outside Korea.</summary>
        public static string COMMON_TERMS => Page("common/terms");
        public static string COMMON_PRIVACY => Page("common/privacy");

        public static string FORUM => Page("forum");
        public static string FORUM_KOREAN => Page("fans");
        public static string AGREEMENT => Page("cancellation");
        public static string PURCHASE_CANCELLATION => Page("policy/common/ko/cancel.html");
        public static string NoticeUrl => Page("notices/list");
        public static string CDN => Settings.Content;
        public static string ReviewURL =>
            $"{AddressOpener.StoreScheme}://details?id={GameContext.Of<DeviceSettings>().Identifier}";

        static string Page(string name) => $"{Settings.Pages}/{name}";
    }
}
