namespace Orvo.Game;

// What the end of a battle tells the server. The fields are those of the form, in its order; a list that is null adds nothing.
public sealed partial class BattleSupervisor
{
    /// <summary>The report of a battle against another player.</summary>
    public record struct BattleInfo
    {
        /// <summary>The buildings that were pillaged.</summary>
        public long[]? BID;

        /// <summary>For each: the percent of its hit points that are left, and the gold, wood and titanium taken.</summary>
        public int[]? BHPP, BSG, BSW, BST;

        /// <summary>The gold, wood and titanium that could have been taken.</summary>
        public int SGM, SWM, STM;

        /// <summary>Buildings destroyed, defences in all, defences destroyed, seconds played, battle points used.</summary>
        public int DBTC, DDBTC, DDBC, BT, BP;

        /// <summary>The arms that were used, and how often each.</summary>
        public uint[]? AIDX;
        public int[]? AUC;

        /// <summary>The buildings that were damaged, and the hit points that each has left.</summary>
        public long[]? EBID;
        public int[]? EBHP;

        /// <summary>Where the ground was hit: four numbers a place.</summary>
        public int[]? AAD;

        /// <summary>The events that are running, and the points for each.</summary>
        public uint[]? EVI;
        public int[]? EVP;

        public uint[]? USEDSKILL;
    }

    /// <summary>The report of a battle for a stage; its fields mean what those of <see cref="BattleInfo"/> do.</summary>
    public record struct PVEBattleInfo
    {
        public int DBTC, DDBTC, BT, BP;
        public uint[]? AIDX;
        public int[]? AUC;
        public uint[]? EVI;
        public int[]? EVP;
        public uint[]? USEDSKILL;
    }
}
