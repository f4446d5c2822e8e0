/*
 * Gives the texts of form fields and JSON keys as compile-time constants, together with a few
 * fixed values and error messages. Packet adds the session under PK.COOKIE ("COOKIE") and takes a
 * fresh one from PK.cookie ("cookie"), so two names that differ only in case are two different
 * keys. The constants built with nameof take their text from their own name: renaming one changes
 * what is sent or looked up. Being const, they can stand in attributes and patterns, as in
 * Key(PK.vil_idx) and in AnsTutorialInfo.Carries, and their values are copied into the code that
 * uses them when that code is compiled.
 */
namespace Orvo.Game;

/// <summary>
/// The keys of the protocol between client and game server, each under its own name. Both sides compare them letter by letter,
/// so the misspelt ones stay as they are.
/// </summary>
public static class PK
{
    // Keys of the fields of a request
    public const string
        COOKIE = nameof(COOKIE), TIME = nameof(TIME), GOLD = nameof(GOLD), WOOD = nameof(WOOD), TITANIUM = nameof(TITANIUM),
        FUEL = nameof(FUEL), CASH = nameof(CASH), EXCHANGE = nameof(EXCHANGE), ID = nameof(ID),
        ACCESSTOKEN = nameof(ACCESSTOKEN), AUTHTOKEN = nameof(AUTHTOKEN), OS = nameof(OS), MARKET = nameof(MARKET),
        PUSH_TOKEN = nameof(PUSH_TOKEN), TIMEZONE = nameof(TIMEZONE), LANGUAGE = nameof(LANGUAGE), ADID = nameof(ADID),
        PKU = nameof(PKU), PLI = nameof(PLI), BDI = nameof(BDI), SIG = nameof(SIG), SLT = nameof(SLT), TSP = nameof(TSP),
        COUNTRY = nameof(COUNTRY), SMS_ALARM = nameof(SMS_ALARM), PUSH_ALARM = nameof(PUSH_ALARM),
        INGAME_ALARM = nameof(INGAME_ALARM), NICK = nameof(NICK), TUTORIAL = nameof(TUTORIAL), IDX = nameof(IDX),
        ARM = nameof(ARM), UID = nameof(UID), PID = nameof(PID), BATTLE_SESSION_KEY = nameof(BATTLE_SESSION_KEY),
        RP_FILE = nameof(RP_FILE), RP_VER = nameof(RP_VER), BIDS = nameof(BIDS), HPS = nameof(HPS), FOG = nameof(FOG),
        X = nameof(X), Y = nameof(Y), BIDX = nameof(BIDX), BID = nameof(BID), ARMS = nameof(ARMS), TIMES = nameof(TIMES),
        HARVS = nameof(HARVS), STOREDS = nameof(STOREDS), RESOURCE = nameof(RESOURCE), HARV = nameof(HARV),
        STORED = nameof(STORED), SKIP = nameof(SKIP), DECK = nameof(DECK), DECKIDX = nameof(DECKIDX), T_DECK = nameof(T_DECK),
        SKILLS = nameof(SKILLS), SKILLSIDX = nameof(SKILLSIDX), USEDSKILL = nameof(USEDSKILL), STAR = nameof(STAR),
        RP = nameof(RP), REVENGE_BSK = nameof(REVENGE_BSK), DEBUG_SKIP_BARRIER = nameof(DEBUG_SKIP_BARRIER), BHPP = nameof(BHPP),
        BSG = nameof(BSG), BSW = nameof(BSW), BST = nameof(BST), SGM = nameof(SGM), SWM = nameof(SWM), STM = nameof(STM),
        DBTC = nameof(DBTC), DDBTC = nameof(DDBTC), DDBC = nameof(DDBC), BT = nameof(BT), BP = nameof(BP), AIDX = nameof(AIDX),
        AUC = nameof(AUC), EBID = nameof(EBID), EBHP = nameof(EBHP), AAD = nameof(AAD), CNT = nameof(CNT), SLOT = nameof(SLOT),
        OBID = nameof(OBID), VIDX = nameof(VIDX), MIDX = nameof(MIDX), CPNO = nameof(CPNO), TX = nameof(TX),
        PURCHASE = nameof(PURCHASE), SIGNATURE = nameof(SIGNATURE), QIDX = nameof(QIDX), AREA = nameof(AREA),
        LCPRICE = nameof(LCPRICE), CCODE = nameof(CCODE), ACTLOG = nameof(ACTLOG), MT = nameof(MT), DT = nameof(DT),
        VS = nameof(VS), TID = nameof(TID), RM = nameof(RM), RS = nameof(RS), DMType = nameof(DMType), SEASON = nameof(SEASON),
        CRAFT = nameof(CRAFT), GN = nameof(GN), INTRO = nameof(INTRO), RG = nameof(RG), JT = nameof(JT), RT = nameof(RT),
        EI = nameof(EI), TAG = nameof(TAG), GMC = nameof(GMC), GIDX = nameof(GIDX), DC = nameof(DC), SP = nameof(SP),
        TYPE = nameof(TYPE), RBT = nameof(RBT), AD_TYPE = nameof(AD_TYPE), PAGE = nameof(PAGE), EIDX = nameof(EIDX),
        SIDX = nameof(SIDX), EVI = nameof(EVI), EVP = nameof(EVP), MAPSLOT = nameof(MAPSLOT),
        FROM_MAPSLOT = nameof(FROM_MAPSLOT), TO_MAPSLOT = nameof(TO_MAPSLOT), REPEAT = nameof(REPEAT),
        INSTANT_FREE = nameof(INSTANT_FREE), gt = nameof(gt), GW_SESSION_KEY = nameof(GW_SESSION_KEY),
        BONUS_TYPE = nameof(BONUS_TYPE), ptp = nameof(ptp);

    // Keys of answers and their records
    public const string
        result = nameof(result), cookie = nameof(cookie), now = nameof(now), gameNotice = nameof(gameNotice),
        platforms = nameof(platforms), id = nameof(id), account = nameof(account), money = nameof(money), level = nameof(level),
        zephCoin = nameof(zephCoin), acquireZephCoin = nameof(acquireZephCoin), totalZephCoin = nameof(totalZephCoin),
        option = nameof(option), inv_mmr = nameof(inv_mmr), inv_tier = nameof(inv_tier), inv_old_tier = nameof(inv_old_tier),
        barrier_end = nameof(barrier_end), barrierEndDate = nameof(barrierEndDate), buildings = nameof(buildings),
        cur_map = nameof(cur_map), guild_map = nameof(guild_map), arms = nameof(arms), ps = nameof(ps),
        ps_bonus = nameof(ps_bonus), ps_cool = nameof(ps_cool), item = nameof(item), deck = nameof(deck), decks = nameof(decks),
        deckIdx = nameof(deckIdx), skills = nameof(skills), skillsIdx = nameof(skillsIdx), obs = nameof(obs),
        fbInfo = nameof(fbInfo), dmInfos = nameof(dmInfos), status = nameof(status), tutorial = nameof(tutorial),
        vil_idx = nameof(vil_idx), nick = nameof(nick), nick_mod = nameof(nick_mod), a_list = nameof(a_list), idx = nameof(idx),
        subIdx = nameof(subIdx), rewardValue = nameof(rewardValue), uid = nameof(uid), gold = nameof(gold), wood = nameof(wood),
        titanium = nameof(titanium), fuel = nameof(fuel), cash = nameof(cash), total_exp = nameof(total_exp),
        bidx = nameof(bidx), lv = nameof(lv), bid = nameof(bid), x = nameof(x), y = nameof(y), upgrade = nameof(upgrade),
        harvest = nameof(harvest), temp_res = nameof(temp_res), building = nameof(building), bill = nameof(bill),
        cnt = nameof(cnt), today_cnt = nameof(today_cnt), slot = nameof(slot), sec = nameof(sec), cool = nameof(cool),
        push = nameof(push), ingame = nameof(ingame), lang = nameof(lang), resource = nameof(resource),
        material = nameof(material), remainder = nameof(remainder), latestChargeDate = nameof(latestChargeDate),
        spawnDate = nameof(spawnDate), eidx = nameof(eidx), kills = nameof(kills), armsIdx = nameof(armsIdx),
        rank = nameof(rank), score = nameof(score), tier = nameof(tier), tp = nameof(tp), tierPoint = nameof(tierPoint),
        acquireTierPoint = nameof(acquireTierPoint), aidx = nameof(aidx), vidx = nameof(vidx), star = nameof(star),
        gn = nameof(gn), ei = nameof(ei), regTime = nameof(regTime), expireTime = nameof(expireTime), postIdx = nameof(postIdx),
        postItemIdx = nameof(postItemIdx), recvItemCnt = nameof(recvItemCnt), msg = nameof(msg), bsk = nameof(bsk),
        end = nameof(end), att = nameof(att), btt = nameof(btt), mmr = nameof(mmr), t_uid = nameof(t_uid), t_n = nameof(t_n),
        t_lv = nameof(t_lv), t_mmr = nameof(t_mmr), win = nameof(win), a_r = nameof(a_r), s_g = nameof(s_g), s_w = nameof(s_w),
        s_t = nameof(s_t), s_mmr = nameof(s_mmr), rep_ver = nameof(rep_ver), rep_view = nameof(rep_view), rvg = nameof(rvg),
        t_arms = nameof(t_arms), t_tier = nameof(t_tier), value = nameof(value), start = nameof(start),
        disable = nameof(disable), last = nameof(last), sn = nameof(sn), sid = nameof(sid), et = nameof(et), sat = nameof(sat),
        eat = nameof(eat), arm = nameof(arm), bt_his = nameof(bt_his), harvests = nameof(harvests), t_nick = nameof(t_nick),
        t_bd = nameof(t_bd), t_obs = nameof(t_obs), t_money = nameof(t_money), mmr_win = nameof(mmr_win),
        mmr_lose = nameof(mmr_lose), battle_session_key = nameof(battle_session_key),
        battleSessionKey = nameof(battleSessionKey), inc_mmr = nameof(inc_mmr), steal = nameof(steal),
        stealBonus = nameof(stealBonus), rbox = nameof(rbox), ranks = nameof(ranks), me = nameof(me), lb = nameof(lb),
        spent = nameof(spent), ob = nameof(ob), postCnt = nameof(postCnt), postList = nameof(postList),
        postMoney = nameof(postMoney), village = nameof(village), code = nameof(code), prod = nameof(prod),
        cooltime = nameof(cooltime), q_list = nameof(q_list), quest_end_cnt = nameof(quest_end_cnt), itBids = nameof(itBids),
        itBHps = nameof(itBHps), aaData = nameof(aaData), itBSKey = nameof(itBSKey), purchase_tx_idx = nameof(purchase_tx_idx),
        quest = nameof(quest), reward = nameof(reward), rewards = nameof(rewards), rewardbox = nameof(rewardbox),
        reward1 = nameof(reward1), reward2 = nameof(reward2), reward3 = nameof(reward3), rewardItem = nameof(rewardItem),
        rewardMoney = nameof(rewardMoney), qidx = nameof(qidx), area = nameof(area), regen_vil = nameof(regen_vil),
        last_regen = nameof(last_regen), seed = nameof(seed), s_endtime = nameof(s_endtime), damage = nameof(damage),
        hp = nameof(hp), rboxs = nameof(rboxs), rboxes = nameof(rboxes), missionType = nameof(missionType),
        rewardState = nameof(rewardState), latestResetTime = nameof(latestResetTime), reset = nameof(reset),
        season = nameof(season), seasonRound = nameof(seasonRound), seasonGroup = nameof(seasonGroup), name = nameof(name),
        open = nameof(open), close = nameof(close), promo = nameof(promo), round = nameof(round),
        roundPoint = nameof(roundPoint), roundRank = nameof(roundRank), rw = nameof(rw), rw_value = nameof(rw_value),
        curr_season = nameof(curr_season), next_season = nameof(next_season), prev_season_rank = nameof(prev_season_rank),
        curr_season_rank = nameof(curr_season_rank), curr_stier = nameof(curr_stier), prev_stier = nameof(prev_stier),
        seasonRoundInfo = nameof(seasonRoundInfo), sround = nameof(sround), stier = nameof(stier), t_stier = nameof(t_stier),
        tp_win = nameof(tp_win), tp_lose = nameof(tp_lose), tier_reward = nameof(tier_reward), hq = nameof(hq),
        hqLv = nameof(hqLv), gem = nameof(gem), isMember = nameof(isMember), guildInfo = nameof(guildInfo),
        m_list = nameof(m_list), g_list = nameof(g_list), gwm_list = nameof(gwm_list), mg_info = nameof(mg_info),
        guildIdx = nameof(guildIdx), g_name = nameof(g_name), exp = nameof(exp), memberCnt = nameof(memberCnt),
        requestJoinCnt = nameof(requestJoinCnt), region = nameof(region), joinType = nameof(joinType), reqTier = nameof(reqTier),
        emblemIdx = nameof(emblemIdx), tag = nameof(tag), intro = nameof(intro), dmValue = nameof(dmValue),
        dmValueLatest = nameof(dmValueLatest), dmResetDate = nameof(dmResetDate), wmValue = nameof(wmValue),
        wmValueLatest = nameof(wmValueLatest), wmResetDate = nameof(wmResetDate), gwState = nameof(gwState),
        gwSessionkey = nameof(gwSessionkey), nextStepDate = nameof(nextStepDate), myGuildWarInfo = nameof(myGuildWarInfo),
        oppGuildWarInfo = nameof(oppGuildWarInfo), oppGuildIdx = nameof(oppGuildIdx), oppName = nameof(oppName),
        oppTag = nameof(oppTag), oppEmblemIdx = nameof(oppEmblemIdx), oppLv = nameof(oppLv), oppGwStar = nameof(oppGwStar),
        oppGwBdDestructionCnt = nameof(oppGwBdDestructionCnt), oppGwDbCnt = nameof(oppGwDbCnt), gwReward = nameof(gwReward),
        gwStar = nameof(gwStar), gwBdDestructionCnt = nameof(gwBdDestructionCnt), gwDbCnt = nameof(gwDbCnt),
        gwResult = nameof(gwResult), victoryBonus = nameof(victoryBonus), victoryGold = nameof(victoryGold),
        victoryWood = nameof(victoryWood), victoryTitanum = nameof(victoryTitanum), rhlist = nameof(rhlist),
        gwWin = nameof(gwWin), gwLose = nameof(gwLose), gwDraw = nameof(gwDraw), memberGrade = nameof(memberGrade),
        loginTm = nameof(loginTm), dmp = nameof(dmp), dmRewardDate = nameof(dmRewardDate), wmp = nameof(wmp),
        wmRewardStep = nameof(wmRewardStep), wmRewardDate = nameof(wmRewardDate), ulist = nameof(ulist),
        isResultType = nameof(isResultType), isAccept = nameof(isAccept), dayType = nameof(dayType), step = nameof(step),
        rewardDate = nameof(rewardDate), takeCash = nameof(takeCash), my_Grade = nameof(my_Grade), t_Grade = nameof(t_Grade),
        type = nameof(type), myDmRewardDate = nameof(myDmRewardDate), myWmRewardStep = nameof(myWmRewardStep),
        myWmRewardDate = nameof(myWmRewardDate), dmAC = nameof(dmAC), wmGMValue = nameof(wmGMValue),
        gwParticipation = nameof(gwParticipation), mapIdx = nameof(mapIdx), lostStar = nameof(lostStar),
        destroyedBdCnt = nameof(destroyedBdCnt), bdCnt = nameof(bdCnt), batchNum = nameof(batchNum),
        battleCnt = nameof(battleCnt), btCnt = nameof(btCnt), fog = nameof(fog), attackerNick = nameof(attackerNick),
        gtInfo = nameof(gtInfo), csn = nameof(csn), gc_url = nameof(gc_url), gc_port = nameof(gc_port), pass = nameof(pass),
        point = nameof(point), season_mission_rewards = nameof(season_mission_rewards), season_pass = nameof(season_pass),
        season_missions = nameof(season_missions), mailbox_cnt = nameof(mailbox_cnt), psInfos = nameof(psInfos),
        postPs = nameof(postPs), itemInfo = nameof(itemInfo), postItemInfo = nameof(postItemInfo), ge = nameof(ge),
        ads = nameof(ads), t_barrier = nameof(t_barrier), events = nameof(events), pt = nameof(pt),
        incr_event = nameof(incr_event), incr = nameof(incr), sec_idx = nameof(sec_idx), sec_incr = nameof(sec_incr),
        rp = nameof(rp), pos = nameof(pos), maps = nameof(maps), regDate = nameof(regDate), startDate = nameof(startDate),
        endDate = nameof(endDate), preStar = nameof(preStar), destorydBdPreCnt = nameof(destorydBdPreCnt),
        destorydBdCnt = nameof(destorydBdCnt), attNick = nameof(attNick), replayVer = nameof(replayVer),
        replayPath = nameof(replayPath), attHist = nameof(attHist), defHist = nameof(defHist),
        remainRewardBill = nameof(remainRewardBill), hotTime_end = nameof(hotTime_end), hotTime_value = nameof(hotTime_value),
        buffs = nameof(buffs), buff = nameof(buff), defWin = nameof(defWin), defLose = nameof(defLose),
        bonusType = nameof(bonusType), lastBonusDays = nameof(lastBonusDays), lastBonusDaysBy30 = nameof(lastBonusDaysBy30);

    // Keys whose names differ from their text
    public const string LATENCY = "LT";
    /// <summary>
    /// Has the same text as PK.MT, so both names address one field. The compiler rejects a switch
    /// that uses both as case labels, because the two labels are equal. As the text is a literal
    /// here, renaming the constant leaves the protocol untouched, whereas renaming MT would change
    /// its text.
    /// </summary>
    public const string MOBILETYPE = "MT";
    /// <summary>
    /// Only the text "IP" counts when keys are compared. The name can be changed freely, but
    /// replacing the literal with nameof would turn the key into "CLIENTIP".
    /// </summary>
    public const string CLIENTIP = "IP";
    /// <summary>
    /// Equal to PK.DT, so a value stored under one name is found under the other. If the server's
    /// key changes, both constants have to change together, or code that writes with one and reads
    /// with the other stops matching.
    /// </summary>
    public const string DATE = "DT";
    /// <summary>
    /// Easily confused with PK.regTime and PK.regDate, which are separate keys with the texts
    /// "regTime" and "regDate". A lookup with reg_time asks for "reg" and finds neither of them.
    /// </summary>
    public const string reg_time = "reg";
    /// <summary>
    /// The same key as PK.item. Which of the two names is used makes no difference to a lookup, so
    /// a record cannot hold an "equipment" entry beside an "item" entry through these constants.
    /// </summary>
    public const string equipment = "item";
    /// <summary>
    /// The plural has a text of its own, "items", and is not interchangeable with equipment, whose
    /// text is "item". A wrong choice between the two compiles without a warning, since both are
    /// plain strings.
    /// </summary>
    public const string equipments = "items";
    /// <summary>
    /// The same text as PK.gn. It differs from PK.GN, the upper-case key of a request, and from
    /// PK.g_name, whose text is "g_name". Take the constant whose text matches the record at hand,
    /// not the one whose name reads best.
    /// </summary>
    public const string guildname = "gn";
    /// <summary>
    /// The same text as PK.ei, while PK.EI in the request group is "EI" and PK.emblemIdx is
    /// "emblemIdx". These are three distinct keys under four names, so check the text before
    /// swapping one for another.
    /// </summary>
    public const string guildembl = "ei";
    /// <summary>
    /// The word event is reserved in C#, so a constant cannot bear that name without an @ before
    /// it. Hence the different name and the literal. PK.events is another key, with the text
    /// "events".
    /// </summary>
    public const string pEvent = "event";
    /// <summary>
    /// Equal to PK.win. Its counterpart PK.defWin is not shortened in the same way: its text is
    /// "defWin". The pair therefore cannot be derived from each other by exchanging a prefix in the
    /// text.
    /// </summary>
    public const string atkWin = "win";
    /// <summary>
    /// As with atkWin, the text lacks the prefix, while PK.defLose keeps it: "lose" stands against
    /// "defLose". Turning this constant into a nameof would make it look for "atkLose".
    /// </summary>
    public const string atkLose = "lose";
    /// <summary>
    /// Here the text does equal the name, but it is written out. A rename of the constant therefore
    /// does not change the text, unlike with the nameof constants above.
    /// </summary>
    public const string NetWorker = "NetWorker";

    /// <summary>The word that stands for a record that is not there.</summary>
    public const string null_str = "null";

    /// <summary>The key of the account in the preferences.</summary>
    public const string STORED_ACCOUNT_ID = "ACCOUNT_ID";

    /// <summary>
    /// A record's type is one upper-case letter. String equality in C# is case-sensitive, so a
    /// lower-case "a" matches none of the three types.
    /// </summary>
    public const string BATTLE_RECORD_TYPE_ATTACK = "A";
    /// <summary>
    /// A value to compare with, not a key to look up: it belongs on the right-hand side, against
    /// the text that a record holds. The same goes for the other two types.
    /// </summary>
    public const string BATTLE_RECORD_TYPE_DEFENSE = "D";
    /// <summary>
    /// A third type beside attack and defense. Code that tests only for "A" and treats everything
    /// else as a defense would also catch these records, so test for each type by its own constant.
    /// </summary>
    public const string BATTLE_RECORD_TYPE_FRIENDLY = "F";

    /// <summary>
    /// Holds messages instead of keys. The nesting keeps them out of the flat list of protocol
    /// names, and they are reached as PK.Error.TimeOut and the like. Their wording may be changed
    /// without touching a form or an answer, but code that compares the text must use the constant
    /// to keep up.
    /// </summary>
    public static class Error
    {
        /// <summary>
        /// Distinct from ConnectServerFail below in both wording and punctuation, so a comparison
        /// with one does not recognise the other.
        /// </summary>
        public const string ConnectionFailed = "Connection Failed !!!";
        /// <summary>
        /// Concerns the way out, while the two PacketReceive texts concern the way back. The blank
        /// before the exclamation marks is part of the text, here as in the messages directly above
        /// and below.
        /// </summary>
        public const string PacketSend = "Packet Send failed !!!";
        /// <summary>
        /// A text of its own, so that a timeout can be told from a failed connection by comparing
        /// with the constant.
        /// </summary>
        public const string TimeOut = "Time Out Failed !!!";
        /// <summary>
        /// Packet.Receive does not use this text when an answer cannot be parsed: it catches the
        /// FormatException and hands an empty node to the callback. Code behind SendWeb must
        /// therefore test the node, not wait for a message.
        /// </summary>
        public const string PacketReceiveText = "Packet Recieve invalid text";
        /// <summary>
        /// Begins with the same words as PacketReceiveText and differs only in the last one,
        /// "handler" against "text". A test on the beginning of the message cannot tell the two
        /// apart, so compare the whole.
        /// </summary>
        public const string PacketReceiveHandler = "Packet Recieve invalid handler";
        /// <summary>
        /// Ends with a full stop where the first three messages end with exclamation marks. Compare
        /// with the constant and not with a retyped text, as such small differences break equality.
        /// </summary>
        public const string ConnectServerFail = "Connect Server Failed.";
    }
}
