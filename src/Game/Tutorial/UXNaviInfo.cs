namespace Orvo.Game;

public enum UXNaviType
{
    USER_INFO, BUILDING_LEVEL, BUILDING_COUNT, ARMS_LEVEL, OBSTACLE_REMOVE, MATERIAL_LAB, ITEM_USE, SHOP_CHEST, TOWN, BATTLE_PVE,
    ARMS_USE_PVE, BATTLE_PVP,
}

/// <summary>Where the player wants to be led.</summary>
public sealed class UXNaviInfo
{
    public UXNaviType type;
    public uint targetID;
    public int targetValue;
    public bool showArrow = true;

    /// <summary>Of several buildings of a kind, the one with the lowest level.</summary>
    public bool lowestTarget;
}
