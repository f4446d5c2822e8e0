using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>Converts a war to the records of answers.</summary>
static class WarRecords
{
    extension(War war)
    {
        /// <summary>The record of one side; null while the search runs.</summary>
        public Wire.GuildWarInfo? SideRecord(WarSide side)
        {
            if (!war.IsMatched)
                return null;
            var (done, won) = (war.Against(side).Losses, war.WinningsOf(side));
            return new()
            {
                guildIdx = side.Guild, g_name = side.Name, emblemIdx = side.Emblem, tag = side.Tag, gwStar = done.Stars,
                gwBdDestructionCnt = done.Ruins, gwDbCnt = side.Losses.Buildings, victoryGold = won[ResHelper.GOLD],
                victoryWood = won[ResHelper.WOOD], victoryTitanum = won[ResHelper.TITANIUM],
            };
        }

        public Wire.GuildWarMemberInfo?[] MemberRecords(WarSide side, Account reader) =>
        [
            .. side.Members.Select(member => new Wire.GuildWarMemberInfo
            {
                uid = member.Uid, nick = member.Name, lv = member.Level, hqLv = member.Island.Lighthouse.level,
                lostStar = member.Island.Stars, destroyedBdCnt = member.Island.Ruins, bdCnt = member.Island.Total,
                batchNum = war.PlaceOf(member), battleCnt = war.AttacksLeft(member), fog = member.Island.FogText(),
                attackerNick = war.OtherAttackerAt(member, reader)?.Name,
            }),
        ];

        /// <summary>The number of attacks that a member has left; -1 for somebody who is not in the line-up.</summary>
        public int AttacksLeft(WarMember? member) => member is null ? -1 : war.AttackOf(member) is null ? 1 : 0;

        /// <summary>
        /// The captain who is attacking an island now, unless it is the reader: the answer to his own start may have been lost,
        /// and he must be able to retry.
        /// </summary>
        public WarMember? OtherAttackerAt(WarMember defender, Account reader) =>
            defender.HolderAt(NetTimer.Now) is { } holder && holder != reader.Uid ? war.Find(holder) : null;

        public Wire.GuildWarBattleHistoryInfo? AttackRecord(WarAttack? attack, Account reader)
        {
            if (attack is null)
                return null;
            var defender = war.Find(attack.Defender)!;
            return new()
            {
                uid = defender.Uid, nick = defender.Name, attNick = war.Find(attack.Attacker)!.Name, endDate = attack.End,
                battleSessionKey = attack.Key, preStar = attack.StarsBefore, star = attack.Stars,
                destorydBdPreCnt = attack.RuinsBefore, destorydBdCnt = attack.Ruins, bdCnt = defender.Island.Total,
                replayVer = attack.HasReplay ? attack.ReplayVersion ?? reader.ReplayVersion : -1,
                replayPath = attack.HasReplay ? attack.Key : null,
            };
        }

        /// <summary>The war's result as one of its two guilds sees it.</summary>
        public Wire.GuildWarResultHistInfo? ResultRecord(long guild)
        {
            var own = war.Caller.Guild == guild ? war.Caller : war.Rival;
            var other = war.Against(own);
            return new()
            {
                gwResult = war.ResultOf(own), regDate = war.Called, endDate = war.Ended, lv = own.Level,
                gwStar = other.Losses.Stars, gwBdDestructionCnt = other.Losses.Ruins, gwDbCnt = own.Losses.Buildings,
                oppGuildIdx = other.Guild, oppName = other.Name, oppTag = other.Tag, oppEmblemIdx = other.Emblem,
                oppLv = other.Level, oppGwStar = own.Losses.Stars, oppGwBdDestructionCnt = own.Losses.Ruins,
                oppGwDbCnt = other.Losses.Buildings,
            };
        }
    }

    public static string? FogText(this WarIsland island) => island.Fog is null ? null : Convert.ToBase64String(island.Fog);
}
