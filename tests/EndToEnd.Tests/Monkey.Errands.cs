using System.Numerics;
using System.Text.RegularExpressions;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

sealed partial class Monkey
{
    /// <summary>A way to a page that chance alone seldom finds.</summary>
    /// <param name="Page">The page to which the way leads.</param>
    /// <param name="Way">
    /// Its steps from the town: a building's name, a stage's number, the key of a control's text, a pattern for a control's
    /// path, or a word that <see cref="Take"/> knows. One that begins with "?" is not always needed.
    /// </param>
    /// <param name="Orders">The orders that prepare the account for it.</param>
    sealed record Errand(string Page, string Way, string Orders = "");

    const string ToArm = "Armory COMMON_ARMORY Formation/_armsItem/_btnSlot";
    const string ToLab = $"{ToArm} _armsUpgradeButton _resTemplate ?_resTemplate ?_resTemplate COMMON_GOTOLAB";
    const string ToChart = @"btnBattle _toggles\[2 _modes\[2.*_start", ToStage = $"{ToChart} 1";
    const string Attack = "_doAttackBtn ?bt_ok", LevelUp = "_btnUpgrade ?bt_cashOk";
    const string Upgrade = "COMMON_UPGRADE bt_upgrade ?bt_cashOk";
    const string Finish = "?COMMON_UPGRADE ?bt_upgrade ?bt_cashOk COMMON_INSTANT bt_cashOk wait";
    const string Pay = "_btnPrice ?COMMON_INSTANT_BUY STORE_BT_PAY wait";
    const string Rich = "gold=40000 wood=40000 gems=9000";

    /// <summary>Orders for plenty of every part that arms need.</summary>
    static string Parts => string.Join(' ', Enumerable.Range(50009, 6).Select(id => $"material={id}:300"));

    static readonly Errand[] errands =
    [
        new("ui_materialResultPopup", $"{ToLab} _btnCreate ?bt_cashOk", Rich),
        new("ui_armsLvUp", $"{ToArm} _armsUpgradeButton {LevelUp} {LevelUp} {LevelUp}", $"{Rich} {Parts}"),
        new("ui_tooltipTop", $"{ToArm} _armsInfoButton"),
        new("ui_buildingTimeReduction", $"HQ {Upgrade} UI_BT_REDUCE_TIME _btnMax _btnReduction", $"{Rich} item=201:5"),
        new("ui_unlockArms", $"HQ {Finish}", Rich),
        new("ui_lvUpPopup", $"upgradable {Finish}", Rich),
        new("ui_shopBuilding", "btnBuildingShop ?_buildingItem/_btnBuy ?_btnOK"),
        new("ui_mapEdit", "btnMapEditor _btnEdit"),
        new("ui_credit", "menu btnOption UI_OPTION_BT_SUPPORT bt_credit"),
        new("ui_support", "menu btnZephNews"),
        new("ui_nickname", "_infoButton$ _btnChangeNick"),
        new("ui_achievment", "menu btnAchievement ?_btnGet"),
        new("ui_rewardPopup", "menu btnPostBox POSTBOX_CHANGE_PAGE_BUTTON_ITEMS UI_POSTBOX_BT_ALL wait", "letters=12"),
        new("ui_dailyMission", "btnDailyMission ?_rewardReceive"),
        new("ui_tutorialArrow", "btnDailyMission _link wait"),
        new("ui_chatting", "btnChat _inputMessage"),
        new("ui_eventBoxReward", "btnEvent _btnOpen$ wait", "pennants=950"),
        new("ui_tooltipEventSystem", "btnEvent _btnTooltip"),
        new("ui_shop2Popup", "btnShop _categoryTab _productItem/_btnBuy"),
        new("ui_seasonPassUpgrade", $"btnSeasonPass _btnGoToShop _productItem/_btnBuy {Pay}"),
        new("ui_rankGuide", @"btnBattle _toggles\[0 _rewardGuide"),
        new("ui_tooltipRandomBox", $"{ToStage} randomBoxButton"),
        new("ui_tutorialCutScene", $"{ToChart} 4 {Attack} fight", "stages=3 fuel=500"),
        new("ui_gasPackage", $"{ToStage} {Attack}", "fuel=0"),
        new("ui_gasBuy", $"{ToStage} {Attack} back {Attack}", "fuel=0"),
        new("ui_review", $"veteran {ToStage} {Attack} fight _btnPre wait ?_btnTown wait", "fuel=500"),
        new("ui_timeup", $@"btnBattle _toggles\[1 _searchButton wait {Attack} fight", "fuel=500"),
        new("ui_battleReplayResult", "menu btnActionRecord bt_replay watch", "raid=Bo"),
        new("ui_inputFieldPopup", "menu btnActionRecord bt_share", "raid=Bo"),
        new("ui_guildMark", "btnGuild tabFound|_btnSetting _btnMark"),
        new("ui_guildLocation", "btnGuild tabFound|_btnSetting foundation.*_buttonLocation"),
        new("ui_tooltipGuildAdmin", "btnGuild guildMember/_btnMemberItem"),
        new("ui_guildWarMatch", "btnGuild tabWar _ClanWar _welConfirm|_result.startWar"),
        new("ui_guildStorage", "GuildHall GUILDHOUSE_NAME_GUILD_VAULT _collect", "vault=5000"),
    ];

    /// <summary>Runs all errands, each until it has led to its page.</summary>
    public string? Tour() => Watch(() =>
    {
        pilot.SetWorld(null, $"luck={seed}", "town=Dagny", "guild=own", "attended=5"); // the sixth day brings an offer
        pilot.Enter();
        foreach (var errand in errands)
        {
            for (int tries = 0; tries < 12 && !SeenPages.Contains(errand.Page); tries++)
                Do(() => Run(errand));
        }
    });

    void RunErrand() => Run(Pick(errands));

    /// <summary>Runs an errand as far as this account can. Wherever the way ends, the monkey stays for a while.</summary>
    void Run(Errand errand)
    {
        GoHome();
        Note($"sets out for {errand.Page}");
        if (errand.Orders != "")
        {
            Array.ForEach(errand.Orders.Split(' '), order => TryOrder(order));
            pilot.Restart(TimeSpan.Zero); // only a login tells of it
            pilot.Enter();
            GoHome();
        }
        hobby = [$"{errand.Page}/", "bt_ok"];
        foreach (string step in errand.Way.Split(' '))
        {
            if (!Take(step.TrimStart('?')) && step[0] != '?')
            {
                Note($"finds no {step}");
                return;
            }
            pilot.AwaitAnswers();
            pilot.Sleep(0.6);
        }
    }

    /// <summary>Takes one step of an errand. The result is false if that is not possible.</summary>
    bool Take(string step)
    {
        switch (step)
        {
            case "back":
                Escape();
                return true;
            case "wait":
                AwaitCalm();
                return true;
            case "menu":
                return FindLike("btnOption").Count > 0 || Take("btnMeta");
            case "veteran": // in place of ten battles without a restart
                Director.my!.battlePlayedCount = Constants.REVIEW_REQUIRED_BATTLE_COUNT.Max();
                return true;
            case [>= '1' and <= '9', ..] when Director.curSceneKey == OrvoC.Scenes.World:
                pilot.OpenChart();
                if (Take(@"_levelBtns\[0.*_btnLevel")) // the chart remembers the difficulty that the monkey chose last
                {
                    pilot.Sleep(2);
                    pilot.OpenChart();
                }
                pilot.TapStage(uint.Parse(step));
                return true;
            case "fight" when Director.curSceneKey == OrvoC.Scenes.Battle:
                pilot.Fight();
                pilot.AwaitResult();
                return true;
            case "watch" when Director.curSceneKey == OrvoC.Scenes.Replay:
                pilot.AwaitResult();
                return true;
            case "upgradable" when Director.town.buildingCtrls
                .Where(ctrl => ctrl.upgradeInfo.isEnableOrLackRes).MaxBy(ctrl => ctrl.upgradeInfo.nextData!.xpGain) is { } best:
                return Take(best.info.data.sid!);
            case var building when IsIslandFree && Director.town.buildingCtrls.Any(ctrl => ctrl.info.data.sid == building):
                Note($"taps {building}");
                pilot.Tap(building, 1);
                return true;
            default:
                pilot.ReadStoryIfAny();
                if (FindLike(step) is not [_, ..] fitting)
                    return false;
                var (control, point) = Pick(fitting);
                Tap(point, control.Path);
                return true;
        }
    }

    List<(SceneObject Control, Vector2 Point)> FindLike(string step) => pilot.FindControls().FindAll(found =>
        Regex.IsMatch(step, "^[A-Z]+_[A-Z_]+$")
            ? found.Control.GetAllInChildren<Text>().Exists(text => text.Value == LocalHelper.GetText(step))
            : Regex.IsMatch(found.Control.Path, step));
}
