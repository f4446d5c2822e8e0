/*
 * Opens a page by name on top of the running game, so that it can be looked at without playing up
 * to it. Open finds the page object, and a switch on its type chooses the call that shows it, with
 * arguments made up here or taken from the loaded tables, the player and the town. Those calls
 * read Director.ui, Director.town and Director.my, so the town must be up before the first one.
 * FirstScene hands Open to Workshop.Install when the host settings include the tools.
 */
using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.UITooltipBase.Type;

namespace Orvo.App;

/// <summary>Opens a page in a running town by its name. A page that needs data to show gets a realistic sample.</summary>
public static class PageSamples
{
    const uint StageWithRules = 11, PiratesStory = 206;

    /// <summary>
    /// The nine entries add up to 100: 10 + 10 + 5 + 5 + 5 + 65, with three zeros between them.
    /// Keep that sum when changing one.
    /// </summary>
    static readonly int[] chances = [10, 10, 0, 5, 5, 5, 0, 0, 65];

    /// <summary>
    /// Looked up anew on each use, so the tooltips point at the button of the present main page.
    /// That page must exist, as the exclamation marks check nothing at run time.
    /// </summary>
    static UIRect Target => Director.ui.GetUI("ui_townMain")!.GetUIComponent<UIRect>("btnShop")!;
    static TownSupervisor.BuildingController Lighthouse => Director.town.hqController!;

    /// <returns>False if there is no such page.</returns>
    public static bool Open(string name)
    {
        // Names that UIElementData knows as pages come from the game's own UI; other names are
        // left to Workshop. A null from either ends in the first case.
        switch (UIElementData.IsPage(name) ? Director.ui.GetUI(name) : Workshop.FindPage(name))
        {
            case null:
                return false;
            case UI2D_MessageBox:
                Director.ui.MBResourceByCash([760_000, 760_000, 48_000, 160, 0], null);
                break;
            case UI2D_Alarm alarm:
                alarm.Notice(LocalHelper.GetText("ONETEXT_COPY_COMPLETE"));
                break;
            case UI2D_ReceivePopup receive:
                receive.Show(LocalHelper.GetText("UI_REDEEM_TITLE"), Rewards(), null);
                break;
            case UI2D_RewardPopup rewards:
                // Multiplication binds before the shift, so each type gets a quarter of the one
                // before, rounded down: 25000, 6250, 1562, 390.
                var rows = Enumerable.Range(0, ResHelper.MAX).ToDictionary(
                    type => type,
                    List<string> (type) => [ResHelper.IconName(type), TextHelper.NumberText(25_000 >> 2 * type)]);
                rewards.SetInfo(new() { title = LocalHelper.GetText("TOWN_POST"), Rewards = rows, okAction = rewards.Hide });
                break;
            case UI2D_CutScene story:
                story.PlayCutScene(PiratesStory, null);
                break;
            case UI2D_InputFieldPopup share:
                share.Show(new(Director.my!.uid, Kernel.version.replayVersion, "sample", "Coral Vex", "", 0, 3, "A"), null);
                break;
            case UI2D_Review review:
                review.Show(null);
                break;
            case UI2D_NoticePopup notices:
                notices.Show(false, null);
                break;
            case SupportPage:
                HelpShiftManager.instance!.ShowFAQs();
                break;
            case UI2D_Nickname nickname:
                nickname.Show(null);
                break;
            case UI2D_LevelUpPopup levelUp:
                levelUp.Show(LevelUpPopupInfo.For(Director.my!.level - 1, Director.my.level));
                break;
            case UI2D_UnLockArms unlocked:
                unlocked.Show([.. Director.town.armsInfos.Keys.Take(2)]);
                break;
            case UI2D_BuildSelect bar:
                bar.Show(Lighthouse, null);
                break;
            case UI2D_Building building:
                building.Show(Lighthouse, isUpgrade: true);
                break;
            case UI2D_BuildingTimeReduction hammers:
                hammers.Show(Lighthouse);
                break;
            case UI2D_Match match:
                match.Show(OrvoC.BattleType.Single, stageData: DataHelper.GetWorldmapData(StageWithRules));
                break;
            // Without a record the guard fails and the page falls to the last case, a plain Show.
            // The session is set before Show, which is given no record itself.
            case UI2D_InvadedRecord report when Director.my!.defRecords is [var latest, ..]:
                Director.my.latestDefBattleSession = latest.bsk;
                report.Show(null);
                break;
            case UI2D_Tooltip:
                var row = Lighthouse.info.data;
                Director.tooltip.Tell(Target, row.nameKey, row.descKey, onLink: static () => { });
                break;
            case UI2D_TooltipRandomBox chest:
                // Takes the box with the highest totalCount; the table must have a row, since
                // MaxBy gives null for none.
                chest.Show(VerticalFirst, Target, RandomboxDataCollection.inst.FirstRows().MaxBy(box => box.totalCount)!);
                break;
            case UI2D_TooltipEventSystem legs when Director.userEvent.CurEventInfos is [var listed, ..]:
                legs.Show(HorizonFirst, Target, 0, listed, true);
                break;
            // The guard only ensures an event; its first group and first section are taken by
            // index and must exist.
            case UI2D_EventBoxReward box when Director.userEvent.CurEventInfos is [var listed, ..]:
                box.Show(listed.data.id, listed.curGroupInfos[0].curSectionInfos[0].data.id, 5, null);
                break;
            case UI2D_TooltipPart parts:
                parts.Show(HorizonFirst, Target, chances);
                break;
            case UI2D_TooltipPart2 table:
                // The second row is a reversed copy, so the shared array keeps its order.
                table.Show(VerticalLowFirst, Target, [chances, [.. chances.Reverse()]], false);
                break;
            case UI2D_GuildMarkSelect marks:
                marks.Show(null);
                break;
            case UI2D_GuildLocationSelect regions:
                regions.Show(null);
                break;
            case UI2D_Timeup banner:
                banner.Show(OrvoC.BattleEndType.TimeOver, null);
                break;
            case UI2D_BattleStartMatch banner:
                banner.Show(banner.Hide);
                break;
            case UI2D_BattleCount count:
                count.Show(null);
                break;
            case UI2D_BattleResultInfo result:
                result.Show(RankedBattle(), null, (_, _, _) => result.Hide());
                break;
            case UI2D_SeasonRoundNotice notice:
                notice.Show(2, RankingHelper.GetTierPointByGroupRank(3), RankingHelper.GetZephCoinByGroupRank(3));
                break;
            case UI2D_PVPMatchResult promotion:
                var (passed, reached) = (DataHelper.GetTierData(700), DataHelper.GetTierData(900));
                promotion.Show(true, reached.id, [RewardOf(passed), RewardOf(reached)]);
                break;
            // Matches whatever is left, even null, so it must stay last and the null case must
            // stay.
            case var page:
                page.Show();
                break;
        }
        return true;
    }

    /// <summary>
    /// The ids come from the loaded tables rather than being written here, so they name existing
    /// rows.
    /// </summary>
    static RewardInfo[] Rewards() =>
    [
        new(RewardType.Resource, ResHelper.GOLD, 12_500),
        new(RewardType.Materia, MaterialDataCollection.inst.FirstRows()[^1].id, 3),
        new(RewardType.Equipment, DataHelper.GetEquipmentAcceleratorData()[0].id, 2),
    ];

    static Game.Net.Struct.SeasonTierRewardInfo RewardOf(InvadePVPClassData tier) =>
        new() { tier = tier.id, cash = tier.rankTierRewardValue };

    /// <summary>
    /// The figures agree with each other: 200 + 340 + 0 gives the total of 540, and 2180 + 540
    /// gives 2720. Change them together.
    /// </summary>
    static BattleResult RankedBattle() => new()
    {
        battleType = OrvoC.BattleType.Ranked, starPoint = 2, roundPointEnable = true, gainedRoundPoint = [200, 340, 0],
        totalRoundPoint = 540, preCumRoundPoint = 2180, curCumRoundPoint = 2720, preRank = 12, curRank = 9,
        preTierPoint = 85, curTierPoint = 117, acquireZephCoin = 12, totalZephCoin = 340,
    };
}
