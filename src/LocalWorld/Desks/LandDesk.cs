/*
 * Clears and restores obstacles and stores the player's layouts. Each operation gets a layout, by
 * LayoutOf or built from the request, and hands it to Keep, the one place that checks and writes
 * it. The live slot is held in Me.Cleared and the buildings' own positions, the other slots in
 * Me.Layouts, and Me.LiveSlot decides which of the two applies. Slot numbers that come from a
 * request pass through Open before use.
 */
using Orvo.Game;
using static Orvo.Game.Packet.MapEditor;
using static Orvo.Game.Packet.Obstacle;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// Obstacles and saved layouts. Only putting an obstacle back by hand costs something: the client pays nothing else.
/// </summary>
sealed class LandDesk : Desk
{
    public AnsRemove Remove(ReqRemove ask)
    {
        Refusal.Unless(TownRules.CanClear(ask.OBID, Lands.Home, Me.Cleared));
        var layout = Me.LayoutOf(Me.LiveSlot);
        layout.Cleared.Add(ask.OBID);
        Keep(layout, Me.LiveSlot);
        return new()
        {
            obstacleID = ask.OBID, bill = Records.NoMoney, money = Money, achievements = Achievements(), guideQuests = Quests(),
        };
    }

    public AnsRestore Restore(ReqRestore ask) => Restore(ask.OBID, Me.Pay);

    public AnsRestore Restore(ReqRestoreCash ask) => Restore(ask.OBID, Me.PayWithGems);

    public AnsMapEdit Edit(ReqMapEdit ask)
    {
        // The loop reads all three arrays by the same index, so unequal lengths are refused before
        // it starts.
        Refusal.Unless(ask.X.Length == ask.BIDS.Length && ask.Y.Length == ask.BIDS.Length);
        // Places start empty, so every position must come from the request. The cleared set builds
        // on the saved one: with {1, 2} saved, RMS {3} and RSS {2}, the result is {1, 3}. An id in
        // both lists ends up not cleared.
        var layout = new Layout([], [.. Me.LayoutOf(Open(ask.MAPSLOT)).Cleared.Union(ask.RMS).Except(ask.RSS)]);
        for (int i = 0; i < ask.BIDS.Length; i++)
        {
            Refusal.Unless(Me.Buildings.Exists(building => building.uid == ask.BIDS[i]));
            // A -1 leaves the building without a place, which Keep accepts only outside the live
            // and guild slots. TryAdd refuses a building that is placed twice.
            if (ask.X[i] != -1 && ask.Y[i] != -1)
                Refusal.Unless(layout.Places.TryAdd(ask.BIDS[i], new Point2(ask.X[i], ask.Y[i])));
        }
        Refusal.Unless(layout.Cleared.IsSubsetOf(Lands.Home.sections.Select(section => section.dataID)));
        Keep(layout, ask.MAPSLOT);
        return new() { bill = Records.NoMoney, money = Money, achievements = Achievements(), guideQuests = Quests() };
    }

    public AnsMapCopy Copy(ReqMapCopy ask)
    {
        Keep(Me.LayoutOf(Open(ask.FROM_MAPSLOT)), Open(ask.TO_MAPSLOT));
        return new();
    }

    public AnsMapDefault MakeLive(ReqMapDefault ask)
    {
        var layout = Me.LayoutOf(Open(ask.MAPSLOT));
        // The old live layout must be stored before Keep moves the buildings. Going from slot 1 to
        // 2 fills Layouts[1], sets LiveSlot to 2 and drops Layouts[2], since the live layout is
        // held by the buildings themselves.
        Me.Layouts[Me.LiveSlot] = Me.LayoutOf(Me.LiveSlot);
        Me.Layouts.Remove(Me.LiveSlot = ask.MAPSLOT);
        Keep(layout, Me.LiveSlot);
        return new();
    }

    public AnsMapGuild MakeGuilds(ReqMapGuild ask)
    {
        // The slot is set before Keep runs, so that Keep demands a place for every building in it.
        Me.GuildSlot = Open(ask.MAPSLOT);
        Keep(Me.LayoutOf(Me.GuildSlot), Me.GuildSlot);
        return new();
    }

    AnsRestore Restore(uint obstacle, Func<int[], int[]> pay)
    {
        var (layout, row) = (Me.LayoutOf(Me.LiveSlot), DataHelper.GetObstacle(obstacle));
        // Remove returns false for an obstacle that is not cleared, so nothing is paid for one
        // that still stands.
        Refusal.Unless(row is not null && layout.Cleared.Remove(obstacle));
        Keep(layout, Me.LiveSlot);
        int[] paid = pay(ResHelper.GetResArray(row.requiredResourceType, row.requiredRestoreAmount));
        Me.Count(ACHIEVMENT_TYPE.OBSTACLEDCOSTGOLD, amount: paid[ResHelper.GOLD]);
        return new()
        {
            obstacleID = obstacle, bill = paid.ToMoney(), money = Money, achievements = Achievements(), guideQuests = Quests(),
        };
    }

    /// <summary>Saves a layout in a slot. The live layout and the war layout must hold every building.</summary>
    void Keep(Layout layout, int slot)
    {
        bool isWhole = layout.Places.Count == Me.Buildings.Count;
        Refusal.Unless(Lands.Fits(layout, Me) && (isWhole || slot != Me.LiveSlot && slot != Me.GuildSlot));
        // A player above the level's limit may keep as many as are cleared now, but not more: with
        // a limit of 10 and 12 cleared, 12 passes and 13 is refused.
        Refusal.Unless(layout.Cleared.Count <= int.Max(Me.LevelRow().removeObstacleCount, Me.Cleared.Count), PLAYER_LV);
        Me.CountRecord(ACHIEVMENT_TYPE.OBSTACLEDELETECOUNT, 0, layout.Cleared.Count);
        if (slot != Me.LiveSlot)
        {
            Me.Layouts[slot] = layout;
            return;
        }
        Me.Cleared = layout.Cleared;
        foreach (var building in Me.Buildings)
            building.centerPosition = layout.Places[building.uid];
    }

    int Open(int slot)
    {
        // Slots count from 1 and the level table from 0, so slot 3 reads entry 2. The range check
        // must come first to keep that index valid.
        Refusal.Unless(slot >= 1 && slot <= Constants.MAPEDIT_MAX_SLOTS);
        Refusal.Unless(Me.HQ().level >= Constants.MAPEDIT_SLOT_OPEN_HQ_LEVEL[slot - 1], REQUIRE_BUILDING);
        return slot;
    }
}
