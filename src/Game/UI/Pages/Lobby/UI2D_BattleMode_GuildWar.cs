using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.WarDisplay;

namespace Orvo.Game;

/// <summary>The tab for guild wars: the state of the war, and the way to it.</summary>
public sealed class UI2D_BattleMode_GuildWar : UI2D_BattleMode.ModeItem
{
    public sealed class GuildWarGuild : WarGuildScore;

    [Wired] Button _start = null!, _findGuild = null!;
    [Wired] Text _guildWarMsg = null!, _guildWarState = null!, _guildWarAtWarState = null!;
    [Wired] SceneObject _guildWarWaiting = null!, _guildWarMatching = null!, _guildWarAtWar = null!, _noGuild = null!;
    [Wired] GuildWarGuild _myGuild = null!, _enemyGuild = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_start, OnGuildWar);
        AddListenerToButton(_findGuild, OnGuildWar);
    }

    public override void Show(Action? onClick)
    {
        base.Show(onClick);
        if (My.joinedGuild)
        {
            War.Refresh();
            War.onChangeInfo += OnChangeGuildWarState;
        }
        OnChangeGuildWarState(false);
    }

    public override void Hide()
    {
        War.onChangeInfo -= OnChangeGuildWarState;
        base.Hide();
    }

    void OnChangeGuildWarState(bool changeStep)
    {
        ShowSummary(_guildWarMsg, _guildWarState, _guildWarAtWarState);
        _noGuild.SetActive(Step is null);
        _findGuild.Object.SetActive(Step is null);
        _start.Object.SetActive(Step is not null);
        _guildWarWaiting.SetActive(Step is CANCEL_MATCH);
        _guildWarMatching.SetActive(Step is REQ_MATCH);
        _guildWarAtWar.SetActive(War.InMatchedStep());
        _myGuild.Apply(War.myGuild);
        _enemyGuild.Apply(War.enemyGuild);
    }

    void OnGuildWar()
    {
        if (GoToWar())
            mOnClick?.Invoke();
    }
}
