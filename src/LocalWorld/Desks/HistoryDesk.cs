using Orvo.Game;
using static Orvo.Game.Packet.BattleRecord;
using static Orvo.Game.Packet.Replay;

namespace Orvo.LocalWorld;

/// <summary>The battle history and its replays, which the server keeps without looking into them.</summary>
[AnyTime]
sealed class HistoryDesk : Desk
{
    public AnsBattleRecord List(ReqBattleRecord ask) => new() { bt_his = Me.HistoryRecords(Realm) };

    public AnsUpload Upload(ReqUpload ask)
    {
        var battle = Own(ask.BATTLE_SESSION_KEY);
        Refusal.Unless(battle.Side != PK.BATTLE_RECORD_TYPE_DEFENSE && ask.RP_FILE.Length > 0 && ask.RP_VER >= 0);
        if (battle.ReplayVersion == -1)
        {
            Store.AddReplay(battle.Key, Me.Uid, ask.RP_FILE);
            battle.ReplayVersion = ask.RP_VER;
        }
        return new();
    }

    /// <summary>Sends a replay that was shared with the player's guild, or one from the player's own history.</summary>
    public byte[] Download(ReqFile ask) => Store.FindShow(ask.BATTLE_SESSION_KEY, Store.GuildOf(Me.Uid), Now)
        ?? Store.FindReplay(Own(ask.BATTLE_SESSION_KEY).Key) ?? throw new Refusal();

    public AnsView View(ReqView ask)
    {
        Own(ask.BATTLE_SESSION_KEY).Views++;
        return new();
    }

    PastBattle Own(string key) => Me.History.Find(battle => battle.Key == key) ?? throw new Refusal();
}
