using System.Numerics;

namespace Orvo.Game;

/// <summary>What actors ask of their battle. They reach it as their creator.</summary>
public sealed partial class BattleSupervisor
{
    public sealed class SearchFSMItem
    {
        public ActorRef? requester;
        public OrvoC.Team team;
        public bool single;
        public Predicate<ActorRef>? condition;
        public Predicate<FSMActor>? filter;
        public Action<FSMActor?>? singleProcedure;
        public Action<List<FSMActor>?>? listProcedure;
    }

    public bool isPlaying => false;
    public List<BuildingActor> defenseTeamBuildings { get; } = [];

    public void Damage(Actor target, float damage) { }
    public void Damage(ActorData? sourceData, Actor target, float damage) { }
    public void FireAmmo(AmmoFireInfo info) { }
    public void DropUnit(uint unitID, int unitLv, int group, Vector3 position) { }
    public void PushArmsUsageLog(int group, int result) { }
    public float Random(float min, float max) => min;
    public void RegisterSearchQueue(SearchFSMItem item) { }
    public void RegisterRangeListener(RangeColliderListener listener) { }
    public void UnRegisterRangeListener(RangeColliderListener listener) { }
    public void RunRangeListener(RangeColliderListener listener) { }
    public void NotifyChangeMobility(FSMActor actor) { }
    public bool IncludeInRange(Actor actor, float x, float z, float radius) => false;
    public bool IncludeInSphere(Actor actor, Vector3 centre, float radius) => false;
    public void Uncover(Map? map, Actor actor) { }
    public void Uncover(Map? map, OrvoC.Team team, Vector3 centre, float radius) { }
}

public static partial class BattleHelper
{
    public static bool IsTarget(OBJECT_TYPE type, MOBILITY_TYPE mobility, FSMActor target) => false;
    public static bool IsNotTarget(DAMAGE_TARGET damageTarget, OrvoC.Team team, OrvoC.Team targetTeam) => false;
    public static Vector3 GetLandingPos(Map targetMap, Vector3 targetPos, List<TileM>? landingTiles) => targetPos;
}
