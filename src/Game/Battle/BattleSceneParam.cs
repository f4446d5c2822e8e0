namespace Orvo.Game;

/// <summary>The parameters of a battle scene.</summary>
public sealed class BattleSceneParam : SceneParam
{
    public OrvoC.BattleType battleType;
    public bool isRankingSeason;
    public bool roundPointEnable;

    /// <summary>The player's round points before the battle.</summary>
    public int preRoundPoint;

    public Player? enemy;
    public uint stageDataID;

    /// <summary>The server's key of the battle; null when players test their own island.</summary>
    public string? battleSession;

    /// <summary>A developer's test of a stage or an island: it has no story and no loot, and leads back to the town.</summary>
    public bool isTrial;

    /// <summary>The key of the battle for which this one takes revenge.</summary>
    public string? revengeSession;

    /// <summary>The page to which a replay returns.</summary>
    public OrvoC.ReplayFrom replayFrom;
}
