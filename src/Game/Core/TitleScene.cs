using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The title, from which everything is loaded. Each step of the start begins the next one when it is done. What was loaded once
/// stays loaded, so a later return to the title is short.
/// </summary>
public sealed partial class TitleScene : SceneBase
{
    readonly Passes mPasses = new();
    bool mBeginPreLoaded;
    bool mBeginDTLoaded;
    UISys_TitleMain mTitleUI = null!;
    TitleIsland? mIsland;

    public override bool IsNeedLoad => true;
    public override bool IsCheckKickOut => false;

    public override void OnBegin()
    {
        base.OnBegin();
        Kernel.Reset();
        Director.clientNet.Disconnect(); // every way to the title ends the login; the next town opens a new channel
        Director.tutorial.Interrupt();
        Director.accountPlatform.passes.StartOver();
        mTitleUI = SystemUI.ShowTitle();
        ClearForCurtain();
        PlayMusic();
        if (mIsland is null)
            MakeIsland();
    }

    void MakeIsland()
    {
        Director.cam.ctrl.main.Enabled = false;
        mTitleUI.CloseView();
        mIsland = new SceneObject("TitleIsland").Add(new TitleIsland
        {
            Target = new Vector3(21.5f, 2, 21.5f), // all of it, below the logo
            Distance = 95,
            Pitch = 20,
            Stands = mTitleUI.OpenView,
        });
    }

    /// <summary>Plays the title's music. The very first start has a tune of its own.</summary>
    void PlayMusic()
    {
        var played = Director.playerPrefs.GetRecorder<PlayerPrefsManager.TitleBgm>(PlayerPrefsManager.titleBgm);
        if (played.GetRecords().Count > 0)
        {
            mTitleUI.PlayAudio("bgm_title");
            FirebaseManager.Intro.Title();
            return;
        }
        mTitleUI.PlayAudio("bgm_first");
        played.AddRecord("bgm_first_played");
    }

    public override void OnEndChange()
    {
        mTitleUI.ShowLogo(true);
        mTitleUI.ShowWork(true);
        if (!Director.service.CheckService())
            return;
        if (Kernel.net.IsReachable)
            ProceedCheckServer();
        else
            SystemUI.Tell("SYSTEMPOPUP_TITLE_OFFLINE", "SYSTEMPOPUP_DESC_OFFLINE", static () => Director.ChangeCurScene());
    }

    void ProceedCheckServer()
    {
        SetState("TITLE_DESC_CHECK_SERVER");
        Director.service.CheckServer(mPasses.Then(ProceedCheckResources));
        MarketingManager.SetFbIntroFirstEvent(MarketingManager.FbFirstEvent.VkxComplete);
    }

    void ProceedCheckResources()
    {
        SetState("TITLE_DESC_CHECK_PATCH_LIST");
        Director.service.CheckResources(mPasses.Then(ConfirmPatchResources));
    }

    void ConfirmPatchResources()
    {
        if (!Director.service.NeedResourcesPatch())
        {
            ProceedPreload();
            return;
        }
        SystemUI.Tell(
            "SYSTEM_PATH_TITLE_DOWNLOAD", Director.service.GetRequestPatchMessage(), mPasses.Then(ProceedPatchResources),
            "COMMON_UPDATE");
    }

    void ProceedPatchResources()
    {
        MarketingManager.SetFbIntroFirstEvent(MarketingManager.FbFirstEvent.ResourcesBtnClick);
        SetState("TITLE_DESC_FETCHING");
        mTitleUI.ShowProgress(true);
        Director.service.PatchResources(mTitleUI.OnPatchProgress, mTitleUI.OnPatchProgress, mPasses.Then(ProceedPreload));
    }

    void ProceedPreload()
    {
        MarketingManager.SetFbIntroFirstEvent(MarketingManager.FbFirstEvent.ResourcesComplete);
        mTitleUI.ShowProgress(false);
        mTitleUI.RefreshVersion();
        if (Kernel.patch.needsRestart)
        {
            // The server may already use the new tables, and would refuse requests that follow the old ones.
            SystemUI.Tell(
                "SYSTEM_PATH_TITLE_DOWNLOAD", "SYSTEM_PATH_DESC_RESTART", Kernel.QuitApplication, "SYSTEMPOPUP_SHUTDOWN_BT");
            return;
        }
        if (mBeginPreLoaded)
        {
            ProceedParseDT();
            return;
        }
        Kernel.pack.RegisterPackage(OrvoPath.BUNDLE_DATATABLE);
        Kernel.pack.RegisterPackage(OrvoPath.BUNDLE_LOCALDATA);
        Kernel.pack.LoadRegisteredPackages(mTitleUI.OnDefaultLoadProgress, mPasses.Then(ProceedParseDT));
    }

    void ProceedParseDT()
    {
        mBeginPreLoaded = true;
        if (!mBeginDTLoaded)
        {
            SetState("TITLE_DESC_CHECK_DATA_LOADING");
            if (!Director.ParseData())
                return;
            Director.accountPlatform.InitPlatformUser(PCK_AccountUserInfo);
            mBeginDTLoaded = true;
        }
        OpenPackages();
        if (Director.service.NeedTerms())
            SystemUI.ShowTerms(mPasses.Then(ProceedLogIn));
        else
            ProceedLogIn();
    }

    void ProceedLogIn()
    {
        SetState("TITLE_DESC_CHECK_LOGIN");
        Director.accountPlatform.LoginConditionCheck();
    }

    void SetState(string key) => mTitleUI.SetState(LocalHelper.GetText(key));

    /// <summary>Drops the callbacks that this pass still waits for. Otherwise the next pass would sign in twice.</summary>
    public override void OnStartChange()
    {
        mPasses.StartOver();
        Director.accountPlatform.passes.StartOver();
        ClearForCurtain();
    }

    /// <summary>
    /// Hides the title's logo and status for the scene change: the title lies above the loading screen, which has a logo and a
    /// tip of its own.
    /// </summary>
    void ClearForCurtain()
    {
        if (Director.currSceneChanger is null)
            return;
        mTitleUI.ShowLogo(false);
        mTitleUI.ShowWork(false);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        SystemUI.CloseTitleQuestions();
        mTitleUI.Hide();
        if (Director.curSceneKey == OrvoC.Scenes.Title)
            return; // it only starts over: the island stays
        ObjectHelper.Destroy(mIsland?.Object);
        mIsland = null;
        Director.cam.ctrl.main.Enabled = true;
    }
}
