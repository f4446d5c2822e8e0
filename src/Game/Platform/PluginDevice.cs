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

    static DeviceSettings Settings => GameContext.Of<DeviceSettings>();

    /// <summary>Two capital letters.</summary>
    public static string countryCode => GameContext.Of<DeviceLocale>().Country;

    public static void Initialize() { }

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
