using Orvo.Runtime;
using static Orvo.Game.MISSION_REWARD_TYPE;
using static Orvo.Game.Packet.SeasonMissionReward;
using static Orvo.Game.UITooltipBase.Type;

namespace Orvo.Game;

/// <summary>
/// One step of the ladder: the required points, the reward for all players, and the one for owners of the pass.
/// </summary>
public sealed class UI2D_SeasonPass_RewardItem : UIBase
{
    const int RewardNormal = 0, RewardPremium = 1;

    [Wired] UI2D_SeasonPass_Reward[] _slots = [];
    [Wired] Text _txtScore = null!;

    public override void Initialize()
    {
        base.Initialize();
        foreach (var slot in _slots)
            slot.Initialize();
    }

    public void InitShow(BattleMissionRewardData? normal, BattleMissionRewardData? premium, int requiredScore)
    {
        Show();
        var own = Director.my!.seasonPassInfo;
        _txtScore.Value = TextHelper.NumberText(requiredScore);
        _slots[RewardNormal].Show(normal, isReached: own.point >= requiredScore, isLocked: false);
        _slots[RewardPremium].Show(premium, isReached: own.point >= requiredScore, isLocked: !own.pass);
    }
}

/// <summary>One reward of a step. A tap claims it if it is available, and otherwise explains it.</summary>
public sealed class UI2D_SeasonPass_Reward : UIBase
{
    const int RewardIconColor_Normal = 0, RewardIconColor_Reward = 1;

    [Wired] IconSet _icon = null!;
    [Wired] Text _txtValue = null!;
    [Wired] Button _btnGet = null!, _btnTooltip = null!;
    [Wired] SceneObject _received = null!, _lock = null!;
    BattleMissionRewardData? mData;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnGet, SendMissionReward);
        AddListenerToButton(_btnTooltip, OpenTooltip);
    }

    public void Show(BattleMissionRewardData? data, bool isReached, bool isLocked)
    {
        mData = data;
        Object.SetActive(isShow = data is not null);
        if (data is null)
            return;
        bool isClaimed = Director.my!.sspReceivedRewards.Contains((int)data.id);
        _icon.Apply(Describe(data).Icon);
        _icon.uiImg.Colour = _icon.Object.Get<ColorSet>()![isClaimed ? RewardIconColor_Reward : RewardIconColor_Normal];
        _txtValue.Value = TextHelper.NumberText(data.missionRewardValue);
        _received.SetActive(isClaimed);
        _lock.SetActive(isLocked);
        _btnGet.IsInteractable = !isClaimed && isReached && !isLocked;
        _btnTooltip.Object.SetActive(!isClaimed && !_btnGet.IsInteractable);
    }

    static (string? Icon, string? Title, string? Desc) Describe(BattleMissionRewardData data) => data.missionRewardType switch
    {
        GEM => Translated(ResHelper.IconName(RESOURCE_TYPE.CASH), "TOP_UI_ETERNALSTONE_TITLE", "TOP_UI_ETERNALSTONE_DESC"),
        EQUIPMENT when DataHelper.GetEquipmentData(data.missionRewardId) is { } item =>
            (item.sid, DataHelper.GetEquipmentName(item), DataHelper.GetEquipmentDesc(item)),
        MATERIAL when DataHelper.GetMateriaData(data.missionRewardId) is { } part =>
            Translated(part.sid, part.nameSid, part.descSid),
        RANDOM_BOX when DataHelper.GetRandomboxData(data.missionRewardId) is { } chest =>
            Translated(chest.sid, chest.nameKey, chest.descKey),
        _ => default,
    };

    static (string?, string?, string?) Translated(string? icon, string? titleKey, string? descKey) =>
        (icon, LocalHelper.GetText(titleKey), LocalHelper.GetText(descKey));

    void OpenTooltip()
    {
        if (!Director.ui.IsShow("ui_seasonPass"))
            return;
        var (_, title, desc) = Describe(mData!);
        Director.tooltip.GetTooltip()?.Show(VerticalLowFirst, _icon.uiImg.Rect, title, desc);
    }

    void SendMissionReward() =>
        ReqSeasonMissionReward.Send((int)mData!.id, SystemUI.Waiting<AnsSeasonMissionReward>(PCK_SeasonMissionReward));

    static void PCK_SeasonMissionReward(AnsSeasonMissionReward ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        UI2D_SeasonPass.TakeClaims(ans);
        Director.my!.OnSSP_SingleReward();
    }
}

/// <summary>A mission that earns points in battle. A tap explains it.</summary>
public sealed class UI2D_SeasonPass_EarnItem : UIBase
{
    /// <summary>The titles of the missions, by <see cref="OrvoC.BattleMissionType"/>.</summary>
    static readonly string[] mEarnItemTitles =
    [
        "UI_BATTLE_MISSION_CONDITION_TITLE_WIN", "UI_BATTLE_MISSION_CONDITION_TITLE_REVENGE",
        "UI_BATTLE_MISSION_CONDITION_TITLE_DESTROY_DEFENSE", "UI_BATTLE_MISSION_CONDITION_TITLE_REMAIN_TIME",
    ];

    [Wired] IconSet _icon = null!;
    [Wired] Button _button = null!;
    [Wired] SceneObject _lock = null!;

    /// <summary>Whether a mission needs the pass. Only the first one does not.</summary>
    public static bool IsLocked(int type) => type > 0 && !Director.my!.seasonPassInfo.pass;

    public void InitShow(int type)
    {
        Show();
        AddListenerToButton(_button, () => OpenTooltip(type));
        _icon.Apply(DataHelper.GetBattleMissionDataList()[type].sid);
    }

    public void SetLock(bool locked) => _lock.SetActive(locked);

    void OpenTooltip(int type)
    {
        var mission = DataHelper.GetBattleMissionDataList()[type];
        string desc = LocalHelper.GetTextFormat(mission.conditionDesc, mission.timeValue);
        if (IsLocked(type))
            desc += "\n\n" + LocalHelper.GetText("UI_BATTLE_MISSION_DESC_REQUIRED_SEASONPASS");
        Director.tooltip.GetTooltip()?.Show(
            VerticalLowFirst, RTM, LocalHelper.GetTextFormat(mEarnItemTitles[type], mission.timeValue), desc);
    }
}
