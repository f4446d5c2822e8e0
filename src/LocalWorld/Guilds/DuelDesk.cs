using Orvo.Game;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet.InvadePVP;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>
/// Friendly battles against the live town of a member of the own guild. They cost nothing and bring nothing, and only the
/// attacker has a record of them.
/// </summary>
sealed class DuelDesk : BattleDesk
{
    public AnsMatch Search(ReqFriendlyMatch ask)
    {
        var friend = Friend(ask.UID);
        return new()
        {
            bill = Records.NoMoney, money = Money, t_uid = friend.Uid, t_nick = friend.Name, t_lv = friend.Level,
            t_bd = [.. friend.Buildings.Where(building => building.level > 0).Select(Records.ToEnemyRecord)],
            t_arms = friend.DeckRecords(), t_obs = friend.Cleared, t_money = Records.NoMoney,
        };
    }

    public AnsFriendlyStart Start(ReqFriendlyStart ask) =>
        new() { battle_session_key = Begin(BattleType.Friendly, Friend(ask.UID).Uid) };

    /// <summary>Ends a friendly battle. It counts even if one of the two has left the guild meanwhile.</summary>
    [AnyTime]
    public AnsFriendlyEnd End(ReqFriendlyEnd ask) => End(ask.BATTLE_SESSION_KEY, BattleType.Friendly, ask.UID, ask.STAR, battle =>
    {
        Me.Remember(
            new(battle.Key, Now, PK.BATTLE_RECORD_TYPE_FRIENDLY, battle.Type, battle.Enemy, Me.Level(), ask.STAR, []), Store);
        return (new AnsFriendlyEnd(), new Fought(battle, ask.STAR));
    });

    Islander Friend(long uid)
    {
        Refusal.Unless(uid != Me.Uid, CAN_NOT_ATTACK_MYSELF);
        var friend = Roster.Find(uid) ?? throw new Refusal(ERROR_FMATCH);
        Refusal.Unless(Store.GuildOf(uid) is > 0 and var guild && guild == Store.GuildOf(Me.Uid), INCORRECT_FMATCH_GUILD_IDX);
        return friend;
    }
}
