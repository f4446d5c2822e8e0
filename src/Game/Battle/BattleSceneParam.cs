namespace Orvo.Game;

/// <summary>The battle that is to be fought.</summary>
public sealed class BattleSceneParam : SceneParam
{
    public OrvoC.BattleType battleType;
    public bool isRankingSeason;
    public bool roundPointEnable;

    /// <summary>What the player had in this round before the battle.</summary>
    public int preRoundPoint;

    public Player? enemy;
    public uint stageDataID;

    /// <summary>The server's key of the battle; null for a test of the player's own island.</summary>
    public string? battleSession;

    /// <summary>A developer's test of a stage or an island: it has no story and no loot, and leads back to the town.</summary>
    public bool isTrial;

    /// <summary>The battle that is revenged.</summary>
    public string? revengeSession;

    /// <summary>Where the display leads back to, when it lies over a replay.</summary>
    public OrvoC.ReplayFrom replayFrom;
}
