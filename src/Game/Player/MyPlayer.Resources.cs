namespace Orvo.Game;

public delegate void PlayerAssetHandler(int prev, int now, bool levelUp);
public delegate void ResourceHandler(RESOURCE_TYPE type, int prev, int now);
public delegate void ZephCoinHandler(int prev, int now);

// The client books the player's actions at once; the totals in the server's answers replace its numbers later.
public sealed partial class MyPlayer
{
    LevelData? mLevelData;

    public event PlayerAssetHandler? onChangeExp;
    public event ResourceHandler? onChangeResource;

    /// <summary>Raised when the cap of one resource has changed.</summary>
    public event ResourceHandler? onChangeMaxResource;

    /// <summary>Raised when the caps were recomputed, changed or not.</summary>
    public event Action? onChangeMaxResources;

    public event Action? onChangeBarrier;
    public event ZephCoinHandler? onChangeZephCoin;

    /// <summary>The level before the last gain of experience.</summary>
    public int lastLevel { get; set; }

    public int zephCoin { get; private set; }
    public bool IsActiveTitanium => hqInfo is not null && IsEnableRes(ResHelper.TITANIUM);

    /// <summary>The stock of a resource; -1 for a type that is not a resource.</summary>
    public int GetResource(int type) => (uint)type < ResHelper.MAX ? resources[type] : -1;

    public int GetResource(RESOURCE_TYPE type) => GetResource((int)type);

    public int GetMaxResource(int type) => (uint)type < ResHelper.MAX ? maxResources[type] : int.MaxValue;

    public int GetMaxResource(RESOURCE_TYPE type) => GetMaxResource((int)type);

    public int GetLackResource(int type, int required) => int.Max(required - GetResource(type), 0);

    public int GetLackResource(RESOURCE_TYPE type, int required) => GetLackResource((int)type, required);

    public int[] GetLackResources(int[] required) => ResHelper.GetLack(required, resources);

    public bool IsFull(int type) => GetResource(type) >= GetMaxResource(type);

    public bool IsFull(RESOURCE_TYPE type) => IsFull((int)type);

    public int GetCash() => resources[ResHelper.CASH];

    public bool IsEnoughCash(int value) => GetCash() >= value;

    public bool IsNotEnoughCash(int value) => GetCash() < value;

    /// <summary>Whether the stores have room for any part of a gain, however large it is.</summary>
    public bool IsEarnable(int type, int value) => type == ResHelper.CASH || !IsFull(type);

    public bool IsEarnable(RESOURCE_TYPE type, int value) => IsEarnable((int)type, value);

    /// <summary>The part of a gain that would not fit. Gems always fit, although their cap reads 0.</summary>
    public int GetOverflowResource(int type, int value) =>
        type == ResHelper.CASH ? 0
        : IsFull(type) ? value
        : (int)long.Max((long)GetResource(type) + value - GetMaxResource(type), 0);

    public int GetOverflowResource(RESOURCE_TYPE type, int value) => GetOverflowResource((int)type, value);

    /// <summary>
    /// Sets the stock, ignoring the cap. A negative value is stored as 0, but listeners get the value as given.
    /// </summary>
    public void SetResource(RESOURCE_TYPE type, int value)
    {
        if (value != resources[(int)type])
            Store(type, int.Max(value, 0), told: value);
    }

    public void SetResource(int type, int value) => SetResource((RESOURCE_TYPE)type, value);

    public void SetResources(Money totals)
    {
        int[] values = ResHelper.Money2Res(totals);
        for (int i = 0; i < values.Length; i++)
            SetResource(i, values[i]);
    }

    /// <summary>Adds the part of a gain that fits into the stores.</summary>
    public void EarnResource(RESOURCE_TYPE type, int value)
    {
        if (value <= 0 || !IsEarnable(type, value))
            return;
        int stock = ResHelper.AddCapped(type, GetResource(type), value, GetMaxResource(type));
        Store(type, stock, stock);
    }

    public void EarnResource(int type, int value) => EarnResource((RESOURCE_TYPE)type, value);

    public void EarnResources(int[] values)
    {
        for (int i = 0; i < values.Length; i++)
            EarnResource(i, values[i]);
    }

    /// <summary>Deducts an amount, at most all there is. A negative amount is given back, regardless of the cap.</summary>
    public void UseResource(RESOURCE_TYPE type, int value)
    {
        if (value == 0)
            return;
        int stock = int.Max(GetResource(type) - value, 0);
        Store(type, stock, stock);
    }

    public void UseResource(int type, int value) => UseResource((RESOURCE_TYPE)type, value);

    public void UseResources(int[] values)
    {
        for (int i = 0; i < ResHelper.MAX; i++)
            UseResource(i, int.Max(ResHelper.GetArrayValueSafe(values, i), 0));
    }

    public void UseCash(int value) => UseResource(RESOURCE_TYPE.CASH, int.Max(value, 0));

    void Store(RESOURCE_TYPE type, int stock, int told)
    {
        int old = resources[(int)type];
        resources[(int)type] = stock;
        onChangeResource?.Invoke(type, old, told);
    }

    /// <summary>Computes the caps from the buildings. A stock above its cap stays.</summary>
    public void UpdateMaxResources()
    {
        int[] caps = ResHelper.GetStorageCaps(buildings);
        for (int i = 0; i < caps.Length; i++)
        {
            int old = maxResources[i];
            maxResources[i] = caps[i];
            if (old != caps[i])
                onChangeMaxResource?.Invoke((RESOURCE_TYPE)i, old, caps[i]);
        }
        onChangeMaxResources?.Invoke();
    }

    public void SetZephCoin(int value)
    {
        int old = zephCoin;
        zephCoin = value;
        if (old != value)
            onChangeZephCoin?.Invoke(old, value);
    }

    public void SetBarrierEndTime(long time)
    {
        barrierEndTime = time;
        onChangeBarrier?.Invoke();
    }

    public void EarnExp(int xpGain)
    {
        if (xpGain < 1)
            return;
        int old = exp;
        exp += xpGain;
        lastLevel = level;
        level = UserLevelHelper.GetLevel(exp);
        mLevelData = UserLevelHelper.GetLevelData(level);
        bool hasRisen = lastLevel < level;
        onChangeExp?.Invoke(old, exp, hasRisen);
        if (hasRisen)
            FirebaseManager.Level.User(level);
    }

    public LevelData GetLevelData() => (mLevelData ??= UserLevelHelper.GetLevelData(level))!;
}
