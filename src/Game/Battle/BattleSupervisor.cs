using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The one battle that is fought or replayed: its sides, its clocks and its steps. From the same seed and the same taps it takes
/// the same course on every machine, at every frame rate, with or without a picture.
/// </summary>
public sealed partial class BattleSupervisor
{
    public const string audio_touch_normal = "touch_normal", audio_touch_wrong = "touch_wrong";

    public enum UseActiveType { Arms, Skill }

    readonly RandomSource mRandom = new(0);
    BattleProcedure[] mProcs = [];
    bool mUserControl;
    float mTotalPlayTime;
    float mTimeScale = 1;
    float mFrameTime; // scaled time that has not become a step yet
    float mFixedTime; // simulated time that has not been shown yet
    (UseActiveType Type, uint DataID)? mUseActive;
    Action<OrvoC.BattleEndType>? mOnEndPlaying;
    Action<BattleResult?>? mOnResult;

    public event Action? onStartPlaying;

    /// <summary>Whether the battle is running.</summary>
    public bool isPlaying { get; private set; }

    public float remainPlayTime { get; private set; }
    public float totalPlayTime => mTotalPlayTime;
    public OrvoC.BattleType battleType { get; private set; }
    public OrvoC.BattleGoal battleGoal { get; set; }

    /// <summary>Whether the player sees an attack on their own town.</summary>
    public bool isDefenceWatched => GetProc(OrvoC.Team.Defense) is { enemy: false };

    /// <summary>The last stage that the server has accepted since the login.</summary>
    public BattleResult? lastPVEBattleResult { get; private set; }

    /// <summary>The battle's speed. It changes the number of steps, never their length.</summary>
    public float timeScale
    {
        get => mTimeScale;
        set
        {
            mTimeScale = value;
            Director.fx.timeScale = value;
            foreach (var actor in mActorList)
                actor.SetTimeScale(value);
            SetMarksTimeScale(value);
        }
    }

    /// <summary>A hash of all state that decides the battle's further course.</summary>
    public ulong checksum
    {
        get
        {
            var sum = new Checksum();
            foreach (var actor in mActorList)
                actor.AddTo(ref sum);
            foreach (var side in mProcs)
                sum.Add(new Vector3(side.battlePoint, side.totalPillaged, side.destroyedBuildingCount));
            sum.Add(new Vector3(remainPlayTime, gainedStarPoint, mBattleID));
            return sum.Value;
        }
    }

    /// <summary>False when nothing is drawn; marks, gauges and effects are not created then.</summary>
    static bool hasPicture => Stage.Current.HasPicture;

    public void Initialize() => lastPVEBattleResult = null;

    public BattleProcedure? GetProc(OrvoC.Team team) => Array.Find(mProcs, side => side.team == team);

    public BattleProcedure GetProc(int playerIndex) => mProcs[playerIndex];

    public BattleProcedure? GetEnemyProc(OrvoC.Team team) => Array.Find(mProcs, side => side.team != team);

    public BattleProcedure? GetEnemyProc(int playerIndex) => Array.Find(mProcs, side => side.playerIndex != playerIndex);

    public void StartPlaying(Action<OrvoC.BattleEndType>? onEndPlaying, Action<BattleResult?>? onResult)
    {
        (isPlaying, mOnEndPlaying, mOnResult) = (true, onEndPlaying, onResult);
        onStartPlaying?.Invoke();
    }

    /// <summary>Takes the battle's steps that are due. Called in each fixed step of the engine.</summary>
    public void FixedUpdate(float dt)
    {
        mFrameTime += mTimeScale * dt;
        for (int steps = (int)(mFrameTime / dt); steps > 0; steps--)
        {
            Step(dt);
            mFrameTime -= dt;
            mFixedTime += dt;
        }
    }

    /// <summary>Called each frame: interpolates the display between the steps.</summary>
    public void Update(float dt)
    {
        foreach (var actor in mActorList)
            actor.Frame(dt);
        float shown = mTimeScale * dt;
        bool isBehind = mFixedTime > shown;
        foreach (var actor in mActorList)
            actor.Lerp(isBehind, isBehind ? shown / mFixedTime : 1);
        if (isBehind)
            mFixedTime -= shown;
    }

    /// <summary>Chooses the arm or skill that the next taps use.</summary>
    public void SetActiveData(UseActiveType type, uint id) => mUseActive = (type, id);

    public void DeactiveData() => mUseActive = null;

    /// <summary>The arm or skill that a tap would use, and whether it is ready; null while taps use nothing.</summary>
    public ActorData? FindActive(out bool isReady)
    {
        isReady = false;
        if (!isPlaying || !mUserControl || mUseActive is not var (type, id))
            return null;
        isReady = type == UseActiveType.Arms ? Attacker.IsUsableArms(id) : Attacker.IsUsableSkill(id);
        return type == UseActiveType.Arms ? Attacker.GetArmsData(id)
            : Attacker.GetSkillData(id) is { } skill ? DataHelper.GetActorData(skill.referenceID, skill.referenceLv) : null;
    }

    /// <summary>Handles a tap on the ground.</summary>
    public void OnClickPos(Vector3 point)
    {
        if (!isPlaying || !mUserControl)
            return;
        bool isUsed = mUseActive is var (type, id)
            && (type == UseActiveType.Skill ? UseSkill(0, id, point) : UseArms(0, id, point));
        if (isUsed)
            Director.tutorial.BattleSlotUsed();
        else
            mInvalidMark?.Play(point);
        Director.audio.Play(isUsed ? audio_touch_normal : audio_touch_wrong, point);
    }

    public void OnClickBuilding(BuildingActor building)
    {
        if (isPlaying)
            SelectActor(building);
    }

    /// <summary>Ends the battle with a recorded event. A replay ends only when its record does.</summary>
    public void EndPlaying(OrvoC.BattleEndType type)
    {
        if (isPlaying && !IsStaged)
            SendOutcome(
                -1, EventMessage.EndGame, new EndGameEventArg { type = type, winnerIndex = gainedStarPoint >= 1 ? 0 : 1 });
    }

    /// <summary>Stops all actors where they are. Shots in the air still land.</summary>
    public void Terminate()
    {
        isPlaying = false;
        timeScale = 1;
        SetActorDeselectable();
        ClearIndicator();
        ClearArms();
        for (int i = 0; i < mActorList.Count; i++)
            mActorList[i].Terminate();
    }

    /// <summary>Releases the battle with all its actors and its island.</summary>
    public void Release()
    {
        isPlaying = false;
        SetActorDeselectable();
        InitGamePoint(0, 0);
        ClearEvent();
        ClearArms();
        ClearIndicator();
        Director.userEvent.SetEventBuildingIds(battleType, []); // on the next island their ids are those of other buildings
        ReleaseArms();
        ReleaseActors();
        Director.fx.Release();
        ReleaseRegion();
        (mProcs, mOnEndPlaying, mOnResult) = ([], null, null);
    }

    public void SetRandomSeed(int seed) => mRandom.Restart((uint)seed);

    /// <summary>A random number from 0 up to, but not including, the maximum.</summary>
    public float Random(float max) => (float)(mRandom.Next() / 4294967296.0 * max);

    /// <summary>A random number below the maximum. It advances the generator even if only one result is possible.</summary>
    public int Random(int max) => (int)((ulong)mRandom.Next() * (uint)max >> 32);

    public float Random(float min, float max) => min + Random(max - min);

    /// <summary>A random point in the square from -1 to 1, not in a circle as the name says.</summary>
    public Vector2 RandomCircle() => new(1 - 2 * Random(1f), 1 - 2 * Random(1f));

    /// <summary>A random point in the cube from -1 to 1, not in a sphere as the name says.</summary>
    public Vector3 RandomSphere() => new(RandomCircle(), 1 - 2 * Random(1f));

    public Quaternion RandomRotation(float x, float y) => Angles.Rotation(x / 2 - Random(x), y / 2 - Random(y), 0);

    void Step(float dt)
    {
        UpdateEvent(dt);
        SimulateActors(dt);
        UpdateArms(dt);
        UpdateAmmo(dt);
        UpdatePlaying(dt);
        UpdateRangeColliders();
        if (hasPicture)
            SpaceUnits();
        if (mReplaying && isPlaying)
            ProceedReplay(mTimer.frames);
    }

    void UpdatePlaying(float dt)
    {
        if (!isPlaying)
            return;
        foreach (var side in mProcs)
            side.Update(dt);
        mTotalPlayTime += dt;
        lazyRemainPlayTime -= dt;
        if ((remainPlayTime -= dt) <= 0)
            EndPlaying(OrvoC.BattleEndType.TimeOver);
    }

    void InvokeEndPlaying(OrvoC.BattleEndType type, int winnerIndex)
    {
        Director.cam.camLock = true;
        Terminate();
        mOnEndPlaying?.Invoke(type);
        ReportEnd();
    }
}
