namespace Orvo.Game;

/// <summary>What the device tells of itself. Where it has no such plug-in, everything is allowed and present.</summary>
public static partial class PluginDevice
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

    /// <summary>Two capital letters.</summary>
    public static string countryCode => GameContext.Of<DeviceLocale>().Country;

    public static OS_TYPE osType => Own.IsInitialized ? OS_TYPE.ANDROID : OS_TYPE.ETC;

    public static MARKET_TYPE marketType => Own.IsInitialized ? MARKET_TYPE.ANDROID_MARKET : MARKET_TYPE.ETC;

    /// <summary>Such as "Asia/Seoul".</summary>
    public static string timeZoneID => GameContext.Of<ServerClock>().Zone.Id;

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
