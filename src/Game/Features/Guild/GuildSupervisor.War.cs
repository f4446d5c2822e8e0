using static Orvo.Game.GUILD_WAR_STATE_TYPE;

namespace Orvo.Game;

public sealed partial class GuildSupervisor
{
    /// <summary>
    /// The war of the player's guild, by the server's data. All requests of a war are sent here, and pages redraw on
    /// <see cref="onChangeInfo"/>. This file has the war's state, the others its polls, requests and battles.
    /// </summary>
    public sealed partial class WarProcedure
    {
        public const int side_enemy = 0, side_mine = 1;

        readonly List<GuildWarMemberInfo> mEntryMembers = [];
        readonly List<GuildWarMemberInfo>[] mWarMembers = [[], []];
        readonly List<GuildWarMemberHistory> mWarMemberHistorys = [];

        /// <summary>Called when anything has changed, with whether the war's step has.</summary>
        public Action<bool>? onChangeInfo;

        public GUILD_WAR_STATE_TYPE step { get; private set; }
        public string warSession { get; private set; } = "";
        public long nextStepDate { get; private set; }
        public long nextStepLeftTime => long.Max(0, nextStepDate - NetTimer.Now);
        public WarGuildInfo? myGuild { get; private set; }
        public WarGuildInfo? enemyGuild { get; private set; }

        /// <summary>The winnings that wait in the player's vault, by resource.</summary>
        public int[] rewardStorage { get; private set; } = new int[ResHelper.MAX];

        /// <summary>The members who were entered for the current search.</summary>
        public IReadOnlyList<GuildWarMemberInfo> entryMembers => mEntryMembers;

        /// <summary>The number of attacks that the player has left; -1 for a player who is not in the line-up.</summary>
        public int myLeftBattleCount { get; private set; } = -1;

        public bool ImNotWarMember => myLeftBattleCount == -1;

        static bool IsInGuild => Director.my is { joinedGuild: true };

        public static int GetSideIndex(bool my) => my ? side_mine : side_enemy;

        public static int GetMaxStar() => Constants.CLANWAR_ATTENDEE_COUNT * OrvoC.MAX_STARPOINT;

        /// <summary>Sets the war's state from a login, and removes all listeners.</summary>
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

        /// <summary>Clears the war when the player has left the guild, and notifies the pages.</summary>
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

        /// <summary>The percentage of the other side's buildings that one side has destroyed.</summary>
        public float CalcDestructionPerc(bool my)
        {
            var (attacker, defender) = my ? (myGuild, enemyGuild) : (enemyGuild, myGuild);
            return BattleRules.RuinPercent(attacker?.DestroyEnemyBuildingCount ?? 0, defender?.TotalBuildingCount ?? 0);
        }

        /// <summary>Sets the war's step.</summary>
        /// <returns>Whether the step has changed.</returns>
        bool SetStep(GUILD_WAR_STATE_TYPE next)
        {
            if (next == step)
                return false;
            if (next == none)
                ForgetMembers();
            step = next;
            return true;
        }

        /// <summary>Sets the step from an answer and notifies the pages.</summary>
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
