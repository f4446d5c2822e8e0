namespace Orvo.Game;

/// <summary>The parameters of a replay scene.</summary>
public sealed class ReplaySceneParam : SceneParam
{
    public string? replaySession;
    public int viewCount;
    public OrvoC.ReplayFrom from;

    /// <summary>The player in whose name the record is fetched.</summary>
    public uint pid;

    /// <summary>The uid of the opponent in a guild war.</summary>
    public long targetUID;

    /// <summary>Whether the record is passed in, so that nothing is downloaded.</summary>
    public bool unofficial;

    public JSONNode unofficialReplayData;
}
