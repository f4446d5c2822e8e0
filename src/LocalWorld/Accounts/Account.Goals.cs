using Orvo.Game;
using static Orvo.Game.ACHIEVMENT_TYPE;

namespace Orvo.LocalWorld;

/// <summary>The progress of achievements and guide quests.</summary>
sealed partial class Account
{
    /// <summary>The progress towards a goal. What can be read from the town is not counted a second time.</summary>
    public long Progress(ACHIEVMENT_TYPE kind, int about) => kind switch
    {
        USERLEVEL => Level(),
        BUILDINGLEVEL => Buildings.Max(building => building.dataID == about ? building.level : 0),
        BUILDINGCOUNT => Buildings.Count(building => building.dataID == about),
        ARMSLEVEL => Arms.GetValueOrDefault((uint)about),
        PVEWINSTAGE => Stars.ContainsKey((uint)about) ? 1 : 0,
        PVPWIN => AttacksWon,
        _ => Counts.GetValueOrDefault(KeyOf(kind, about)),
    };

    public void Count(ACHIEVMENT_TYPE kind, long about = 0, long amount = 1)
    {
        if (amount > 0)
            Counts[KeyOf(kind, about)] = Counts.GetValueOrDefault(KeyOf(kind, about)) + amount;
    }

    /// <summary>Counts for goals that ask for a best value rather than a sum.</summary>
    public void CountRecord(ACHIEVMENT_TYPE kind, int about, long amount) => Count(kind, about, amount - Progress(kind, about));

    static string KeyOf(ACHIEVMENT_TYPE kind, long about) => $"{kind} {about}";

    /// <summary>The current guide quest: the first that is not done, or null after the last.</summary>
    public GuideQuestData? Quest() => GuideQuestDataCollection.inst.FirstRows().Find(quest => !QuestsDone.Contains(quest.id));
}
