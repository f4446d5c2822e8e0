namespace Orvo.Game;

public static partial class Packet
{
    public static partial class Account
    {
        [Route("acc/init2.orvo")]
        public sealed class ReqUserInfo : PacketReqWeb<AnsUserInfo>
        {
            /// <summary>The products whose times of sale are requested.</summary>
            public uint[]? IDX;

            public static void Send(uint[]? ids, Action<AnsUserInfo>? onResult) => new ReqUserInfo { IDX = ids }.Post(onResult);
        }

        /// <summary>The player's complete state, as the server knows it.</summary>
        public sealed class AnsUserInfo : PacketAnsWeb
        {
            public Net.Struct.Account account;
            public Money money;
            public Level level;
            [Key(PK.barrier_end)] public long barrierEndTime;

            /// <summary>The time at which the account was created.</summary>
            public long reg;

            public int zephCoin;
            public Net.Struct.Building[] buildings;

            /// <summary>The obstacles that were cleared.</summary>
            public int[] obs;

            public Net.Struct.Arms[] arms;
            public Net.Struct.Deck[] decks;
            [Key(PK.skills)] public SkillDeck[] skillDecks;
            [Key(PK.ps)] public Net.Struct.Materia[] materia;
            [Key(PK.equipments)] public Equipment[] equipment;
            [Key(PK.fbInfo)] public FreechestInfo freechest;
            [Key(PK.village)] public WorldMapStage[] stages;
            [Key(PK.quest)] public int[] quests;
            public int postCnt;
            [Key(PK.bt_his)] public Net.Struct.BattleRecord[] battleRecords;
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.prod)] public ProductInfo[] products;
            [Key(PK.cooltime)] public ProductCoolTimeInfo[] productsCool;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;
            public int quest_end_cnt;

            /// <summary>The buildings that were damaged in the last defence.</summary>
            [Key(PK.itBids), OrNone] public long[]? damagedBuildingIDs;

            /// <summary>The hit points that each of these buildings has left.</summary>
            [Key(PK.itBHps), OrNone] public int[]? damagedBuildingHPs;

            /// <summary>The places where the ground was hit, with four numbers for each.</summary>
            [Key(PK.aaData), OrNone] public int[]? damagedGroundInfos;

            [Key(PK.itBSKey), OrNone] public string? damagedBattleSession;

            /// <summary>The completed steps of the tutorial, one bit for each.</summary>
            public int tutorial;

            public Net.Struct.Option option;
            public STATUS status;
            public int lastBonusDays, lastBonusDaysBy30, inv_mmr;
            public uint inv_old_tier;
            public Net.Struct.SeasonInfo curr_season, next_season;
            public SeasonTierInfo curr_stier, prev_stier;
            [Key(PK.seasonRoundInfo)] public SeasonRoundInfo roundInfo;
            public long csn;

            /// <summary>The address of the chat server.</summary>
            public string gc_url;

            public ushort gc_port;
            [Key(PK.gtInfo)] public GuildInfoForTown? guildInfoForTown;
            public int[] season_mission_rewards;
            public SeasonPassInfo season_pass;
            public AdInfo ads;

            /// <summary>The slots of the town's layout and of that for guild wars, counted from 1, or -1 for none.</summary>
            public int cur_map, guild_map;

            [Key(PK.maps)] public MapInfo[] mapInfos;
            public GUILD_WAR_STATE_TYPE gwState;
            public string gwSessionkey;
            public long nextStepDate;
            public GuildWarInfo? myGuildWarInfo, oppGuildWarInfo;
            public Money gwReward;
            [Key(PK.atkWin)] public int atkWin;
            [Key(PK.atkLose)] public int atkLose;
            public int defWin, defLose;

            private protected override void Apply() => battleRecords = Latest(battleRecords);
        }
    }
}
