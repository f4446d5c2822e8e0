/*
 * Handles requests to join and leave guilds, and the decisions of officers about applicants,
 * grades and exclusion. Each method checks rights and limits first, because Guilds changes and
 * saves without asking again. Join either admits the player at once or leaves an application,
 * which Decide later settles. Grades and the will to fight in wars are changed on the member
 * directly, so those methods save the guild themselves.
 */
using Orvo.Game;
using static Orvo.Game.GuildHelper;
using static Orvo.Game.Packet.Guild;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>Joining and leaving a guild, and what its officers decide about applicants and members.</summary>
sealed class GuildMemberDesk : GuildDeskBase
{
    public AnsReqJoin Join(ReqReqJoin ask)
    {
        var guild = Named(ask.GIDX);
        RequireHallAndNoGuild();
        // The time of leaving outlasts founding and disbanding a guild, because Guilds carries it
        // over into the new membership. So the wait cannot be cut short that way.
        Refusal.Unless(
            Now >= Store.MembershipOf(Me.Uid).Left + (long)Constants.GUILD_MEMBER_KICKOUT_DURATION,
            GUILD_POPUP_DESC_ERROR_KICKOUT_TIME);
        Refusal.Unless(Me.TierPoints >= LeastPointsOf(guild.LeastTier), GUILD_POPUP_DESC_ERROR_JOIN_CONDITION_HIGH);
        Refusal.Unless(!guild.IsFull, GUILD_POPUP_DESC_ERROR_GUILD_MEMBER_FULL);
        // An open guild takes the player now, so the limits on applications below do not apply.
        // Result type 1 means joined, 0 means that the application waits.
        if (guild.Joining == GUILD_JOIN_TYPE.INSTANT)
        {
            Guilds.Admit(guild, Me.Uid, Now, isAnnounced: false);
            return new() { isResultType = 1 };
        }
        Refusal.Unless(!guild.HasApplied(Me.Uid), GUILD_POPUP_DESC_ERROR_REQUST_JOIN_ALREADY);
        // This counts a list that List cuts at GUILD_SEARCH_LIST_MAX, so the limit works only
        // while that constant is not the smaller one.
        Refusal.Unless(Applied().Length < Constants.GUILD_REQUEST_TO_JOIN_MAX, GUILD_POPUP_DESC_ERROR_REQUST_JOIN_USER_MAX);
        Refusal.Unless(
            guild.Applications.Count < Constants.GUILD_RECEIVE_REQUEST_TO_JOIN_MAX, GUILD_POPUP_DESC_ERROR_REQUST_JOIN_LIST_MAX);
        Guilds.Apply(guild, Me.Uid, Now);
        // The list is built again after the application is saved, so it contains the new one.
        return new() { isResultType = 0, searchGuildInfos = Applied() };
    }

    public AnsCancelReqJoin Cancel(ReqCancelReqJoin ask)
    {
        var guild = Named(ask.GIDX);
        Refusal.Unless(guild.HasApplied(Me.Uid), GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO);
        // For a player this just removes the application. The second try that TurnAway plans is
        // for computer captains.
        Guilds.TurnAway(guild, Me.Uid, Now);
        return new() { guildIdx = (uint)guild.Id };
    }

    public AnsUserJoinList ListApplications(ReqUserJoinList ask) => new() { searchGuildInfos = Applied() };

    public AnsGuildJoinList ListApplicants(ReqGuildJoinList ask)
    {
        RequireRight(Myself.Rights.isRecieveRequestJoin);
        // An applicant whom the roster does not know gives null, which OfType drops, so the list
        // can be shorter than the number of applications.
        var applicants = Own.Applications.Select(application => Roster.Find(application.Uid)).OfType<Islander>();
        return new()
        {
            guildReqJoinUserInfos =
            [
                .. applicants.Select(who => new Wire.GuildReqJoinUserInfo
                {
                    uid = who.Uid, nick = who.Name, lv = who.Level, loginTm = who.LastSeen(Now),
                    tier = DataHelper.GetTierData(who.TierPoints(Calendar, Now)).id,
                }),
            ],
        };
    }

    public AnsDecisionReqJoin Decide(ReqDecisionReqJoin ask)
    {
        RequireRight(Myself.Rights.isRecieveRequestJoin);
        Refusal.Unless(ask.DC is 0 or 1);
        Refusal.Unless(Own.HasApplied(ask.UID), GUILD_POPUP_DESC_ERROR_NOT_FOUND_REQ_APPLYINFO);
        // A full guild can still turn applicants away; only accepting needs room. An applicant has
        // no guild yet, since joining or founding one withdraws their other applications.
        Refusal.Unless(ask.DC == 0 || !Own.IsFull, GUILD_POPUP_DESC_ERROR_GUILD_MEMBER_FULL);
        if (ask.DC == 1)
            Guilds.Admit(Own, ask.UID, Now);
        else
            Guilds.TurnAway(Own, ask.UID, Now);
        return new() { isAccept = ask.DC };
    }

    public AnsSetGrade Grade(ReqSetGrade ask)
    {
        // Rights are taken before the switch, so they are those the player had when asking, even
        // if the mastership is handed over below.
        var (member, rights) = (Other(ask.UID, GUILD_POPUP_DESC_ERROR_CAN_NOT_CHANGE_GRADE_MYSELF), Myself.Rights);
        switch ((SetGrade)ask.TYPE)
        {
            case SetGrade.Promotion:
                Refusal.Unless(member.Grade < MemberGrade.ViceMaster, GUILD_POPUP_DESC_ERROR_NO_MORE_PROMOTION);
                // The right depends on the grade the member has now: raising a Normal member and
                // raising an Excellent one are separate rights. A ViceMaster has already been
                // refused above, since the next grade is reached by delegation.
                RequireRight(member.Grade == MemberGrade.Normal ? rights.isPromoteNormal : rights.isPromoteExcellent);
                member.Grade++;
                break;
            case SetGrade.Demotion:
                Refusal.Unless(member.Grade > MemberGrade.Normal, GUILD_POPUP_DESC_ERROR_NO_MORE_DEMOTION);
                // A master matches neither case, so nobody can demote one.
                RequireRight(member.Grade == MemberGrade.Excellent && rights.isDemoteExcellent
                    || member.Grade == MemberGrade.ViceMaster && rights.isDemoteViceMaster);
                member.Grade--;
                break;
            case SetGrade.Delegation:
                RequireRight(rights.isDelegationMaster);
                Own.HandOver(member, Now);
                break;
            default:
                throw new Refusal();
        }
        Store.SaveGuild(Own);
        // Both grades are read after the change, so a delegation reports the player's new grade as
        // well.
        return new() { my_Grade = (int)Myself.Grade, t_uid = member.Uid, t_Grade = (int)member.Grade, type = ask.TYPE };
    }

    public AnsExileMember Exclude(ReqExileMember ask)
    {
        var (member, rights) = (Other(ask.UID, GUILD_POPUP_DESC_ERROR_NOT_SELF_EXILED), Myself.Rights);
        RequireRight(member.Grade switch
        {
            MemberGrade.Normal => rights.isKickNormal,
            MemberGrade.Excellent => rights.isKickExcellent,
            MemberGrade.ViceMaster => rights.isKickViceMaster,
            _ => false,
        });
        // An excluded computer captain is put back among the guild's arrivals and tries again
        // after a week.
        Guilds.Dismiss(Own, member, isExcluded: true);
        return new() { uid = member.Uid, nick = Roster.Find(member.Uid)?.Name ?? "" };
    }

    public AnsWithdraw Leave(ReqWithdraw ask)
    {
        Refusal.Unless(Myself.Rights.isLeave, GUILD_POPUP_DESC_ERROR_LEADER_CAN_NOT_WITHDRAW);
        Guilds.Dismiss(Own, Myself, isExcluded: false);
        // Own still holds the guild, even if the last player has just left and it has ended.
        // Myself would find nobody now.
        return new() { g_name = Own.Name };
    }

    public AnsWarParticipation TakePart(ReqWarParticipation ask)
    {
        Myself.IsWilling = ask.ptp == 1;
        Refusal.Unless(ask.ptp is 0 or 1);
        // Stepping back needs no war layout, so a player without one can still answer 0.
        Refusal.Unless(ask.ptp == 0 || Me.HasWarLayout(), GUILD_POPUP_DESC_ERROR_INACTIVE_GUILD_MAP);
        Store.SaveGuild(Own);
        Realm.Get<Wars>().Volunteer(Own, Me);
        return new() { ptp = ask.ptp };
    }

    /// <summary>
    /// Applications are kept with the guilds, not with the player, so they are gathered by going
    /// through the ranking.
    /// </summary>
    Wire.SearchGuildInfo?[] Applied() => List(guild => guild.HasApplied(Me.Uid));

    /// <summary>Finds another member of the player's guild.</summary>
    GuildMember Other(long uid, RESULT_CODE ifMyself)
    {
        // The player is a member too and would be found, so this check comes first and gives the
        // caller's own error code.
        Refusal.Unless(uid != Myself.Uid, ifMyself);
        return Own.Find(uid) ?? throw new Refusal(GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER);
    }
}
