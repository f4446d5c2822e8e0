using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The single tile of a section of the woods, which is cleared or restored.</summary>
public sealed partial class UI2D_BuildSelect
{
    sealed class RemoveItem(UI2D_BuildSelect bar, MapSectionObject section) : Type2Item(bar, section.Object)
    {
        /// <summary>
        /// Updates whether the section can be cleared. The first one may be anywhere; all later ones must border on open land.
        /// </summary>
        public override void Refresh()
        {
            string? refusal = !section.CheckObstacleRemoveCount() ? "COMMON_CANNOT_REMOVE_EXHAUSTED"
                : !section.CheckObstacleRemovedAll() && !section.CheckNeighborOpened() ? "COMMON_CANNOT_REMOVE_CONNECT"
                : null;
            mAsset.Show("TownIconRemove", LocalHelper.GetText(refusal ?? "COMMON_REMOVE"));
            mAsset.SetState(refusal is null);
        }

        protected override void OnClick()
        {
            if (DataHelper.GetObstacle(section.obstacleID) is not { } row)
                return;
            if (Lesson == TutorialStep.NewStep2)
                mAsset.SetState(false); // each click counts as one piece
            int[] required = ResHelper.GetResArray(row.requiredResourceType, row.requiredResourceAmount);
            Town.RequestRemoveObstacle(section, row, ResHelper.GetDeductRes(required, My.GetLackResources(required)));
            if (Lesson != TutorialStep.NewStep2)
                return;
            Director.tutorial.subStepCurr++;
            Director.tutorial.GeneralTutorialStart();
        }
    }

    sealed class RestoreItem(UI2D_BuildSelect bar, MapSectionObject section) : Type2Item(bar, section.Object)
    {
        ObstacleData? Row => DataHelper.GetObstacle(section.obstacleID);
        int[] Cost => Row is { } row ? ResHelper.GetResArray(row.requiredResourceType, row.requiredRestoreAmount) : [];

        public override void Refresh() => mAsset.Show("TownIconRestore", LocalHelper.GetText("COMMON_RESTORE"), Cost);

        protected override void OnClick()
        {
            if (Row is not { } row)
                return;
            if (Director.tutorial.isGeneralTutorialState && section.section is { isOccupied: true })
            {
                Director.ui.Refuse(LocalHelper.GetText("ONETEXT_RESTORE_ERRORBUILDING"), true);
                return;
            }
            int[] lacking = My.GetLackResources(Cost), deduction = ResHelper.GetDeductRes(Cost, lacking);
            if (deduction[ResHelper.CASH] < 1)
                Restore();
            else
                Director.ui.MBResourceByCash(lacking, Restore);

            void Restore() =>
                Director.ui.WithGems(deduction[ResHelper.CASH], () => Town.RequestStartRestore(section, row, deduction));
        }
    }
}
