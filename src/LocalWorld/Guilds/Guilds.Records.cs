/*
 * Turns guilds into the records that the client reads, and adds guild data to answers made by
 * other desks. Tell picks the answer's type and fills in the fields that belong to guilds. Ranking
 * builds the list records, and ProfileRecord takes place, level and experience from there so that
 * both views agree. Points and opened chests come from GuildChests, which sees a guild through the
 * eyes of one reader. Nothing here changes a guild.
 */
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The records of guilds in answers, and what guilds add to the answers of other desks.</summary>
sealed partial class Guilds
{
    /// <summary>The war layout of a computer captain, who always has one.</summary>
    const int CaptainsSlot = 1;

    public override void Tell(Account me, PacketAnsWeb answer)
    {
        switch (answer)
        {
            case Packet.Account.AnsUserInfo login:
                // A null record stands for a player without a guild.
                login.guildInfoForTown = Of(me.Uid) is { } own ? TownRecord(own, me) : null;
                NameGuilds(login.battleRecords);
                break;
            case Packet.BattleRecord.AnsBattleRecord history:
                NameGuilds(history.bt_his);
                break;
            // An opponent without a guild does not match this case, so the name and emblem stay as
            // the answer had them.
            case Packet.InvadePVP.AnsMatch match when Of(match.t_uid) is { } theirs:
                (match.g_name, match.emblemIdx) = (theirs.Name, theirs.Emblem);
                break;
            case Packet.PVE.AnsEnd stage:
                // The record is taken anew when a battle ends, so the client gets the points and
                // chests as they stand at this moment.
                stage.guildMission = MissionRecord(me);
                break;
            case Packet.InvadePVP.AnsEnd raid:
                raid.guildMission = MissionRecord(me);
                break;
            case Packet.RankPVP.AnsEnd ranked:
                ranked.guildMission = MissionRecord(me);
                break;
        }
    }

    /// <summary>
    /// The level follows from all points ever earned up to the given time and is not stored.
    /// </summary>
    public static int LevelOf(Guild guild, long time) => LevelAt(guild.PointsEver(time));

    /// <summary>All guilds with their places, by all points ever earned. Among equals the older comes first.</summary>
    public List<(Guild Guild, Wire.SearchGuildInfo Record)> Ranking() =>
    [
        .. Store.AllGuilds().Select(guild => (Guild: guild, Points: guild.PointsEver(Now))).OrderByDescending(each => each.Points)
            .Select((each, index) => (each.Guild, ListRecord(each.Guild, each.Points, index + 1))),
    ];

    public Wire.GuildInfo ProfileRecord(Guild guild, Account reader)
    {
        // A place is known only by comparing all guilds, so the whole ranking is built for one
        // profile. The guild must already be in the store to be found.
        var listed = Ranking().Find(each => each.Guild.Id == guild.Id).Record;
        // The reader need not be a member. For an outsider there is no joining time to compare
        // with, so the points of both periods count in full.
        var points = new GuildChests(guild, reader).Record();
        return new()
        {
            guildIdx = listed.guildIdx, g_name = guild.Name, rank = listed.rank, lv = listed.lv, exp = listed.exp,
            memberCnt = guild.Members.Count, requestJoinCnt = guild.Applications.Count, region = guild.Region,
            joinType = listed.joinType, reqTier = guild.LeastTier, emblemIdx = guild.Emblem, tag = guild.Tag,
            intro = guild.IsComputers ? ComputerGuilds.IntroOf(guild, reader) : guild.Intro,
            dmValue = points.dmValue, dmValueLatest = points.dmValueLatest, dmResetDate = points.dmResetDate,
            wmValue = points.wmValue, wmValueLatest = points.wmValueLatest, wmResetDate = points.wmResetDate,
            gwWin = guild.Wins, gwLose = guild.Losses, gwDraw = guild.Draws,
        };
    }

    /// <summary>The records of a guild's members. Only the reader's own one tells which chests were opened.</summary>
    public Wire.GuildMemeberInfo?[] MemberRecords(Guild guild, Account reader) =>
        [.. guild.Members.Select(member => MemberRecord(guild, member, reader))];

    Wire.GuildMemeberInfo? MemberRecord(Guild guild, GuildMember member, Account reader)
    {
        bool isReader = member.Uid == reader.Uid;
        // The reader is built from the account at hand, all others come from the roster. A member
        // who is not found there gives a null entry, so the array still has one place for each
        // member.
        if ((isReader ? new PlayerIslander(reader, Realm) : Roster.Find(member.Uid)) is not { } who)
            return null;
        int tierPoints = who.TierPoints(Calendar, Now);
        // For other members the default record leaves the chest fields at 0.
        var chests = isReader ? new GuildChests(guild, reader).Record() : default;
        // The reader is online and so was seen now. Others count as seen no earlier than they
        // joined: a captain last seen at 500 who was admitted at 800 is shown with 800.
        return new()
        {
            uid = who.Uid, lv = who.Level, nick = who.Name, memberGrade = (int)member.Grade, tp = tierPoints,
            tier = DataHelper.GetTierData(tierPoints).id, loginTm = isReader ? Now : long.Max(who.LastSeen(Now), member.Joined),
            dmp = member.PointsIn(Calendar.DayOf(Now), Calendar.Day, Now),
            wmp = member.PointsIn(Calendar.WeekOf(Now), Calendar.Week, Now),
            dmRewardDate = chests.myDmRewardDate, wmRewardStep = chests.myWmRewardStep, wmRewardDate = chests.myWmRewardDate,
            wmGMValue = chests.wmGMValue, gwParticipation = member.IsWilling ? 1 : 0,
            mapIdx = who is PlayerIslander player ? player.Account.GuildSlot : CaptainsSlot,
        };
    }

    Wire.GuildMissionInfo? MissionRecord(Account me) => Of(me.Uid) is { } guild ? new GuildChests(guild, me).Record() : null;

    void NameGuilds(Span<Wire.BattleRecord> battles)
    {
        // The loop variable is a reference, so the names are written into the caller's records. A
        // plain loop variable would not let them through.
        foreach (ref var battle in battles)
        {
            if (Of(battle.t_uid) is { } guild)
                (battle.guildName, battle.guildEmblemID) = (guild.Name, guild.Emblem);
        }
    }

    /// <summary>
    /// The player must be a member of this guild, since the grade is read from the member found.
    /// Tell ensures it by passing the guild that Of returns.
    /// </summary>
    static Wire.GuildInfoForTown TownRecord(Guild guild, Account me)
    {
        var points = new GuildChests(guild, me).Record();
        return new()
        {
            guildIdx = (uint)guild.Id, g_name = guild.Name, lv = LevelOf(guild, Now), emblemIdx = guild.Emblem,
            memberGrade = (int)guild.Find(me.Uid)!.Grade,
            dmValue = points.dmValue, dmValueLatest = points.dmValueLatest, dmResetDate = points.dmResetDate,
            wmValue = points.wmValue, wmValueLatest = points.wmValueLatest, wmResetDate = points.wmResetDate,
            myDmRewardDate = points.myDmRewardDate, myWmRewardStep = points.myWmRewardStep,
            myWmRewardDate = points.myWmRewardDate, wmGMValue = points.wmGMValue,
        };
    }

    /// <summary>
    /// The points are a long but the client's field is an int, so a larger total stops at the int
    /// maximum: 3,000,000,000 is sent as 2,147,483,647. The level is still worked out from the full
    /// number.
    /// </summary>
    static Wire.SearchGuildInfo ListRecord(Guild guild, long points, int rank) => new()
    {
        guildIdx = (uint)guild.Id, g_name = guild.Name, rank = rank, emeblemIdx = guild.Emblem, lv = LevelAt(points),
        exp = int.CreateSaturating(points), joinType = (int)guild.Joining, reqTier = guild.LeastTier,
        memberCnt = guild.Members.Count,
    };

    /// <summary>
    /// Counts the rows whose requirement is met, and reaching it exactly is enough. If rows asked
    /// for 0, 100 and 300 points, 250 points would give level 2 and 300 would give level 3.
    /// </summary>
    static int LevelAt(long points) =>
        AllianceDataCollection.inst.FirstRows().Count(level => level.allianceExpRequireValue <= points);
}
