using static Orvo.Game.PluginDevice.AndroidPermission;

namespace Orvo.Game;

/// <summary>
/// Decides whether the start may go on, and tells the player when it may not: service closed, program too old, no connection,
/// content to download. Also opens the pages outside the game.
/// </summary>
public sealed partial class ServiceSupervisor
{
    /// <summary>
    /// Whether the player has chosen to keep a version that is still allowed. The question is then not asked again in this run.
    /// </summary>
    bool mKeepLive;

    Action? mOnCompleteCheckServer;

    /// <summary>Whether the device can run the game.</summary>
    public bool CheckService() => Director.accountPlatform.IsGoglePlayServicesCheck();

    /// <summary>Asks the service whether the game is open, and continues only if it is.</summary>
    /// <param name="onComplete">The next step. A check without one keeps the step of a check that is already running.</param>
    public void CheckServer(Action? onComplete)
    {
        if (onComplete is not null)
            mOnCompleteCheckServer = onComplete;
        Kernel.CheckGameService(OnCheckResult);
    }

    public void OnCheckResult(Service.ServiceCode serviceCode)
    {
        if (serviceCode == Service.ServiceCode.RUN && (mKeepLive || !Kernel.service.isKeepLive))
        {
            OnCompleteCheckServer();
            return;
        }
        var next = mOnCompleteCheckServer;
        mOnCompleteCheckServer = null;
        if (next is null && SystemUI.HasMessage(TitleOf(serviceCode)))
            return; // coming back to the program again and again piles up no messages
        switch (serviceCode)
        {
            case Service.ServiceCode.RUN:
                SystemUI.Ask(TitleOf(serviceCode), "SYSTEM_UPDATE_DESC_NEWVERSION", MoveToMarketAndQuit, () => Stay(next));
                break;
            case Service.ServiceCode.MAINTENANCE:
                SystemUI.Tell(TitleOf(serviceCode), Kernel.service.globalMessage, RestartApplication);
                break;
            case Service.ServiceCode.APP_UPDATE:
                SystemUI.Tell(TitleOf(serviceCode), Kernel.service.globalMessage, MoveToMarketAndQuit);
                break;
            case Service.ServiceCode.ERROR:
                SystemUI.ShowConnectErrorMessage();
                break;
        }
    }

    static string TitleOf(Service.ServiceCode code) => code switch
    {
        Service.ServiceCode.MAINTENANCE => "SYSTEM_INSPECTION_TITLE_NOTI",
        Service.ServiceCode.ERROR => "SYSTEMPOPUP_TITLE_CONNECTERROR",
        _ => "SYSTEM_UPDATE_TITLE_UPDATE",
    };

    /// <summary>Continues with the current version, as the player has chosen.</summary>
    void Stay(Action? next)
    {
        mKeepLive = true;
        next?.Invoke();
    }

    /// <summary>Runs the step that waits for the check, once.</summary>
    public void OnCompleteCheckServer()
    {
        var next = mOnCompleteCheckServer;
        mOnCompleteCheckServer = null;
        next?.Invoke();
    }

    /// <summary>Finds out which packages to download, once the game may write to the device.</summary>
    public void CheckResources(Action? complete)
    {
        if (Kernel.IsPermitted(WRITE_EXTERNAL_STORAGE))
            CheckResourcesInternal(complete);
        else
            SystemUI.ShowPermission(() => Kernel.RequestPermission(WRITE_EXTERNAL_STORAGE, OnResult));

        void OnResult(PermissionResult result)
        {
            switch (result)
            {
                case PermissionResult.Allow:
                    SystemUI.HidePermission();
                    CheckResourcesInternal(complete);
                    break;
                case PermissionResult.DenyAndNeverAskAgain:
                    SystemUI.Tell(
                        "SYSTEMPOPUP_PERMISSION_TITLE_AUTHORITY", "SYSTEMPOPUP_PERMISSION_DESC_AUTHORITY",
                        Kernel.QuitApplication);
                    break;
            }
        }
    }

    public void CheckResourcesInternal(Action? complete) => Kernel.CheckResources(WhenDone(complete));

    public bool NeedResourcesPatch() => Kernel.patch.needPatch;

    /// <summary>The message with the number of files to download and their size in mebibytes.</summary>
    public string GetRequestPatchMessage()
    {
        const float mebi = 1 / 1024f;
        float size = Kernel.patch.totalPatchSize;
        return LocalHelper.GetTextFormat(
            "SYSTEM_PATH_DESC_DOWNLOAD", Kernel.patch.patchCount, (int)MathF.Round(size * mebi * mebi));
    }

    public void PatchResources(Action<int, int, string, bool> progress, Action<float> subProgress, Action? complete) =>
        Kernel.PatchResources(progress, subProgress, isDone =>
        {
            if (Kernel.patch.isDiskFull)
                SystemUI.Tell("SYSTEMPOPUP_TITLE_DISKFULL", "SYSTEMPOPUP_DESC_DISKFULL", SystemUI.GoToTitleScene);
            else
                WhenDone(complete)(isDone);
        });

    static Action<bool> WhenDone(Action? complete) => isDone =>
    {
        if (isDone)
            complete?.Invoke();
        else
            SystemUI.ShowConnectErrorMessage();
    };

    /// <summary>
    /// Restarts the game from the title. It is the same action as in other messages, which are left out while one already leads
    /// there.
    /// </summary>
    public static Action RestartApplication => SystemUI.GoToTitleScene;

    public static void MoveToMarketAndQuit()
    {
        AddressOpener.OpenURL(Kernel.service.urlMarket);
        Kernel.QuitApplication();
    }
}
