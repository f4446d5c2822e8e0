using System.Buffers.Text;
using Orvo.Game;
using static Orvo.Game.GUILD_WAR_STATE_TYPE;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet.GuildWar;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>A player's attack in a war: scouting, the start, the report and its replay. It costs nothing.</summary>
sealed class WarBattleDesk : BattleDesk
{
    /// <summary>Seconds for which a started attack keeps all other attackers off the island.</summary>
    const long HoldTime = 10 * Calendar.Minute;

    Wars Wars => Realm.Get<Wars>();

    [Repeatable]
    public AnsBattleMatch Scout(ReqBattleMatch ask)
    {
        var (war, target) = Wars.Require(Me, ask.GW_SESSION_KEY, ask.UID);
        Refusal.Unless(war.Step != END_GW, GUILD_POPUP_DESC_ERROR_NOT_FOUND_GW_MATCH);
        if (war.Step == PREPARATORY_GW)
            Wars.Survey(target); // layouts can still be changed
        Me.Scouted = ScoutingOf(war, target);
        var (island, side) = (target.Island, war.SideOf(target));
        return new()
        {
            battleCnt = war.AttacksLeft(war.Find(Me.Uid)), t_uid = target.Uid, t_nick = target.Name, t_lv = target.Level,
            t_bd = [.. island.Buildings.Select(building => building.ToEnemyRecord() with { hp = island.HitPointsOf(building) })],
            t_obs = [.. island.Cleared.Order()], victoryBonus = island.OpenPrize.ToMoney(), lostStar = island.Stars,
            destroyedBdCnt = island.Ruins, bdCnt = island.Total, fog = island.FogText(),
            attackerNick = war.OtherAttackerAt(target, Me)?.Name, g_name = side.Name, emblemIdx = side.Emblem,
        };
    }

    public AnsBattleStart Start(ReqBattleStart ask)
    {
        var (war, attacker, target) = Engage(ask.UID);
        Refusal.Unless(!target.Island.IsDestroyed, GUILD_POPUP_DESC_ERROR_ALREADY_COMPLETELY_DESTROYED);
        Refusal.Unless(war.OtherAttackerAt(target, Me) is null, GUILD_POPUP_DESC_ERROR_ALREADY_ATTACKED);
        Refusal.Unless(Me.Scouted == ScoutingOf(war, target), GUILD_POPUP_DESC_ERROR_INVALID_GW_MATCH);
        war.Release(attacker);
        target.Hold = new WarHold(Me.Uid, Now + HoldTime);
        Store.Save(war);
        return new()
        {
            battle_session_key = Begin(BattleType.ClanWar, target.Uid), victoryBonus = target.Island.OpenPrize.ToMoney(),
        };
    }

    /// <summary>Ends an attack. Its stars follow from the ruins, whatever the report says of them.</summary>
    [AnyTime]
    public AnsBattleEnd End(ReqBattleEnd ask) => End(ask.BATTLE_SESSION_KEY, BattleType.ClanWar, ask.UID, ask.STAR, battle =>
    {
        var (war, attacker, target) = Engage(ask.UID);
        Refusal.Unless(battle.Began >= war.Called, GUILD_POPUP_DESC_ERROR_GWB_EXPIRED_BATTLE); // it belongs to an earlier war
        int[] prize = target.Island.OpenPrize;
        var attack = war.Book(battle.Key, attacker, target, DamageOf(ask, target.Island), Now);
        Store.Save(war);
        Me.Count(ACHIEVMENT_TYPE.CLANWAR_PARTICIPATION_COUNT);
        Me.Count(ACHIEVMENT_TYPE.CLANWAR_GAIN_STAR, amount: attack.Stars);
        var answer = new AnsBattleEnd
        {
            victoryBonus = attack.Stars > 0 ? prize.ToMoney() : Records.NoMoney, achievements = Achievements(),
            guideQuests = Quests(),
        };
        return (answer, new Fought(battle, attack.Stars));
    });

    [AnyTime]
    public AnsReplayUpload Upload(ReqReplayUpload ask)
    {
        var war = Wars.WarOf(Me);
        var attack = war?.Attacks.Find(attack => attack.Key == ask.BATTLE_SESSION_KEY && attack.Attacker == Me.Uid);
        Refusal.Unless(war is not null && attack is not null && ask.RP_FILE.Length > 0 && ask.RP_VER >= 0);
        if (!attack.HasReplay)
        {
            Wars.Show(war, attack, ask.RP_FILE, ask.RP_VER);
            Store.Save(war);
        }
        return new();
    }

    static Scouting ScoutingOf(War war, WarMember target) => new(war.Key, target.Uid, war.AttacksOn(target).Count);

    /// <summary>
    /// Checks what both a start and its report need: the war day is on, the player's attack is unused, and the target is an
    /// enemy.
    /// </summary>
    (War, WarMember Attacker, WarMember Target) Engage(long enemy)
    {
        Refusal.Unless(Store.GuildOf(Me.Uid) != 0, GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD);
        var war = Wars.WarOf(Me);
        Refusal.Unless(war?.Step == START_GW, GUILD_POPUP_DESC_ERROR_FAIL_GWB_INACTIVE_GW);
        var (attacker, target) = (war.Find(Me.Uid), war.Find(enemy));
        Refusal.Unless(attacker is not null && war.AttackOf(attacker) is null, GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_ATTACKCNT);
        Refusal.Unless(target is not null, GUILD_POPUP_DESC_ERROR_NOT_FOUND_GW_MATCH);
        Refusal.Unless(war.SideOf(target) == war.Rival, GUILD_POPUP_DESC_ERROR_SAME_GUILD);
        return (war, attacker, target);
    }

    /// <summary>
    /// The damage in a report, which must name buildings of the island, each once, and a fog of the island's size.
    /// </summary>
    WarDamage DamageOf(ReqBattleEnd report, WarIsland island)
    {
        const RESULT_CODE wrong = GUILD_POPUP_DESC_ERROR_WRONG_DES_DB_INFO;
        var (uids, left) = (report.BIDS ?? [], report.HPS ?? []);
        Refusal.Unless(uids.Length == left.Length && left.All(hitPoints => hitPoints >= 0), wrong);
        Refusal.Unless(island.Buildings.Count(building => uids.Contains(building.uid)) == uids.Length, wrong);
        int fogBytes = (Lands.Home.mapSize.x * Lands.Home.mapSize.y + 7) / 8;
        Refusal.Unless(Base64.IsValid(report.FOG, out int length) && (length == 0 || length == fogBytes), wrong);
        return new WarDamage(uids.Zip(left).ToDictionary(), Convert.FromBase64String(report.FOG));
    }
}
