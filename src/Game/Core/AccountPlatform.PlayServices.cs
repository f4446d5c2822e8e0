using static Orvo.Game.MarketingManager.FbFirstEvent;

namespace Orvo.Game;

public sealed partial class AccountPlatform
{
    /// <summary>The reasons why the store's services do not work; other numbers are rare faults.</summary>
    public enum GooglePlayServicesResultCode
    {
        SUCCESS, SERVICE_MISSING, SERVICE_VERSION_UPDATE_REQUIRED, SERVICE_DISABLED, RESTRICTED_PROFILE = 19,
    }

    /// <summary>
    /// Checks that the store's services are available. If not, the player is told how to get them, and the game ends.
    /// </summary>
    public bool IsGoglePlayServicesCheck()
    {
        switch ((GooglePlayServicesResultCode)PluginDevice.GetGooglePlayServicesResultCode())
        {
            case GooglePlayServicesResultCode.SUCCESS:
                PluginDevice.GetAdid();
                return true;
            case GooglePlayServicesResultCode.SERVICE_MISSING:
                MarketingManager.SetFbIntroFirstEvent(GooglePlayServiceFail_1);
                SystemUI.GooglePlayService_SERVICE_MISSING(
                    "SYSTEMPOPUP_TITLE_INSTALL_GOOGLEPLAYSERVICE", "SYSTEMPOPUP_DESC_INSTALL_GOOGLEPLAYSERVICE",
                    "COMMON_INSTALL");
                break;
            case GooglePlayServicesResultCode.SERVICE_VERSION_UPDATE_REQUIRED:
                MarketingManager.SetFbIntroFirstEvent(GooglePlayServiceFail_2);
                SystemUI.GooglePlayService_SERVICE_MISSING(
                    "SYSTEMPOPUP_TITLE_UPDATE_GOOGLEPLAYSERVICE", "SYSTEMPOPUP_DESC_UPDATE_GOOGLEPLAYSERVICE", "COMMON_UPDATE");
                break;
            case GooglePlayServicesResultCode.SERVICE_DISABLED:
                MarketingManager.SetFbIntroFirstEvent(GooglePlayServiceFail_3);
                SystemUI.GooglePlayService_SERVICE_DISABLED(
                    "SYSTEMPOPUP_TITLE_SETTING_GOOGLEPLAYSERVICE", "SYSTEMPOPUP_DESC_SETTING_GOOGLEPLAYSERVICE");
                break;
            default:
                SystemUI.GooglePlayService_SERVICE_DISABLED(
                    "SYSTEMPOPUP_TITLE_ERROR_GOOGLEPLAYSERVICE", "SYSTEMPOPUP_DESC_ERROR_GOOGLEPLAYSERVICE");
                break;
        }
        return false;
    }
}
