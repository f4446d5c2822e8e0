using Orvo.Game;
using Orvo.Game.Net.Struct;
using static Orvo.Game.Packet.RankPVP;

namespace Orvo.LocalWorld.Tests;

/// <summary>Helpers that the tests of seasons share.</summary>
static class SeasonDeeds
{
    extension(Caller me)
    {
        /// <summary>Searches and starts a ranked battle, and returns the report that ends it.</summary>
        public ReqEnd BeginRanked(int stars, int points = 0)
        {
            long enemy = me.Do(new ReqMatch()).t_uid;
            string key = me.Do(new ReqStart { UID = enemy }).battle_session_key;
            return new() { UID = enemy, BATTLE_SESSION_KEY = key, STAR = stars, RP = points };
        }

        public AnsEnd FightRanked(int stars, int points = 0) => me.Do(me.BeginRanked(stars, points));

        public SeasonGroupRanker[] Group() => me.Do(new Packet.Leaderboard.ReqInvadePVPTierRankers()).ranks;

        public Packet.SeasonInfo.AnsSeasonInfo Standing() => me.Do(new Packet.SeasonInfo.ReqSeasonInfo());
    }

    extension(TestWorld world)
    {
        public Round Round => world.Host.Inspect(realm => realm.Calendar.RoundAt(NetTimer.Now));

        public void WaitUntil(long time) => world.Wait(time - world.Host.Inspect(_ => NetTimer.Now));

        public void WaitForNextSeason() => world.WaitUntil(world.Round.Season.NextOpens);

        /// <summary>The amounts in the letters with a text, including those that have expired.</summary>
        public int[] Letters(string text) =>
        [
            .. world.Account.Post.Where(letter => DataHelper.GetPostDescData(letter.Text)!.descSid == text)
                .Select(letter => letter.Count),
        ];
    }
}
