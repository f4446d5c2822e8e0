using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>Checks tables as a whole, where the order or the number of their rows means something.</summary>
sealed class SeriesCheck(TableSet tables, IReadOnlyCollection<string> icons, Faults faults)
{
    public void Run()
    {
        Each<IconData>(
            (_, row, _) => Drawings(row).All(name => name is null || icons.Count == 0 || icons.Contains(name)),
            "there is no such drawing");
        Each<LanguageData>((_, row, _) => row.systemLanguage == LanguageCodes.Find(row.sid),
            $"its systemLanguage is not the place of its name in {nameof(LanguageCodes)}, counted from 0");
        Exactly<LoginBonusData>(7, "the calendar of new players has seven days");
        Exactly<BattleMissionData>(4, "the season pass has exactly four missions");
        Each<BattleMissionData>((_, row, at) => row.id == at + 1, "the missions of the season pass have the ids 1 to 4");
        Each<WorldmapData>(
            (before, row, _) => row.id == (before?.id ?? 0) + 1, "stages follow one another without a gap from 1 on");
        Exactly<WorldmapData>(OrvoC.WorldMapDifficultyTypeEx.HardStageMax, "each difficulty has sixty stages");
        Each<WorldmapData>(
            (_, row, at) => (int)row.difficultyType == at / OrvoC.WorldMapDifficultyTypeEx.EasyStageMax,
            "each difficulty has sixty stages");
        Exactly<WorldmapBackgroundData>(tables.RowsOf(typeof(WorldmapBackgroundResourceData)).Count(),
            "the drum has as many quarters as WorldmapBackgroundResourceData has rows");
        Each<LocationData>(
            (before, row, _) => before is null || row.id == before.id + 1, "regions follow one another without a gap");
        Each<LevelData>((before, row, _) => before is null ? row.totalExp == 0 : row.totalExp > before.totalExp,
            "totalExp begins at 0 and grows with each level");
        Each<WeeklyMissionData>((before, row, _) => row.value > (before?.value ?? 0), "value grows from step to step");
        Each<InvadePVPClassData>(
            (before, row, _) => row.rankUpPoint > (before?.rankUpPoint ?? 0), "rankUpPoint grows from tier to tier");
        Each<BattleMissionPageData>(
            (before, row, _) => row.minScore <= row.maxScore && (before is null || row.minScore == before.maxScore + 1),
            "each page goes on where the one before it ends");
        Each<EventData>((_, row, _) => InOrder(row.promoteDate, row.startDate, row.endDate, row.closeDate),
            "promoteDate, startDate, endDate and closeDate follow one another");
        Each<EventData>(
            (_, row, _) =>
                row.requiredGroupValue.Select((groups, i) => groups + i).All(sum => sum == row.requiredGroupValue.Length),
            "requiredGroupValue counts down from the number of groups to 1");
        var rewards = tables.RowsOf(typeof(EventRewardData))
            .Select(made => ((EventRewardData)made.Row).eventRewardId).ToHashSet();
        Each<EventData>((_, row, _) => row.eventRewardId.All(rewards.Contains), "no EventRewardData has its eventRewardId");
        Each<EventSectionData>((_, row, _) => rewards.Contains(row.eventRewardId), "no EventRewardData has its eventRewardId");
        Each<ProductData>((_, row, _) => InOrder(row.startDate, row.endDate), "startDate comes before endDate");
        Each<ProductData>((_, row, _) => row.productType != PRODUCT_TYPE.PURCHASE || row.storePurchaseCode is not null,
            "what is sold for money needs its storePurchaseCode");
        var buffs = RowsOf<BuffData>().Select(buff => (buff.referTable, buff.referId)).ToHashSet();
        Each<ProductData>(
            (_, row, _) => row.itemType != ITEM_TYPE.DAILY_PACK || buffs.Contains((REFER_TABLE.PRODUCT_DATA, row.id)),
            "a daily pack needs a BuffData that refers to it");
        Each<EquipmentData>(
            (_, row, _) => row.equipmentType != EQUIPMENT_TYPE.REWARD_BOOSTER
                || buffs.Contains((REFER_TABLE.EQUIPMENT_DATA, row.id)),
            "a booster needs a BuffData that refers to it");
        var unlocked = RowsOf<BuildingData>().SelectMany(row => row.unlockedId ?? []).ToHashSet();
        Each<BuildingData>((_, row, _) => !TownRules.IsOnSale(row) || unlocked.Contains(row.id),
            "it is on sale, but no level unlocks it");
        Each<AircraftData>((_, row, _) => row.requiredBuildingId is not [> 0, ..] || unlocked.Contains(row.id),
            "it needs a building as cards do, but no level unlocks it");
        var units = RowsOf<UnitData>().Select(unit => (unit.id, unit.lv)).ToHashSet();
        Each<AircraftData>(
            (_, row, _) => row.aircraftType != AIRCRAFT_TYPE.DROPSHIP || units.Contains((row.airdropId, row.lv)),
            "the unit that it lands has fewer levels");
        Each<AircraftData>(
            (_, row, _) => row.airdropCount == 0 || row.aircraftType == AIRCRAFT_TYPE.DROPSHIP
                || row.airdropFireDirection is DIRECTION_TYPE.FRONT or DIRECTION_TYPE.SIDE,
            "what it drops needs the airdropFireDirection FRONT or SIDE");
        CheckChests();
    }

    /// <summary>
    /// Checks that chests hold something for each grade of cards that they promise, and that it has that grade.
    /// </summary>
    void CheckChests()
    {
        var things = RowsOf<RandomboxItemData>().ToLookup(thing => (thing.randomboxId, thing.itemGrade));
        Each<RandomboxData>(
            (_, chest, _) => ChestRules.CardCounts(chest).Index()
                .All(cards => cards.Item == 0 || things.Contains((chest.id, DROP_GRADE_TYPE.NORMAL + cards.Index))),
            "it promises cards of a grade of which it has nothing");

        var parts = RowsOf<MaterialData>().ToLookup(part => part.id, DataHelper.GetGradeIndex);
        var items = RowsOf<EquipmentData>().ToLookup(item => item.id, DataHelper.GetGradeIndex);
        Each<RandomboxItemData>(
            (_, row, _) =>
            {
                int promised = row.itemGrade - DROP_GRADE_TYPE.NORMAL;
                return promised == row.itemType switch
                {
                    RB_ITEM_TYPE.RB_MATERIAL => parts[row.itemId].FirstOrDefault(promised),
                    RB_ITEM_TYPE.RB_EQUIPMENT => items[row.itemId].FirstOrDefault(promised),
                    _ => promised,
                };
            },
            "its itemGrade is not that of the thing itself");
    }

    IEnumerable<T> RowsOf<T>() where T : TableRow => tables.RowsOf(typeof(T)).Select(made => (T)made.Row);

    static string?[] Drawings(IconData row) =>
    [
        row.UIImg0, row.UIImg1, row.UIImg2, row.UIImg3, row.UIImg4, row.UIImgResource0, row.UIImgResource1, row.UIImgResource2,
    ];

    void Exactly<T>(int count, string rule) where T : TableRow
    {
        var rows = tables.RowsOf(typeof(T)).ToList();
        if (rows.Count != count && rows.Count > 0)
            faults.Add(rows[^1].File, rows[^1].Source.Line, rule);
    }

    void Each<T>(Func<T?, T, int, bool> holds, string rule) where T : TableRow
    {
        T? before = null;
        int at = 0;
        foreach (var made in tables.RowsOf(typeof(T)))
        {
            if (!holds(before, (T)made.Row, at++))
                faults.Add(made.File, made.Source.Line, $"{made.Source.Name}: {rule}");
            before = (T)made.Row;
        }
    }

    /// <summary>Whether the dates are in order. They begin with the year, so they can be compared as text.</summary>
    static bool InOrder(params string[] dates) =>
        dates.Zip(dates.Skip(1)).All(pair => string.CompareOrdinal(pair.First, pair.Second) <= 0);
}
