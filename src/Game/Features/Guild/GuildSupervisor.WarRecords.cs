using System.Buffers.Text;

namespace Orvo.Game;

/// <summary>The client's records of a guild war: both guilds, their members, and the members' battles.</summary>
public sealed partial class GuildSupervisor
{
    /// <summary>The state of one guild in a war.</summary>
    public sealed class WarGuildInfo(GuildWarInfo told)
    {
        public long uid => told.guildIdx;
        public string name => told.g_name;
        public uint emblemID => told.emblemIdx;
        public string tag => told.tag;
        public int gainedStar => told.gwStar;
        public int DestroyEnemyBuildingCount => told.gwBdDestructionCnt;

        /// <summary>The buildings on the guild's own islands.</summary>
        public int TotalBuildingCount => told.gwDbCnt;

        /// <summary>The gold, wood and titanium that the guild's members have won so far.</summary>
        public int[] victoryBonus { get; } = [told.victoryGold, told.victoryWood, told.victoryTitanum];

        public MarkData? markData => field ??= DataHelper.GetGuildMarkData(emblemID);
    }

    /// <summary>A member of either side, with the state of his island.</summary>
    public sealed class GuildWarMemberInfo
    {
        public long uid;
        public string nickName = "";
        public int lv, hqLv, lostStar, destroyedBuildingCount, totalBuildingCount;

        /// <summary>The member's place in the line-up, from 1.</summary>
        public int batchNum;

        /// <summary>The number of attacks that the member has left.</summary>
        public int enableBattleCount;

        /// <summary>One bit for each tile that is still in the fog; null before the first attack.</summary>
        public byte[]? fogInfo;

        /// <summary>The name of the player who is attacking the member's island now; empty if nobody is.</summary>
        public string attackerNick = "";

        public GuildWarMemberInfo(Net.Struct.GuildWarMemberInfo told) => Update(told);

        /// <summary>An entry of the line-up, before the war has begun.</summary>
        public GuildWarMemberInfo(GuildMemberInfo member, int place) =>
            (uid, nickName, lv, batchNum) = (member.uid, member.nickName, member.lv, place);

        public bool isAttacked => attackerNick != "";

        /// <summary>Updates the member from the server's record.</summary>
        /// <returns>Whether the member has attacked, or suffered damage, since the last update.</returns>
        public bool Update(Net.Struct.GuildWarMemberInfo told)
        {
            var before = (lostStar, destroyedBuildingCount, enableBattleCount);
            (uid, nickName, lv, hqLv, batchNum) = (told.uid, told.nick, told.lv, told.hqLv, told.batchNum);
            (lostStar, destroyedBuildingCount, totalBuildingCount) = (told.lostStar, told.destroyedBdCnt, told.bdCnt);
            (enableBattleCount, attackerNick) = (told.battleCnt, told.attackerNick ?? "");
            fogInfo = told.fog is { Length: > 0 } fog && Base64.IsValid(fog) ? ConvertHelper.ToBytes(fog) : null;
            return before != (lostStar, destroyedBuildingCount, enableBattleCount);
        }
    }

    /// <summary>A member's own attack, and the attacks on his island.</summary>
    public sealed record GuildWarMemberHistory(
        long uid, GuildWarBattleHistoryInfo? attHist, GuildWarBattleHistoryInfo?[]? defHist);
}
