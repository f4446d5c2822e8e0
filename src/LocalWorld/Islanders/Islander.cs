using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// Anybody with a town, a player or a computer captain, as others see them. Callers must not change what it returns.
/// </summary>
abstract class Islander
{
    public abstract long Uid { get; }
    public abstract string Name { get; }
    public abstract int Level { get; }
    public abstract IReadOnlyList<OwnBuildingInfo> Buildings { get; }

    /// <summary>The obstacles that are gone from the land.</summary>
    public abstract uint[] Cleared { get; }

    /// <summary>The arms of the first deck, at their levels.</summary>
    public abstract IReadOnlyList<ArmsData> Deck { get; }

    /// <summary>The level of the headquarters.</summary>
    public abstract int Lighthouse { get; }

    public abstract int TierPoints(Calendar calendar, long now);

    public abstract long LastSeen(long now);
}

/// <summary>A player as others see them. The account is a copy that is never saved.</summary>
sealed class PlayerIslander(Account account, Realm realm) : Islander
{
    public override long Uid => account.Uid;
    public override string Name => account.Nick;
    public override int Level => account.Level();
    public override IReadOnlyList<OwnBuildingInfo> Buildings => account.Buildings;
    public override uint[] Cleared => [.. account.Cleared.Order()];
    public override int Lighthouse => account.HQ().level;

    public override IReadOnlyList<ArmsData> Deck =>
    [
        .. account.Decks.GetValueOrDefault(0, []).Where(account.Arms.ContainsKey)
            .Select(id => DataHelper.GetActorData<ArmsData>(id, account.Arms[id])!),
    ];

    /// <summary>
    /// The account, with all that has fallen due booked. Booking may look at other players, so it is put off until needed.
    /// </summary>
    public Account Account
    {
        get
        {
            realm.CatchUp(account);
            return account;
        }
    }

    public override int TierPoints(Calendar calendar, long now) => Account.TierPoints;

    public override long LastSeen(long now) => account.Seen;
}
