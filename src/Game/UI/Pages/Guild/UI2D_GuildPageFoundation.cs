using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The form with which a guild is founded. For a member it changes the own guild, except for its name.</summary>
public sealed class UI2D_GuildPageFoundation : UIGuildPage
{
    [Wired] IconSet _markIcon = null!;
    [Wired] Button _btnMark = null!, _buttonLocation = null!, _btnConfirm = null!, _btnSaveSetting = null!;
    [Wired] Text _textLocation = null!, _txtEvent = null!;
    [Wired] UIPS_SelectBox _selectBoxJoinTier = null!, _selectBoxJoinType = null!;
    [Wired] InputField _inputFieldGuildName = null!, _inputFieldtxtGuildDesc = null!;
    [Wired] SceneObject _objBtnConfirm = null!;
    UIPS_ResourceItem mBtnConfirmResItem = null!;

    static GuildSupervisor.GuildSetting Setting => Guilds.setting;

    public override void Initialize()
    {
        base.Initialize();
        mBtnConfirmResItem = _btnConfirm.Object.GetInChildren<UIPS_ResourceItem>(inactiveToo: true)!;
        AddListenerToButton(_btnMark, () => Director.ui.GetUI<UI2D_GuildMarkSelect>("ui_guildMark")?.Show(SetMark));
        AddListenerToButton(_buttonLocation, () => UI2D_GuildLocationSelect.Open(SetRegion));
        AddListenerToButton(_btnConfirm, CreateGuild);
        AddListenerToButton(_btnSaveSetting, ReqSaveSettings);
        AddListenerToInput(_inputFieldtxtGuildDesc, CheckDesc);
        _selectBoxJoinTier.SetSelectBox = static tier => Setting.joinTierID = (uint)tier;
        _selectBoxJoinType.SetSelectBox = static type => Setting.joinType = (int)type;
    }

    public override void Show()
    {
        base.Show();
        (_inputFieldGuildName.Text, _inputFieldtxtGuildDesc.Text) = (Setting.name, Setting.intro);
        SetMark();
        SetRegion();
        _selectBoxJoinTier.Offer(GuildTexts.TierChoices(), Setting.joinTierID);
        _selectBoxJoinType.Offer(GuildTexts.JoinTypeChoices(), Setting.joinType);
        SetConfirmButton();
        _btnSaveSetting.Object.SetActive(My.joinedGuild);
        _objBtnConfirm.SetActive(!My.joinedGuild);
        _inputFieldGuildName.IsInteractable = !My.joinedGuild;
    }

    public override void Hide()
    {
        base.Hide();
        Setting.Reset();
    }

    void SetMark() => _markIcon.Apply(GuildHelper.GetGuildMark(Setting.emblemID));

    void SetRegion() => _textLocation.Value = GuildTexts.Region(Setting.regionID);

    void SetConfirmButton()
    {
        bool isFree = Constants.GUILD_CREATE_COST < 1;
        _txtEvent.Object.SetActive(isFree);
        if (isFree)
            mBtnConfirmResItem.Show(RESOURCE_TYPE.GOLD, LocalHelper.GetText("COMMON_FREE"));
        else
            mBtnConfirmResItem.Show(RESOURCE_TYPE.GOLD, Constants.GUILD_CREATE_COST, setColor: true);
    }

    void CheckDesc(string input) =>
        _inputFieldtxtGuildDesc.Text = ProhibitedWordFilter.ReplaceFilter(OrvoC.TextFilterType.Chat, input);

    void CreateGuild()
    {
        if (!CheckHall())
            return;
        _inputFieldGuildName.Text = GuildRules.TidyName(_inputFieldGuildName.Text);
        if (GuildRules.FindNameFault(_inputFieldGuildName.Text) is { } fault)
        {
            Director.ui.Tell("GUILD_POPUP_TITLE_CREATE_ERROR", fault, isRefusal: true);
            return;
        }
        int[] cost = GuildRules.FoundingCost, lack = My.GetLackResources(cost);
        if (ResHelper.GetTotalValue(lack) == 0)
        {
            ReqCreate(cost);
            return;
        }
        int[] payment = ResHelper.GetDeductRes(cost, lack);
        Director.ui.MBResourceByCash(lack, () => Director.ui.WithGems(payment[ResHelper.CASH], () => ReqCreate(payment)));
    }

    void ReqCreate(int[] resources) =>
        Guilds.ReqCreateGuild(_inputFieldGuildName.Text, _inputFieldtxtGuildDesc.Text, resources, Popup.Show);

    void ReqSaveSettings() => Guilds.ReqSaveGuildSettings(_inputFieldtxtGuildDesc.Text, Popup.UpdateInformation);
}
