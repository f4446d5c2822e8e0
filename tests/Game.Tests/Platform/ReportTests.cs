/*
 * Runs deeds of the game and compares the lines that the managers for analytics, attribution,
 * social and support leave in the Reports queue of the context. The cases of the first test share
 * one town and run in the order written, since a deed can be silent because it was reported
 * before. The second test fills the queue beyond its bound.
 */
using static Orvo.Game.Tests.TestTown;
using static Orvo.Game.TutorialSupervisor.TutorialStep;

namespace Orvo.Game.Tests;

/// <summary>Tests what the analytics, attribution, social and support services are told.</summary>
public sealed class ReportTests
{
    /// <summary>
    /// Looked up at each use, because the queue belongs to the current context and each test makes
    /// its own.
    /// </summary>
    static Queue<string> Lines => GameContext.Of<Reports>().All;

    /// <summary>
    /// Fills in the product alone, which is enough for a report; a sale without a product leaves no
    /// line.
    /// </summary>
    static TownSupervisor.SaleProduct Sale(uint id) => new() { productData = DataHelper.GetProductData(id) };

    [Fact]
    public void Each_deed_is_reported_to_its_services()
    {
        using var town = new TestTown();
        GameContext.Of<DeviceLocale>().Set("ko_KR");
        // Read before the deeds, as the last case earns just the experience between this level and
        // the next, and its lines name level + 1.
        int level = My.level;
        // The fields that the sales events have in common at their end, in the order in which they
        // are written.
        string player = $"level={level} hq_level=3";
        (Action Deed, string[] Events)[] cases =
        [
            (() => FirebaseManager.Intro.AccountSignBegin("GAME_CENTER"),
                ["analytics intro account_sign_begin=1 account_sign_type=game_center"]),
            (Director.playerPrefs.DeletePlayerPrefs, []),
            (() => FirebaseManager.Intro.AccountSignBegin("GUEST"), []),
            (() => MarketingManager.SetFbIntroFirstEvent(MarketingManager.FbFirstEvent.GuestLogin), []), // the town was reached
            (() => FirebaseManager.Shop.ViewProduct(Sale(1001)),
                [$"analytics product_view id=1001 store=all code=orvo.gems.80 {player}"]),
            (() => FirebaseManager.Shop.BeginPurchaseProduct(Sale(1001)),
                [$"analytics product_begin_purchase id=1001 store=all code=orvo.gems.80 price_type=purchase price_value=0.99 "
                    + player]),
            (() => FirebaseManager.Shop.PurchaseProduct(Sale(1501)),
                [$"analytics product_purchase id=1501 store=all code= price_type=zephcoin price_value=300 {player}"]),
            (() => FirebaseManager.Shop.PurchaseProduct(new()), []),
            (() => MarketingManager.SetRevenueTracking(4.99, "USD", "a1"),
                ["attribution bought revenue=4.99 currency=USD transaction=a1", "social Purchase value=4.99 currency=USD"]),
            (() => MarketingManager.SetEventCineMatic(MarketingManager.CinematicEventStep.Entry), ["attribution film00"]),
            (() => MarketingManager.SetEventTutorialStepEndTracking(NewStep0),
                ["analytics tutorial_begin", "attribution film03", "analytics tutorial_step step=0"]),
            (() => MarketingManager.SetEventTutorialStepEndTracking(NewStep8),
                ["analytics tutorial_complete", "social TutorialEnd", "attribution step08", "analytics tutorial_step step=8"]),
            (() => MarketingManager.SetEventTutorialStepEndTracking(PartStep_PveStage2),
                ["attribution step14", "analytics tutorial_step step=14"]),
            (() => MarketingManager.SetEventTutorialStepEndTracking(PartStep_Office), ["analytics tutorial_step step=9"]),
            (() => MarketingManager.SetFbHqLevelEvent(20), ["social HQ_20LevelUp", "attribution hqlv20"]),
            (() => MarketingManager.SetFbHqLevelEvent(21), ["social HQ_21LevelUp"]),
            (HelpShiftManager.instance!.RefreshCampaignProperties,
                [$"support properties User ID=1 hqLevel=3 level={level} Guild=no officeCount=2 EventPush=0 NightPush=0"]),
            (() => My.EarnExp(UserLevelHelper.GetMinTotExp(level + 1) - UserLevelHelper.GetMinTotExp(level)),
                [$"social Command_{level + 1}LevelUp", $"analytics level_up level={level + 1} hq_level=3"]),
        ];
        // Emptying the queue first makes each case answer for its own lines alone. Their order
        // counts too, and an empty list demands that the deed stays silent.
        foreach (var (deed, events) in cases)
        {
            Lines.Clear();
            deed();
            Assert.Equal(events, Lines);
        }

        Lines.Clear();
        // Starts the step from level 3 to 4 and ends it at the same moment, without waiting for
        // the building time.
        Town.hqController!.Build(NetTimer.Now);
        Town.hqController.CompleteBuild(NetTimer.Now);
        // Lines that the build leaves earlier are passed over. The level is read anew here,
        // because the last case above has raised it.
        Assert.Equal(
            ["social HQ_4LevelUp", "attribution hqlv04", $"analytics hq_level_up level={My.level} hq_level=4"],
            Lines.TakeLast(3));
    }

    [Fact]
    public void Only_the_last_thousand_lines_are_kept()
    {
        using var context = new GameContext();
        // Each stage leaves one line, so that of stage 1,001 pushes out that of stage 1, and stage
        // 2 becomes the oldest.
        for (uint stage = 1; stage <= 1001; stage++)
            MarketingManager.SetFbPVEStageClear(stage);
        Assert.Equal((1000, "social PVE2StageClear"), (Lines.Count, Lines.Peek()));
    }
}
