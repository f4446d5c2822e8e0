namespace Orvo.Game.Net.Struct;

[NeverNull]
public record struct Account : IWireRecord
{
    public long uid;
    public string nick;
    public int nick_mod;
}

[NeverNull]
public record struct Level : IWireRecord
{
    public int total_exp;
}

/// <summary>The notifications that the server may send to the player, and their language.</summary>
[MayBeAbsent]
public record struct Option : IWireRecord
{
    public PUSH_ALARM_TYPE push;
    public INGAME_ALARM_TYPE ingame;
    public string lang;
}

/// <summary>A building of the own town.</summary>
[NeverNull]
public record struct Building : IWireRecord
{
    /// <summary>The building's uid.</summary>
    public long bid;

    /// <summary>The building's id in the table.</summary>
    public uint bidx;

    [Inline] public Point2 position;
    public int lv;

    /// <summary>The time at which the building's construction or upgrade began.</summary>
    public long upgrade;

    /// <summary>The time of the last harvest.</summary>
    public long harvest;

    /// <summary>The part of the last harvest that stayed in the building.</summary>
    public int temp_res;
}

/// <summary>A building of an opponent's town.</summary>
public record struct BuildingInfo : IWireRecord
{
    public long bid;
    public int bidx, x, y;
    public long upgrade;
    public int lv;
    public long harvest;
    public int temp_res;

    /// <summary>The hit points that the building has lost.</summary>
    public int hp;
}

[NeverNull]
public record struct BuildingPos : IWireRecord
{
    public long bid;
    [Inline] public Point2 position;
}

/// <summary>The harvest of one building.</summary>
[NeverNull]
public record struct Harvest : IWireRecord
{
    public Building building;
    public Money bill;
    [Key(PK.item)] public Equipment equip;
}

/// <summary>A saved layout: the obstacles that it opens, and the places of its buildings.</summary>
[NeverNull]
public record struct MapInfo : IWireRecord
{
    public int slot;
    public int[] obs;
    public BuildingPos[] pos;
}

/// <summary>A workbench for crafting.</summary>
[NeverNull]
public record struct Workbench : IWireRecord
{
    public int slot;
    public long sec, cool;
}

[NeverNull]
public record struct Arms : IWireRecord
{
    public uint bidx;
    public int lv;
}

[NeverNull]
public record struct Deck : IWireRecord
{
    public uint[] arms;
    public int deckIdx;
}

[NeverNull]
public record struct SkillDeck : IWireRecord
{
    public uint[] skills;
    public int skillsIdx;
}
