namespace Orvo.Game;

// The numbers are positions in the file, so a constant can be renamed, but neither moved nor removed. Times are in seconds.
public static partial class Constants
{
    /// <summary>Seconds that are counted down before a battle.</summary>
    public static int BATTLE_READY_TIME => Value<int>(1);

    public static float BATTLE_TIME => Value<float>(2);

    /// <summary>The most seconds that the battle clock can reach through destroyed buildings.</summary>
    public static float BATTLE_LIMIT_TIME => Value<float>(3);

    /// <summary>Percent of a destroyed building's hit points that its headquarters loses with it; 0 is no such loss.</summary>
    public static int HQ_DAMAGE_BY_DESTROY_BUILDING => Value<int>(4);

    /// <summary>The most that the headquarters loses with one building, in percent of its own hit points.</summary>
    public static int HQ_MAX_DAMAGE_FROM_ONE_BUILDING => Value<int>(5);

    /// <summary>The percentage of hit points below which destroyed buildings never bring the headquarters.</summary>
    public static int HQ_DAMAGE_LOW_LIMIT => Value<int>(6);

    public static float TROOPS_DISEMBARK_DELAY => Value<float>(7);

    /// <summary>The radius around a dropship's landing point in which its troops are set down.</summary>
    public static float TROOPS_DISEMBARK_RANDOM_RADIUS => Value<float>(8);

    public static float HQ_DESTORY_ZOOM_VALUE => Value<float>(9);
    public static float HQ_DESTORY_ZOOM_TIME => Value<float>(10);
    public static float HQ_DESTORY_FOCUS_TIME => Value<float>(11);
    public static float REMOVE_BATTLE_UI_TIME => Value<float>(12);
    public static float RESULT_POPUP_APPEAR_TIME => Value<float>(13);

    /// <summary>How far out attacking aircraft start, and how high scanners do.</summary>
    public static float MISSILE_CREATE_LINE_POSITION_X => Value<float>(14);
    public static float MISSILE_CREATE_LINE_POSITION_Y => Value<float>(15);
    public static int[] AMMO_TYPE_NORMAL_RATE => Value<int[]>(16);
    public static int[] AMMO_TYPE_EXPLOSIVE_RATE => Value<int[]>(17);
    public static int[] AMMO_TYPE_COMPRESSIVE_RATE => Value<int[]>(18);
    public static int HQ_PILLAGE_RATE => Value<int>(19);

    /// <summary>Level of the headquarters from which attacking a weaker player earns less.</summary>
    public static int PILLAGE_PENALTY_HQ => Value<int>(20);

    /// <summary>The share of the loot that is left, by the number of levels that the attacker is ahead, from 1.</summary>
    [Filled] public static float[] PILLAGE_PENALTY_RATE => Value<float[]>(21);

    /// <summary>How full a producer must be to show its icon, in percent.</summary>
    public static float RESOURCE_ICON_DISPLAY_PERCENT => Value<float>(22);

    public static float COLLECT_RESOURCE_EFFECT_TIME => Value<float>(23);
    public static float RESOURCE_DISAPPEAR_TIME => Value<float>(24);
    public static float DISPLAY_COMPLETE_MESSAGE_TIME => Value<float>(25);
    public static float COLLECT_EXP_EFFECT_TIME => Value<float>(26);
    public static float WORKER_DELAY_TIME => Value<float>(27);
    public static float WORKER_WORKING_TIME => Value<float>(28);
    public static int[] WORKER_NEXT_JOB_RATIO => Value<int[]>(29);
    public static float REFERENCE_CHECK_TIME => Value<float>(30);

    /// <summary>Seconds between two notices of a maintenance: until ten minutes before it, and after that.</summary>
    public static float NOTICE_APPEAR_TIME_10OVER => Value<float>(31);
    public static float NOTICE_APPEAR_TIME_10UNDER => Value<float>(32);
    public static float ALARM_MESSAGE_DELAY_TIME => Value<float>(33);
    public static float WORLDMAP_CAMERA_MOVE_TIME => Value<float>(34);
    public static int TIP_COUNT => Value<int>(35);
    public static float INVOKE_EFFECT_TIME => Value<float>(36);
    public static float NORMAL_MESSAGE_REMAIN_TIME => Value<float>(37);

    /// <summary>Level of the headquarters from which there is titanium.</summary>
    public static int APPEAR_TITANIUM_HQ_LEVEL => Value<int>(38);

    public static float NETWORK_ICON_APPEAR_TIME => Value<float>(39);
    public static float NETWORK_DELAY_TIME => Value<float>(40);

    /// <summary>The amount of a resource for which one icon flies out.</summary>
    [Between(1)] public static int RESOURCE_FX_PER_COUNT => Value<int>(41);
    [Between(1)] public static int RESOURCE_GAS_FX_PER_COUNT => Value<int>(42);
    [Between(1)] public static int RESOURCE_CASH_FX_PER_COUNT => Value<int>(43);
    [Between(1)] public static int RESOURCE_EXP_FX_PER_COUNT => Value<int>(44);
    [Between(1)] public static int RESOURCE_FX_MAX_COUNT => Value<int>(45);
    public static float RESOURCE_FX_PROGRESS_DURATION => Value<float>(46);
    [Between(0.01)] public static float RESOURCE_FX_MOVE_DURATION => Value<float>(47);
    [Between(0.01)] public static float RESOURCE_FX_BURST_DURATION => Value<float>(48);

    /// <summary>Seconds that a building without hit points is repaired.</summary>
    public static float INVADED_PRODUCTION_TIME => Value<float>(49);

    public static int[] INVADED_DESTINATION_POINT_COUNT => Value<int[]>(50);
    public static float REPLAY_SAVING_TIME => Value<float>(51);

    /// <summary>Seconds for which battle records are kept.</summary>
    public static float REPORT_SAVING_TIME => Value<float>(52);

    public static int REPLAY_SAVING_COUNT => Value<int>(53);
    public static int REPORT_SAVING_COUNT => Value<int>(54);
    public static int FMACH_REPORT_SAVING_COUNT => Value<int>(55);
    public static int INVADE_MATCHING_TRY_COUNT => Value<int>(56);
    public static int PVP_MATCH_VALUE => Value<int>(57);
    public static int MATCHING_RANGE => Value<int>(58);
    public static int INVADE_PVP_SKIP_USER_COUNT => Value<int>(59);
    public static int[] RANK_SCORE_VALUE => Value<int[]>(60);
    public static float[] RANK_SCORE_WIN_RATE => Value<float[]>(61);
    public static float[] RANK_SCORE_LOSE_RATE => Value<float[]>(62);
    public static int RANK_GROUP_USER_VALUE => Value<int>(63);
    public static float RANK_MMR_RATE => Value<float>(64);
    public static float LOGIN_PROTECT_TIME => Value<float>(65);
    public static float[] PVP_INVASIONED_GET_BARRIER_TIME => Value<float[]>(66);
    public static float[] PVP_REVENGED_GET_BARRIER_TIME => Value<float[]>(67);
    public static float PVP_INVASIONED_LOST_BARRIER_TIME => Value<float>(68);
    public static float PVP_REVENGED_LOST_BARRIER_TIME => Value<float>(69);
    [PerResource] public static int[] BASIC_RESOURCE => Value<int[]>(70);
    public static int BASIC_FREE_CASH => Value<int>(71);
    public static int START_MMR_POINT => Value<int>(72);
    public static uint DEFAULT_OPEN_AREA_ID => Value<uint>(73);
    [IdOf<ThemeData>] public static uint DEFAULT_THEME_ID => Value<uint>(74);

    /// <summary>The layout of players who have none of their own.</summary>
    [AssetOf("stagedata"), Filled] public static string? DEFAULT_STAGE_FILENAME => Value<string?>(75);

    public static int GOLD_PRICE_PER_CASH => Value<int>(76);
    public static int WOOD_PRICE_PER_CASH => Value<int>(77);
    public static int TITANIUM_PRICE_PER_CASH => Value<int>(78);

    /// <summary>Gems for one unit of fuel.</summary>
    public static float FUEL_PRICE_PER_CASH => Value<float>(79);

    [IdOf<ProductData>] public static uint BATTLE_FUEL_SHOP_ID => Value<uint>(80);
    public static float TIME_PRICE_PER_CASH => Value<float>(81);

    /// <summary>The curve of the gem price of missing resources: factor, discount, exponent and offset.</summary>
    public static float CASH_VALUE_RESOURCE => Value<float>(82);
    public static float SALE_DECREASE_RATE_RESOURCE => Value<float>(83);
    public static float GRAPH_VARIABLE_RESOURCE => Value<float>(84);
    public static float MOVE_GRAPH_X_RESOURCE => Value<float>(85);

    /// <summary>The curve of the gem price of remaining seconds: factor, discount, exponent and offset.</summary>
    public static float CASH_VALUE_TIME => Value<float>(86);
    public static float SALE_DECREASE_RATE_TIME => Value<float>(87);
    public static float GRAPH_VARIABLE_TIME => Value<float>(88);
    public static float MOVE_GRAPH_X_TIME => Value<float>(89);

    /// <summary>Weights of the resources in their gem price.</summary>
    public static float ABSOLUTE_VALUE_GOLD => Value<float>(90);
    public static float ABSOLUTE_VALUE_WOOD => Value<float>(91);
    public static float ABSOLUTE_VALUE_TITANIUM => Value<float>(92);
    public static int NICKNAME_MIN_CHARACTER_NUMBER => Value<int>(93);
    public static int NICKNAME_MAX_CHARACTER_NUMBER => Value<int>(94);

    /// <summary>The number of arms in a deck.</summary>
    public static int FORMATION_SLOT_COUNT => Value<int>(95);

    public static int[] FORMATION_MAX_SLOTS => Value<int[]>(96);

    /// <summary>Share of the cost that a cancelled building gives back.</summary>
    public static int RETURN_RESOURCE_PERCENT => Value<int>(97);

    public static float POST_KEEP_TIME => Value<float>(98);
    public static float POSSIBLE_REVENGE_TIME => Value<float>(99);
    public static int INCREASE_ATTACK_COST_RATIO => Value<int>(100);
    public static int MAX_ATTACK_COST_RATIO => Value<int>(101);

    /// <summary>Battles before the player is asked for a rating: at first, after "played" and after "later".</summary>
    [Filled(3)] public static int[] REVIEW_REQUIRED_BATTLE_COUNT => Value<int[]>(102);

    [IdOf<ActorData>] public static uint[] ARMS_IDS => Value<uint[]>(103);
    public static float FREE_RANDOMBOX_COOLTIME => Value<float>(104);
    public static int FREE_RANDOMBOX_MAXCOUNT => Value<int>(105);
    public static uint FREE_RANDOMBOX_UNIT_ID => Value<uint>(106);
    [IdOf<ActorData>] public static uint ENGINEER_UNIT_ID => Value<uint>(107);
    [IdOf<ActorData>, Filled] public static uint[] ATTENDANT_UNIT_ID => Value<uint[]>(108);
    [IdOf<ActorData>] public static uint ETERNIUM_MINER_ID => Value<uint>(109);

    /// <summary>Idle seconds until the warning, and from there until the player is out.</summary>
    [Filled(2)] public static float[] KICKOUT_TIME => Value<float[]>(110);

    /// <summary>Level of the player that opens the battles against others.</summary>
    public static int REQUIRED_PVP_USER_LEVEL => Value<int>(111);

    /// <summary>Seconds between two requests for the post box.</summary>
    public static float POST_RENEWAL_TIME => Value<float>(112);

    public static int VICTORY_BONUS_COUNT => Value<int>(113);
    public static uint[] ABUSE_BUILD => Value<uint[]>(114);
    public static uint TUTORIAL_ENEMY_ARMS_ID => Value<uint>(115);
    public static float TUTORIAL_UNIT_COOLTIME => Value<float>(116);
    public static int[] TUTORIAL_PVE_STAGE => Value<int[]>(117);
    public static uint[] TUTORIAL_PARTS_ID_COUNT => Value<uint[]>(118);

    /// <summary>The gold that founding a guild costs.</summary>
    public static int GUILD_CREATE_COST => Value<int>(119);

    public static int GUILD_NAME_MIN_NUMBERR => Value<int>(120);
    public static int GUILD_NAME_MAX_NUMBER => Value<int>(121);
    public static int GUILD_PROFILE_MAX_NUMBER => Value<int>(122);
    public static int GUILD_REQUEST_TO_JOIN_MAX => Value<int>(123);
    public static int GUILD_MAX_MEMBERS => Value<int>(124);
    public static int GUILD_RECEIVE_REQUEST_TO_JOIN_MAX => Value<int>(125);
    public static float GUILD_MEMBER_KICKOUT_DURATION => Value<float>(126);
    public static int GUILD_KICKOUT_GUILD_MAX => Value<int>(127);
    public static int GUILD_SEARCH_LIST_MAX => Value<int>(128);

    /// <summary>Seconds between two searches for a guild.</summary>
    public static float GUILD_SEARCH_BUTTON_COOLTIME => Value<float>(129);

    /// <summary>The step of the filter by the number of members.</summary>
    public static int GUILD_SEARCH_FILTER_INCREASE_MEMBER => Value<int>(130);

    public static int GUILD_CHAT_INPUT_MAX_NUMBER => Value<int>(131);
    public static int GUILD_CHAT_OUTPUT_X_LINE_MAX_NUMBER => Value<int>(132);
    public static int GUILD_CHAT_SAVE_MAX_NUMBER => Value<int>(133);
    public static int GUILD_CHAT_SAVE_MAX_DAY => Value<int>(134);

    /// <summary>The points that a guild needs for its daily chest.</summary>
    public static int GUILD_DAILY_MISSION_GOAL_VALUE => Value<int>(135);

    public static float LAB_PRODUTION_BONUS_VALUE => Value<float>(136);
    public static float SHOP_NEWARMS_PACKAGE_RESALE_COOLTIME => Value<float>(137);

    /// <summary>The item that stands for all items among the rewards of events.</summary>
    [IdOf<EquipmentData>(IsPosted = true)] public static uint BUILD_ACCELERATOR_EQUIPMENT_ID => Value<uint>(138);

    public static int ADS_PVP_REFUNDS_COUNT => Value<int>(139);
    public static float ADS_FREECHEST_COOLTIME => Value<float>(140);
    public static int ADS_FREECHEST_COUNT => Value<int>(141);
    public static int ADS_ACQ_GAS_COUNT => Value<int>(142);
    public static int ADS_ACQ_GAS_VALUE => Value<int>(143);

    /// <summary>Seconds before a season's end from which its pass is no longer sold.</summary>
    public static float SEASON_PASS_END_CRITERION => Value<float>(144);

    /// <summary>The amount of fuel below which the town offers some for sale.</summary>
    public static int POPUP_APPEAR_INTOWN_PRODUCT_CONDITION => Value<int>(145);

    [IdOf<ProductData>] public static uint[] POPUP_APPEAR_INTOWN_PRODUCT_ID => Value<uint[]>(146);
    [IdOf<ProductData>] public static uint[] POPUP_APPEAR_MATCH_PRODUCT_ID => Value<uint[]>(147);

    /// <summary>Level of the headquarters that opens each of the saved layouts.</summary>
    [Filled] public static uint[] MAPEDIT_SLOT_OPEN_HQ_LEVEL => Value<uint[]>(148);

    public static uint MAPEDIT_MAX_SLOTS => Value<uint>(149);

    /// <summary>The number of members that a guild has in a war.</summary>
    public static int CLANWAR_ATTENDEE_COUNT => Value<int>(150);

    public static float CLANWAR_PREPARE_TIME => Value<float>(151);
    public static float CLANWAR_WAR_TIME => Value<float>(152);
    public static float CLANWAR_RESULT_TIME => Value<float>(153);
    public static float CLANWAR_MAPEDIT_DISABLE_TIME => Value<float>(154);
    public static float CLANWAR_DEFEAT_BONUS_RATIO => Value<float>(155);
    public static float CLANHOUSE_UNABLE_COLLECT_TIME_IN_WAR_CALCULATE => Value<float>(156);

    /// <summary>Remaining seconds from which finishing at once is free.</summary>
    public static float BUILDING_INSTANT_FREETIME => Value<float>(157);

    /// <summary>Level of the armory from which there is a second deck.</summary>
    public static int MULTIDECK_LIMIT_LEVEL => Value<int>(158);

    public static int FORMATION_SKILL_SLOT_COUNT => Value<int>(159);

    /// <summary>Share of the loot for each star, from 0 to 1.</summary>
    [Filled(3)] public static float[] PLUNDER_STAR_CONDITION => Value<float[]>(160);

    [Filled(3)] public static float[] PLUNDER_STAR_REWARD => Value<float[]>(161);

    /// <summary>Seconds for which a found opponent is held.</summary>
    public static float PLUNDER_MATCH_TIME => Value<float>(162);

    /// <summary>Battles of a round that earn points.</summary>
    public static int RANK_RECORD_BATTLE_COUNT => Value<int>(163);

    /// <summary>Points for one, two and three stars, for each destroyed building and each second left.</summary>
    [Filled(3)] public static int[] RANK_SCORE_STAR => Value<int[]>(164);
    public static int RANK_SCORE_BUILDING => Value<int>(165);
    public static int RANK_SCORE_TIME => Value<int>(166);
    public static int RANK_MAX_ROUND => Value<int>(167);
    public static int RANK_MAX_GROUP_PLAYERS => Value<int>(168);

    /// <summary>The tier points for rank r: the first number to the power of r - 1, times the second.</summary>
    [Filled(2)] public static float[] RANK_REWARD_MEDAL_VALUE => Value<float[]>(169);

    /// <summary>The ZephCoins for rank r: the first number to the power of r - 1, times the second.</summary>
    [Filled(2)] public static float[] RANK_REWARD_COIN_VALUE => Value<float[]>(170);
}
