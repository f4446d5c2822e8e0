namespace Orvo.Game;

/// <summary>What a battle of a guild war needs of it.</summary>
public sealed partial class GuildSupervisor
{
    /// <summary>How one guild stands in a war.</summary>
    public sealed partial class WarGuildInfo
    {
        /// <summary>The gold, wood and titanium that its members have won so far.</summary>
        public int[] victoryBonus { get; set; } = new int[ResHelper.MAX_PILLAGE_RES];
    }

    public sealed partial class WarProcedure
    {
        public WarGuildInfo? myGuild { get; set; }

        public void ReqBattleEnd(
            Player enemy, string battleSession, int star, long[] info_EBID, int[] info_EBHP, byte[]? coverInfo,
            Action<Packet.GuildWar.AnsBattleEnd>? onEnd) =>
            Packet.GuildWar.ReqBattleEnd.Send(
                enemy.uid, battleSession, star, info_EBID, info_EBHP, Convert.ToBase64String(coverInfo ?? []), onEnd);
    }
}
