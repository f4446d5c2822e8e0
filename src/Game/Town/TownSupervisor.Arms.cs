namespace Orvo.Game;

// The armory's records of all arms, and the sign above the building.
public sealed partial class TownSupervisor
{
    /// <summary>The sign above the armory: none, a new arm, or an arm that can be upgraded. A new arm takes precedence.</summary>
    public enum ArmoryState { Disable, NeverSeen, Upgradable }

    readonly OrderedDictionary<uint, ArmsInfo> mArmsInfos = [];
    ArmoryState mArmoryState;

    public event Action<ArmoryState>? onChangeArmoryState;
    public event Action? onChangeArmsInfo;

    /// <summary>All arms, in the order in which the headquarters unlocks them.</summary>
    public OrderedDictionary<uint, ArmsInfo> armsInfos => mArmsInfos;

    public ArmoryState armoryState => mArmoryState;

    /// <summary>The armory's record of an arm. For an arm that no headquarters unlocks, one is created on first use.</summary>
    public ArmsInfo GetArmsInfo(uint dataID)
    {
        if (!mArmsInfos.TryGetValue(dataID, out var info))
            mArmsInfos.Add(dataID, info = new ArmsInfo(dataID, 1, 1));
        return info;
    }

    public void RefreshArmsInfo()
    {
        bool upgradable = RefreshEachArm(static (info, my) => info.OnUpdateInfo(my));
        CheckArmoryState(mArmsInfos.Values.Any(static info => info.isNeverSeen), upgradable);
        onChangeArmsInfo?.Invoke();
    }

    public void RefreshArmsResInfo()
    {
        CheckArmoryState(RefreshEachArm(static (info, my) => info.OnUpdateRes(my)));
        onChangeArmsInfo?.Invoke();
    }

    public void RefreshArmsMateriaInfo()
    {
        CheckArmoryState(RefreshEachArm(static (info, my) => info.OnUpdateMateria(my)));
        onChangeArmsInfo?.Invoke();
    }

    public void OnChangeMateria() => RefreshArmsMateriaInfo();

    /// <summary>Marks all arms as seen, once the player has been to the armory.</summary>
    public void CheckAllNewArms() => CheckArmoryState(neverSeen: false, RefreshEachArm(static (info, my) =>
    {
        if (info.isNeverSeen)
            ArmsInfo.Seen.AddRecord(info.dataID.ToString());
        info.OnUpdateInfo(my);
    }));

    /// <summary>Refreshes the record of each arm. Returns whether any arm can be upgraded afterwards.</summary>
    bool RefreshEachArm(Action<ArmsInfo, MyPlayer> refresh)
    {
        bool upgradable = false;
        foreach (var (_, info) in mArmsInfos)
        {
            refresh(info, Director.my!);
            upgradable |= info.isUpgradable;
        }
        return upgradable;
    }

    public void CheckArmoryState(bool neverSeen, bool upgradable)
    {
        var state = neverSeen ? ArmoryState.NeverSeen : upgradable ? ArmoryState.Upgradable : ArmoryState.Disable;
        if (state == mArmoryState)
            return;
        mArmoryState = state;
        onChangeArmoryState?.Invoke(state);
    }

    /// <summary>Updates the armory's sign for upgrades. The sign for a new arm takes precedence.</summary>
    public void CheckArmoryState(bool upgradable) => CheckArmoryState(mArmoryState == ArmoryState.NeverSeen, upgradable);
}
