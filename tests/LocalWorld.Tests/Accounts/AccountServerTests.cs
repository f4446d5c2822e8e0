using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.Packet.Account;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld.Tests;

public sealed class AccountServerTests : IDisposable
{
    readonly TestWorld world = new();

    Caller Me => world.Me;

    public void Dispose() => world.Dispose();

    [Fact]
    public void A_new_captain_owns_the_starting_town_and_is_the_same_after_a_restart()
    {
        Me.Do(new ReqChangeNickname { NICK = "Amber" });
        Me.Do(new Packet.Option.ReqOption { PUSH_ALARM = PUSH_ALARM_TYPE.DAY_TIME, INGAME_ALARM = INGAME_ALARM_TYPE.LOCAL });
        world.Restart();
        var state = Me.LogIn();
        Assert.Equal(("Amber", 1, PUSH_ALARM_TYPE.DAY_TIME), (state.account.nick, state.account.nick_mod, state.option.push));
        Assert.Equal(new(1000, 1000, 0, 100, 50), state.money);
        Assert.Equal([2u, 20, 101, 200], state.buildings.Select(building => building.bidx).Order().ToArray());
        Assert.Equal([1002u, 1003, 2000], state.decks.Single().arms);
        Assert.Equal([4, 0, 0, 0], state.mapInfos.Select(slot => slot.pos.Length));
        Assert.Equal(0x1FF, state.tutorial & 0x1FF);
    }

    [Theory]
    [InlineData("2/regist_ombrel", "login_ombrel", "ID", new PLATFORM_TYPE[0])]
    [InlineData("regist_fb", "login_fb", "ACCESSTOKEN", new[] { PLATFORM_TYPE.FACEBOOK })]
    [InlineData("regist_google", "login_google", "AUTHTOKEN", new[] { PLATFORM_TYPE.GOOGLE })]
    [InlineData("regist_gamecenter", "login_gamecenter", "SIG", new[] { PLATFORM_TYPE.GAME_CENTER })]
    public void Each_kind_of_identity_gets_one_account(string register, string login, string field, PLATFORM_TYPE[] platforms)
    {
        world.Host.TakesTypedIds = () => true;
        var form = new FormFields();
        Assert.Equal(ERROR, Me.Ask<AnsRegist>($"acc/{register}.orvo", form).result);
        form.Add(field, "marina");
        Assert.Equal(NO_ACCOUNT, Me.Ask<AnsLogin>($"acc/{login}.orvo", form).result);
        Assert.Equal(SUCCESS, Me.Ask<AnsRegist>($"acc/{register}.orvo", form).result);
        Assert.Equal(DUP_ID, Me.Ask<AnsRegist>($"acc/{register}.orvo", form).result);
        Assert.Equal(platforms, Me.Ask<AnsLogin>($"acc/{login}.orvo", form).platforms);
        Assert.Equal(1002, Me.Do(new ReqUserInfo()).account.uid);
    }

    [Fact]
    public void Typed_ids_are_for_developers_and_open_no_other_kind_of_account()
    {
        Assert.Equal(ERROR, Me.Ask(new ReqRegist { ID = "anna", device = Caller.NewDevice }).result);
        world.Host.TakesTypedIds = () => true;
        Assert.Equal(NO_ACCOUNT, Me.Ask(new ReqLogin { ID = Me.GuestId, device = Caller.Device }).result);
    }

    [Fact]
    public void Nothing_on_the_disk_lets_anybody_in()
    {
        Me.Do(new ReqChangeNickname { NICK = "Amber" });
        world.Restart();
        string file = File.ReadAllText(Path.Combine(world.Folder, "accounts.db"));
        Assert.Contains("Amber", file);
        Assert.DoesNotContain(Me.GuestId, file);
        Assert.DoesNotContain(Me.Cookie.Split('.')[1], file);
    }

    [Fact]
    public void A_service_is_linked_to_one_account()
    {
        var other = world.NewCaller();
        other.LogIn();
        ReqAccountConnect_Google Google(string url) => new() { AUTHTOKEN = "marina", url = url };
        Assert.Empty(Me.Do(Google(ReqAccountConnect_Google._URL2_)).platforms);
        Assert.Equal([PLATFORM_TYPE.GUEST, PLATFORM_TYPE.GOOGLE], Me.Do(Google(ReqAccountConnect_Google._URL1_)).platforms);
        Assert.Contains(PLATFORM_TYPE.GOOGLE, other.Do(Google(ReqAccountConnect_Google._URL2_)).platforms);
        Assert.Equal(DUP_ID, other.Ask(Google(ReqAccountConnect_Google._URL1_)).result);
        other.Do(new ReqLogin_Google { AUTHTOKEN = "marina", device = Caller.Device });
        Assert.Equal(1001, other.Do(new ReqUserInfo()).account.uid);
    }

    [Fact]
    public void A_second_device_ends_the_first_one()
    {
        var second = world.NewCaller();
        second.GuestId = Me.GuestId;
        second.LogIn();
        Assert.Equal(WRONG_COOKIE, Me.Ask(new ReqChangeNickname { NICK = "First" }).result);
        second.Do(new ReqChangeNickname { NICK = "Second" });
        Assert.Equal("Second", Me.LogIn().account.nick);
        Assert.Equal(WRONG_COOKIE, second.Ask(new ReqBuffInfo()).result);
    }

    [Fact]
    public void A_deletion_can_be_taken_back_for_a_week()
    {
        Me.Do(new ReqUnreg_Account { url = ReqUnreg_Account._URL2_ });
        Assert.Equal(STATUS.U, Me.LogIn().status);
        Assert.Equal(ACC_STATUS_UNREGIST, Me.Ask(new ReqBuffInfo()).result);
        Me.Do(new ReqUnreg_Account { url = ReqUnreg_Account._URL1_ });
        world.Wait(8 * 86400);
        Assert.Equal(STATUS.N, Me.LogIn().status);

        Me.Do(new ReqUnreg_Account { url = ReqUnreg_Account._URL2_ });
        world.Wait(8 * 86400);
        Assert.Equal(NO_ACCOUNT, Me.Ask(new ReqLogin_Guest { ID = Me.GuestId, device = Caller.Device }).result);
        Assert.Null(world.Host.Look());
        Assert.Equal(1002, world.NewCaller().LogIn().account.uid);
    }

    [Fact]
    public void A_ban_stops_the_player_and_tells_when_it_ends()
    {
        world.Host.Order("ban=2h");
        Assert.Equal(ACC_STATUS_SANCTION, Me.Ask(new ReqBuffInfo()).result);
        var banned = Me.Ask(new ReqLogin_Guest { ID = Me.GuestId, device = Caller.Device });
        Assert.Equal((ACC_BAN, Me.Now + 7200), (banned.result, banned.s_endtime));
        world.Wait(7200);
        Me.LogIn();
        world.Host.Order("ban=ever");
        Assert.Equal(ACC_FULLBAN, Me.Ask(new ReqLogin_Guest { ID = Me.GuestId, device = Caller.Device }).result);
    }

    [Theory]
    [InlineData("바다선장", SUCCESS)]
    [InlineData("A", WRONG_NICK)]
    [InlineData("Thirteenchars", WRONG_NICK)]
    [InlineData("a<b>", WRONG_NICK)]
    [InlineData("two\nlines", WRONG_NICK)]
    [InlineData("null", WRONG_NICK)]
    [InlineData("Zoë 2", SUCCESS)]
    [InlineData("Амбер", SUCCESS)]
    [InlineData("Amber\u200B", WRONG_NICK)]
    [InlineData("Amber\u3164", WRONG_NICK)]
    [InlineData("\u202ErebmA", WRONG_NICK)]
    [InlineData("\u0410mber", WRONG_NICK)]
    [InlineData("\uFF21mber", WRONG_NICK)]
    [InlineData("Zoe\u0308", WRONG_NICK)]
    [InlineData("Bo [AI]", WRONG_NICK)]
    [InlineData("Old  Henk", WRONG_NICK)]
    [InlineData("AMBER", DUP_NICK)]
    [InlineData("Old Henk", DUP_NICK)]
    [InlineData("captain1003", DUP_NICK)]
    public void Names_are_checked_again(string nick, RESULT_CODE result)
    {
        Me.Do(new ReqChangeNickname { NICK = "Amber" });
        var other = world.NewCaller();
        other.LogIn();
        Assert.Equal(result, other.Ask(new ReqChangeNickname { NICK = nick }).result);
    }

    [Fact]
    public void A_name_is_taken_in_capitals_too_whatever_its_alphabet()
    {
        Me.Do(new ReqChangeNickname { NICK = "Моряк" });
        var other = world.NewCaller();
        other.LogIn();
        Assert.Equal(DUP_NICK, other.Ask(new ReqChangeNickname { NICK = "МОРЯК" }).result);
    }

    [Fact]
    public void Time_does_not_go_back_with_the_clock()
    {
        world.Wait(86400);
        long seen = Me.LogIn().now;
        world.Restart(new PretendedClock());
        Assert.Equal(seen, Me.LogIn().now);
    }

    [Fact]
    public void Orders_in_a_file_are_carried_out_once()
    {
        string orders = Path.Combine(world.Folder, "orders.txt");
        using (var file = File.CreateText(orders))
        {
            Me.Do(new ReqBuffInfo()); // a request that comes before the text is written
            file.Write("# for a test\ngold = 4321\nfail = UNDER_ATTACK:post/\nnotice = 20m\nlook\n");
        }
        Assert.Equal(Me.Now + 1200, Me.Do(new ReqBuffInfo()).gameNoticeData.sat);
        Assert.Equal(UNDER_ATTACK, Me.Ask(new Packet.PostBox.ReqPostGetCount()).result);
        Me.Do(new Packet.PostBox.ReqPostGetCount());
        Assert.Contains("4321", File.ReadAllText(Path.Combine(world.Folder, "account.json")));
        Assert.False(File.Exists(orders));

        File.WriteAllText(orders, "gold = plenty");
        Assert.Equal(4321, Me.LogIn().money.gold);
        Assert.Contains("\"plenty\" is no number", Assert.Single(world.Log));
    }

    [Fact]
    public void A_damaged_database_without_a_spare_copy_is_left_as_it_is()
    {
        world.Restart();
        string file = Path.Combine(world.Folder, AccountFile.Name), rubbish = new('x', 5000);
        File.WriteAllText(file, rubbish);
        File.Delete(Path.Combine(world.Folder, AccountFile.SpareName));
        Assert.Equal(ERROR, Me.Ask(new ReqLogin_Guest { ID = Me.GuestId, device = Caller.Device }).result);
        Assert.Equal(WorldTrouble.Damaged, world.Host.Trouble);
        Assert.Contains("not a database", Assert.Single(world.Log));
        Assert.Equal(rubbish, File.ReadAllText(file));
    }

    [Fact]
    public void The_fields_of_a_newer_game_are_kept()
    {
        byte[] newer = [.. world.Account.Write()[..^1], .. ",\"Parrots\":{\"Polly\":[1,2]}}"u8];
        world.Host.Inspect(realm => realm.Store.Transact(() =>
        {
            realm.Store.Save(Account.Read(newer));
            return true;
        }));
        Me.Do(new ReqChangeNickname { NICK = "Amber" });
        Assert.Contains("\"Parrots\":{\"Polly\":[1,2]}", world.Books);
    }

    [Fact]
    public void A_start_sweeps_deleted_accounts_and_the_transactions_of_those_who_have_played_on()
    {
        var (leaver, sleeper) = (world.NewCaller(), world.NewCaller());
        long[] uids = [1001, leaver.LogIn().account.uid, sleeper.LogIn().account.uid];
        long[] transactions = world.Host.Inspect(realm => uids.Select(uid => realm.Store.OpenPurchase(uid, 7)).ToArray());
        leaver.Do(new ReqUnreg_Account { url = ReqUnreg_Account._URL2_, COOKIE = leaver.Cookie });
        world.Wait(40 * Calendar.Day);
        Me.LogIn();
        world.Restart();
        Assert.Equal([(true, 0u), (false, 0u), (true, 7u)], world.Host.Inspect(realm => uids.Zip(transactions)
            .Select(each => (realm.Store.Load(each.First) is not null, realm.Store.ProductOf(each.Second, each.First)))
            .ToArray()));
    }

    [Fact]
    public void A_server_that_runs_on_sweeps_and_copies_its_accounts()
    {
        string other = Path.Combine(world.Folder, "other"), spare = Path.Combine(world.Folder, AccountFile.SpareName);
        var leaver = world.NewCaller();
        long gone = leaver.LogIn().account.uid;
        leaver.Do(new ReqUnreg_Account { url = ReqUnreg_Account._URL2_, COOKIE = leaver.Cookie });
        world.Wait(8 * Calendar.Day);
        Me.LogIn();
        world.Host.Order("gold=777");
        File.Delete(spare);

        world.Host.TidiesEvery = TimeSpan.Zero;
        Assert.True(SpinWait.SpinUntil(() => File.Exists(spare), TimeSpan.FromSeconds(60)));
        File.Copy(spare, Path.Combine(Directory.CreateDirectory(other).FullName, AccountFile.SpareName));
        using var store = AccountFile.Open(other, _ => { });
        Assert.Null(store.Load(gone));
        Assert.Equal(777, store.Load(world.Account.Uid)!.Stock[0]);
    }
}
