/*
 * Holds the requests that change the player's own town: collecting resources, removing or
 * restoring obstacles, and editing saved layouts. Most of them follow one path, in which Send
 * fills a new object and posts it. ReqBuilding differs, as it adds to a batch obtained from
 * GetWebReq, so several harvests can share one request. Variants paid with gems are subclasses
 * that keep the fields and change the route.
 */
namespace Orvo.Game;

public static partial class Packet
{
    public static class Harvest
    {
        /// <summary>
        /// Reports harvests in their order: building, time, collected amount and remaining amount. The last sender gets the
        /// answer.
        /// </summary>
        [Route("bd/harv.orvo")]
        public sealed class ReqBuilding : PacketReqWeb<AnsBuilding>
        {
            /// <summary>
            /// The four arrays run in parallel: index i in BIDS, TIMES, HARVS and STOREDS describes
            /// one harvest, so they must stay equally long. They start out empty, not null, because
            /// Send spreads them even for the first harvest.
            /// </summary>
            public long[] BIDS = [], TIMES = [];
            public int[] HARVS = [], STOREDS = [];

            /// <summary>
            /// Marks the request as one that may collect several harvests, which Send relies on
            /// when it appends to the batch.
            /// </summary>
            public override bool isCombinable => true;

            public static void Send(long time, long uid, int harvestedRes, int storedRes, Action<AnsBuilding>? onResult)
            {
                // The batch may already hold earlier harvests, so the new values are appended and
                // never replace the arrays' content. With building 7 at time 100 in the batch, a
                // harvest of building 9 at time 105 gives BIDS 7, 9 and TIMES 100, 105.
                var batch = GetWebReq<ReqBuilding>();
                (batch.BIDS, batch.TIMES) = ([.. batch.BIDS, uid], [.. batch.TIMES, time]);
                (batch.HARVS, batch.STOREDS) = ([.. batch.HARVS, harvestedRes], [.. batch.STOREDS, storedRes]);
                batch.Post(onResult);
            }
        }

        public sealed class AnsBuilding : PacketAnsWeb
        {
            public Net.Struct.Harvest[] harvests;
            public Money bill, money;
            public UserAchievementInfo[] a_list;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;

            /// <summary>
            /// Hands achievements and guide quests to TakeProgress as part of the answer's own
            /// processing; bill, money and harvests are not touched here and remain for the
            /// callback.
            /// </summary>
            private protected override void Apply() => TakeProgress(a_list, guideQuestInfos);
        }

        /// <summary>Collects a tribute. The server works out the amounts itself.</summary>
        [Route("wm/harv.orvo")]
        public sealed class ReqTribute : PacketReqWeb<AnsTribute>
        {
            public RESOURCE_TYPE RESOURCE;
            public int HARV, STORED;

            /// <summary>
            /// Neither harvestedRes nor storedRes is sent: HARV and STORED go out as -1 whatever
            /// the caller passes. Only resType and nowTime, which goes to Post, have an effect.
            /// </summary>
            public static void Send(
                long nowTime, RESOURCE_TYPE resType, int harvestedRes, int storedRes, Action<AnsTribute>? onResult) =>
                new ReqTribute { RESOURCE = resType, HARV = -1, STORED = -1 }.Post(nowTime, onResult);
        }

        public sealed class AnsTribute : PacketAnsWeb
        {
            public Money bill, money;
        }
    }

    public static class Obstacle
    {
        [Route("bd/remove_ob.orvo")]
        public class ReqRemove : PacketReqWeb<AnsRemove>
        {
            public uint OBID;

            public static void Send(uint obID, Action<AnsRemove>? onResult) => new ReqRemove { OBID = obID }.Post(onResult);
        }

        [Route("bd/remove_ob_cash.orvo")]
        public sealed class ReqRemoveCash : ReqRemove
        {
            /// <summary>
            /// Hides the inherited Send, since a static method can't be overridden. The type named
            /// in the call therefore decides the route: ReqRemove.Send posts to the one without
            /// gems.
            /// </summary>
            public static new void Send(uint obID, Action<AnsRemove>? onResult) =>
                new ReqRemoveCash { OBID = obID }.Post(onResult);
        }

        [Route("bd/restore_ob.orvo")]
        public class ReqRestore : PacketReqWeb<AnsRestore>
        {
            public uint OBID;

            public static void Send(uint obID, Action<AnsRestore>? onResult) => new ReqRestore { OBID = obID }.Post(onResult);
        }

        [Route("bd/restore_ob_cash.orvo")]
        public sealed class ReqRestoreCash : ReqRestore
        {
            public static new void Send(uint obID, Action<AnsRestore>? onResult) =>
                new ReqRestoreCash { OBID = obID }.Post(onResult);
        }

        public class AnsRemove : PacketAnsWeb
        {
            [Key(PK.ob)] public uint obstacleID;
            public Money bill, money;
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuests;
        }

        /// <summary>
        /// Inherits the fields of AnsRemove, so obstacleID is read from the same key after a
        /// restoration; a field added there appears here too.
        /// </summary>
        public sealed class AnsRestore : AnsRemove;
    }

    /// <summary>The saved layouts of the town.</summary>
    public static class MapEditor
    {
        [Route("bd/edit_map.orvo")]
        public sealed class ReqMapEdit : PacketReqWeb<AnsMapEdit>
        {
            public long[] BIDS;

            /// <summary>The place of each building, or -1 and -1 if the layout leaves it out.</summary>
            public int[] X, Y;

            /// <summary>The obstacles that the layout removes.</summary>
            [Key(PK.RM)] public uint[] RMS;

            /// <summary>The obstacles that the layout restores.</summary>
            [Key(PK.RS)] public uint[] RSS;

            public bool EXCHANGE;
            public int MAPSLOT;

            /// <summary>
            /// The lists bids and bdPoints must have the same order and length, because X[i] and
            /// Y[i] belong to BIDS[i]. Buildings 5 and 8 with the points (3, 4) and (-1, -1) give X
            /// = 3, -1 and Y = 4, -1, so building 8 is left out. The sequences are copied into
            /// arrays before Post, so later changes to the caller's lists don't reach the request.
            /// </summary>
            public static void Send(
                IEnumerable<long> bids, IReadOnlyList<Point2> bdPoints, IEnumerable<uint> rms, IEnumerable<uint> rss,
                bool exchange, int mapSlot, Action<AnsMapEdit>? onResult) =>
                new ReqMapEdit
                {
                    BIDS = [.. bids], X = [.. bdPoints.Select(point => point.x)], Y = [.. bdPoints.Select(point => point.y)],
                    RMS = [.. rms], RSS = [.. rss], EXCHANGE = exchange, MAPSLOT = mapSlot,
                }.Post(onResult);
        }

        [Route("bd/map_copy.orvo")]
        public sealed class ReqMapCopy : PacketReqWeb<AnsMapCopy>
        {
            public int FROM_MAPSLOT, TO_MAPSLOT;

            public static void Send(int fromMapSlot, int toMapSlot, Action<AnsMapCopy>? onResult) =>
                new ReqMapCopy { FROM_MAPSLOT = fromMapSlot, TO_MAPSLOT = toMapSlot }.Post(onResult);
        }

        /// <summary>Makes a layout the live one of the town.</summary>
        [Route("bd/map_default.orvo")]
        public sealed class ReqMapDefault : PacketReqWeb<AnsMapDefault>
        {
            public int MAPSLOT;

            public static void Send(int mapSlot, Action<AnsMapDefault>? onResult) =>
                new ReqMapDefault { MAPSLOT = mapSlot }.Post(onResult);
        }

        /// <summary>Makes a layout the one for guild wars.</summary>
        [Route("bd/map_guild.orvo")]
        public sealed class ReqMapGuild : PacketReqWeb<AnsMapGuild>
        {
            public int MAPSLOT;

            public static void Send(int mapSlot, Action<AnsMapGuild>? onResult) =>
                new ReqMapGuild { MAPSLOT = mapSlot }.Post(onResult);
        }

        public sealed class AnsMapEdit : PacketAnsWeb
        {
            public Money bill, money;
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuests;
        }

        public sealed class AnsMapCopy : PacketAnsWeb;

        public sealed class AnsMapDefault : PacketAnsWeb;

        public sealed class AnsMapGuild : PacketAnsWeb;
    }
}
