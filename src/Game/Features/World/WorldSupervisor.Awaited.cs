/*
 * Requests matches and battle starts for the world map and reports each result through the
 * caller's callback. Except for the rank match, these requests invoke the callback with null
 * before they return, so a caller must accept a null answer and be ready for its callback to run
 * inside the call.
 */
using static Orvo.Game.Packet;

namespace Orvo.Game;

public sealed partial class WorldSupervisor
{
    public void ReqPVPMatch(bool cash, Action<InvadePVP.AnsMatch?>? onPVP) => onPVP?.Invoke(null);
    public void ReqRevengeMatch(long playerUID, string key, Action<InvadePVP.AnsMatch?>? onPVP) => onPVP?.Invoke(null);
    public void ReqFriendlyMatch(long playerUID, Action<InvadePVP.AnsMatch?>? onPVP) => onPVP?.Invoke(null);
    /// <summary>
    /// The callback goes on to Send as it is, even when null, and its answer is not declared
    /// nullable.
    /// </summary>
    public void ReqRankMatch(Action<RankPVP.AnsMatch>? onPVP) => RankPVP.ReqMatch.Send(onPVP);
    public void ClearCachedRevenges() { }
    public void PveCutSceneCheckStage(uint stageId) { }
    public void ReqStartPVE(WorldmapData? worldData, int[] spentRes, Action<PVE.AnsStart?>? onBattle) => onBattle?.Invoke(null);
    public void ReqStartPVP(int[] spentRes, Player? enemy, Action<InvadePVP.AnsStart?>? onBattle) => onBattle?.Invoke(null);
    public void ReqStartFriendly(Player? enemy, Action<InvadePVP.AnsFriendlyStart?>? onBattle) => onBattle?.Invoke(null);
    public void ReqStartRank(Player? enemy, Action<RankPVP.AnsStart?>? onBattle) => onBattle?.Invoke(null);
}
