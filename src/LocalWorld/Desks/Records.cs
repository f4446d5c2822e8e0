/*
 * Builds the answer records from accounts, buildings, letters and battles, without changing any of
 * them. The plain extension methods convert single values and stacks, and the block on Account
 * puts whole lists together from them. Desk and its subclasses call these when they fill an
 * answer, and Desk also compares two results of AchievementRecords to find what a request has
 * moved.
 */
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>Converts the server's data to the records of its answers.</summary>
static class Records
{
    /// <summary>A record of zero amounts. For the client that is not the same as a missing record.</summary>
    public static Wire.Money NoMoney => Gems(0);

    public static Wire.Money Gems(int gems) => new(cash: gems);

    /// <summary>
    /// An array that Res2Money does not turn into a valid record becomes the record of zeros, so
    /// callers always get one that the client accepts as present.
    /// </summary>
    public static Wire.Money ToMoney(this int[] resources) =>
        ResHelper.Res2Money(resources) is { isValid: true } money ? money : NoMoney;

    /// <summary>
    /// Sorting gives sets a fixed order, so equal sets make equal arrays.
    /// </summary>
    public static int[] ToInts(this IEnumerable<uint> ids) => [.. ids.Order().Select(id => (int)id)];

    public static Wire.Materia[] ToMaterials(this Dictionary<uint, int> stacks) =>
        [.. stacks.Select(stack => new Wire.Materia { idx = stack.Key, cnt = stack.Value })];

    public static Wire.Equipment[] ToItems(this Dictionary<uint, int> stacks) =>
        [.. stacks.Select(stack => new Wire.Equipment { idx = stack.Key, cnt = stack.Value })];

    /// <summary>All items of a player. The client lists skills in the order of this answer.</summary>
    public static Wire.Equipment[] ToInventory(this Dictionary<uint, int> items) =>
    [
        .. items.ToItems().OrderBy(stack => DataHelper.GetEquipmentData(stack.idx)?.sortPriority).ThenBy(stack => stack.idx),
    ];

    /// <summary>The record of an opened chest. It has room only for the first stack of items and of materials.</summary>
    public static Wire.Randombox ToBox(this Goods goods, uint chest) => new()
    {
        idx = chest, resource = ResHelper.Res2Money(goods.Resources), item = goods.Items.ToItems().FirstOrDefault(),
        materia = goods.Materials.ToMaterials().FirstOrDefault(),
    };

    /// <summary>
    /// Each card gets a box of its own, so the single stack that ToBox can hold is not shared
    /// between cards.
    /// </summary>
    public static Wire.Randombox[] ToBoxes(this IEnumerable<ChestRules.Card> cards) =>
        [.. cards.Select(card => Goods.Of([card]).ToBox(card.Thing.randomboxId))];

    /// <summary>
    /// The player's own buildings carry the times of construction and harvest and the temporary
    /// resources; the record for an enemy's building leaves out construction and temporary
    /// resources and adds hit points.
    /// </summary>
    public static Wire.Building ToRecord(this OwnBuildingInfo building) => new()
    {
        bid = building.uid, bidx = building.dataID, position = building.centerPosition, lv = building.level,
        upgrade = building.buildStartTime, harvest = building.harvestTime, temp_res = building.temporaryRes,
    };

    public static Wire.BuildingInfo ToEnemyRecord(this OwnBuildingInfo building) => new()
    {
        bid = building.uid, bidx = (int)building.dataID, x = building.centerPosition.x, y = building.centerPosition.y,
        lv = building.level, harvest = building.harvestTime, hp = building.data.hp,
    };

    public static Wire.UserPostInfo ToRecord(this Letter letter) => new()
    {
        idx = letter.Uid, regTime = letter.Sent, expireTime = letter.Expires, postIdx = (int)letter.Text,
        postItemIdx = (int)letter.Item, recvItemCnt = letter.Count,
    };

    public static Wire.BuffInfo ToRecord(this Buff buff) => new() { idx = buff.Id, startDate = buff.Start, endDate = buff.End };

    public static Wire.ProductCoolTimeInfo ToRecord(uint product, Tally bought) =>
        new() { idx = product, last = bought.Last, cnt = bought.Count, hq = bought.HQLevel };

    public static Wire.InvPvpArms[] DeckRecords(this Islander islander) =>
        [.. islander.Deck.Select(arms => new Wire.InvPvpArms { armsIdx = arms.id, lv = arms.lv })];

    extension(Account me)
    {
        public Wire.Level LevelRecord() => new() { total_exp = me.Exp };

        public Wire.Option OptionRecord() => new() { push = me.Push, ingame = me.InGame, lang = me.Language };

        // A stage without an entry gives 0 stars.
        public Wire.WorldMapStage StageRecord(uint stage) => new() { vidx = stage, star = me.Stars.GetValueOrDefault(stage) };

        public Wire.Building[] BuildingRecords() => [.. me.Buildings.Select(ToRecord)];

        public Wire.Arms[] ArmsRecords() => [.. me.Arms.Select(arms => new Wire.Arms { bidx = arms.Key, lv = arms.Value })];

        // Slots follow the present headquarters, so the same saved deck can give a different
        // record after an upgrade.
        public Wire.Deck[] DeckRecords() =>
        [
            .. me.Decks.Select(deck =>
                new Wire.Deck { deckIdx = deck.Key, arms = Filled(deck.Value, me.HQ().data.formationSlot) }),
        ];

        public Wire.SkillDeck[] SkillDeckRecords() =>
        [
            .. me.SkillDecks.Select(deck =>
                new Wire.SkillDeck { skillsIdx = deck.Key, skills = Filled(deck.Value, me.HQ().data.formationSkillSlot) }),
        ];

        // A buff that ends exactly now is left out. Expired ones may still be in Me.Buffs, so the
        // filter is needed here.
        public Wire.BuffInfo[] BuffRecords(long now) => [.. me.Buffs.Where(buff => buff.End > now).Select(ToRecord)];

        // One record for each group, in the table's order, even where there is no progress.
        // Desk.Achievements pairs the lists from before and after a request by index, so neither
        // length nor order may depend on the account's state.
        public Wire.UserAchievementInfo[] AchievementRecords() =>
        [
            .. AchievementDataCollection.inst.FirstRows().Select(group => new Wire.UserAchievementInfo
            {
                idx = (int)group.groupIdx, subIdx = me.Achieved.GetValueOrDefault(group.groupIdx),
                value = me.Progress(group.achievmentType, group.achievmentObject),
            }),
        ];

        // Without a current quest the array is empty. Code that reads the first entry, as
        // RewardDesk does, must first make sure that there is a quest.
        public Wire.UserGuideQuestInfo[] QuestRecords() => me.Quest() is { } quest
            ? [new() { id = quest.id, value = me.Progress(quest.achievmentType, quest.achievmentObject) }]
            : [];

        public Wire.AdInfo AdRecord(long now) => new()
        {
            rewards =
            [
                .. me.Ads.Select(ad =>
                    new Wire.AdRewardInfo { type = ad.Key, last = ad.Value.Last, today_cnt = ad.Value.CountOfDay(now) }),
            ],
            reset = NetTimer.NextDateSec(),
        };

        public Wire.MapInfo MapRecord(int slot)
        {
            // LayoutOf serves the live slot as well as the stored ones, so no case is needed here.
            var (places, cleared) = me.LayoutOf(slot);
            return new()
            {
                slot = slot, obs = cleared.ToInts(),
                pos = [.. places.Select(place => new Wire.BuildingPos { bid = place.Key, position = place.Value })],
            };
        }

        /// <summary>Battles against accounts that were deleted since are left out.</summary>
        public Wire.BattleRecord[] HistoryRecords(Realm realm) =>
        [
            .. me.History.Select(battle => (Battle: battle, Enemy: realm.Roster.Find(battle.Enemy)))
                .Where(each => each.Enemy is not null).Select(each => ToRecord(each.Battle, each.Enemy!, realm.Calendar)),
        ];
    }

    static Wire.BattleRecord ToRecord(PastBattle battle, Islander enemy, Calendar calendar)
    {
        // Stars belong to the attacker, so the outcome is turned round for a defender: 2 stars are
        // "W" after an attack and "L" after a defence, while 0 stars are "L" and "W". The loot's
        // sign turns as well: 100 taken counts as -100 for the defender.
        bool hasDefended = battle.Side == PK.BATTLE_RECORD_TYPE_DEFENSE;
        var gain = battle.Loot.Select(amount => hasDefended ? -amount : amount).ToArray().ToMoney();
        // The tier is worked out for the moment the battle ended, whereas name, level and deck are
        // the enemy's present ones.
        return new()
        {
            bsk = battle.Key, end = battle.End, att = battle.Side, btt = battle.Type.ToString(), lv = battle.Level,
            t_uid = enemy.Uid, t_n = enemy.Name, t_lv = enemy.Level, win = battle.Stars > 0 != hasDefended ? "W" : "L",
            s_g = gain.gold, s_w = gain.wood, s_t = gain.titanium, rep_ver = battle.ReplayVersion, rep_view = battle.Views,
            rvg = battle.IsAvenged ? 1 : 0, t_arms = enemy.DeckRecords(), star = battle.Stars, guildName = PK.null_str,
            t_tier = DataHelper.GetTierData(enemy.TierPoints(calendar, battle.End)).id,
        };
    }

    static uint[] Filled(uint[] ids, int slots)
    {
        // Fill gets a new list to write to, so the record does not share its array with the saved
        // deck.
        List<uint> filled = [];
        DeckRules.Fill(filled, ids, slots);
        return [.. filled];
    }
}
