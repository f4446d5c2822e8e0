using Orvo.Runtime;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;

namespace Orvo.Game;

/// <summary>How the war of the player's guild stands, and the way to it.</summary>
public sealed class UI2D_BattleMode_GuildWar : UI2D_BattleMode.ModeItem
{
    public sealed class GuildWarGuild
    {
        [Wired] IconSet _emblem = null!;
        [Wired] Text _name = null!, _starCount = null!;

        public void Apply(GuildSupervisor.WarGuildInfo? info)
        {
            _emblem.Apply(info?.markData?.sid ?? GuildHelper.emptyGuildMark);
            _name.Value = Text.WithoutTags(info?.name ?? "");
            _starCount.Value = $"{info?.gainedStar ?? 0}";
        }
    }

    [Wired] Button _start = null!;
    [Wired] Text _guildWarMsg = null!, _guildWarState = null!, _guildWarAtWarState = null!;
    [Wired] SceneObject _guildWarWaiting = null!, _guildWarMatching = null!, _guildWarAtWar = null!, _noGuild = null!;
    [Wired] GuildWarGuild _myGuild = null!, _enemyGuild = null!;

    static GuildSupervisor.WarProcedure War => Director.guild.war;
    static bool IsMaster => My.guildInfo?.GetMyGrade() == (int)GuildHelper.MemberGrade.Master;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_start, OnGuildWar);
    }

    public override void Show(Action? onClick)
    {
        base.Show(onClick);
        if (My.joinedGuild)
        {
            War.UpdateState();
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
        GUILD_WAR_STATE_TYPE? step = My.joinedGuild ? War.step : null;
        Say(_guildWarMsg, LocalHelper.GetText(step switch
        {
            null => "GUILDWAR_MODE_DESC_REQUIRED_JOIN",
            none => IsMaster ? "GUILDWAR_MODE_DESC_DEFAULT" : "GUILDWAR_MODE_DESC_NO_HISTORY",
            END_GW => "GUILDWAR_MODE_DESC_RESULT",
            _ => null,
        }));
        Say(_guildWarState, step switch
        {
            CANCEL_MATCH => LocalHelper.GetText("GUILDWAR_DESC_MATCHCANCEL"),
            PREPARATORY_GW or START_GW => War.GetWarStepText(),
            _ => "",
        });
        _noGuild.SetActive(step is null);
        _guildWarWaiting.SetActive(step is CANCEL_MATCH);
        _guildWarMatching.SetActive(step is REQ_MATCH);
        _guildWarAtWar.SetActive(step is PREPARATORY_GW or START_GW or END_GW);
        _myGuild.Apply(War.myGuild);
        _enemyGuild.Apply(War.enemyGuild);
        _guildWarAtWarState.Value =
            LocalHelper.GetTextFormat("COMMON_REMAIN", TextHelper.GetTimeText2Digit(War.nextStepLeftTime, false));
    }

    static void Say(Text label, string words)
    {
        label.Object.SetActive(words != "");
        label.Value = words;
    }

    void OnGuildWar()
    {
        if (Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep6)
            return;
        var (page, mayGo, whyNot) = My.joinedGuild
            ? ("ui_guildWarMain", IsMaster || War.InMatchedStep(), "ONETEXT_GUILDWAR_DESC_REQUIRED_MATCH")
            : ("ui_guildMain", Director.town.allianceController is not null, "ONETEXT_REQUIRED_GUILDHOUSE");
        if (!mayGo)
        {
            Director.ui.Alarm(LocalHelper.GetText(whyNot), true);
            return;
        }
        Director.ui.Open(page);
        mOnClick?.Invoke();
    }
}
