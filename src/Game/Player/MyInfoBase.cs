namespace Orvo.Game;

/// <summary>A small part of the player's data that exists as long as the local player.</summary>
public abstract class MyInfoBase
{
    protected MyPlayer MY = null!;

    /// <summary>Prepares the data for a player. Called at every login.</summary>
    public virtual void Initialize(MyPlayer my) => MY = my;
}

/// <summary>Empty: the state of the daily missions is kept with the events.</summary>
public sealed class MyDailyMission : MyInfoBase;

/// <summary>The number of news that the player has not read.</summary>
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
