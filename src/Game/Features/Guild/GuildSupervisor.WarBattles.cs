using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.Packet;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.Game;

/// <summary>Whether an island of a guild war can be attacked, or the reason why not.</summary>
public enum GuildWarBattleMatch { Enable, NotWarDay, MyGuildMember, ImNotWarMember, DestroyAll, Attacked, Disable }

public sealed partial class GuildSupervisor
{
    /// <summary>The player's battle in a war: scouting an island, the start, and the report.</summary>
    public sealed partial class WarProcedure
    {
        /// <summary>The shortest time in seconds from the request to scout an island to the callback.</summary>
        const float battle_match_delay = 1;

        bool mBattleMatching;

        public long lastBattlePlayerUID { get; private set; }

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

        /// <summary>
        /// Scouts the island of a member of either side. The callback gets null after a failure. One request runs at a time.
        /// </summary>
        public void ReqBattleMatch(long uid, Action<GuildWar.AnsBattleMatch?>? onMatched)
        {
            if (mBattleMatching)
                return;
            mBattleMatching = true;
            var clock = Stage.Current.Clock;
            double due = clock.RealTime + battle_match_delay;
            GuildWar.ReqBattleMatch.Send(warSession, uid, ans =>
            {
                if (ans.result != SUCCESS)
                {
                    Deliver(null);
                    return;
                }
                myLeftBattleCount = ans.battleCnt;
                if (AtWarStep() && GetWarMember(ans.t_uid) is { } known
                    && (known.lostStar, known.destroyedBuildingCount) != (ans.lostStar, ans.destroyedBdCnt))
                    ForgetBattles();
                if ((CheckMyGuildMember(ans.t_uid) ? myGuild : enemyGuild) is { } side)
                    (ans.g_name, ans.emblemIdx) = (side.name, side.emblemID);
                Director.AddTask(DeliverWhenDue(ans));
            });

            IEnumerator DeliverWhenDue(GuildWar.AnsBattleMatch ans)
            {
                while (clock.RealTime < due)
                    yield return null;
                Deliver(ans);
            }

            void Deliver(GuildWar.AnsBattleMatch? ans)
            {
                mBattleMatching = false;
                onMatched?.Invoke(ans);
            }
        }

        public void ReqBattleStart(Player? enemy, Action<GuildWar.AnsBattleStart?>? onBattle)
        {
            if (enemy is null)
            {
                onBattle?.Invoke(null);
                return;
            }
            lastBattlePlayerUID = enemy.uid;
            GuildWar.ReqBattleStart.Send(enemy.uid, ans =>
            {
                if (ans.result is GUILD_POPUP_DESC_ERROR_ALREADY_ATTACKED or GUILD_POPUP_DESC_ERROR_ALREADY_COMPLETELY_DESTROYED
                    or GUILD_POPUP_DESC_ERROR_INVALID_GW_MATCH)
                    ForgetBattles();
                onBattle?.Invoke(ans);
            });
        }

        /// <summary>
        /// Reports the end of a battle: the damaged buildings with the hit points that they have left, and the fog.
        /// </summary>
        public void ReqBattleEnd(
            Player enemy, string battleSession, int star, long[] info_EBID, int[] info_EBHP, byte[]? coverInfo,
            Action<GuildWar.AnsBattleEnd>? onEnd) =>
            GuildWar.ReqBattleEnd.Send(
                enemy.uid, battleSession, star, info_EBID, info_EBHP, Convert.ToBase64String(coverInfo ?? []), ans =>
                {
                    ForgetBattles();
                    onEnd?.Invoke(ans);
                });
    }
}
