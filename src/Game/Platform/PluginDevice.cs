namespace Orvo.Game;

/// <summary>Information about the device. A desktop has no such plug-in, so everything counts as allowed and present.</summary>
public static class PluginDevice
{
    public enum AndroidPermission
    {
        ACCESS_COARSE_LOCATION, ACCESS_FINE_LOCATION, ADD_VOICEMAIL, BODY_SENSORS, CALL_PHONE, CAMERA, GET_ACCOUNTS,
        PROCESS_OUTGOING_CALLS, READ_CALENDAR, READ_CALL_LOG, READ_CONTACTS, READ_EXTERNAL_STORAGE, READ_PHONE_STATE, READ_SMS,
        RECEIVE_MMS, RECEIVE_SMS, RECEIVE_WAP_PUSH, RECORD_AUDIO, SEND_SMS, USE_SIP, WRITE_CALENDAR, WRITE_CALL_LOG,
        WRITE_CONTACTS, WRITE_EXTERNAL_STORAGE,
    }

    sealed class State
    {
        public bool IsInitialized;
        public string? Adid, PushToken;
    }

    static State Own => GameContext.Of<State>();

    static DeviceSettings Settings => GameContext.Of<DeviceSettings>();

    /// <summary>The device's locale. It is null before <see cref="Initialize"/>, and so are all texts about the device.</summary>
    static DeviceLocale? Locale => Own.IsInitialized ? GameContext.Of<DeviceLocale>() : null;

    static TimeZoneInfo? Zone => Own.IsInitialized ? GameContext.Of<ServerClock>().Zone : null;

    /// <summary>The code of the device's country, in two capital letters.</summary>
    public static string? countryCode => Locale?.Country;

    public static string? countryDisplay => countryCode is { } code ? CountryNames.Find(code).Name : null;

    public static string? countryISO3 => countryCode is { } code ? CountryNames.Find(code).ISO3 : null;

    /// <summary>The two-letter code of the device's language, such as "ko".</summary>
    public static string? languageCode => Locale?.LanguageLetters;

    public static string? languageDiplay => Locale is { } locale ? LanguageCodes.All[locale.Language].Name : null;

    public static OS_TYPE osType => Own.IsInitialized ? OS_TYPE.ANDROID : OS_TYPE.ETC;

    public static MARKET_TYPE marketType => Own.IsInitialized ? MARKET_TYPE.ANDROID_MARKET : MARKET_TYPE.ETC;

    /// <summary>The id of the device's time zone, such as "Asia/Seoul".</summary>
    public static string? timeZoneID => Zone?.Id;

    public static string? timeZone => Zone?.StandardName;

    /// <summary>The offset of the time zone from UTC in milliseconds, without summer time.</summary>
    public static int timeZoneOffset => (int)(Zone?.BaseUtcOffset.TotalMilliseconds ?? 0);

    public static int timeZoneOffsetHour => Zone?.BaseUtcOffset.Hours ?? 0;

    /// <summary>The device's id for advertisers, once it was read.</summary>
    public static string? Adid_Idfa => Own.Adid;

    /// <summary>The token with which the push service reaches this device, once the service has sent it.</summary>
    public static string? pushToken
    {
        get => Own.PushToken;
        set => Own.PushToken = value;
    }

    public static void Initialize()
    {
        Own.IsInitialized = true;
        GetAdid();
    }

    public static void GetAdid() => Own.Adid = Settings.AdvertisingId;

    /// <summary>The state of the store's services; 0 means that they work.</summary>
    public static int GetGooglePlayServicesResultCode() => Settings.PlayServices;

    public static string GetPermissionStr(AndroidPermission permission) => $"android.permission.{permission}";

    public static bool IsPermitted(AndroidPermission permission) => Settings.Permission == PermissionResult.Allow;

    public static void RequestPermission(AndroidPermission permission, DevicePermisssionListener listener)
    {
        switch (Settings.Permission)
        {
            case PermissionResult.Allow:
                listener.OnAllow();
                break;
            case PermissionResult.Deny:
                listener.OnDeny();
                break;
            case PermissionResult.DenyAndNeverAskAgain:
                listener.OnDenyAndNeverAskAgain();
                break;
        }
    }
}
