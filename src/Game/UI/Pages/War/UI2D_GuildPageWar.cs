using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.WarDisplay;

namespace Orvo.Game;

/// <summary>The guild's war tab: the state of the war and the way to it, with the past wars beside them.</summary>
public sealed class UI2D_GuildPageWar : UIGuildPage
{
    public sealed class ClanWarGuild : WarGuildScore;

    [Wired] Button _ClanWar = null!;
    [Wired] Text _ClanWarMsg = null!, _ClanWarState = null!, _ClanWarAtWarState = null!;
    [Wired] SceneObject _ClanWarWaiting = null!, _ClanWarMatching = null!, _ClanWarAtWar = null!;
    [Wired] ClanWarGuild _MyClan = null!, _EnemyClan = null!;
    [Wired] UIGuildPage _warRecordList = null!;

    public override void Initialize()
    {
        base.Initialize();
        _warRecordList.Initialize();
        _warRecordList.InitView();
        AddListenerToButton(_ClanWar, OnClanWar);
    }

    public override void Show()
    {
        base.Show();
        _warRecordList.Show();
        War.onChangeInfo -= OnChangeGuildWarState;
        if (Director.my!.joinedGuild)
        {
            War.Refresh();
            War.onChangeInfo += OnChangeGuildWarState;
        }
        OnChangeGuildWarState(false);
    }

    public override void Hide()
    {
        War.onChangeInfo -= OnChangeGuildWarState;
        _warRecordList.Hide();
        base.Hide();
    }

    void OnChangeGuildWarState(bool changeStep)
    {
        ShowSummary(_ClanWarMsg, _ClanWarState, _ClanWarAtWarState);
        _ClanWarWaiting.SetActive(Step is CANCEL_MATCH);
        _ClanWarMatching.SetActive(Step is REQ_MATCH);
        _ClanWarAtWar.SetActive(War.InMatchedStep());
        _MyClan.Apply(War.myGuild);
        _EnemyClan.Apply(War.enemyGuild);
        if (changeStep && Step is END_GW && Popup.isShow)
            Popup.UpdateGuild(_warRecordList.Show); // it has one war more
        _ClanWar.IsInteractable = IsMaster || Step is not (none or CANCEL_MATCH);
    }

    static void OnClanWar() => GoToWar();
}
