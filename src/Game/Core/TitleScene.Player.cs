namespace Orvo.Game;

// The second half of the start: from the server's answer about the player to the town.
public sealed partial class TitleScene
{
    /// <summary>The packages that the game needs beside those of its actors.</summary>
    public static readonly System.Collections.Immutable.ImmutableArray<string> packages =
    [
        OrvoPath.BUNDLE_PATH_UI, OrvoPath.BUNDLE_PATH_SOUND, OrvoPath.BUNDLE_PATH_ENVIRONMENTS, OrvoPath.BUNDLE_PATH_FX,
        OrvoPath.BUNDLE_PATH_MATERIAL, OrvoPath.BUNDLE_PATH_STAGEDATA, OrvoPath.BUNDLE_PATH_SPECIALOBJECTS,
        OrvoPath.BUNDLE_PATH_WORLDMAP, OrvoPath.BUNDLE_PATH_WARDIRECTIONDATA,
    ];

    bool mBeginAssetLoaded, mAwaitsPackages;

    static IEnumerable<string> NeededPackages => DataHelper.GetActorPackages().Concat(packages);

    void PCK_AccountUserInfo(Packet.Account.AnsUserInfo ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
        {
            AccountPlatform.GiveUp();
            return;
        }
        if (!AccountStatuCheck(ans.status))
            return;
        SetState("TITLE_DESC_CHECK_ACCOUNT_DATA");
        try
        {
            TakePlayer(ans);
        }
        catch
        {
            SystemUI.ErrorMessage(RESULT_CODE.ERROR); // it does not fit the tables, and the title must not just stand still
            throw;
        }
        if (mBeginAssetLoaded)
            GoTown();
        else
            LoadAssetBundles();
        HelpShiftManager.instance?.Initialize();
    }

    /// <summary>Whether an account may play. If not, the player is told why.</summary>
    static bool AccountStatuCheck(STATUS status)
    {
        switch (status)
        {
            case STATUS.N:
                return true;
            case STATUS.U:
                SystemUI.DeleteAccountCancel();
                break;
            case STATUS.E or STATUS.P:
                SystemUI.ErrorMessage(RESULT_CODE.ACC_STATUS_SANCTION);
                break;
            case STATUS.S:
                SystemUI.ErrorMessage(RESULT_CODE.ACC_STATUS_SLEEP);
                break;
        }
        return false;
    }

    /// <summary>Fills the player and the supervisors from the login's answer.</summary>
    public static void TakePlayer(Packet.Account.AnsUserInfo ans)
    {
        var my = Director.InitMyPlayer();
        my.Parse(ans);
        my.stageAssetName = Constants.DEFAULT_STAGE_FILENAME;
        my.nickMode = ans.account.nick_mod;
        Director.town.Initialize(my);
        Director.battle.Initialize();
        Director.guild.Initialize(
            ans.gwState, ans.gwSessionkey, ans.nextStepDate, ans.myGuildWarInfo, ans.oppGuildWarInfo, ans.gwReward);
        Director.userEvent.Initialize(my);
        Director.product.RefreshProductData(ans.products);
        Director.tutorial.SetServerTutorialId(ans.tutorial);
        if (!IsLastUser(ans))
        {
            Director.playerPrefs.DeletePlayerPrefs();
            my.OnRecordsWiped();
            Director.generalChat.ReleaseChatInfos(); // it knows which lines are the player's own
        }
        (Options.UserUID, Options.UserSince) = (ans.account.uid, ans.reg);
        Director.ranking.Initialize(ans.curr_season, ans.next_season, ans.roundInfo);
        Options.SetPushPrefs(ans.option);
        my.SetSeasonPass(ans.season_pass);
        my.SetSeasonMissionRewards(ans.season_mission_rewards);
        my.SetReceptibleMissionRewardCnt();
        Director.ads.UpdateAdsInfo(ans.ads.rewards, ans.ads.reset);
        MarketingManager.SetEventLoginTracking();
    }

    /// <summary>
    /// Whether the account is the one that played last on this device. Every world counts its accounts from the same number, so
    /// the date of creation has to agree too.
    /// </summary>
    static bool IsLastUser(Packet.Account.AnsUserInfo ans) =>
        Options.UserUID == ans.account.uid && (Options.UserSince == ans.reg || Options.UserSince == 0);

    /// <summary>
    /// Opens the packages while the player signs in, since they do not depend on the account. Progress is reported only once the
    /// title waits for them.
    /// </summary>
    void OpenPackages()
    {
        mAwaitsPackages = false;
        if (mBeginAssetLoaded || Kernel.pack.nowLoading)
            return;
        foreach (string package in NeededPackages.Where(static package => Kernel.pack.FindPackage(package) is null))
            Kernel.pack.RegisterPackage(package);
        Kernel.pack.LoadRegisteredPackages(OnPackageProgress, static () => Director.PlayTask(UIManager.ReadAhead()));
    }

    void OnPackageProgress(int count, int max, string package, bool start)
    {
        if (mAwaitsPackages)
            mTitleUI.OnLoadProgress(count, max, package, start);
    }

    /// <summary>Waits until all packages are loaded, by means of an empty loading pass that runs after the others.</summary>
    void LoadAssetBundles()
    {
        mAwaitsPackages = true;
        mTitleUI.ShowProgress(Kernel.pack.nowLoading);
        FirebaseManager.Intro.LoadingBegin();
        Kernel.pack.LoadRegisteredPackages(null, mPasses.Then(OnLoadComplete));
    }

    void OnLoadComplete()
    {
        if (NeededPackages.FirstOrDefault(IsDamaged) is { } damaged)
        {
            Kernel.patch.ForgetPackages();
            SystemUI.ShowDataErrorMessage(Path.GetFileNameWithoutExtension(damaged));
            return;
        }
        Director.BuildManager();
        Director.PlayTask(TownScene.ReadAhead());
        mTitleUI.ShowProgress(false);
        mBeginAssetLoaded = true;
        GoTown();
        FirebaseManager.Intro.LoadingEnd();
    }

    /// <summary>
    /// Whether a package was downloaded and yet could not be loaded. A package that the servers never had does not count.
    /// </summary>
    static bool IsDamaged(string package) =>
        Kernel.pack.FindAssetBundle(package) is null && Kernel.patch.HasFetched(package.ToLowerInvariant());

    static void GoTown()
    {
        Director.ResetManager();
        if (Director.tutorial.tutorialUseStepId != TutorialSupervisor.TutorialStep.NewStep0)
            Director.ChangeScene(OrvoC.Scenes.Town, release: false, new TownSceneParam());
        else if (Director.mainProps.showsIntro)
            Director.ChangeScene(OrvoC.Scenes.TutorialDefense);
        else
            Director.tutorial.GeneralTutorialStart();
    }
}
