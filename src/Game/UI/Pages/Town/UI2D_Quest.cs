using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.ACHIEVMENT_TYPE;

namespace Orvo.Game;

/// <summary>
/// The next goal for new players, beside the town's compass. A tap elsewhere closes the panel and still counts there.
/// </summary>
public sealed class UI2D_Quest : UIPopupBase
{
    const float Margin = 6;

    [Wired] UIRect _body = null!;
    [Wired] Text _txtCurQuestCount = null!;
    [Wired] Text _txtTotQuestCount = null!;
    [Wired] UI2D_Quest_Item _questItem = null!;
    [Wired] UIRaypassButton _clickObj = null!;

    UserGuideQuestInfo mShown;

    /// <summary>
    /// Whether the goal has changed since it was last shown. The server sends the goals with most answers, also with a harvest's.
    /// </summary>
    public bool hasNews => Director.my!.guideQuestInfos is [var goal, ..] && (goal.id, goal.value) != (mShown.id, mShown.value);

    protected override bool IsSilent => true;

    public override void Initialize()
    {
        base.Initialize();
        popupAniType1 = true;
        _clickObj.onClick = OnClickBack;
        _questItem.Initialize();
    }

    public override void Show()
    {
        if (isShow)
            Object.MoveToFront();
        base.Show();
        SetPosition();
        Refresh();
    }

    public void Refresh()
    {
        var my = Director.my!;
        if (!my.hasGuideQuest)
        {
            Hide();
            return;
        }
        _txtCurQuestCount.Value = $"{my.guideQuestCompletedCount + 1}";
        _txtTotQuestCount.Value = $"/{GuideQuestDataCollection.inst.collection.Count}";
        mShown = my.guideQuestInfos![0];
        _questItem.Show(mShown.id, mShown.value);
    }

    /// <summary>Closes the panel for something more important, and opens it again afterwards.</summary>
    public void GiveWay()
    {
        Hide();
        mShown = default;
        Director.my!.isGuideQuestUpdated = true;
    }

    void SetPosition()
    {
        if (Director.ui.IsLoaded<UI2D_TownMain>("ui_townMain") is not { isShow: true } town)
        {
            // Over the result of a battle, the corner is the only place where the panel hides nothing.
            _body.Object.LocalPosition = new Vector3(RTM.Rect.X + Margin, RTM.Rect.Y + RTM.Size.Y - Margin, 0);
            return;
        }
        var (compass, margins) = (town.guideQuestRect, town.GetUIObject("left")!);
        town.RTM.RebuildLayoutNow();
        // The position is relative to its side of the page, which may still be sliding in.
        var middle = margins.ToLocal(compass.Object.ToWorld(new Vector3(compass.Rect.Center, 0)));
        _body.Object.LocalPosition = middle + new Vector3(compass.Size.X, compass.Size.Y / 2, 0);
    }

    void OnClickBack()
    {
        if (!Director.tutorial.isGeneralTutorialState)
            Hide();
    }
}

/// <summary>One goal: its progress, its reward, and a button that claims the reward or leads the way.</summary>
public sealed class UI2D_Quest_Item : UIBase
{
    const int FarewellCutScene = 39;

    [Wired] Text _txtTitle = null!;
    [Wired] Text _txtDesc = null!;
    [Wired] Slider _sldProceed = null!;
    [Wired] Text _txtProceed = null!;
    [Wired] Text _txtReward = null!;
    [Wired] Button _btnRecive = null!;
    [Wired] Button _btnLink = null!;
    UserGuideQuestInfo mInfo;
    GuideQuestData? mData;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnRecive, OnGetReward);
        AddListenerToButton(_btnLink, OnLink);
    }

    public void Show(uint id, long value, bool activeLine = false)
    {
        mInfo = new UserGuideQuestInfo { id = id, value = value };
        mData = DataHelper.GetGuideQuestData(id);
        SetView(mData is not null);
        if (mData is null)
            return;
        SetTexts(mData);
        _btnRecive.IsInteractable = CheckComplete();
        _btnRecive.Object.SetActive(CheckComplete());
        _btnLink.Object.SetActive(!CheckComplete());
    }

    public bool CheckComplete() => mInfo.value >= mData?.achievmentObjectValue;

    public static UXNaviType GetNaviType(ACHIEVMENT_TYPE kind) => kind switch
    {
        USERLEVEL => UXNaviType.USER_INFO,
        BUILDINGLEVEL or BUILDINGUPGRADE => UXNaviType.BUILDING_LEVEL,
        BUILDINGCOUNT => UXNaviType.BUILDING_COUNT,
        ARMSLEVEL => UXNaviType.ARMS_LEVEL,
        >= RESOURCEPILLAGE and <= RESOURCEPILLAGEONCE => UXNaviType.BATTLE_PVP,
        OBSTACLEDELETECOUNT => UXNaviType.OBSTACLE_REMOVE,
        PVEWINSTAGE => UXNaviType.BATTLE_PVE,
        MATERIALCRAFTCOUNT => UXNaviType.MATERIAL_LAB,
        PVEARMSUSE => UXNaviType.ARMS_USE_PVE,
        _ => UXNaviType.TOWN,
    };

    void SetTexts(GuideQuestData data)
    {
        long goal = data.achievmentObjectValue, progress = mInfo.value;
        string goalText = TextHelper.NumberText(goal);
        object?[] words = data.achievmentType switch
        {
            BUILDINGLEVEL or BUILDINGCOUNT or ARMSLEVEL or PVEARMSUSE =>
                [LocalHelper.GetText(DataHelper.GetActorData((uint)data.achievmentObject, 1)?.nameKey), goalText],
            PVEWINSTAGE => [data.achievmentObject],
            _ => [goalText],
        };
        if (data.achievmentType is USERLEVEL or BUILDINGLEVEL or ARMSLEVEL)
            (progress, goal) = (progress >= goal ? 1 : 0, 1); // a level is reached or not
        else
            progress = long.Min(progress, goal);
        _txtTitle.Value = LocalHelper.GetTextFormat(data.nameKey ?? "", words);
        _txtDesc.Value = LocalHelper.GetTextFormat(data.descKey ?? "", words);
        _sldProceed.Value = goal > 0 ? (float)progress / goal : 1;
        _txtProceed.Value = TextHelper.ProgressText(progress, goal, " / ");
        _txtReward.Value = TextHelper.NumberText(data.rewardValue);
    }

    void OnGetReward()
    {
        if (Director.tutorial.isGeneralTutorialState)
            return;
        _btnRecive.IsInteractable = false;
        Packet.GuideGuestReward.ReqGuideQuestReward.Send(
            mInfo.id, SystemUI.Waiting<Packet.GuideGuestReward.AnsGuideQuestReward>(PCK_GetReward));
    }

    void PCK_GetReward(Packet.GuideGuestReward.AnsGuideQuestReward answer)
    {
        if (answer.result != RESULT_CODE.SUCCESS)
            return;
        var my = Director.my!;
        my.EarnResource(RESOURCE_TYPE.CASH, answer.rewardValue);
        if (answer.guideQuestInfos is { Length: > 0 })
            Director.ui.Hide("ui_quest"); // the reward would cover the next goal, which the town announces afterwards
        my.UpdateGuideQuestInfos(answer);
        Director.ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup")
            ?.Show(new RewardInfo(RewardType.Resource, ResHelper.CASH, answer.rewardValue), null);
        if (!my.hasGuideQuest)
            Director.tutorial.PlayTutorialCutScene(FarewellCutScene, static () => Director.ui.Hide("ui_quest"));
    }

    void OnLink()
    {
        if (Director.tutorial.isGeneralTutorialState || mData is null)
            return;
        Director.uxNavi.Go(new UXNaviInfo
        {
            type = GetNaviType(mData.achievmentType),
            targetID = (uint)mData.achievmentObject,
            targetValue = (int)mData.achievmentObjectValue,
        });
    }
}
