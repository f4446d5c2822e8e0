using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.Packet;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.Game;

public sealed partial class GuildSupervisor
{
    /// <summary>The player's requests about a war. They show the waiting indicator.</summary>
    public sealed partial class WarProcedure
    {
        /// <summary>
        /// Fetches the members of a search: those who were entered if one is running, otherwise those who could be.
        /// </summary>
        public void ReqMatchInfo(Action<GuildWar.AnsMatchInfo>? onAns) =>
            GuildWar.ReqMatchInfo.Send(SystemUI.Waiting<GuildWar.AnsMatchInfo>(ans =>
            {
                mEntryMembers.Clear();
                if (ans.result == GUILD_POPUP_DESC_ERROR_ALREADY_MATCH_GW_STATE)
                    CatchUp();
                else if (ans.result == SUCCESS)
                    TakeMatchInfo(ans);
                onAns?.Invoke(ans);
            }));

        /// <summary>Enters members of the own guild and starts the search. The step changes before the answer has come.</summary>
        public void ReqMatch(long[] entryMemberUIDs, Action<GuildWar.AnsMatch>? onMatching)
        {
            mEntryMembers.Clear();
            foreach (var member in entryMemberUIDs.Select(Director.my!.guildInfo!.GetMember).OfType<GuildMemberInfo>())
                mEntryMembers.Add(new GuildWarMemberInfo(member, mEntryMembers.Count + 1));
            GuildWar.ReqMatch.Send(entryMemberUIDs, SystemUI.Waiting<GuildWar.AnsMatch>(ans =>
            {
                Announce(ans.gwState);
                onMatching?.Invoke(ans);
            }));
            SetStep(REQ_MATCH);
            ForgetMembers();
        }

        public void ReqMatchCancel(Action? onMatchCancel)
        {
            if (step != REQ_MATCH)
            {
                SetStep(none);
                onMatchCancel?.Invoke();
                return;
            }
            GuildWar.ReqMatchCancel.Send(SystemUI.Waiting<GuildWar.AnsMatchCancel>(ans =>
            {
                if (ans.result == GUILD_POPUP_DESC_ERROR_CANCEL_FAIL_NOT_MATCH_STATE)
                    CatchUp();
                Announce(ans.result == SUCCESS ? CANCEL_MATCH : step);
                onMatchCancel?.Invoke();
            }));
        }

        /// <summary>Fetches the battles of a member of either side. The callback gets null after a refusal.</summary>
        public void ReqPlayerInfo(long uid, Action<GuildWarMemberHistory?> onAns)
        {
            if (mWarMemberHistorys.Find(history => history.uid == uid) is { } known)
            {
                onAns(known);
                return;
            }
            GuildWar.ReqTargetInfo.Send(warSession, uid, SystemUI.Waiting<GuildWar.AnsTargetInfo>(ans =>
            {
                var history = ans.result == SUCCESS ? new GuildWarMemberHistory(ans.uid, ans.attHist, ans.defHist) : null;
                if (history is not null)
                    mWarMemberHistorys.Add(history);
                onAns(history);
            }));
        }

        /// <summary>Moves as much from the vault as the player's stores can hold.</summary>
        public void ReqStorageReward(Action<GuildWar.AnsReward>? onReward) =>
            GuildWar.ReqReward.Send(SystemUI.Waiting<GuildWar.AnsReward>(ans =>
            {
                if (ans.result == SUCCESS)
                {
                    rewardStorage = ResHelper.Money2Res(ans.remainRewardBill); // first, as the town's bar listens to the stores
                    Director.my!.SetResources(ans.money);
                }
                onReward?.Invoke(ans);
            }));

        /// <summary>Fetches the past wars of any guild.</summary>
        public void ReqHistory(long guildUID, Action<GuildWar.AnsWarHistory>? onAns) =>
            GuildWar.ReqWarHistory.Send(guildUID, SystemUI.Waiting<GuildWar.AnsWarHistory>(ans => onAns?.Invoke(ans)));

        /// <summary>Sets whether the player takes part in wars. If that is no change, the callback does not run.</summary>
        public void ReqChangeParticipation(bool participation, Action<bool>? onChanged)
        {
            if (Me() is not { } before || before.warParticipation == participation)
                return;
            Guild.ReqWarParticipation.Send(participation ? 1 : 0, SystemUI.Waiting<Guild.AnsWarParticipation>(ans =>
            {
                if (ans.result == SUCCESS)
                {
                    Me()?.guildWarParticipation = ans.ptp;
                    ReqBriefInfo(null); // a master who is played by the computer calls a war for a volunteer
                }
                onChanged?.Invoke(Me() is { warParticipation: true });
            }));

            static GuildMemberInfo? Me() => Director.my?.guildInfo?.GetMyInfo();
        }

        void TakeMatchInfo(GuildWar.AnsMatchInfo ans)
        {
            if (ans.gwState == REQ_MATCH)
            {
                mEntryMembers.AddRange((ans.guildWarMemberInfos ?? []).OfType<Net.Struct.GuildWarMemberInfo>()
                    .Select(static told => new GuildWarMemberInfo(told)));
                SortByPlace(mEntryMembers);
            }
            else
            {
                Director.my!.UpdateGuildInfo(ans.guildMemeberInfos);
                Director.my.guildInfo?.SortMembers(false);
            }
            Announce(ans.gwState);
        }

        /// <summary>
        /// Fetches the war's summary behind the waiting indicator, because the server is already at a later step.
        /// </summary>
        void CatchUp() => ReqBriefInfo(SystemUI.Waiting<GuildWar.AnsBriefInfo>(null));
    }
}
