using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using static Orvo.Game.PLATFORM_TYPE;

namespace Orvo.Game;

// The web pages that the game opens, and what their addresses tell of the player. The addresses are built anew each time, as the
// account may change.
public sealed partial class ServiceSupervisor
{
    const string World = "1";

    /// <summary>
    /// Whether the player must agree to the terms. That applies in Korea, and again when the terms' address changes.
    /// </summary>
    public bool NeedTerms() => PluginDevice.countryCode == "KR"
        && !Director.playerPrefs.GetRecorder<PlayerPrefsManager.TermsRecorder>("terms").IsContained(termsRecord);

    /// <summary>
    /// The record of an agreement to the terms: their address, but without the port of this machine, which changes at every
    /// start.
    /// </summary>
    public string termsRecord
    {
        get
        {
            string address = GetTermsURL(0);
            return Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.IsLoopback ? uri.AbsolutePath : address;
        }
    }

    /// <summary>The address of the terms for 0, and of the privacy policy for any other index.</summary>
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

    /// <summary>Opens the game's page in the store, where players can rate it.</summary>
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

    /// <summary>Whether notices are shown. They are hidden while the store is reviewing the game.</summary>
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

    /// <summary>The uid of the current account.</summary>
    string GetGusn() => Options.UserUID.ToString(CultureInfo.InvariantCulture);

    string Get_Nickname() => Director.my?.nickName ?? "";

    string GetPymPtype() => ((int)Director.accountPlatform.currentPlatformType).ToString(CultureInfo.InvariantCulture);

    /// <summary>The player's id at the service with which they signed in.</summary>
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

    /// <summary>A checksum by which the notice board sees that nobody has changed the address.</summary>
    string GetPymFp() => GetMd5Hash(
        Kernel.service.GetSSN() + GetPymPtype() + GetPymPusn() + GetPymWorld() + GetGusn() + GetPymDeviceId());

    static string GetMd5Hash(string input) => Convert.ToHexStringLower(MD5.HashData(Encoding.UTF8.GetBytes(input)));
}
