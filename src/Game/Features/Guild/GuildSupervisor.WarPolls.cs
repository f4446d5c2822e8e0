using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.Packet;

namespace Orvo.Game;

public sealed partial class GuildSupervisor
{
    /// <summary>Polls the server for the war's state: rarely in the town, most often on the war's own page.</summary>
    public sealed partial class WarProcedure
    {
        // Seconds between two requests in the idle town,
        const int lazy_nextstep_request_delay = 30, lazy_brief_match_delay = 180, lazy_brief_update_delay = 600;

        // on the pages that show the war,
        const int nextstep_request_delay = 10, brief_match_delay = 60, brief_update_delay = 600;

        // and for the map of a side.
        const int mapInfo_war_update_delay = 120, mapInfo_end_update_delay = 600;

        readonly long[] mMapInfoUpdatedTime = new long[2];
        long mBriefUpdatedTime;
        bool mBriefRequest, mMapInfoRequest;

        /// <summary>The guild whose war was last requested; 0 for none.</summary>
        long mKnownGuildUID;

        static long MyGuildUID => Director.my?.guildInfo?.guildUID ?? 0;
        bool IsNextStepDue => NetTimer.Now > nextStepDate;

        /// <summary>Polls the war's summary while the player is in the town.</summary>
        public void UpdateStateLazy() =>
            PollBrief(lazy_nextstep_request_delay, step == REQ_MATCH ? lazy_brief_match_delay : lazy_brief_update_delay);

        /// <summary>Polls the war's summary for pages that show it.</summary>
        public void UpdateState() => PollBrief(nextstep_request_delay, step == none ? brief_update_delay : brief_match_delay);

        /// <summary>
        /// Fetches the war's summary when a page that shows it opens, unless that was done a moment ago. Other members may have
        /// called a war since, or won stars.
        /// </summary>
        public void Refresh()
        {
            if (IsInGuild && !mBriefRequest && NetTimer.Now - mBriefUpdatedTime > nextstep_request_delay)
                ReqBriefInfo(null);
        }

        /// <summary>Polls the war's own page, for the side that it shows.</summary>
        public void Update(bool mySide)
        {
            int side = GetSideIndex(mySide);
            if (!InMatchedStep())
                UpdateState();
            else if (!mMapInfoRequest && (mWarMembers[side].Count == 0 || IsMapOld(side)))
                ReqMapInfo(side, null);
        }

        public void ReqBriefInfo(Action<GuildWar.AnsBriefInfo>? onAns)
        {
            (mBriefRequest, mKnownGuildUID) = (true, MyGuildUID);
            GuildWar.ReqBriefInfo.Send(ans =>
            {
                if (ans.result == RESULT_CODE.SUCCESS)
                {
                    SetWar(ans.gwSessionkey, ans.nextStepDate, ans.myGuildWarInfo, ans.oppGuildWarInfo);
                    rewardStorage = ResHelper.Money2Res(ans.gwReward);
                    Announce(ans.gwState);
                }
                (mBriefRequest, mBriefUpdatedTime) = (false, NetTimer.Now);
                onAns?.Invoke(ans);
            });
        }

        public void ReqMapInfo(int side, Action<GuildWar.AnsMapInfo>? onAns)
        {
            mMapInfoRequest = true;
            GuildWar.ReqMapInfo.Send(side, ans =>
            {
                bool succeeded = ans.result == RESULT_CODE.SUCCESS;
                bool hasEnded = succeeded && ans.gwState != step && ans.gwState is END_GW or none;
                if (succeeded)
                {
                    SetWar(ans.gwSessionkey, ans.nextStepDate, ans.myGuildWarInfo, ans.oppGuildWarInfo);
                    SetMembers(GetSideIndex(ans.mySide), ans.m_list);
                }
                Announce(succeeded ? ans.gwState : none);
                mMapInfoRequest = false;
                if (hasEnded)
                    ReqBriefInfo(null); // only the brief tells what has come into the vault
                onAns?.Invoke(ans);
            });
        }

        void ResetPolls() =>
            (mBriefRequest, mMapInfoRequest, mBriefUpdatedTime, mKnownGuildUID) = (false, false, NetTimer.Now, MyGuildUID);

        /// <summary>Polls the war's summary. If the player has just joined a guild, its war is requested at once.</summary>
        void PollBrief(int afterNextStep, int whileUnmatched)
        {
            if (!IsInGuild || mBriefRequest)
                return;
            long age = NetTimer.Now - mBriefUpdatedTime;
            if (mKnownGuildUID != MyGuildUID || (InMatchedStep() ? IsNextStepDue && age > afterNextStep : age > whileUnmatched))
                ReqBriefInfo(null);
        }

        bool IsMapOld(int side)
        {
            long age = NetTimer.Now - mMapInfoUpdatedTime[side];
            return step == END_GW ? age > mapInfo_end_update_delay
                : IsNextStepDue ? age > nextstep_request_delay
                : step == START_GW && age > mapInfo_war_update_delay;
        }

        /// <summary>Updates a side's members. Known members are changed in place, as the page's widgets hold them.</summary>
        void SetMembers(int side, Net.Struct.GuildWarMemberInfo?[]? records)
        {
            var members = mWarMembers[side];
            foreach (var told in (records ?? []).OfType<Net.Struct.GuildWarMemberInfo>())
            {
                if (GetWarMember(side, told.uid) is not { } known)
                    members.Add(new GuildWarMemberInfo(told));
                else if (known.Update(told))
                    mWarMemberHistorys.Clear();
            }
            SortByPlace(members);
            if (side == side_mine && GetWarMember(side, Director.my!.uid) is { } me)
                myLeftBattleCount = me.enableBattleCount;
            mMapInfoUpdatedTime[side] = NetTimer.Now;
        }

        static void SortByPlace(List<GuildWarMemberInfo> members) =>
            UIManager.InsertionSort(members, static (a, b) => a.batchNum.CompareTo(b.batchNum));
    }
}
