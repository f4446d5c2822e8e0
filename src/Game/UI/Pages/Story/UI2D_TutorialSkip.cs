using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The button that skips the film.</summary>
public sealed class UI2D_TutorialSkip : UIMainBase
{
    [Wired("bt_skip")] Button mBtnSkip = null!;
    [Wired("bt_account")] Button mBtnAccount = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnSkip, OnSkip);
        AddListenerToButton(mBtnAccount, OnAccount);
        mBtnAccount.Object.SetActive(false);
    }

    public override void Show()
    {
        base.Show();
        Object.MoveToFront();
    }

    static void OnSkip()
    {
        Director.tutorial.SkipTutorialCutScene();
        Director.movie.EndCniema();
    }

    static void OnAccount() => Director.accountPlatform.AccountPlatformGoogleConnect(true);
}
