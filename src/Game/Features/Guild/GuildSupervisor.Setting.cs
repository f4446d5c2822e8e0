namespace Orvo.Game;

public sealed partial class GuildSupervisor
{
    /// <summary>
    /// The choices in the form of a guild and in the search filter. A choice that was not made has the own guild's value, or else
    /// the first one of its table.
    /// </summary>
    public sealed class GuildSetting
    {
        public string name { get => field.Length > 0 ? field : Own?.name ?? ""; set; } = "";
        public string intro { get => field.Length > 0 ? field : Own?.intro ?? ""; set; } = "";
        public uint emblemID { get => field != 0 ? field : Own?.emblemID ?? GuildRules.OfferedMarks()[0].id; set; }
        public uint regionID { get => field != 0 ? field : Own?.regionID ?? GuildRules.AnyRegion; set; }
        public uint joinTierID { get => field != 0 ? field : Own?.joinTierID ?? GuildRules.LowestTier; set; }
        public int joinType { get => field > 0 ? field : Own?.joinType ?? (int)GUILD_JOIN_TYPE.INSTANT; set; }

        /// <summary>
        /// The lowest tier for the search. Its default is not the own guild's, which would hide the guilds that accept lower
        /// ones.
        /// </summary>
        public uint joinTierIDForSearch { get => field != 0 ? field : GuildRules.LowestTier; set; }

        /// <summary>The way of joining for the search, in which 0 stands for any.</summary>
        public int JoinTypeForSearch { get => field >= 0 ? field : Own?.joinType ?? 0; set; }

        public int MemberCnt { get; set; }

        static MyGuildInfo? Own => My.guildInfo;

        public void Reset()
        {
            name = intro = "";
            emblemID = regionID = joinTierID = joinTierIDForSearch = 0;
            joinType = JoinTypeForSearch = MemberCnt = 0;
        }
    }
}
