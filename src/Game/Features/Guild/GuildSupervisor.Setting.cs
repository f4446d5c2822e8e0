namespace Orvo.Game;

public sealed partial class GuildSupervisor
{
    /// <summary>
    /// The choices in the form of a guild and in the search filter. What was not chosen reads as the own guild has it, or else
    /// as the first of its table.
    /// </summary>
    public sealed class GuildSetting
    {
        public string name { get => field.Length > 0 ? field : Own?.name ?? ""; set; } = "";
        public string intro { get => field.Length > 0 ? field : Own?.intro ?? ""; set; } = "";
        public uint emblemID { get => field != 0 ? field : Own?.emblemID ?? GuildRules.OfferedMarks()[0].id; set; }
        public uint regionID { get => field != 0 ? field : Own?.regionID ?? GuildRules.AnyRegion; set; }
        public uint joinTierID { get => field != 0 ? field : Own?.joinTierID ?? GuildRules.LowestTier; set; }
        public int joinType { get => field > 0 ? field : Own?.joinType ?? (int)GUILD_JOIN_TYPE.INSTANT; set; }

        /// <summary>Not the own guild's, which would hide the guilds that ask less of new members.</summary>
        public uint joinTierIDForSearch { get => field != 0 ? field : GuildRules.LowestTier; set; }

        /// <summary>Here 0 is a choice: any way of joining.</summary>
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
