using System.Text;
using Orvo.Game;
using static Orvo.Game.Packet.GuildWar;
using Wire = Orvo.Game.Net.Struct;

namespace Orvo.LocalWorld.Tests;

/// <summary>A world whose first player is in a guild, with helpers for what players do in its wars, by requests alone.</summary>
sealed class WarWorld : IDisposable
{
    public const int Enemies = 0, Friends = 1;

    readonly List<Caller> players = [];

    /// <param name="guild">The player's guild; "own" makes the player its master.</param>
    /// <param name="town">The neighbour whose town the player gets.</param>
    public WarWorld(string guild = "own", string town = "Dagny")
    {
        World = new TestWorld($"town={town}", $"guild={guild}");
        players.Add(World.Me);
        Uid = World.Account.Uid;
    }

    public TestWorld World { get; }
    public Caller Me => World.Me;
    public long Uid { get; }
    public long GuildId => World.Host.Inspect(realm => realm.Store.GuildOf(Uid));
    public AnsBriefInfo Brief => Me.Do(new ReqBriefInfo());

    /// <summary>The war as it is stored.</summary>
    public string Books => World.Host.Inspect(realm =>
        Encoding.UTF8.GetString(realm.Store.CurrentWar(realm.Store.GuildOf(Uid))?.Write() ?? []));

    /// <summary>Gives orders. They may move time on, so the callers' times are updated.</summary>
    public void Order(params string[] orders)
    {
        World.Host.Order(orders);
        World.Wait(0);
        long now = World.Host.Inspect(_ => NetTimer.Now);
        players.ForEach(player => player.Now = now);
    }

    /// <summary>Adds another player to the guild, with a war layout. Orders still apply to the first one.</summary>
    public (Caller Caller, long Uid) AddFriend()
    {
        var (friend, nick) = (World.NewCaller(), World.Account.Nick);
        long uid = friend.LogIn().account.uid, guild = GuildId;
        players.Add(friend);
        Order("town=Dagny", $"as={nick}");
        if (friend.Do(new Packet.Guild.ReqReqJoin { GIDX = (uint)guild }).isResultType == 0)
            Me.Do(new Packet.Guild.ReqDecisionReqJoin { DC = 1, UID = uid });
        ChooseLayout(friend);
        return (friend, uid);
    }

    public static void ChooseLayout(Caller player)
    {
        player.Do(new Packet.MapEditor.ReqMapCopy { FROM_MAPSLOT = 1, TO_MAPSLOT = 2 });
        player.Do(new Packet.MapEditor.ReqMapGuild { MAPSLOT = 2 });
    }

    /// <summary>A line-up of these players, filled up with captains of the guild.</summary>
    public long[] CrewWith(params long[] uids) =>
    [
        .. uids.Concat(Me.Do(new ReqMatchInfo()).guildMemeberInfos.Select(member => member!.Value.uid).Where(Roster.IsComputer))
            .Take(Constants.CLANWAR_ATTENDEE_COUNT),
    ];

    public Wire.GuildWarMemberInfo[] Side(int side, Caller? reader = null) =>
        [.. (reader ?? Me).Do(new ReqMapInfo { gt = side }).m_list.Select(member => member!.Value)];

    public AnsTargetInfo Battles(long uid) => Me.Do(new ReqTargetInfo { GW_SESSION_KEY = Brief.gwSessionkey, UID = uid });

    public AnsBattleMatch Scout(long uid, Caller? scout = null) =>
        (scout ?? Me).Do(new ReqBattleMatch { GW_SESSION_KEY = Brief.gwSessionkey, UID = uid });

    /// <summary>Scouts an island and starts an attack on it.</summary>
    /// <param name="ruins">Picks the buildings that the report names as destroyed; null for all.</param>
    /// <returns>The report, not sent yet.</returns>
    public ReqBattleEnd Attack(long uid, Func<Wire.BuildingInfo, bool>? ruins = null, Caller? attacker = null)
    {
        long[] fallen = [.. Scout(uid, attacker).t_bd!.Where(ruins ?? (_ => true)).Select(building => building.bid)];
        string key = (attacker ?? Me).Do(new ReqBattleStart { UID = uid }).battle_session_key;
        return new() { UID = uid, BATTLE_SESSION_KEY = key, BIDS = fallen, HPS = new int[fallen.Length], FOG = "" };
    }

    public byte[] Download(string key, Caller? who = null)
    {
        var request = new ReqReplayDownload { BATTLE_SESSION_KEY = key };
        return (who ?? Me).Post(request.url, (who ?? Me).FormOf(request));
    }

    /// <summary>Also checks that no battle has failed.</summary>
    public void Dispose()
    {
        World.Dispose();
        Assert.Empty(World.Log);
    }
}
