using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

// The pages outside the game, and what their addresses tell of the player. They are made anew each time: the account may change.
public sealed partial class ServiceSupervisor
{
    const string World = "1";

    /// <summary>In Korea the terms must be agreed to, and again when their address changes.</summary>
    public bool NeedTerms() => PluginDevice.countryCode == "KR"
        && !Director.playerPrefs.GetRecorder<PlayerPrefsManager.TermsRecorder>("terms").IsContained(termsRecord);

    /// <summary>
    /// How an agreement to the terms is recorded: by their address, but without the port of this machine, which is another one at
    /// every start.
    /// </summary>
    public string termsRecord
    {
        get
        {
            string address = GetTermsURL(0);
            return Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.IsLoopback ? uri.AbsolutePath : address;
        }
    }

    /// <summary>The terms for 0, the privacy policy for all else.</summary>
    public string GetTermsURL(int index) => (PluginDevice.countryCode == "KR", index == 0) switch
    {
        (true, true) => Service.URL.TERMS_OF_SERVICE,
        (true, false) => Service.URL.PRIVACY,
        (false, true) => Service.URL.COMMON_TERMS,
        (false, false) => Service.URL.COMMON_PRIVACY,
    };

    public void OpenTermsOfService() => AddressOpener.OpenURL(Service.URL.TERMS_OF_SERVICE);

    public void OpenPrivacy() => AddressOpener.OpenURL(Service.URL.PRIVACY);

    public void OpenForum() => AddressOpener.OpenURL(Options.language == "Korean" ? Service.URL.FORUM_KOREAN : Service.URL.FORUM);

    /// <summary>The game's page in the store, where players say what they think of it.</summary>
    public void OpenReview() => AddressOpener.OpenURL(Service.URL.ReviewURL);

    public void OpenCustomerService()
    {
        var settings = GameContext.Of<ServiceSettings>();
        AddressOpener.OpenURL(ServiceManager.Address(settings.HelpDesk, "?game_name=") + settings.HelpDeskGame
            + "&user_app_id=" + GetGusn()
            + "&user_nickname=" + Uri.EscapeDataString(Get_Nickname())
            + "&device_info=" + Uri.EscapeDataString(Kernel.DeviceModel())
            + "&game_ver=" + Kernel.version
            + "&os_ver=" + Kernel.DeviceOSVersion()
            + "&platform=" + Kernel.service.GetMarketCode());
    }

    /// <summary>Whether notices are shown: not while the store is reviewing the game.</summary>
    public bool IsEnableNotice() => Kernel.service.serviceVersionCode != Service.ServiceVersionCode.REVIEW;

    public string GetNoticeURL() => Service.URL.NoticeUrl
        + Service.KEY.IN_ssn + Kernel.service.GetSSN()
        + Service.KEY.IN_market + Kernel.service.GetMarketCode()
        + Service.KEY.IN_zone + Kernel.service.GetZone()
        + Service.KEY.IN_lang + GetLanguageCode()
        + Service.KEY.IN_country + GetCountryCode()
        + "&pym_ptype=" + GetPymPtype()
        + "&pym_pusn=" + Uri.EscapeDataString(GetPymPusn())
        + "&pym_world=" + GetPymWorld()
        + "&pym_gusn=" + GetGusn()
        + "&pym_deviceId=" + Uri.EscapeDataString(GetPymDeviceId())
        + "&pym_fp=" + GetPymFp();

    string GetLanguageCode() => Kernel.service.GetLanguageCode();

    string GetCountryCode() => Kernel.service.GetCountryCode();

    /// <summary>The account that plays.</summary>
    string GetGusn() => Options.UserUID.ToString(CultureInfo.InvariantCulture);

    string Get_Nickname() => Director.my?.nickName ?? "";

    string GetPymPtype() => ((int)Director.accountPlatform.currentPlatformType).ToString(CultureInfo.InvariantCulture);

    /// <summary>Who the player is to the service that they signed in with.</summary>
    string GetPymPusn()
    {
        var services = GameContext.Of<SignInServices>();
        string? id = Director.accountPlatform.currentPlatformType switch
        {
            FACEBOOK => services.Facebook.UserId,
            GAME_CENTER => Director.accountPlatform.gameCenterInfo.playerID,
            GOOGLE => services.Google.UserId,
            _ => "",
        };
        return string.IsNullOrEmpty(id) ? "0" : id;
    }

    string GetPymWorld() => World;

    string GetPymDeviceId() => GameContext.Of<DeviceSettings>().AdvertisingId;

    /// <summary>Shows the notice board that nobody has changed the address.</summary>
    string GetPymFp() => GetMd5Hash(
        Kernel.service.GetSSN() + GetPymPtype() + GetPymPusn() + GetPymWorld() + GetGusn() + GetPymDeviceId());

    static string GetMd5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));
}
