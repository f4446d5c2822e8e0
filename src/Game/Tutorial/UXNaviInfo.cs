namespace Orvo.Game;

public enum UXNaviType
{
    USER_INFO, BUILDING_LEVEL, BUILDING_COUNT, ARMS_LEVEL, OBSTACLE_REMOVE, MATERIAL_LAB, ITEM_USE, SHOP_CHEST, TOWN, BATTLE_PVE,
    ARMS_USE_PVE, BATTLE_PVP,
}

/// <summary>The destination of a route that guides the player.</summary>
public sealed class UXNaviInfo
{
    public UXNaviType type;
    public uint targetID;
    public int targetValue;
    public bool showArrow = true;

    /// <summary>Whether to choose the building with the lowest level if there are several of a kind.</summary>
    public bool lowestTarget;
}
