using Orvo.Runtime;

namespace Orvo.Game;

public enum PermissionResult { Unknown, Allow, Deny, DenyAndNeverAskAgain }

/// <summary>Receives a device's answer to a permission request. The device calls these methods by name.</summary>
public class DevicePermisssionListener : Component
{
    public virtual void OnAllow() { }

    public virtual void OnDeny() { }

    public virtual void OnDenyAndNeverAskAgain() { }
}

/// <summary>Stores the answer until the requester reads it.</summary>
public sealed class PermissionListener : DevicePermisssionListener
{
    /// <summary>
    /// The timeout in seconds. All requests to the server wait for the permission, so a device that never answers must not block
    /// them.
    /// </summary>
    const double Patience = 60;

    bool isAnswered;
    double askedAt;

    public PermissionResult result { get; private set; }

    /// <summary>
    /// Whether the wait is over: an answer has come, or the timeout has passed and the result is still unknown.
    /// </summary>
    public bool isChecked => isAnswered || Stage.Clock.RealTime - askedAt > Patience;

    public void Init()
    {
        result = PermissionResult.Unknown;
        isAnswered = false;
        askedAt = Stage.Clock.RealTime;
    }

    public override void OnAllow() => Answer(PermissionResult.Allow);

    public override void OnDeny() => Answer(PermissionResult.Deny);

    public override void OnDenyAndNeverAskAgain() => Answer(PermissionResult.DenyAndNeverAskAgain);

    void Answer(PermissionResult answer)
    {
        result = answer;
        isAnswered = true;
    }
}
