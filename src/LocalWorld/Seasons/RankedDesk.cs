using Orvo.Game;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet.RankPVP;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>Ranked battles. They cost nothing, leave shields alone, take nothing from the defender and leave no record.</summary>
sealed class RankedDesk : BattleDesk
{
    const int DefeatTierPoints = -10, CoinsAStar = 2;

    RankedSeasons Seasons => Realm.Get<RankedSeasons>();

    public AnsMatch Search(ReqMatch ask) => Search();

    public AnsMatch Search(ReqMatchCash ask) => Search();

    public AnsStart Start(ReqStart ask) => Start(ask.UID);

    public AnsStart Start(ReqStartCash ask) => Start(ask.UID);

    /// <summary>Ends a ranked battle. It counts for the round and the season in which it is reported.</summary>
    [AnyTime]
    public AnsEnd End(ReqEnd ask) => End(ask.BATTLE_SESSION_KEY, BattleType.Ranked, ask.UID, ask.STAR, battle =>
    {
        var town = Roster.Find(battle.Enemy)?.Buildings ?? [];
        UseUp(ask.info.USEDSKILL, ask.info.AIDX, ask.info.AUC, ACHIEVMENT_TYPE.PVPARMSUSE);
        CountAttack(ask.STAR, ask.info, town);
        (Me.RankedTarget, Me.RankedBattles) = (0, Me.RankedBattles + 1);
        var answer = new AnsEnd { acquireZephCoin = PayCoins(ask.STAR), achievements = Achievements(), guideQuests = Quests() };
        if (Calendar.SeasonAt(Now).IsOpenAt(Now))
        {
            // The points of the round come first: its league is that of the tier with which the player went into the battle.
            Seasons.AddRoundPoints(Me, int.Clamp(ask.RP, 0, Leagues.MostPoints(ask.STAR, town)));
            int tierPoints = ask.STAR > 0 ? Constants.RANK_SCORE_VALUE[ask.STAR - 1] : DefeatTierPoints;
            answer.acquireTierPoint = RankedSeasons.AddTierPoints(Me, tierPoints, Now);
        }
        return (answer, new Fought(battle, ask.STAR, ask.info, town) { SecondsLeft = ask.RBT });
    });

    /// <summary>
    /// Finds a ranked opponent. He stays the same until a battle is reported, so reopening the page finds no easier one.
    /// </summary>
    AnsMatch Search()
    {
        Refusal.Unless(Me.Level() >= Constants.REQUIRED_PVP_USER_LEVEL, PLAYER_LV);
        var enemy = Roster.Find(Me.RankedTarget) ?? Seasons.Leagues.DrawOpponent(Me, Calendar.RoundAt(Now));
        Me.RankedTarget = enemy.Uid;
        return new()
        {
            bill = Records.NoMoney, money = Money, t_uid = enemy.Uid, t_nick = enemy.Name, t_lv = enemy.Level,
            t_bd = [.. enemy.Buildings.Where(building => building.level > 0).Select(Records.ToEnemyRecord)],
            t_arms = enemy.DeckRecords(), t_obs = enemy.Cleared, t_money = Records.NoMoney, g_name = PK.null_str,
        };
    }

    AnsStart Start(long uid)
    {
        Refusal.Unless(uid != 0 && uid == Me.RankedTarget);
        string key = Begin(BattleType.Ranked, uid);
        return new() { bill = Records.NoMoney, money = Money, barrier_end = Me.ShieldEnd, battle_session_key = key };
    }

    /// <summary>Pays coins for the first victories of a day, between two seasons as well.</summary>
    int PayCoins(int stars)
    {
        int victories = Me.RankedVictories.CountOfDay(Now);
        if (stars == 0 || victories >= Constants.VICTORY_BONUS_COUNT)
            return 0;
        Me.RankedVictories = new Tally(victories + 1, Now);
        Me.Coins += CoinsAStar * stars;
        return CoinsAStar * stars;
    }
}
