using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Logs in with a typed account id, or makes an account under it: for developers.</summary>
public sealed class UISys_Login : UIPage
{
    [Wired] InputField _loginID = null!;
    [Wired] Button _create = null!;
    [Wired] Button _login = null!;

    protected override void OnInitialize()
    {
        AddToListener(_login, OnLogin);
        AddToListener(_create, OnCreate);
    }

    protected override void OnShow()
    {
        SetActive(true);
        Object.MoveToFront();
        _loginID.Text = Director.storedAccountID;
    }

    protected override void OnHide() => SetActive(false);

    void OnLogin()
    {
        if (TakeID() is { } id)
            Director.accountPlatform.RequestPlatformLogin(id, PLATFORM_TYPE.NONE);
    }

    void OnCreate()
    {
        if (TakeID() is { } id)
            Director.accountPlatform.RequestPlatformCreateAndLogin(id, PLATFORM_TYPE.NONE);
    }

    /// <summary>Keeps the typed id and closes; null and still open when nothing was typed.</summary>
    string? TakeID()
    {
        string id = _loginID.Text;
        if (id.Length == 0)
            return null;
        Hide();
        return Director.storedAccountID = id;
    }
}
