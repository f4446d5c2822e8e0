using Orvo.Game;

namespace Orvo.LocalWorld;

sealed partial class Account
{
    /// <summary>
    /// A new key for a battle. It has only letters, digits and dashes, because it names a file on the player's device.
    /// </summary>
    public string NewBattleKey(long now) => $"{Uid}-{now}-{NextChance().Next():x8}";

    /// <summary>Puts a battle at the head of the history.</summary>
    internal void Remember(PastBattle battle, Store store)
    {
        History.Insert(0, battle);
        ForgetOldBattles(store, battle.End);
    }

    /// <summary>
    /// Drops the battles beyond the history's length or age, and the replays of all but the newest. Ruins go with their raid,
    /// since nothing tells of it any more.
    /// </summary>
    internal void ForgetOldBattles(Store store, long now)
    {
        int kept = 0, friendly = 0;
        foreach (var battle in History.ToArray())
        {
            bool isOld = now - battle.End > Constants.REPORT_SAVING_TIME
                || battle.Side == PK.BATTLE_RECORD_TYPE_FRIENDLY && ++friendly > Constants.FMACH_REPORT_SAVING_COUNT
                || ++kept > Constants.REPORT_SAVING_COUNT;
            if (isOld)
                History.Remove(battle);
            if (battle.ReplayVersion != -1
                && (isOld || kept > Constants.REPLAY_SAVING_COUNT || now - battle.End > Constants.REPLAY_SAVING_TIME))
            {
                store.DropReplay(battle.Key);
                battle.ReplayVersion = -1;
            }
        }
        if (!History.Exists(battle => battle.Key == Damage?.Key))
            Damage = null;
    }
}
