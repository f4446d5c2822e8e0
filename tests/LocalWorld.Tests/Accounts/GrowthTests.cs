using Orvo.Game;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests that a world keeps only what somebody can still ask for, however old it is.</summary>
public sealed class GrowthTests : IDisposable
{
    const int Players = 200, FoundedGuilds = 12, WarsAWeek = 3;

    readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_world_of_200_players_grows_by_at_most_a_megabyte_in_its_second_year()
    {
        world.Host.Inspect(realm => realm.Store.Transact(() => Populate(realm.Store)));
        long first = SizeAfterAYear(0), second = SizeAfterAYear(1);
        Assert.InRange(second - first, 0, 1 << 20);
    }

    [Fact]
    public void A_guild_keeps_its_newest_replays() => world.Host.Inspect(realm =>
    {
        const long guild = 1;
        for (int i = 0; i <= Constants.GUILD_CHAT_SAVE_MAX_NUMBER; i++)
            realm.Store.AddShow($"{i}", guild, 1, NetTimer.Now + Calendar.Week + i / 10, [1]);
        realm.Store.AddShow("other", guild + 1, 1, NetTimer.Now + 1, [1]);
        Assert.Null(realm.Store.FindShow("0", guild, NetTimer.Now));
        Assert.NotNull(realm.Store.FindShow("1", guild, NetTimer.Now));
        return Assert.IsType<byte[]>(realm.Store.FindShow("other", guild + 1, NetTimer.Now));
    });

    static int Populate(Store store)
    {
        for (int i = 1; i < Players; i++)
            store.Add(new Account { Uid = Store.FirstUid + i, Nick = $"Player{i}" });
        for (int i = 1; i <= FoundedGuilds; i++)
        {
            var master = new GuildMember { Uid = Store.FirstUid + i, Grade = GuildHelper.MemberGrade.Master };
            store.SaveGuild(new Guild { Id = store.LastGuildId() + 1, Name = $"Guild{i}", Members = [master] });
        }
        return Players;
    }

    /// <summary>
    /// The size of the database after one more year, in which all players fight for the ranking and all guilds fight wars. Towns
    /// are left out: they stay as large.
    /// </summary>
    long SizeAfterAYear(int year) => world.Host.Inspect(realm =>
    {
        var (store, calendar) = (realm.Store, realm.Calendar);
        for (int week = 1; week <= 52; week++)
        {
            long now = calendar.Born + (52 * year + week) * Calendar.Week;
            store.Transact(() => LiveAWeek(store, calendar.RoundAt(now), now));
            store.Sweep(now, calendar);
        }
        string copy = Path.Combine(world.Folder, $"year-{year}.db");
        store.CopyTo(copy);
        return new FileInfo(copy).Length;
    });

    static int LiveAWeek(Store store, Round round, long now)
    {
        for (int i = 0; i < Players; i++)
            store.SetScore(round, new Score(Store.FirstUid + i, League: 3 + i % 8, Points: 5000, Battles: 10));
        var guilds = store.AllGuilds();
        for (int i = 0; i < WarsAWeek * guilds.Count; i++)
        {
            var (caller, rival) = (guilds[i % guilds.Count], guilds[i % ComputerGuilds.Count]);
            var war = new War { Called = now, Ended = now, Caller = SideOf(caller), Rival = SideOf(rival) };
            war.Close();
            store.Save(war);
        }
        return guilds.Count;
    }

    static WarSide SideOf(Guild guild) => new() { Guild = guild.Id, Name = guild.Name, Tag = guild.Tag };
}
