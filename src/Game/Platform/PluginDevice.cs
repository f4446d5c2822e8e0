namespace Orvo.Game;

/// <summary>What the device tells of itself. Where it has no such plug-in, everything is allowed and present.</summary>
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

    /// <summary>Null before <see cref="Initialize"/>, and so is every text of the device.</summary>
    static DeviceLocale? Locale => Own.IsInitialized ? GameContext.Of<DeviceLocale>() : null;

    static TimeZoneInfo? Zone => Own.IsInitialized ? GameContext.Of<ServerClock>().Zone : null;

    /// <summary>Two capital letters.</summary>
    public static string? countryCode => Locale?.Country;

    public static string? countryDisplay => countryCode is { } code ? CountryNames.Find(code).Name : null;

    public static string? countryISO3 => countryCode is { } code ? CountryNames.Find(code).ISO3 : null;

    /// <summary>Such as "ko".</summary>
    public static string? languageCode => Locale?.LanguageLetters;

    public static string? languageDiplay => Locale is { } locale ? LanguageCodes.All[locale.Language].Name : null;

    public static OS_TYPE osType => Own.IsInitialized ? OS_TYPE.ANDROID : OS_TYPE.ETC;

    public static MARKET_TYPE marketType => Own.IsInitialized ? MARKET_TYPE.ANDROID_MARKET : MARKET_TYPE.ETC;

    /// <summary>Such as "Asia/Seoul".</summary>
    public static string? timeZoneID => Zone?.Id;

    public static string? timeZone => Zone?.StandardName;

    /// <summary>Milliseconds by which the zone is ahead of UTC, without summer time.</summary>
    public static int timeZoneOffset => (int)(Zone?.BaseUtcOffset.TotalMilliseconds ?? 0);

    public static int timeZoneOffsetHour => Zone?.BaseUtcOffset.Hours ?? 0;

    /// <summary>What advertisers know the device by, once it was read.</summary>
    public static string? Adid_Idfa => Own.Adid;

    /// <summary>Where the push service reaches this device, once the service has told it.</summary>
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

    /// <summary>0: the store's services are there.</summary>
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
