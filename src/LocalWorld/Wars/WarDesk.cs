/*
 * Answers a guild's requests about its war by reading the stored war and handing changes to the
 * Wars feature. The war's step decides what is allowed: a search can start only without a war or
 * after a finished one, and can be called off only while it runs. Later steps are not advanced
 * here, so each request works with the step it finds. The vault is kept per player, apart from the
 * war.
 */
using Orvo.Game;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.Packet.GuildWar;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>A guild's war as a whole: the search, how it stands, its history, and the vault.</summary>
sealed class WarDesk : GuildDeskBase
{
    Wars Wars => Realm.Get<Wars>();

    /// <summary>
    /// The state of the player's war. It is never refused: the client polls it, also before it knows of an exclusion from the
    /// guild.
    /// </summary>
    public AnsBriefInfo Brief(ReqBriefInfo ask) => Wars.BriefFor(Me);

    public AnsMapInfo Map(ReqMapInfo ask)
    {
        var war = Wars.WarOf(Me);
        bool isOwn = ask.gt == GuildSupervisor.WarProcedure.side_mine;
        // Without a war the state is none, the key empty and the date 0. During a search both side
        // records are null and the member list is empty, since no rival is drawn yet.
        return new()
        {
            gwState = war?.Step ?? none, gwSessionkey = war?.Key ?? "", nextStepDate = war?.StepEnd ?? 0,
            myGuildWarInfo = war?.SideRecord(war.Caller), oppGuildWarInfo = war?.SideRecord(war.Rival),
            type = GuildSupervisor.WarProcedure.GetSideIndex(isOwn),
            m_list = war is { IsMatched: true } ? war.MemberRecords(isOwn ? war.Caller : war.Rival, Me) : [],
        };
    }

    public AnsTargetInfo Target(ReqTargetInfo ask)
    {
        var (war, member) = Wars.Require(Me, ask.GW_SESSION_KEY, ask.UID);
        // The attack record is null while this member's attack is unused.
        return new()
        {
            uid = member.Uid, attHist = war.AttackRecord(war.AttackOf(member), Me),
            defHist = [.. war.AttacksOn(member).Select(attack => war.AttackRecord(attack, Me))],
        };
    }

    public AnsMatchInfo LineUp(ReqMatchInfo ask)
    {
        var war = Store.CurrentWar(Own.Id);
        // No war at all passes too, because a null step matches neither pattern.
        Refusal.Unless(war?.Step is not (PREPARATORY_GW or START_GW), GUILD_POPUP_DESC_ERROR_ALREADY_MATCH_GW_STATE);
        return new()
        {
            gwState = war?.Step ?? none, guildMemeberInfos = Guilds.MemberRecords(Own, Me),
            guildWarMemberInfos = war?.Step == REQ_MATCH ? war.MemberRecords(war.Caller, Me) : [],
        };
    }

    public AnsMatch Call(ReqMatch ask)
    {
        var guild = CommandedGuild();
        var step = Store.CurrentWar(guild.Id)?.Step ?? none;
        // A cancelled search blocks a new one until its pause ends and the war is dropped.
        Refusal.Unless(step != CANCEL_MATCH, GUILD_POPUP_DESC_ERROR_ALREADY_CANCEL_GW_STATE);
        // A finished war may still be current here; Wars.Call closes it before saving the new one.
        Refusal.Unless(step is none or END_GW, GUILD_POPUP_DESC_ERROR_ALREADY_MATCH_GW_STATE);
        long[] crew = ask.BIDS ?? [];
        // A repeated uid would fill two places with one member, so the right length alone is not
        // enough.
        Refusal.Unless(
            crew.Length == Constants.CLANWAR_ATTENDEE_COUNT && crew.Distinct().Count() == crew.Length,
            GUILD_POPUP_DESC_ERROR_WRONG_MEMBER_CNT);
        Refusal.Unless(crew.All(uid => Store.GuildOf(uid) == guild.Id), GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER);
        Refusal.Unless(crew.All(Wars.HasWarLayout), GUILD_POPUP_DESC_ERROR_INACTIVE_GUILD_MAP);
        Wars.Call(guild, crew);
        return new();
    }

    public AnsMatchCancel Cancel(ReqMatchCancel ask)
    {
        var war = Store.CurrentWar(CommandedGuild().Id);
        // A missing war passes this check and is refused by the next, so the war is not null when
        // it is cancelled.
        Refusal.Unless(war?.Step != CANCEL_MATCH, GUILD_POPUP_DESC_ERROR_ALREADY_CANCEL_GW_STATE);
        Refusal.Unless(war?.Step == REQ_MATCH, GUILD_POPUP_DESC_ERROR_CANCEL_FAIL_NOT_MATCH_STATE);
        Wars.Cancel(war);
        return new();
    }

    /// <summary>Pays out the vault. It belongs to the player, whichever guild he is in.</summary>
    public AnsReward Collect(ReqReward ask)
    {
        int[] held = Store.VaultOf(Me.Uid);
        Refusal.Unless(held.Any(amount => amount > 0), GUILD_POPUP_DESC_ERROR_GW_EMPTY_REWARD);
        // What the player cannot take stays in the vault: of 500 held, if 300 are taken, 200
        // remain.
        int[] taken = Me.Store(held), left = ResHelper.SubtractSafe(held, taken);
        Store.SetVault(Me.Uid, left);
        return new() { money = Money, bill = taken.ToMoney(), remainRewardBill = left.ToMoney() };
    }

    /// <summary>
    /// Each result is told from the side of the guild asked for, so one war can be a win or a loss.
    /// </summary>
    public AnsWarHistory History(ReqWarHistory ask) =>
        new() { rhlist = [.. Store.PastWars(ask.GIDX).Select(war => war.ResultRecord(ask.GIDX))] };

    /// <summary>
    /// Only the guild's master gets past this, which guards both starting and cancelling a search.
    /// </summary>
    Guild CommandedGuild()
    {
        RequireRight(Own.Master.Uid == Me.Uid);
        return Own;
    }
}
