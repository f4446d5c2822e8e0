using System.Text;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// Deals with the requests of one subject. Each public method takes a request class and gives its answer, and that is all it
/// takes to serve the request's path. A desk lives for one request; it changes <see cref="Me"/> as it likes, or throws a
/// <see cref="Refusal"/>.
/// </summary>
abstract class Desk
{
    /// <summary>Seconds by which the clocks of client and server may differ.</summary>
    public const int Drift = 3;

    /// <summary>The most seconds by which a request may be dated back. Timers start at the request's own time.</summary>
    public const int Patience = 60;

    Wire.UserAchievementInfo[] achievementsBefore = [];

    public Realm Realm { get; private set; } = null!;
    public Store Store => Realm.Store;
    public Lands Lands => Realm.Lands;
    public Roster Roster => Realm.Roster;
    public Calendar Calendar => Realm.Calendar;

    /// <summary>The account that sent the request; null at the <see cref="SignInDesk"/>.</summary>
    public Account Me { get; private set; } = null!;

    public Admission Admission { get; private set; }

    /// <summary>The server's time in seconds. A request's own TIME is when the player acted.</summary>
    protected static long Now => NetTimer.Now;

    /// <summary>Random numbers from the account's stored seed, so that the same requests give the same draws.</summary>
    protected RandomSource Chance => field ??= Me.NextChance();

    protected Wire.Money Money => Me.Stock.ToMoney();

    public void Open(Realm realm, Account? me, Admission admission)
    {
        (Realm, Me, Admission) = (realm, me!, admission);
        if (me is not null)
            achievementsBefore = me.AchievementRecords();
    }

    /// <summary>The achievements that this request has moved.</summary>
    protected Wire.UserAchievementInfo[] Achievements() =>
        [.. Me.AchievementRecords().Where((record, i) => record.value != achievementsBefore[i].value)];

    protected Wire.UserGuideQuestInfo[] Quests() => Me.QuestRecords();

    /// <summary>Refuses the request unless the client, which pays in advance, has paid the same price as the server.</summary>
    protected static Wire.Money Agreed(int[] paid, Wire.Money told)
    {
        Refusal.Unless(paid.SequenceEqual(ResHelper.Money2Res(told)), RESULT_CODE.NOT_ENOUGH_MONEY);
        return paid.ToMoney();
    }

    protected void RequireBuildings(ActorData row) => Refusal.Unless(
        RequiredHelper.CheckState(row, Me.Buildings) == RequiredBuildingState.Nothing, RESULT_CODE.REQUIRE_BUILDING);

    protected List<ChestRules.Card> Draw(uint chest, int count = 1) => DataHelper.GetRandomboxData(chest) is { } row
        ? [.. Enumerable.Range(0, count).SelectMany(_ => ChestRules.Draw(row, Chance))]
        : [];

    /// <summary>
    /// Opens a chest for an answer whose record has room for all resources, but only for one stack of materials and one of items.
    /// The others go by post, from where the client fetches them before it shows the chest.
    /// </summary>
    protected Wire.Randombox OpenAsGift(uint chest)
    {
        var goods = Goods.Of(Draw(chest));
        SendOn(goods.Materials, POST_ITEM_TYPE.MATERIAL);
        SendOn(goods.Items, POST_ITEM_TYPE.EQUIPMENT_ITEM);
        Me.Receive(goods);
        return goods.ToBox(chest);
    }

    /// <summary>Moves all stacks but the first into the post.</summary>
    void SendOn(Dictionary<uint, int> stacks, POST_ITEM_TYPE kind)
    {
        foreach (var (id, count) in stacks.Skip(1).ToArray())
        {
            Me.Mail(ChestRules.Letter, Parcels.Find(kind, id)!, count, Now);
            stacks.Remove(id);
        }
    }

    /// <summary>
    /// Books a report only once, although the client retries it until it is answered. A retry gets the first answer.
    /// </summary>
    /// <param name="key">Distinguishes the report from all others of the account.</param>
    /// <param name="keeps">The seconds for which it is remembered.</param>
    /// <param name="book">Books it.</param>
    /// <param name="again">Makes the answer to a retry, for a client that would take the first one's goods a second time.</param>
    protected T Once<T>(string key, long keeps, Func<T> book, Func<T>? again = null) where T : PacketAnsWeb, new()
    {
        if (Store.FindReceipt(Me.Uid, key) is { } receipt)
            return again?.Invoke() ?? PacketAnsWeb.Read<T>(JSONNode.Parse(receipt));
        var answer = book();
        (answer.result, answer.now) = (RESULT_CODE.SUCCESS, Now);
        Store.AddReceipt(Me.Uid, key, Encoding.UTF8.GetString(answer.ToBody()), Now + keeps);
        return answer;
    }
}

/// <summary>
/// Skips the check of a request's time: it may have been queued for long, or sent before the client knew the server's time.
/// </summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class)]
sealed class AnyTimeAttribute : Attribute;

/// <summary>Marks a request as idempotent: its answer is not cached for a retry.</summary>
[AttributeUsage(AttributeTargets.Method)]
sealed class RepeatableAttribute : Attribute;

/// <summary>The parcels that the post can bring.</summary>
static class Parcels
{
    /// <summary>The parcel for some goods, or null. All kinds of items count as EQUIPMENT_ITEM.</summary>
    public static PostItemData? Find(POST_ITEM_TYPE kind, uint id = 0) =>
        PostItemDataCollection.inst.FirstRows().Find(row => KindOf(row) == kind && row.itemId == id);

    public static POST_ITEM_TYPE KindOf(PostItemData row) =>
        row.itemType is >= POST_ITEM_TYPE.EQUIPMENT_ITEM and <= POST_ITEM_TYPE.CARDARMS_ITEM
            ? POST_ITEM_TYPE.EQUIPMENT_ITEM
            : row.itemType;

    /// <summary>The chest for the next headquarters level above the given one that has one; null if there is none.</summary>
    public static PostItemData? ChestAbove(int level) =>
        PostItemDataCollection.inst.FirstRows().Where(row => row.openLimitLv > level).MinBy(row => row.openLimitLv);
}
