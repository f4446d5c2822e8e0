using static Orvo.Game.Packet.Building;

namespace Orvo.Game;

/// <summary>
/// The player's actions on buildings. Each one takes effect at once and is told to the server afterwards; its caller has made
/// sure that it is allowed. What the server refuses stays as it is until the next login.
/// </summary>
public sealed partial class TownSupervisor
{
    /// <summary>
    /// The number of new buildings whose uid has not been answered yet, and the step that waits for the last of these answers.
    /// </summary>
    int mUnansweredBuilds;

    Action<AnsBuild>? mOnBuildsAnswered;

    /// <summary>Turns the building that is being placed into a building site.</summary>
    public void BuildUpStartBuildingData(uint dataID, BuildingActor actor, bool cash)
    {
        mPurchasingBuilding = null;
        EndPlacing(actor);
        BuildingBuildStart(dataID, actor, cash);
        Director.ReleaseFixedSelectionState();
    }

    /// <summary>Begins a new building where its actor stands. By cash, gems pay for what is lacking.</summary>
    public void BuildingBuildStart(uint dataID, BuildingActor actor, bool byCash)
    {
        if (DataHelper.GetBuildingData(dataID, OrvoC.BUILDING_BUY_LEVEL) is not { } data)
            return;
        long now = NetTimer.Now;
        var center = actor.centerPoint;
        var record = new OwnBuildingInfo { dataID = data.id, buildStartTime = now, centerPosition = center };
        mPlayer.Add_BuildingInfo(record);
        var ctrl = new BuildingController(this, mPlayer, record, actor);
        mBuildingCtrls.Add(ctrl);
        ctrl.RefreshUpgradeInfo();
        ctrl.Build(now);
        var spent = Pay(data.buildCost, byCash);
        mUnansweredBuilds++;
        if (byCash)
            ReqBuildCash.Send(now, data.id, center, spent, ans => PCK_BuildingBuild(ans, ctrl, center));
        else
            ReqBuild.Send(now, data.id, center, spent, ans => PCK_BuildingBuild(ans, ctrl, center));
        MarkGround(actor, actor.groundPoints, true);
        actor.Play(mMap);
        CallBuildStartEvents(ctrl);
    }

    /// <summary>Handles the answer that assigns a new building's uid, and runs what has waited for it.</summary>
    void PCK_BuildingBuild(AnsBuild ans, BuildingController ctrl, Point2 toldCenter)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
        {
            ctrl.info.uid = ans.building.bid;
            if (ctrl.info.centerPosition != toldCenter)
                SendMove(ctrl);
        }
        if (--mUnansweredBuilds > 0)
            return;
        var waiting = mOnBuildsAnswered;
        mOnBuildsAnswered = null;
        waiting?.Invoke(ans);
    }

    /// <summary>
    /// Runs a step that needs the uids of all buildings. While the server still has to assign some, the player waits: what else
    /// he did meanwhile could take the gems or the engineer that the step counts on.
    /// </summary>
    public void WithUids(Action proceed)
    {
        if (mUnansweredBuilds == 0)
        {
            proceed();
            return;
        }
        mOnBuildsAnswered += SystemUI.Waiting<AnsBuild>(ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS && !Packet.isAnswerLate)
                proceed();
        });
    }

    public void BuildingUpgradeStart(BuildingController? ctrl, bool byCash)
    {
        if (ctrl is not { isConstruction: false, upgradeInfo.nextData: { } next })
            return;
        long now = NetTimer.Now;
        var spent = Pay(next.buildCost, byCash);
        ctrl.Harvest(now, out _, out _); // after paying, when the stores have more room; the server does the same
        ctrl.Build(now);
        if (byCash)
            ReqUpgradeCash.Send(now, ctrl.info.uid, spent, null);
        else
            ReqUpgrade.Send(now, ctrl.info.uid, spent, null);
        CallBuildStartEvents(ctrl);
    }

    /// <summary>Takes a cost from the player, and returns what was taken. By cash, gems pay for what is lacking.</summary>
    Money Pay(int[] cost, bool byCash)
    {
        int[] spent = byCash ? ResHelper.GetDeductRes(cost, mPlayer.GetLackResources(cost)) : cost;
        mPlayer.UseResources(spent);
        return ResHelper.Res2Money(spent);
    }

    void CallBuildStartEvents(BuildingController ctrl)
    {
        EngineerWorkStart(ctrl);
        RefreshTown();
        onBuildingConstructionStart?.Invoke(ctrl);
    }

    /// <summary>Runs an action on a building site; on a new one, once the server has assigned its uid.</summary>
    void AtSite(BuildingController? ctrl, Action<BuildingController> action)
    {
        if (ctrl is { isConstruction: true, isValid: true })
            action(ctrl);
        else if (ctrl is { isConstruction: true })
            WithUids(ActIfValid);

        void ActIfValid()
        {
            if (ctrl is { isConstruction: true, isValid: true }) // the server may have refused it
                action(ctrl);
        }
    }

    /// <summary>Cancels a construction and refunds half of its cost. A new building is removed.</summary>
    public void BuildingConstructionCancel(BuildingController? ctrl) => AtSite(ctrl, Cancel);

    void Cancel(BuildingController ctrl)
    {
        long now = NetTimer.Now;
        bool isBuildUp = ctrl.isBuildUp;
        mPlayer.EarnResources(ResHelper.GetRefund(ctrl.upgradeInfo.nextData!.buildCost));
        ctrl.BuildCancel(now);
        if (isBuildUp)
        {
            RemoveBuilding(ctrl);
            ReqBuildCancel.Send(now, ctrl.info.uid, null);
        }
        else
        {
            ReqUpgradeCancel.Send(now, ctrl.info.uid, null);
        }
        EngineerWorkEnd(ctrl);
        RefreshTown();
        onBuildingConstructionCancel?.Invoke(ctrl);
        if (isBuildUp)
            ctrl.actor.Dispose();
    }

    void RemoveBuilding(BuildingController ctrl)
    {
        mBuildingCtrls.Remove(ctrl);
        mPlayer.Remove_BuildingInfo(ctrl.info);
        if (Director.IsSelected(ctrl.actor))
            Director.selection = null; // first: one that was dragged to a bad place goes back to the tiles that it holds
        if (ctrl.actor.isStabled)
            MarkGround(ctrl.actor, ctrl.actor.groundPoints, false);
    }

    /// <summary>Completes a construction at once, for gems. Its last minutes are free.</summary>
    public void BuildingConstructionComplete(BuildingController? ctrl) => AtSite(ctrl, Finish);

    void Finish(BuildingController ctrl)
    {
        long now = NetTimer.Now;
        var (gems, isFree) = GetFinishPrice(ctrl);
        bool isBuildUp = ctrl.isBuildUp;
        if (!isFree)
            mPlayer.UseCash(gems);
        ctrl.CompleteBuild(now);
        if (isBuildUp)
            ReqBuildConfirmCash.Send(now, ctrl.info.uid, gems, isFree, PCK_BuildingBuildConfirm);
        else
            ReqUpgradeConfirmCash.Send(now, ctrl.info.uid, gems, isFree, PCK_BuildingUpgradeConfirm);
    }

    static (int Gems, bool IsFree) GetFinishPrice(BuildingController ctrl)
    {
        long remaining = ctrl.GetRemainTime(NetTimer.Now);
        return (ResHelper.GetRequiredGem(remaining), TownRules.IsFreeToFinish(remaining));
    }

    /// <summary>Shortens the construction with a number of items. If no time is left, the next step completes it.</summary>
    public void BuildingConstructionAccelerate(
        BuildingController? ctrl, EquipmentData data, int value, Action? onRefused = null) =>
        AtSite(ctrl, site =>
        {
            mPlayer.UseEquipment(data.id, value);
            Director.userEvent.AddDailyMissionValue(DAILYMISSION_TYPE.ITEMUSE, value);
            site.ChangeBuildTime(NetTimer.Now, site.buildStartTime - (long)data.timeValue * value);
            ReqAccelerateBuild.Send(site.info.uid, data.id, value, ans => PCK_BuildingAccelerate(ans, onRefused));
        });

    void PCK_BuildingAccelerate(AnsAccelerateBuild ans, Action? onRefused) =>
        (ans.result == RESULT_CODE.SUCCESS ? mPlayer.onBuildingAccelerate_ReductionComplete : onRefused)?.Invoke();

    /// <summary>Buys the next level with gems alone: it takes no time, no resources and no engineer.</summary>
    public void BuildingUpgradeInstant(BuildingController? ctrl)
    {
        if (ctrl is not { isConstruction: false, upgradeInfo: { isEnableOrLackRes: true, nextData: { } next } })
            return;
        long now = NetTimer.Now;
        int gems = TownRules.InstantPrice(next);
        ctrl.Harvest(now, out _, out _);
        mPlayer.UseCash(gems);
        ctrl.CompleteBuild(now);
        ReqUpgradeInstant.Send(now, ctrl.info.uid, gems, PCK_BuildingUpgradeInstant);
    }

    /// <summary>Collects a building's harvest, and on request that of all buildings that make the same.</summary>
    public void BuildingHarvest(BuildingController? ctrl, bool withAllSameType)
    {
        if (ctrl is null)
            return;
        Harvest(ctrl);
        if (!withAllSameType)
            return;
        foreach (var other in mBuildingCtrls)
        {
            if (other != ctrl && other.buildingType == ctrl.buildingType
                && other.info.data.produceResource == ctrl.info.data.produceResource)
                Harvest(other);
        }

        static void Harvest(BuildingController one)
        {
            if (one.Harvest(NetTimer.Now, out int harvested, out int stored))
                Packet.Harvest.ReqBuilding.Send(NetTimer.Now, one.info.uid, harvested, stored, null);
        }
    }

    /// <summary>Tells the server where a building was put down, if that is a new place.</summary>
    public void BuildingMoveConfirm(BuildingActor? actor)
    {
        if (GetController(actor) is not { } ctrl || ctrl.info.centerPosition == ctrl.actor.centerPoint)
            return;
        ctrl.info.centerPosition = ctrl.actor.centerPoint;
        if (ctrl.isValid)
            SendMove(ctrl);
    }

    static void SendMove(BuildingController ctrl) => ReqMove.Send(ctrl.info.uid, ctrl.info.centerPosition, null);
}
