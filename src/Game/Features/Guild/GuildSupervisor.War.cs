using static Orvo.Game.GUILD_WAR_STATE_TYPE;

namespace Orvo.Game;

public sealed partial class GuildSupervisor
{
    /// <summary>
    /// The war of the player's guild, as the server tells it. It sends every request of a war; pages redraw on
    /// <see cref="onChangeInfo"/>. This file holds its state, the others its polls, requests and battles.
    /// </summary>
    public sealed partial class WarProcedure
    {
        public const int side_enemy = 0, side_mine = 1;

        readonly List<GuildWarMemberInfo> mEntryMembers = [];
        readonly List<GuildWarMemberInfo>[] mWarMembers = [[], []];
        readonly List<GuildWarMemberHistory> mWarMemberHistorys = [];

        /// <summary>Raised when anything has changed, with whether the step has.</summary>
        public Action<bool>? onChangeInfo;

        public GUILD_WAR_STATE_TYPE step { get; private set; }
        public string warSession { get; private set; } = "";
        public long nextStepDate { get; private set; }
        public long nextStepLeftTime => long.Max(0, nextStepDate - NetTimer.Now);
        public WarGuildInfo? myGuild { get; private set; }
        public WarGuildInfo? enemyGuild { get; private set; }

        /// <summary>The winnings that wait in the player's vault, by resource.</summary>
        public int[] rewardStorage { get; private set; } = new int[ResHelper.MAX];

        /// <summary>The members who were entered for the search that is running.</summary>
        public IReadOnlyList<GuildWarMemberInfo> entryMembers => mEntryMembers;

        /// <summary>-1 for a player who is not in the line-up.</summary>
        public int myLeftBattleCount { get; private set; } = -1;

        public bool ImNotWarMember => myLeftBattleCount == -1;

        static bool IsInGuild => Director.my is { joinedGuild: true };

        public static int GetSideIndex(bool my) => my ? side_mine : side_enemy;

        public static int GetMaxStar() => Constants.CLANWAR_ATTENDEE_COUNT * OrvoC.MAX_STARPOINT;

        /// <summary>Takes what a login tells, and drops all listeners.</summary>
        public void Initialize(
            GUILD_WAR_STATE_TYPE state, string warSession, long nextStepDate, GuildWarInfo? myGuild, GuildWarInfo? oppGuild,
            Money reward)
        {
            onChangeInfo = null;
            Clear();
            SetStep(state);
            SetWar(warSession, nextStepDate, myGuild, oppGuild);
            rewardStorage = ResHelper.Money2Res(reward);
            ResetPolls();
        }

        /// <summary>Forgets the war of a guild that the player has left, and tells the pages.</summary>
        public void Clear()
        {
            mEntryMembers.Clear();
            ForgetMembers();
            mKnownGuildUID = 0;
            Announce(none);
        }

        public bool InMatchedStep() => IsInGuild && step is PREPARATORY_GW or START_GW or END_GW;

        public bool CanMatchStep() => IsInGuild && step is none or END_GW;

        public bool AtWarStep() => IsInGuild && step is START_GW;

        public bool CanBattleReconStep() => IsInGuild && step is PREPARATORY_GW or START_GW;

        public string GetWarStepText() => step switch
        {
            REQ_MATCH => LocalHelper.GetText("GUILDWAR_DESC_SEARCH"),
            PREPARATORY_GW => LocalHelper.GetText("GUILDWAR_DAY_TITLE_PREPARE"),
            START_GW => LocalHelper.GetText("GUILDWAR_DAY_TITLE_WAR"),
            END_GW => LocalHelper.GetText("GUILDWAR_DAY_TITLE_WAREND"),
            _ => "",
        };

        /// <summary>A side's members in the order of its line-up; empty until its map has come.</summary>
        public IReadOnlyList<GuildWarMemberInfo> GetWarMembers(int side) => mWarMembers[side];

        public GuildWarMemberInfo? GetWarMember(int side, long uid) => mWarMembers[side].Find(member => member.uid == uid);

        public GuildWarMemberInfo? GetWarMember(long uid) => GetWarMember(side_enemy, uid) ?? GetWarMember(side_mine, uid);

        public bool CheckEntryMember(long uid) => mEntryMembers.Exists(member => member.uid == uid);

        public bool CheckMyGuildMember(long uid) => GetWarMember(side_mine, uid) is not null;

        /// <summary>How many per cent of the other side's buildings one side has destroyed.</summary>
        public float CalcDestructionPerc(bool my)
        {
            var (attacker, defender) = my ? (myGuild, enemyGuild) : (enemyGuild, myGuild);
            return BattleRules.RuinPercent(attacker?.DestroyEnemyBuildingCount ?? 0, defender?.TotalBuildingCount ?? 0);
        }

        /// <returns>Whether it has changed.</returns>
        bool SetStep(GUILD_WAR_STATE_TYPE next)
        {
            if (next == step)
                return false;
            if (next == none)
                ForgetMembers();
            step = next;
            return true;
        }

        /// <summary>Takes a step from an answer and tells the pages.</summary>
        void Announce(GUILD_WAR_STATE_TYPE next)
        {
            bool changed = SetStep(next);
            onChangeInfo?.Invoke(changed);
        }

        /// <summary>Sets the current war. One war can directly follow another, so a new key resets the members.</summary>
        void SetWar(string session, long nextDate, GuildWarInfo? own, GuildWarInfo? rival)
        {
            if (session != warSession)
                ForgetMembers();
            (warSession, nextStepDate) = (session, nextDate);
            myGuild = own is { } mine ? new(mine) : myGuild;
            enemyGuild = rival is { } theirs ? new(theirs) : enemyGuild;
        }

        void ForgetMembers()
        {
            foreach (var side in mWarMembers)
                side.Clear();
            myLeftBattleCount = -1;
            ForgetBattles();
        }

        /// <summary>Drops the cached histories and maps after a battle in the war, so that they are fetched again.</summary>
        void ForgetBattles()
        {
            mWarMemberHistorys.Clear();
            Array.Clear(mMapInfoUpdatedTime);
        }
    }
}
