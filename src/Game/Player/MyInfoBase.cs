namespace Orvo.Game;

/// <summary>A small record that lives as long as the local player.</summary>
public abstract class MyInfoBase
{
    protected MyPlayer MY = null!;

    /// <summary>Runs at every login.</summary>
    public virtual void Initialize(MyPlayer my) => MY = my;
}

/// <summary>The daily missions keep their state with the events.</summary>
public sealed class MyDailyMission : MyInfoBase;

/// <summary>The news that the player has not read.</summary>
public sealed class MyZephNews : MyInfoBase
{
    public int newCount;

    public event Action<int>? onUpdateBadge;

    public void OnUpdateBadge(int count)
    {
        newCount = count;
        onUpdateBadge?.Invoke(count);
    }
}
