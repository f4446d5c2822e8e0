using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>For developers: logs in with a typed account id, or creates an account with it.</summary>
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

    /// <summary>Stores the typed id and closes the page. If nothing was typed, returns null and leaves the page open.</summary>
    string? TakeID()
    {
        string id = _loginID.Text;
        if (id.Length == 0)
            return null;
        Hide();
        return Director.storedAccountID = id;
    }
}
