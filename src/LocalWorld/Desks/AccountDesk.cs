using Orvo.Game;
using static Orvo.Game.Packet.Account;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>The account as a whole: its full state, its name and options, its linked sign-ins, and its deletion.</summary>
sealed class AccountDesk : Desk
{
    /// <summary>Seconds for which a deletion can be taken back.</summary>
    const long Grace = (long)NetTimer.WEEK2SEC;

    /// <summary>
    /// Sends the whole state of the account, after dropping the letters, battles and receipts that have expired.
    /// </summary>
    [AnyTime, Repeatable]
    public AnsUserInfo Tell(ReqUserInfo ask)
    {
        new Strikes(Me, Lands).PlanUnprovoked(Now);
        Me.Post = Me.PostAt(Now);
        Me.ForgetOldBattles(Store, Now);
        Store.DropReceipts(Me.Uid, Now);
        return new()
        {
            account = new() { uid = Me.Uid, nick = Me.Nick, nick_mod = Me.NickChanges }, status = Me.Status, reg = Me.Registered,
            money = Money, level = Me.LevelRecord(), barrierEndTime = Me.ShieldEnd, zephCoin = Me.Coins,
            tutorial = Me.Tutorial, option = Me.OptionRecord(),

            buildings = Me.BuildingRecords(), obs = Me.Cleared.ToInts(), cur_map = Me.LiveSlot, guild_map = Me.GuildSlot,
            mapInfos = [.. Enumerable.Range(1, (int)Constants.MAPEDIT_MAX_SLOTS).Select(slot => Me.MapRecord(slot))],
            arms = Me.ArmsRecords(), decks = Me.DeckRecords(), skillDecks = Me.SkillDeckRecords(),
            materia = Me.Materials.ToMaterials(), equipment = Me.Items.ToInventory(), postCnt = Me.Post.Count,

            achievements = Me.AchievementRecords(), guideQuestInfos = Quests(), quest_end_cnt = Me.QuestsDone.Count,
            lastBonusDays = Me.FirstWeek.Count, lastBonusDaysBy30 = Me.Month.Count, ads = Me.AdRecord(Now),
            products = [.. ask.IDX!.Distinct().Select(DataHelper.GetProductData).OfType<ProductData>().Select(SaleWindow)],
            productsCool = [.. Me.Bought.Select(bought => Records.ToRecord(bought.Key, bought.Value))],

            stages = [.. Me.Stars.Keys.Order().Select(stage => Me.StageRecord(stage))], quests = Me.StarQuestsDone.ToInts(),
            battleRecords = Me.HistoryRecords(Realm),
            atkWin = Me.AttacksWon, atkLose = Me.AttacksLost, defWin = Me.DefencesWon, defLose = Me.DefencesLost,
            damagedBuildingIDs = Me.Damage?.HitPoints.Keys.ToArray(), damagedBuildingHPs = Me.Damage?.HitPoints.Values.ToArray(),
            damagedGroundInfos = Me.Damage?.Marks, damagedBattleSession = Me.Damage?.Key,
        };
    }

    public AnsChangeNickname Rename(ReqChangeNickname ask)
    {
        string nick = ask.NICK;
        Refusal.Unless(Me.NickChanges > 0);
        Refusal.Unless(
            NameRules.IsAllowed(nick, Constants.NICKNAME_MIN_CHARACTER_NUMBER, Constants.NICKNAME_MAX_CHARACTER_NUMBER),
            WRONG_NICK);
        bool isKeptForNewPlayers = nick.StartsWith(SignInDesk.FirstName, StringComparison.OrdinalIgnoreCase)
            && long.TryParse(nick[SignInDesk.FirstName.Length..], out _);
        Refusal.Unless(!isKeptForNewPlayers && Lands.Find(nick) is null && Store.FindNick(nick) == 0, DUP_NICK);
        Store.Rename(Me.Uid, Me.Nick = nick);
        return new() { nick = nick, nick_mod = --Me.NickChanges };
    }

    public Packet.Option.AnsOption Set(Packet.Option.ReqOption ask)
    {
        (Me.Push, Me.InGame) = (ask.PUSH_ALARM, ask.INGAME_ALARM);
        return new() { option = Me.OptionRecord() };
    }

    public AnsLogin Link(ReqAccountConnect_FB ask) =>
        Link(new Identity(PLATFORM_TYPE.FACEBOOK, ask.ACCESSTOKEN), onlyAsks: ask.url == ReqAccountConnect_FB._URL2_);

    public AnsLogin Link(ReqAccountConnect_Google ask) =>
        Link(new Identity(PLATFORM_TYPE.GOOGLE, ask.AUTHTOKEN), onlyAsks: ask.url == ReqAccountConnect_Google._URL2_);

    public AnsLogin Link(ReqConn_GameCenter ask) => Link(Identity.Of(ask.identity), onlyAsks: ask is ReqConn_GameCenterList);

    [AnyTime]
    public AnsUnreg_Account Delete(ReqUnreg_Account ask)
    {
        Refusal.Unless(Me.Status is STATUS.N or STATUS.U, ACC_STATUS_SANCTION);
        (Me.Status, Me.DeletedAt) = ask.url == ReqUnreg_Account._URL1_ ? (STATUS.N, 0) : (STATUS.U, Now + Grace);
        if (Me.Status == STATUS.U)
            Realm.Get<Guilds>().Forget(Me.Uid);
        return new();
    }

    /// <summary>
    /// Links an identity to the account. With <paramref name="onlyAsks"/> nothing changes, and the answer lists the platforms of
    /// the account that has the identity: none, if it is free.
    /// </summary>
    AnsLogin Link(Identity identity, bool onlyAsks)
    {
        Refusal.Unless(identity.Secret.Length > 0);
        long owner = Store.FindIdentity(identity);
        if (onlyAsks)
            return new() { platforms = Store.PlatformsOf(owner) };
        Refusal.Unless(owner == 0 || owner == Me.Uid, DUP_ID);
        Store.Link(identity, Me.Uid);
        return new() { platforms = Store.PlatformsOf(Me.Uid) };
    }

    static Wire.ProductInfo SaleWindow(ProductData product) =>
        new() { idx = product.id, start = product.startDate, end = product.endDate, disable = product.disableId };
}
