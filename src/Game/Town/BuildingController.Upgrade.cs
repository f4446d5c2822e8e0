using static Orvo.Game.OrvoC;

namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    public sealed partial class BuildingController
    {
        /// <summary>What the next level of a building asks for, and whether the player has it.</summary>
        public sealed class UpgradeInfo
        {
            public UpgradeState state { get; private set; }

            /// <summary>The row of the next level; null at the top level.</summary>
            public BuildingData? nextData { get; private set; }

            public long reqTime { get; private set; }

            /// <summary>
            /// The player level that the upgrade requires. Set only while the player's level is what is missing.
            /// </summary>
            public int reqPlayerLevel { get; private set; }

            /// <summary>
            /// The cost of the upgrade. The cost, what is lacking and what is there are worked out only if all other requirements
            /// are met.
            /// </summary>
            public int[] reqReses { get; private set; } = new int[5];

            /// <summary>The part of the cost that the player has.</summary>
            public int[] deductReses { get; private set; } = new int[5];

            public int[] lackReses { get; private set; } = new int[5];
            public RequiredBuildingInfo[] reqBuildingInfos { get; private set; } = [];
            public RequiredBuildingState reqBuildingState { get; private set; }
            public RequiredBuildingState[] reqBuildingStates { get; private set; } = [];

            public bool isEnable => state == UpgradeState.Enable;
            public bool isLackResource => state == UpgradeState.LackResource;
            public bool isEnableOrLackRes => isEnable || isLackResource;
            public bool isMaxLevel => state == UpgradeState.MaxLevel;
            public bool isReqBuilding => state is UpgradeState.RequireBuildingLevel or UpgradeState.RequireBuildingCount;

            internal void Refresh(BuildingData? next, MyPlayer owner)
            {
                nextData = next;
                state = next is null ? UpgradeState.MaxLevel : CheckRequirements(next, owner) ?? CheckCost(next, owner);
            }

            UpgradeState? CheckRequirements(BuildingData next, MyPlayer owner)
            {
                reqTime = (long)next.buildTime;
                reqBuildingInfos = RequiredHelper.GetRequiredInfos(next);
                reqBuildingStates = RequiredHelper.CheckStates(reqBuildingInfos, owner, out var overall);
                reqBuildingState = overall;
                if (owner.level < next.requirePlayerLv)
                {
                    reqPlayerLevel = next.requirePlayerLv;
                    return UpgradeState.RequirePlayerLevel;
                }
                return overall switch
                {
                    RequiredBuildingState.Level => UpgradeState.RequireBuildingLevel,
                    RequiredBuildingState.Count => UpgradeState.RequireBuildingCount,
                    _ => null,
                };
            }

            UpgradeState CheckCost(BuildingData next, MyPlayer owner)
            {
                reqReses = [.. next.buildCost];
                lackReses = owner.GetLackResources(reqReses);
                deductReses = ResHelper.SubtractSafe(reqReses, lackReses);
                return IsLacking(lackReses) ? UpgradeState.LackResource : UpgradeState.Enable;
            }
        }
    }

    static bool IsLacking(int[] lack) => ResHelper.GetValidResourceCount(lack) > 0;
}
