using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    /// <summary>After a raid a building mends itself before the player's eyes. The server hears nothing of it.</summary>
    public sealed partial class BuildingController
    {
        /// <summary>Seconds for which the health bar is still shown once it is full.</summary>
        const float REPAIR_DELAY_TIME = 0.3f;

        /// <summary>The share of a building's hit points at which its ruin turns back into the building.</summary>
        const float REPAIR_RUIN_PERCENT = 0.5f;

        float mRepairTime, mRepairAccTime;

        public bool isRepairing { get; private set; }
        public float repairHP { get; private set; }

        bool IsRepairedOnlyMax => info.data is { buildingType: BUILDING_TYPE.DEFENSE, defenseType: DEFENSE_TYPE.MINE };

        void InitRepair()
        {
            isRepairing = info.damagedHP > 0;
            repairHP = info.data.hp - info.damagedHP;
            mRepairTime = (float)info.damagedHP / info.data.hp * Constants.INVADED_PRODUCTION_TIME;
            if (isRepairing)
                ShowRepairHP();
        }

        /// <summary>Repairs the building by one frame: slowly at first, fastest at the end.</summary>
        public void UpdateRepair(float delta)
        {
            mRepairAccTime += delta;
            if (mRepairAccTime > mRepairTime + REPAIR_DELAY_TIME)
            {
                CompleteRepair();
                return;
            }
            float done = mRepairTime > 0 ? SimMath.Clamp01(mRepairAccTime / mRepairTime) : 1;
            repairHP = info.data.hp - MathF.Max(0, MathF.Cos(done * MathF.PI / 2)) * info.damagedHP;
            float ratio = repairHP / info.data.hp;
            if (ratio > REPAIR_RUIN_PERCENT && actor.hp == 0 && !IsRepairedOnlyMax)
                ShowRepairHP();
            actor.SetDamagedFxFactor(ratio);
        }

        public void CompleteRepair()
        {
            isRepairing = false;
            repairHP = info.data.hp;
            ShowRepairHP();
            info.damagedHP = 0;
            town.onBuildingRepaired?.Invoke(this);
        }

        void ShowRepairHP() => actor.SetHP(repairHP, bySelf: true);
    }
}
