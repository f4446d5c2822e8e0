using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>Resources, materials and items that come together: from a chest, a letter or the shop.</summary>
sealed class Goods
{
    public int[] Resources { get; private set; } = new int[ResHelper.MAX];
    public Dictionary<uint, int> Materials { get; } = [];
    public Dictionary<uint, int> Items { get; } = [];

    public static Goods Of(IEnumerable<ChestRules.Card> cards)
    {
        var goods = new Goods();
        foreach (var (thing, count) in cards)
        {
            if (thing.itemType == RB_ITEM_TYPE.RB_MATERIAL)
                goods.Materials.Put(thing.itemId, count);
            else if (thing.itemType == RB_ITEM_TYPE.RB_EQUIPMENT)
                goods.Items.Put(thing.itemId, count);
            else
                goods.Add((RESOURCE_TYPE)(thing.itemType - RB_ITEM_TYPE.RB_GOLD), count);
        }
        return goods;
    }

    public void Add(RewardInfo reward)
    {
        if (reward.rewardType == RewardType.Resource)
            Add((RESOURCE_TYPE)reward.type, reward.value);
        else
            (reward.rewardType == RewardType.Materia ? Materials : Items).Put(reward.type, reward.value);
    }

    public void Add(RESOURCE_TYPE resource, int amount) => Add(ResHelper.GetResArray(resource, amount));

    /// <summary>
    /// Leaves out the resources that an account has no room for. Where this is done, the client has asked whether to lose them.
    /// </summary>
    public void FitInto(Account me) => Resources = me.Fitting(Resources);

    public void Add(int[] resources) => Resources = ResHelper.AdditiveSafe(Resources, resources);
}

/// <summary>Helpers for dictionaries of counts by id. An id whose count reaches 0 is removed.</summary>
static class Stacks
{
    public static void Put(this Dictionary<uint, int> stacks, uint id, int count)
    {
        long sum = (long)stacks.GetValueOrDefault(id) + count;
        if (id == 0 || sum <= 0)
            stacks.Remove(id);
        else
            stacks[id] = int.CreateSaturating(sum);
    }

    /// <summary>Removes so many of an id. If there are fewer, the request is refused.</summary>
    public static void Take(this Dictionary<uint, int> stacks, uint id, int count)
    {
        Refusal.Unless(count >= 0);
        Refusal.Unless(stacks.GetValueOrDefault(id) >= count, RESULT_CODE.NOT_ENOUGH_POWERSTONE);
        stacks.Put(id, -count);
    }
}
