using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.WarDisplay;

namespace Orvo.Game;

/// <summary>
/// The war room. Before a war the master starts the search here; from the day of preparation on it shows the state of both
/// guilds, the islands of one side, and finally the result.
/// </summary>
public sealed partial class UI2D_GuildWarMain : UIPopupBase
{
    /// <summary>One guild's half of the score board.</summary>
    public sealed class InformationElements
    {
        [Wired] Text _name = null!, _progressNum = null!, _achieve = null!;
        [Wired] IconSet _mark = null!;
        [Wired] SceneObject _stateObj = null!;
        [Wired] Slider _progress = null!;
        [Wired] Animator _stateAni = null!;
        int preGainedStarCount;

        public void Show(bool showState, GuildSupervisor.WarGuildInfo? info, float destructionPerc)
        {
            ShowGuild(info, _mark, _name);
            _stateObj.SetActive(showState);
            if (!showState)
                return;
            int gained = info?.gainedStar ?? 0, max = GuildSupervisor.WarProcedure.GetMaxStar();
            _progress.Value = (float)gained / max;
            _progressNum.Value = $"{gained} / {max}";
            _achieve.Value = Percent(destructionPerc);
            if (gained != preGainedStarCount)
                _stateAni.SetTrigger(ani_information_side_add);
            preGainedStarCount = gained;
        }
    }

    public sealed class WarResult
    {
        [Wired] public IconSet myClanEmblem = null!, enemyClanEmblem = null!;
        [Wired] public Text myClanName = null!, enemyClanName = null!, result = null!;
        [Wired] public Text myScore = null!, enemyScore = null!, myDestruction = null!, enemyDestruction = null!;
        [Wired] public SceneObject rewardsTM = null!, rays = null!, plainRibbon = null!, lostRibbon = null!;
        [Wired] public UIPS_ResourceItem rewardPrefab = null!;
        [Wired] public Button showMap = null!, startWar = null!;
    }

    const string ani_intro_prepare = "Prepare", ani_intro_War = "War", ani_intro_WarEnd = "WarEnd";
    const string ani_information_side_add = "add";

    [Wired] Button _close = null!, _showResult = null!, _chatOpen = null!, _mapEdit = null!;
    [Wired] Animator _introAni = null!;
    [Wired] SceneObject _information = null!, _remainTimeObj = null!, _victoryBonus = null!, _victoryTM = null!;
    [Wired] Text _remainTime = null!, _State = null!, _viewClanName = null!, _mapEditAlarmNum = null!, _defeatNote = null!;
    [Wired] IconSet _viewClanMark = null!;
    [Wired] InformationElements _myInfo = null!, _enemyInfo = null!;
    [Wired] UIPS_ResourceItem _victoryPrefab = null!;
    [Wired] SceneObject _match = null!, _welcomePage = null!, _welPause = null!, _searchingPage = null!, _resultPage = null!;
    [Wired] Button _welConfirm = null!, _searchCancel = null!;
    [Wired] UIInfiniteScroll _entryMemebers = null!;
    [Wired] SceneObject? _chatBadge;
    [Wired] WarResult _result = null!;

    ItemList<UIPS_ResourceItem> mVictoryItems = null!, mRewardItems = null!;
    SceneTask? mPolling;
    long mShownLeftTime;
    int mShownMapSlot;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_close, Hide);
        AddListenerToButton(_welConfirm, OnWelcome);
        AddListenerToButton(_searchCancel, OnSearchCancel);
        AddListenerToButton(_chatOpen, OnOpenChat);
        AddListenerToButton(_mapEdit, OnMapEdit);
        AddListenerToButton(_showResult, ShowResult);
        AddListenerToButton(_result.showMap, HideResult);
        AddListenerToButton(_result.startWar, StartGuildWar);
        _entryMemebers.Bind<UI2D_GuildWarMain_EntryMemberItem>(OnEntryMemberFill);
        (mVictoryItems, mRewardItems) = (new(_victoryPrefab, _victoryTM), new(_result.rewardPrefab, _result.rewardsTM));
        InitializeMap();
    }

    public override void Show()
    {
        if (isShow)
            return;
        base.Show();
        var unread = Director.guildChat.unreadMsg;
        unread.OnUpdateBadge += UI_SetChatBadge;
        UI_SetChatBadge(unread.viewBadge);
        InitStage(false);
        SetInformation();
        SetMatch();
        SetMatchInfo();
        SetViewClan();
        ReleasePlayer();
        HideResult();
        mPolling = StartTask(UpdateMapInfoProcedure());
        War.onChangeInfo += OnChangeMapInfo;
        PlayIntroAni();
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        War.onChangeInfo -= OnChangeMapInfo;
        Director.guildChat.unreadMsg.OnUpdateBadge -= UI_SetChatBadge;
        mPolling?.Stop();
        ReleasePlayer();
        base.Hide();
    }

    public override void OnBackButton()
    {
        if (_resultPage.Active)
            HideResult();
        else
            Hide();
    }

    IEnumerator UpdateMapInfoProcedure()
    {
        while (isShow)
        {
            if (War.InMatchedStep() && War.nextStepLeftTime != mShownLeftTime)
                SetRemainTime();
            if (Director.my!.saveGuildMapSlot != mShownMapSlot)
                SetMapEdit();
            // The resource bar of a popup above this page covers the place of the button.
            _changeSide.Object.SetActive(War.InMatchedStep() && Director.ui.topPopup is not { visibleResource: true });
            War.Update(mCurSideIsMine);
            yield return null;
        }
    }

    void OnChangeMapInfo(bool changeStep)
    {
        if (changeStep)
        {
            ReleasePlayer();
            HideResult();
            if (War.step == none && !IsMaster)
            {
                Hide();
                return;
            }
            PlayIntroAni();
            SetMatchInfo();
        }
        SetInformation();
        SetMatch();
        SetViewClan();
        SetPlayers(mCurSideIsMine);
    }

    void PlayIntroAni()
    {
        if (!War.InMatchedStep())
            return;
        _introAni.SetTrigger(
            War.step switch { PREPARATORY_GW => ani_intro_prepare, START_GW => ani_intro_War, _ => ani_intro_WarEnd });
    }

    void UI_SetChatBadge(bool view) => _chatBadge?.SetActive(view);

    void SetInformation()
    {
        bool matched = War.InMatchedStep();
        foreach (var part in (SceneObject[])[_information, _victoryBonus, _remainTimeObj])
            part.SetActive(matched);
        _showResult.Object.SetActive(matched && War.step == END_GW);
        SetMapEdit();
        if (!matched)
            return;
        SetRemainTime();
        _State.Value = War.GetWarStepText();
        _myInfo.Show(War.step > PREPARATORY_GW, War.myGuild, War.CalcDestructionPerc(true));
        _enemyInfo.Show(War.step > PREPARATORY_GW, War.enemyGuild, War.CalcDestructionPerc(false));
        ShowWinnings(mVictoryItems);
        TellDefeatShare();
    }

    /// <summary>Says what a defeat brings. Until the war is over, the winnings are shown as after a victory.</summary>
    void TellDefeatShare()
    {
        bool isOver = War.step == END_GW;
        _defeatNote.Object.SetActive(!isOver || Outcome == GUILD_WAR_RESULT_TYPE.lose);
        _defeatNote.Value = LocalHelper.GetTextFormat(
            isOver ? "GUILDWAR_DESC_DEFEATED" : "GUILDWAR_DESC_DEFEAT", (int)(Constants.CLANWAR_DEFEAT_BONUS_RATIO * 100));
    }

    void SetRemainTime()
    {
        mShownLeftTime = War.nextStepLeftTime;
        _remainTime.Value = TextHelper.GetTimeText2Digit(mShownLeftTime, false);
    }

    /// <summary>Updates the button for the war layout, which shows the number of buildings that the layout leaves out.</summary>
    void SetMapEdit()
    {
        var my = Director.my!;
        mShownMapSlot = my.saveGuildMapSlot;
        _mapEdit.Object.SetActive(War.step == PREPARATORY_GW);
        int leftOut = my.notSetGuildMapYet ? 0 : Director.town.GetMapSlotRemainBuildingCnt(my.saveGuildMapSlotIndex);
        _mapEditAlarmNum.Value = $"{leftOut}";
    }

    static void ShowWinnings(ItemList<UIPS_ResourceItem> items)
    {
        items.Clear();
        foreach (var type in Prizes)
            items.Next().Show(type, War.myGuild?.victoryBonus[(int)type] ?? 0, setColor: false);
    }

    /// <summary>
    /// Shows the rewards of the war. Beside those that do not fit into the player's vault, it shows the vault's capacity.
    /// </summary>
    void ShowReward()
    {
        ShowWinnings(mRewardItems);
        int[] room = Director.my!.hqInfo!.data.clanBonusStorageResource;
        foreach (var type in Prizes)
        {
            if (War.myGuild?.victoryBonus[(int)type] is { } won && won > room[(int)type])
                mRewardItems[(int)type].Set(LocalHelper.GetTextFormat(
                    "GUILDWAR_RESULT_VAULT_LIMIT", TextHelper.NumberText(won), TextHelper.NumberText(room[(int)type])));
        }
    }

    void SetViewClan()
    {
        if (War.InMatchedStep())
            ShowGuild(mCurSideIsMine ? War.myGuild : War.enemyGuild, _viewClanMark, _viewClanName);
    }

    void SetMatch()
    {
        _match.SetActive(War.step is none or CANCEL_MATCH or REQ_MATCH);
        _welcomePage.SetActive(War.step is none or CANCEL_MATCH);
        _welConfirm.Object.SetActive(War.step == none);
        _welPause.SetActive(War.step == CANCEL_MATCH);
        _searchingPage.SetActive(War.step == REQ_MATCH);
        if (War.step != REQ_MATCH)
            return;
        _searchCancel.Object.SetActive(IsMaster);
        _entryMemebers.InitData(War.entryMembers.Count);
    }

    /// <summary>
    /// Shows the members who were entered for the search. If that began elsewhere, or before this login, only the server knows
    /// them.
    /// </summary>
    void SetMatchInfo()
    {
        if (War.step == REQ_MATCH && War.entryMembers.Count == 0)
            War.ReqMatchInfo(_ => SetMatch());
    }

    static void OnEntryMemberFill(UI2D_GuildWarMain_EntryMemberItem row, int index)
    {
        if (index < War.entryMembers.Count) // a closed page may know of more than there are now
            row.Show(War.entryMembers[index]);
    }

    static void OnWelcome()
    {
        if (IsMaster)
            Director.ui.Show("ui_guildWarMatch");
    }

    static void OnSearchCancel()
    {
        if (!IsMaster)
            return;
        Director.ui.MessageBox(new MessageBoxParam
        {
            popupType = OrvoC.PopupTypes.YESNO,
            title = LocalHelper.GetText("GUILDWAR_POPUP_TITLE_CANCEL_MATCH"),
            subTxt = LocalHelper.GetText("GUILDWAR_POPUP_DESC_CANCEL_MATCH"),
            button1Txt = LocalHelper.GetText("GUILDWAR_POPUP_BT_CONTINUE_MATCH"),
            button2Txt = LocalHelper.GetText("GUILDWAR_POPUP_BT_CANCEL_MATCH"),
            button2Action = CancelSearch,
        });

        // The opponent may have been found while the question was open, and that war must not be dropped.
        static void CancelSearch()
        {
            if (War.step == REQ_MATCH)
                War.ReqMatchCancel(null);
        }
    }

    void OnOpenChat()
    {
        ReleasePlayer();
        Director.ui.GetUI<UI2D_Chatting>("ui_chatting")?.Show(ChatHelper.ChatKind.GUILD);
    }

    void OnMapEdit()
    {
        ReleasePlayer();
        Director.ui.Show("ui_mapMain");
    }

    void ShowResult()
    {
        ReleasePlayer();
        _resultPage.SetActive(true);
        SetResultTitle();
        ShowReward();
        _result.startWar.Object.SetActive(IsMaster);
    }

    static (int Stars, float Ruins) ScoreOf(bool isMine) =>
        ((isMine ? War.myGuild : War.enemyGuild)?.gainedStar ?? 0, War.CalcDestructionPerc(isMine));

    static GUILD_WAR_RESULT_TYPE Outcome => BattleRules.WarResult(ScoreOf(true), ScoreOf(false));

    void SetResultTitle()
    {
        var (mine, theirs, outcome) = (ScoreOf(true), ScoreOf(false), Outcome);
        ShowGuild(War.myGuild, _result.myClanEmblem, _result.myClanName);
        ShowGuild(War.enemyGuild, _result.enemyClanEmblem, _result.enemyClanName);
        _result.rays.SetActive(outcome == GUILD_WAR_RESULT_TYPE.win);
        _result.plainRibbon.SetActive(outcome != GUILD_WAR_RESULT_TYPE.lose);
        _result.lostRibbon.SetActive(outcome == GUILD_WAR_RESULT_TYPE.lose);
        _result.result.Value = outcome switch
        {
            GUILD_WAR_RESULT_TYPE.win => LocalHelper.GetText("GUILDWAR_POPUP_TITLE_WARRESULT_WIN"),
            GUILD_WAR_RESULT_TYPE.lose => LocalHelper.GetText("GUILDWAR_POPUP_TITLE_WARRESULT_LOSE"),
            _ => LocalHelper.GetText("GUILDWAR_POPUP_TITLE_WARRESULT_DRAW"),
        };
        (_result.myScore.Value, _result.myDestruction.Value) = ($"{mine.Stars}", Percent(mine.Ruins));
        (_result.enemyScore.Value, _result.enemyDestruction.Value) = ($"{theirs.Stars}", Percent(theirs.Ruins));
    }

    void HideResult() => _resultPage.SetActive(false);

    void StartGuildWar()
    {
        if (!IsMaster)
            return;
        HideResult();
        OnWelcome();
    }
}

/// <summary>A member who was entered for the search.</summary>
public sealed class UI2D_GuildWarMain_EntryMemberItem : UIBase
{
    [Wired] Text _no = null!, _name = null!;

    public void Show(GuildSupervisor.GuildWarMemberInfo info)
    {
        Show();
        (_no.Value, _name.Value) = ($"{info.batchNum}", Text.WithoutTags(info.nickName));
    }
}
