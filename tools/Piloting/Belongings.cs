using Orvo.Game;
using Orvo.LocalWorld;

namespace Orvo.Piloting;

/// <summary>
/// Lists what a player has, as lines to compare: by the game's count, by the server's, and as the island shows it.
/// </summary>
static class Belongings
{
    static readonly int[] decks = [0, 1, 2];

    public static string Of(MyPlayer my) => Write(
        my.resources, my.zephCoin, my.exp, my.buildings, my.openObstacleIDs,
        [Name(my.nickName, my.nickMode), Shield(my.barrierEndTime),
            Season(my.curTierInfo.tierPoint, my.seasonPassInfo.pass, my.seasonPassInfo.point),
            Layouts(my.saveCurrMapSlot, my.saveGuildMapSlot),
            Battles(my.attackkWin, my.attackLose, my.defenceWin, my.defenceLose), Guild(my.guildInfo),
            Calendar("week", my.attendanceNew.NeedCheck(), my.attendanceNew.LoadRecorder().dayIndex),
            Calendar("month", my.attendanceMonthly.NeedCheck(), my.attendanceMonthly.LoadRecorder().dayIndex),
            .. Counts("item", my.equipments), .. Counts("material", my.materias),
            .. Counts("arms", my.arms.Select(arms => KeyValuePair.Create(arms.dataID, arms.level))),
            .. Counts("stars", my.worldStages.Select(stage => KeyValuePair.Create(stage.dataID, stage.bestStar))),
            .. Counts("claims", my.achievementInfos.Select(info => KeyValuePair.Create((uint)info.idx, info.subIdx))),
            .. Counts("bought", my.productPurchaseInfos.Select(info =>
                Purchase(info.dataID, new Tally(info.purchasedCount, info.lastPurchasedTime)))),
            .. my.completeQuestIDs.Select(id => $"star reward {id}"), .. my.sspReceivedRewards.Select(id => $"pass reward {id}"),
            .. (my.guideQuestInfos ?? []).Select(goal => $"goal {goal.id} after {my.guideQuestCompletedCount}"),
            .. decks.Select(index => Deck(index, my.formation.GetDeck(index).armsIDs, my.formation.GetDeck(index).skillIDs)),
            .. OtherSlots(my.saveCurrMapSlot).Select(slot => Layout(slot, Director.town.GetMapSlot(slot - 1))),
            .. Enum.GetValues<AD_TYPE>().Select(Director.ads.GetAdsRewardInfo).OfType<Game.Net.Struct.AdRewardInfo>()
                .Select(video => Video(video.type, new Tally(video.today_cnt, video.last)))]);

    /// <param name="me">The account as the server has stored it.</param>
    /// <param name="login">The parts that the server would add to the account at a login.</param>
    public static string Of(Account me, Packet.Account.AnsUserInfo login) => Write(
        me.Stock, me.Coins, me.Exp, me.Buildings, me.Cleared,
        [Name(me.Nick, me.NickChanges), Shield(me.ShieldEnd), Season(me.TierPoints, me.HasSeasonPass, me.PassPoints),
            Layouts(me.LiveSlot, me.GuildSlot), Battles(me.AttacksWon, me.AttacksLost, me.DefencesWon, me.DefencesLost),
            Guild(login.guildInfoForTown is { } guild ? new MyGuildInfo(me.Uid, guild) : null),
            Calendar("week", IsDue(me.FirstWeek) && me.FirstWeek.Count < MyAttendanceNew.maxDay, me.FirstWeek.Count),
            Calendar("month", IsDue(me.Month), me.Month.Count),
            .. Counts("item", me.Items), .. Counts("material", me.Materials), .. Counts("arms", me.Arms),
            .. Counts("stars", me.Stars), .. Counts("claims", me.Achieved),
            .. Counts("bought", me.Bought.Select(bought => Purchase(bought.Key, bought.Value))),
            .. me.StarQuestsDone.Select(id => $"star reward {id}"), .. me.PassClaims.Select(id => $"pass reward {id}"),
            .. me.Quest() is { } quest ? [$"goal {quest.id} after {me.QuestsDone.Count}"] : Array.Empty<string>(),
            .. decks.Select(index =>
                Deck(index, me.Decks.GetValueOrDefault(index) ?? [], me.SkillDecks.GetValueOrDefault(index) ?? [])),
            .. OtherSlots(me.LiveSlot).Select(slot => Layout(slot, (me.LayoutOf(slot).Places, me.LayoutOf(slot).Cleared))),
            .. me.Ads.Select(video => Video(video.Key, video.Value))]);

    /// <summary>The missions of the day, the progress in events, and the buffs, as the game counts them.</summary>
    public static string Goals(UserEventSupervisor events) => Join([
        .. events.dailyMissionInfos.Select(mission => Mission(mission.dataID, mission.value, mission.rewardState)),
        .. UserEventSupervisor.RefreshCurEventDatas().Select(row => Event(events.GetEventInfo(row.id).GetValueOrDefault())),
        .. events.buffInfos.Where(buff => buff.isPeriod).Select(buff => Buff(buff.dataID, buff.endTime))]);

    public static string Goals(Account me) => Join([
        .. me.MissionRecords().Select(record => Mission(record.missionType, record.value, record.rewardState)),
        .. EventRules.Current(NetTimer.Now).Select(row => Event(me.ProgressIn(row).ToRecord(row))),
        .. me.Buffs.Where(buff => buff.End > NetTimer.Now).Select(buff => Buff(buff.Id, buff.End))]);

    public static string Round(Game.Net.Struct.SeasonRoundInfo round) =>
        $"round {round.seasonRound} with {round.roundPoint} points in {round.battleCnt} battles";

    public static string Letters(IEnumerable<long> ids) => Join([.. ids.Select(id => $"letter {id}")]);

    /// <summary>The buildings with their places.</summary>
    public static string Standing(TownSupervisor town) =>
        Join([.. town.buildingCtrls.Select(ctrl => Standing(ctrl.actor.buildingData, ctrl.actor.centerPoint))]);

    public static string Standing(Account me) => Join([.. me.Buildings.Select(own => Standing(own.data, own.centerPosition))]);

    /// <summary>The buildings with their places, and the woods that are cleared.</summary>
    public static string Seen(TownSupervisor town) => Join([
        Standing(town),
        .. town.map.sections.Cast<MapSection>().Where(section => section.isOpened).Select(section => $"open {section.sectPos}")]);

    static string Write(
        int[] stock, int coins, int exp, List<OwnBuildingInfo> buildings, HashSet<uint> cleared, string[] more) => Join([
        $"resources {ResHelper.GetResString(stock)}", $"coins {coins}", $"experience {exp}", .. more,
        .. cleared.Select(id => $"cleared {id}"), .. buildings.Select(Write)]);

    /// <summary>
    /// Describes a building, with the exact start of its work and production: one second off gives a different harvest later.
    /// </summary>
    static string Write(OwnBuildingInfo building) =>
        $"{building.data.sid} #{building.uid} level {building.level} at {building.centerPosition} work {building.buildStartTime}"
        + (building.data.produceMax > 0 ? $" harvest {building.harvestTime} + {building.temporaryRes}" : "");

    static string Name(string name, int changes) => $"name {name}, {changes} changes left";

    static string Layouts(int live, int guild) => $"layout {live}, at war {guild}";

    static string Calendar(string name, bool isDue, int day) => $"calendar of the {name}: {(isDue ? "due" : $"day {day}")}";

    static bool IsDue(Tally calendar) => !calendar.IsOfDay(NetTimer.Now);

    static string Buff(uint id, long end) => $"buff {id} until {end}";

    static string Battles(int won, int lost, int defended, int raided) =>
        $"attacks won {won}, lost {lost}, defences won {defended}, lost {raided}";

    /// <summary>
    /// A guild without its points and ranks: they change with what its other members do, so the game cannot always know them.
    /// </summary>
    static string Guild(MyGuildInfo? guild) => guild is null
        ? "no guild"
        : $"guild {guild.guildUID} {guild.name} with emblem {guild.emblemID}, grade {guild.GetMyGrade()}";

    /// <summary>A deck without its empty places: the game adds some when the lighthouse grows.</summary>
    static string Deck(int index, IEnumerable<uint> arms, IEnumerable<uint> skills) =>
        $"deck {index}: arms {Places(arms)}, skills {Places(skills)}";

    static string Places(IEnumerable<uint> ids) =>
        string.Join(' ', ids.Index().Where(place => place.Item != 0).Select(place => $"{place.Item} in {place.Index}"));

    static IEnumerable<int> OtherSlots(int live) =>
        Enumerable.Range(1, (int)Constants.MAPEDIT_MAX_SLOTS).Where(slot => slot != live);

    static string Layout(int slot, (IEnumerable<KeyValuePair<long, Point2>> Places, IEnumerable<uint> Cleared) layout) =>
        $"layout {slot}: {string.Join(' ', layout.Places.Select(place => $"#{place.Key} at {place.Value}").Order())}, "
        + $"cleared {string.Join(' ', layout.Cleared.Order())}";

    /// <summary>The purchases of a product that count against its limit.</summary>
    static KeyValuePair<uint, int> Purchase(uint product, Tally bought) => KeyValuePair.Create(
        product, ProductRules.CountedPurchases(DataHelper.GetProductData(product)!, bought.Count, bought.Last, NetTimer.Now));

    static string Video(AD_TYPE type, Tally seen) => $"video {type} at {seen.Last}, {seen.CountOfDay(NetTimer.Now)} today";

    static string Standing(BuildingData data, Point2 place) => $"{data.sid} {data.lv} at {place}";

    static string Mission(uint id, int value, int rewardState) => $"mission {id} at {value}, reward {rewardState}";

    static string Event(Game.Net.Struct.EventInfo info) =>
        $"event {info.idx} with {info.pt} pennants, taken {info.rw}: {string.Join(", ", info.sec ?? [])}";

    static string Shield(long end) => end > NetTimer.Now ? $"shield until {end}" : "no shield";

    static string Season(int tierPoints, bool hasPass, int passPoints) =>
        $"tier points {tierPoints}, pass points {passPoints} {(hasPass ? "with" : "without")} the pass";

    static IEnumerable<string> Counts(string kind, IEnumerable<KeyValuePair<uint, int>> counts) =>
        counts.Where(static count => count.Value != 0).Select(count => $"{kind} {count.Key}: {count.Value}");

    static string Join(string[] lines) => string.Join('\n', lines.Order(StringComparer.Ordinal));
}
