using System.Collections;
using System.Globalization;
using System.Text.RegularExpressions;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The client of the publisher's service information: whether the game is open, and where its servers are. It shows nothing; that
/// is up to the <see cref="ServiceSupervisor"/>.
/// </summary>
public sealed partial class ServiceManager
{
    const Version.Type mVersionType = Version.Type.Live;

    /// <summary>The maximum size of an answer in bytes.</summary>
    const long AnswerLimit = 1 << 20;

    readonly PlatformBase mPlatform;
    readonly string mServiceRequestAPI;
    readonly int mMarketType = (int)MARKET_TYPE.ANDROID_MARKET;

    public ServiceManager(PlatformBase platform, string identifier, string countryCode)
    {
        mPlatform = platform;
        version = ReadVersion();
        targetVersion = new Version(version);
        mServiceRequestAPI = Address(Settings.Information, "/API/GetServiceInfo.aspx")
            + Service.KEY.IN_ssn + GetSSN()
            + Service.KEY.IN_bundleid + identifier
            + Service.KEY.IN_market + mMarketType.ToString(CultureInfo.InvariantCulture)
            + Service.KEY.IN_version + version;
        pathMainFolder = platform.GetRelativeDataPath();
        pathResourcesFile = pathMainFolder + "/resources.json";
    }

    static ServiceSettings Settings => GameContext.Of<ServiceSettings>();

    /// <summary>The result of the last check.</summary>
    public Service.ServiceCode serviceCode { get; private set; }

    public Service.ServiceVersionCode serviceVersionCode { get; private set; }

    /// <summary>Whether a newer version exists while this one may still be played.</summary>
    public bool isKeepLive => serviceVersionCode == Service.ServiceVersionCode.KEEPLIVE;

    public string? serviceMessage { get; private set; }

    /// <summary>The message for the player if the game is closed or too old.</summary>
    public string globalMessage { get; private set; } = "";

    /// <summary>The game server's address with a slash at its end; empty until the service information has come.</summary>
    public string urlServer { get; private set; } = "";

    public string urlCDN { get; private set; } = "";

    /// <summary>The address in the store where a newer program is available.</summary>
    public string urlMarket { get; private set; } = "";

    public string urlResourcesFile { get; private set; } = "";
    public string urlResourcesFolder { get; private set; } = "";

    /// <summary>The version of the running program and its content.</summary>
    public Version version { get; }

    /// <summary>The version whose content is to be used.</summary>
    public Version targetVersion { get; }

    public string pathMainFolder { get; }
    public string pathResourcesFile { get; }

    /// <summary>When the notice board was last changed.</summary>
    public string lastestStamp { get; private set; } = "";

    /// <summary>
    /// Reads the program's own version record; without one, the version is that of a new <see cref="Version"/>.
    /// </summary>
    static Version ReadVersion()
    {
        var version = new Version();
        version.FromJson(Assets.Current.Resource<TextAsset>("version")?.Bytes.ToArray());
        return version;
    }

    /// <summary>Asks both services, even if the first one fails, then works out the address of the content.</summary>
    public IEnumerator CheckGameService()
    {
        yield return CheckVKXService();
        yield return CheckNoticeBoard();
        urlResourcesFile = GetURL_CDN_ResourcesListFile(mPlatform.type, mVersionType, targetVersion);
        urlResourcesFolder = GetURL_CDN_Resources(mPlatform.type, mVersionType, targetVersion);
    }

    public IEnumerator CheckVKXService() => Ask(mServiceRequestAPI, VKXServiceResultParse);

    /// <summary>Asks the notice board. Nothing uses its answer, but the game does not start without one.</summary>
    public IEnumerator CheckNoticeBoard() => Ask(GetNoticeBoardApi(), NoticeBoardResultParse);

    /// <summary>Sends a request and parses its answer. An error page counts as an answer too.</summary>
    IEnumerator Ask(string address, Action<string> parse)
    {
        using var request = new WebCall(address) { Silence = Settings.Silence, Limit = AnswerLimit }.Start();
        yield return request;
        if (request.Error is null || request.Status != 0)
            parse(request.Text);
        else
            serviceCode = Service.ServiceCode.ERROR;
    }

    public void VKXServiceResultParse(string text)
    {
        if (text == Service.KEY.ERROR_CODE)
            return;
        var answer = Parse(text);
        if (!answer.IsObject)
        {
            serviceCode = Service.ServiceCode.ERROR;
            return;
        }
        serviceCode = (Service.ServiceCode)answer[Service.KEY.OUT_Code].Int;
        urlServer = urlMarket = answer[Service.KEY.OUT_Url].Text;
        if (GameContext.Of<WorldLink>() is { Foreign: not null } link && answer[Service.KEY.OUT_world].Text is [_, ..] world)
            link.Foreign = world; // its port may be another at every start
        serviceMessage = TextOf(answer[Service.KEY.OUT_Msg]);
        urlCDN = Service.URL.CDN;
        if (answer[Service.KEY.OUT_ext].Text.Split(',') is { Length: 2 or 3 } ext)
            TakeAddresses(ext);
        // Otherwise the game would take files of this machine for a server.
        if (!IsWebOrNone(urlServer) || urlCDN != Service.URL.CDN && !IsWebOrNone(urlCDN))
        {
            (urlServer, urlCDN) = ("", Service.URL.CDN);
            if (serviceCode == Service.ServiceCode.RUN)
                serviceCode = Service.ServiceCode.ERROR;
        }
        var data = answer[Service.KEY.OUT_data];
        serviceVersionCode = data.IsNone
            ? Service.ServiceVersionCode.ERROR_CODE
            : (Service.ServiceVersionCode)data[Service.KEY.OUT_versionStatus].Int;
        if (answer[Service.KEY.OUT_globalMsg] is { IsNone: false } message)
            VKXServiceMessageParse(serviceCode, ReadMessage(message));
    }

    static bool IsWebOrNone(string address) => address.Length == 0 || WebCall.IsWeb(address);

    /// <summary>
    /// Takes over the addresses of the content server, the version and the store. Empty ones stay as they were.
    /// </summary>
    void TakeAddresses(string[] ext)
    {
        if (ext[0].Length > 0)
            urlCDN = ext[0];
        if (ext[1].Length > 0)
            targetVersion.Set(ext[1]);
        if (ext is [_, _, { Length: > 0 } market])
            urlMarket = market;
    }

    static Service.GlobalMsg ReadMessage(JSONNode node)
    {
        var maintenance = node[Service.KEY.OUT_maintenance];
        var update = node[Service.KEY.OUT_marketUpdate];
        return new Service.GlobalMsg(
            maintenance.IsNone ? null : new(
                TextOf(maintenance[Service.KEY.OUT_utcStartTime]),
                TextOf(maintenance[Service.KEY.OUT_utcEndTime]),
                Messages(maintenance)),
            update.IsNone ? null : new(Messages(update)));

        static Service.GlobalMsg.Messages? Messages(JSONNode part) => part[Service.KEY.OUT_messages] is { IsNone: false } texts
            ? new(TextOf(texts[Service.KEY.OUT_en]), TextOf(texts[Service.KEY.OUT_ko]))
            : null;
    }

    /// <summary>Prepares the service's message in the player's language.</summary>
    public void VKXServiceMessageParse(Service.ServiceCode code, Service.GlobalMsg? message) => globalMessage = code switch
    {
        Service.ServiceCode.APP_UPDATE =>
            InLanguage(message?.marketUpdate?.messages) ?? LocalHelper.GetText("SYSTEM_UPDATE_DESC_NEWVERSION"),
        Service.ServiceCode.MAINTENANCE when message?.maintenance is { } maintenance =>
            WithTimes(InLanguage(maintenance.messages) ?? "", maintenance.utcEndTime),
        _ => "",
    };

    string? InLanguage(Service.GlobalMsg.Messages? messages) => GetLanguageCode() == "ko" ? messages?.ko : messages?.en;

    /// <summary>
    /// Fills in the remaining minutes and the end of a maintenance. If a text or date is malformed, the text stays as it is.
    /// </summary>
    static string WithTimes(string format, string? utcEndTime)
    {
        const DateTimeStyles utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
        if (!DateTime.TryParse(utcEndTime, CultureInfo.InvariantCulture, utc, out var end))
            return format;
        long minutes = (long)SysMath.Round((end - GameContext.Of<ServerClock>().Device.UtcNow).TotalMinutes);
        try
        {
            var local = NetTimer.ConvertDateTimeByTimeZone(end);
            return Placeholder().Replace(format, found => found.Value is "{{" or "}}"
                ? found.Value[1..]
                : string.Format(CultureInfo.InvariantCulture, found.Value, minutes, local));
        }
        catch (FormatException)
        {
            return format;
        }
    }

    /// <summary>
    /// Matches the placeholders of the minutes and the end, with a short format at most: a server's own width could be millions.
    /// </summary>
    [GeneratedRegex(@"\{\{|\}\}|\{0(:([DN]\d?|[0#,]{1,8}))?\}|\{1(:[^{}]{1,40})?\}")]
    private static partial Regex Placeholder();

    public void NoticeBoardResultParse(string text)
    {
        if (text != Service.KEY.ERROR_CODE && Parse(text)[Service.KEY.OUT_data] is { IsNone: false } data)
            lastestStamp = data[Service.KEY.OUT_LatestStamp].Text;
    }

    static JSONNode Parse(string text)
    {
        try
        {
            return JSONNode.Parse(text);
        }
        catch (FormatException)
        {
            return default;
        }
    }

    static string? TextOf(JSONNode node) => node.IsNone ? null : node.Text;

    public string GetNoticeBoardApi() => Address(Settings.NoticeBoard, "/api/baseinfo.aspx")
        + Service.KEY.IN_ssn + GetSSN()
        + Service.KEY.IN_market + mMarketType.ToString(CultureInfo.InvariantCulture)
        + Service.KEY.IN_zone + GetZone()
        + Service.KEY.IN_country + GetCountryCode()
        + Service.KEY.IN_lang + GetLanguageCode();

    public string GetZone() => "1";

    public string GetSSN() => Settings.ServiceNumber;

    public string GetMarketCode() => nameof(MARKET_TYPE.ANDROID_MARKET);

    public string GetLanguageCode() => LocalHelper.GameLanguageToServerLanguage(Options.language).ToLowerInvariant();

    public string GetCountryCode() =>
        LocalHelper.SystemLanguageToCountryCode(Options.language).Equals("kr", StringComparison.OrdinalIgnoreCase) ? "kr" : "us";

    public string GetURL_CDN(Platform.Type platform, Version.Type type) =>
        $"{urlCDN}/{Version.ToTypeString((int)type)}/{Platform.ToTypeString(platform)}";

    public string GetURL_CDN_Resources(Platform.Type platform, Version.Type type, Version of) =>
        $"{GetURL_CDN(platform, type)}/{of.ToFolderString()}";

    public string GetURL_CDN_ResourcesListFile(Platform.Type platform, Version.Type type, Version of) =>
        GetURL_CDN_Resources(platform, type, of) + "/resources.json";

    /// <summary>Builds the address of a service from a setting, which may lack the scheme.</summary>
    internal static string Address(string endpoint, string path) =>
        (endpoint.Contains("://", StringComparison.Ordinal) ? "" : Service.KEY.HTTP) + endpoint + path;

    public override string ToString() =>
        $"Code : {(int)serviceCode}\nurlServer : {urlServer}\nMsg : {serviceMessage}\n"
        + $"urlCDN : {urlCDN}\nurlMarket : {urlMarket}\n"
        + $"patchVersion : {targetVersion.ToFolderString()}\nversionStatus : {(int)serviceVersionCode}\n";
}
