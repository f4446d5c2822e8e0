using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Whether an island of a guild war can be attacked, or why not.</summary>
public enum GuildWarBattleMatch { Enable, NotWarDay, MyGuildMember, ImNotWarMember, DestroyAll, Attacked, Disable }

/// <summary>What a battle of a guild war needs of it.</summary>
public sealed partial class GuildSupervisor
{
    /// <summary>How one guild stands in a war.</summary>
    public sealed partial class WarGuildInfo(GuildWarInfo told)
    {
        public string name => told.g_name;
        public uint emblemID => told.emblemIdx;
        public int gainedStar => told.gwStar;
        public MarkData? markData => DataHelper.GetGuildMarkData(emblemID);

        /// <summary>The gold, wood and titanium that its members have won so far.</summary>
        public int[] victoryBonus { get; set; } = [told.victoryGold, told.victoryWood, told.victoryTitanum];
    }

    public sealed partial class WarProcedure
    {
        /// <summary>The least seconds from a look at an island to its answer.</summary>
        const float battle_match_delay = 1;

        bool mBattleMatching;

        public string warSession { get; private set; } = "";
        public long nextStepDate { get; private set; }
        public long nextStepLeftTime => long.Max(0, nextStepDate - NetTimer.Now);
        public WarGuildInfo? myGuild { get; private set; }
        public WarGuildInfo? enemyGuild { get; private set; }

        /// <summary>Who fights on the own side, as far as the map of the war has told.</summary>
        public HashSet<long> myMemberUIDs { get; } = [];

        /// <summary>-1 for a player who is not in the war.</summary>
        public int myLeftBattleCount { get; private set; } = -1;

        public bool ImNotWarMember => myLeftBattleCount == -1;
        public long lastBattlePlayerUID { get; private set; }

        public void Initialize(GUILD_WAR_STATE_TYPE state, string session, long nextDate, GuildWarInfo? own, GuildWarInfo? other)
        {
            (step, warSession, nextStepDate, myLeftBattleCount) = (state, session, nextDate, -1);
            myGuild = own is { } mine ? new(mine) : myGuild;
            enemyGuild = other is { } theirs ? new(theirs) : enemyGuild;
            myMemberUIDs.Clear();
        }

        public bool CheckMyGuildMember(long uid) => myMemberUIDs.Contains(uid);

        public GuildWarBattleMatch CanAttackable(EnemyPlayer? target) => target switch
        {
            null => GuildWarBattleMatch.Disable,
            _ when step != GUILD_WAR_STATE_TYPE.START_GW => GuildWarBattleMatch.NotWarDay,
            _ when ImNotWarMember => GuildWarBattleMatch.ImNotWarMember,
            _ when CheckMyGuildMember(target.uid) => GuildWarBattleMatch.MyGuildMember,
            { lostStar: >= OrvoC.MAX_STARPOINT } => GuildWarBattleMatch.DestroyAll,
            { isAttacked: true } => GuildWarBattleMatch.Attacked,
            _ => GuildWarBattleMatch.Enable,
        };

        /// <summary>Looks at the island of a member of either side. A failure gives null; one look runs at a time.</summary>
        public void ReqBattleMatch(long uid, Action<Packet.GuildWar.AnsBattleMatch?>? onMatched)
        {
            if (mBattleMatching)
                return;
            mBattleMatching = true;
            var clock = Stage.Current.Clock;
            double due = clock.RealTime + battle_match_delay;
            Packet.GuildWar.ReqBattleMatch.Send(warSession, uid, ans =>
            {
                if (ans.result != RESULT_CODE.SUCCESS)
                {
                    Deliver(null);
                    return;
                }
                myLeftBattleCount = ans.battleCnt;
                if ((CheckMyGuildMember(ans.t_uid) ? myGuild : enemyGuild) is { } side)
                    (ans.g_name, ans.emblemIdx) = (side.name, side.emblemID);
                Director.AddTask(DeliverWhenDue(ans));
            });

            IEnumerator DeliverWhenDue(Packet.GuildWar.AnsBattleMatch ans)
            {
                while (clock.RealTime < due)
                    yield return null;
                Deliver(ans);
            }

            void Deliver(Packet.GuildWar.AnsBattleMatch? ans)
            {
                mBattleMatching = false;
                onMatched?.Invoke(ans);
            }
        }

        public void ReqBattleStart(Player enemy, Action<Packet.GuildWar.AnsBattleStart>? onBattle) =>
            Packet.GuildWar.ReqBattleStart.Send(lastBattlePlayerUID = enemy.uid, onBattle);

        public void ReqBattleEnd(
            Player enemy, string battleSession, int star, long[] info_EBID, int[] info_EBHP, byte[]? coverInfo,
            Action<Packet.GuildWar.AnsBattleEnd>? onEnd) =>
            Packet.GuildWar.ReqBattleEnd.Send(
                enemy.uid, battleSession, star, info_EBID, info_EBHP, Convert.ToBase64String(coverInfo ?? []), onEnd);
    }
}
