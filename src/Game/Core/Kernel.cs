using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// What the game needs of the device and the content, independent of any rule: platform, input, packages, pools, service
/// information, network. Requests, checks, downloads and permission questions run one after the other on one runner.
/// </summary>
public static class Kernel
{
    sealed class State
    {
        public bool IsInitialized;
        public SceneObject? Root;
        public SimpleTask? NetTask;
        public string Identifier = "";
        public PlatformBase? Platform;
        public InputBase? Input;
        public PackageManager? Packages;
        public ServiceManager? Service;
        public PatchManager? Patch;
        public NetworkManager? Net;
    }

    static State Own => GameContext.Of<State>();

    public static bool initialized => Own.IsInitialized;

    public static PlatformBase platform
    {
        get
        {
            Initialize();
            return Own.Platform!;
        }
    }

    public static InputBase input
    {
        get
        {
            Initialize();
            return Own.Input!;
        }
    }

    public static Version.Type versionType => Version.Type.Live;
    public static Version version => service.version;
    public static ServiceManager service => Own.Service!;
    public static NetworkManager net => Own.Net!;
    public static PackageManager pack => Own.Packages!;
    public static PatchManager patch => Own.Patch!;
    public static ObjectPoolManager pool => ObjectPoolManager.shared;

    public static void Initialize()
    {
        var own = Own;
        if (own.IsInitialized)
            return;
        own.IsInitialized = true;
        own.Root = new SceneObject("Kernel");
        own.NetTask = new SceneObject("NetTask", own.Root).Add<SimpleTask>();

        // After a stall the next frame reports the whole time, so that every timer sees it.
        Stage.Current.Clock.LargestDelta = 100;

        var device = GameContext.Of<DeviceSettings>();
        own.Platform = device.PackageFolder is { } ready ? new PlatformReady(ready)
            : device.IsPhone ? new PlatformAOS()
            : new PlatformDesktop();
        own.Input = device.IsPhone ? new InputTouch() : new InputMouse();
        own.Platform.Initialize();
        PluginDevice.Initialize();
        PluginNotification.Initialize();
        own.Identifier = device.Identifier;
        own.Packages = new PackageManager(own.Root, own.Platform);
        _ = new ObjectPoolManager(own.Root);
        own.Service = new ServiceManager(own.Platform, own.Identifier, PluginDevice.countryCode!);
        own.Patch = new PatchManager(own.Root, own.Service);
        own.Net = new NetworkManager(own.NetTask, own.Service);
    }

    /// <summary>Lets requests be sent again after a network error.</summary>
    public static void Reset() => Own.Net?.Reset();

    public static void Update()
    {
        if (Own.IsInitialized)
            Own.Input!.Update();
    }

    /// <summary>Drops all state at once, for the editing tools.</summary>
    public static void Clear()
    {
        Own.Root?.DestroyNow();
        GameContext.Current.Parts.Set(new State());
    }

    /// <summary>Requests the service information. The result is in <see cref="ServiceManager.serviceCode"/> afterwards.</summary>
    public static void CheckGameService(Action<Service.ServiceCode>? callback)
    {
        Own.NetTask!.AddTask(Check());

        IEnumerator Check()
        {
            yield return service.CheckGameService();
            callback?.Invoke(service.serviceCode);
        }
    }

    public static void CheckResources(Action<bool> result) => Own.NetTask!.AddTask(patch.CheckResourcesTask(result));

    public static void PatchResources(
        Action<int, int, string, bool> progress, Action<float> subProgress, Action<bool> complete) =>
        Own.NetTask!.AddTask(patch.DownloadProcessor(progress, subProgress, complete));

    public static bool IsPermitted(PluginDevice.AndroidPermission permission) => PluginDevice.IsPermitted(permission);

    /// <summary>
    /// Asks the player for a permission. Requests wait until the player has answered, or the question times out.
    /// </summary>
    public static void RequestPermission(PluginDevice.AndroidPermission permission, Action<PermissionResult> onresult)
    {
        Own.NetTask!.AddTask(Ask());

        IEnumerator Ask()
        {
            var listener = Own.Root!.Get<PermissionListener>() ?? Own.Root.Add<PermissionListener>();
            listener.Init();
            PluginDevice.RequestPermission(permission, listener);
            while (!listener.isChecked)
                yield return null;
            onresult(listener.result);
        }
    }

    public static string DeviceModel() => Device.Model;

    /// <summary>The version of the operating system, escaped for web addresses.</summary>
    public static string DeviceOSVersion() => Uri.EscapeDataString(Device.OSVersion);

    public static void GarbageCollect() => GC.Collect();

    /// <summary>
    /// Runs two garbage collections, which promote all that was just loaded to the oldest generation. Otherwise they would happen
    /// in the middle of the scene, and each would take longer than a frame.
    /// </summary>
    public static void SettleMemory()
    {
        GC.Collect(1);
        GC.Collect(1);
    }

    public static void QuitApplication() => Stage.Current.EndProgram();
}
