/*
 * Covers a building's life from placing through upgrades to moving, plus the request for the whole
 * town. A construction or an upgrade is begun by one request and then ended by a cancel, a confirm
 * when its time is over, or a confirm paid with gems; an instant upgrade needs no confirm. Each
 * Send creates a request and posts it, except that of ReqMove, which adds to a shared batch.
 * Answers that complete something or shorten a construction also bring achievements and guide
 * quests, which their Apply passes on before any special handling by callers.
 */
namespace Orvo.Game;

public static partial class Packet
{
    /// <summary>The player's actions on buildings. The client acts first and tells the server afterwards.</summary>
    public static class Building
    {
        [Route("bd/build.orvo")]
        public class ReqBuild : PacketMoneyInfo<AnsBuild>
        {
            /// <summary>The building's id in the table.</summary>
            public long BIDX;

            /// <summary>
            /// The two halves of the Point2 given to Send, sent as separate numbers.
            /// </summary>
            public int X, Y;

            public static void Send(long time, long uid, Point2 pos, Money money, Action<AnsBuild>? onResult) =>
                new ReqBuild { BIDX = uid, X = pos.x, Y = pos.y, money = money }.Post(time, onResult);
        }

        /// <summary>Begins a new building, with gems for the resources that are lacking.</summary>
        [Route("bd/build_cash.orvo")]
        public sealed class ReqBuildCash : ReqBuild
        {
            /// <summary>
            /// Builds a ReqBuildCash so that the gem route is used. The inherited Send would create
            /// a plain ReqBuild, and the fields alone would not show the difference.
            /// </summary>
            public static new void Send(long time, long uid, Point2 pos, Money money, Action<AnsBuild>? onResult) =>
                new ReqBuildCash { BIDX = uid, X = pos.x, Y = pos.y, money = money }.Post(time, onResult);
        }

        [Route("bd/build_cancel.orvo")]
        public sealed class ReqBuildCancel : PacketReqWeb<AnsBuildCancel>
        {
            public long BID;

            public static void Send(long time, long uid, Action<AnsBuildCancel>? onResult) =>
                new ReqBuildCancel { BID = uid }.Post(time, onResult);
        }

        /// <summary>Reports that the time of a construction is over.</summary>
        [Route("bd/build_confirm.orvo")]
        public sealed class ReqBuildConfirm : PacketReqWeb<AnsBuildConfirm>
        {
            /// <summary>
            /// Holds one id in spite of its plural name, unlike the array of the same name in
            /// ReqMove. The answer still returns its buildings as an array.
            /// </summary>
            public long BIDS;

            public static void Send(long time, long uid, Action<AnsBuildConfirm>? onResult) =>
                new ReqBuildConfirm { BIDS = uid }.Post(time, onResult);
        }

        /// <summary>Completes a construction with gems for the remaining time.</summary>
        [Route("bd/build_confirm_cash.orvo")]
        public sealed class ReqBuildConfirmCash : PacketMoneyInfo<AnsBuildConfirm>
        {
            public long BID;

            /// <summary>Whether so little time was left that completing costs nothing, whatever price is sent.</summary>
            public bool INSTANT_FREE;

            /// <summary>
            /// Sets the inherited CASH directly rather than money, since the price here is a plain
            /// number of gems. The caller decides whether completing is free and must pass that
            /// along with the price.
            /// </summary>
            public static void Send(long time, long uid, int cashCount, bool cashFree, Action<AnsBuildConfirm>? onResult) =>
                new ReqBuildConfirmCash { BID = uid, CASH = cashCount, INSTANT_FREE = cashFree }.Post(time, onResult);
        }

        [Route("bd/upgrade.orvo")]
        public class ReqUpgrade : PacketMoneyInfo<AnsUpgrade>
        {
            public long BID;

            /// <summary>
            /// The derived gem variant reuses BID and money but needs its own Send, because this
            /// one creates a ReqUpgrade whatever class name it is called through.
            /// </summary>
            public static void Send(long time, long uid, Money money, Action<AnsUpgrade>? onResult) =>
                new ReqUpgrade { BID = uid, money = money }.Post(time, onResult);
        }

        /// <summary>Begins an upgrade, with gems for the resources that are lacking.</summary>
        [Route("bd/upgrade_cash.orvo")]
        public sealed class ReqUpgradeCash : ReqUpgrade
        {
            public static new void Send(long time, long uid, Money money, Action<AnsUpgrade>? onResult) =>
                new ReqUpgradeCash { BID = uid, money = money }.Post(time, onResult);
        }

        [Route("bd/upgrade_cancel.orvo")]
        public sealed class ReqUpgradeCancel : PacketReqWeb<AnsUpgradeCancel>
        {
            public long BID;

            public static void Send(long time, long uid, Action<AnsUpgradeCancel>? onResult) =>
                new ReqUpgradeCancel { BID = uid }.Post(time, onResult);
        }

        [Route("bd/upgrade_confirm.orvo")]
        public sealed class ReqUpgradeConfirm : PacketReqWeb<AnsUpgradeConfirm>
        {
            /// <summary>
            /// A single id here too, while the paid confirm names the same thing BID. The two are
            /// not interchangeable when fields are renamed or shared.
            /// </summary>
            public long BIDS;

            public static void Send(long time, long uid, Action<AnsUpgradeConfirm>? onResult) =>
                new ReqUpgradeConfirm { BIDS = uid }.Post(time, onResult);
        }

        /// <summary>
        /// Shares its answer with the unpaid confirm, so one handler can finish an upgrade either
        /// way.
        /// </summary>
        [Route("bd/upgrade_confirm_cash.orvo")]
        public sealed class ReqUpgradeConfirmCash : PacketMoneyInfo<AnsUpgradeConfirm>
        {
            public long BID;
            public bool INSTANT_FREE;

            public static void Send(long time, long uid, int cashCount, bool cashFree, Action<AnsUpgradeConfirm>? onResult) =>
                new ReqUpgradeConfirmCash { BID = uid, CASH = cashCount, INSTANT_FREE = cashFree }.Post(time, onResult);
        }

        /// <summary>Buys a complete upgrade with gems: its cost and its time.</summary>
        [Route("bd/upgrade_instant.orvo")]
        public sealed class ReqUpgradeInstant : PacketReqWeb<AnsUpgradeInstant>
        {
            /// <summary>
            /// CASH is declared here because the base is PacketReqWeb, not PacketMoneyInfo. It is a
            /// long, whereas the paid confirms take their price as an int.
            /// </summary>
            public long BID, CASH;
            public bool INSTANT_FREE;

            public static void Send(long time, long uid, long cashCount, Action<AnsUpgradeInstant>? onResult) =>
                new ReqUpgradeInstant { BID = uid, CASH = cashCount }.Post(time, onResult);
        }

        /// <summary>Uses items to shorten a construction.</summary>
        [Route("bd/accelerate_build.orvo")]
        public sealed class ReqAccelerateBuild : PacketReqWeb<AnsAccelerateBuild>
        {
            public long BID;
            public uint IDX;
            public int CNT;

            /// <summary>
            /// The item's id goes to IDX and the number to use to CNT. It is posted without a time,
            /// unlike the requests that begin, cancel or confirm.
            /// </summary>
            public static void Send(long uid, uint equipID, int equipValue, Action<AnsAccelerateBuild>? onResult) =>
                new ReqAccelerateBuild { BID = uid, IDX = equipID, CNT = equipValue }.Post(onResult);
        }

        /// <summary>
        /// Reports moved buildings, each one once with its latest place. The batch's last sender gets the answer.
        /// </summary>
        [Route("bd/move.orvo")]
        public sealed class ReqMove : PacketReqWeb<AnsMove>
        {
            /// <summary>
            /// BIDS, X and Y run in parallel: the entries at one index belong to one building, so
            /// the three must grow together. They start empty, not null, because the search and the
            /// spreads in Send throw on null.
            /// </summary>
            public long[] BIDS = [];
            public int[] X = [], Y = [];

            /// <summary>
            /// Lets moves be gathered into one request instead of one for each building; Send
            /// depends on this when it asks for the batch.
            /// </summary>
            public override bool isCombinable => true;

            public static void Send(long uid, Point2 pos, Action<AnsMove>? onResult)
            {
                // Fetches the request to add to rather than creating one, so that moves already
                // gathered in it are kept.
                var batch = GetWebReq<ReqMove>();
                // IndexOf gives -1 for an id that isn't there yet. With BIDS 7 and 9, a move of 9
                // finds index 1 and overwrites X[1] and Y[1]; a move of 5 is appended at index 2
                // in all three arrays. Each id thus occurs once.
                if (Array.IndexOf(batch.BIDS, uid) is >= 0 and var at)
                    (batch.X[at], batch.Y[at]) = (pos.x, pos.y);
                else
                    (batch.BIDS, batch.X, batch.Y) = ([.. batch.BIDS, uid], [.. batch.X, pos.x], [.. batch.Y, pos.y]);
                // Runs for a new and for a repeated building alike. A caller must not count on its
                // own callback, as a later move in the same batch can take its place.
                batch.Post(onResult);
            }
        }

        [Route("bd/init.orvo")]
        public sealed class ReqTownInfo : PacketReqWeb<AnsTownInfo>
        {
            public static void Send(Action<AnsTownInfo>? onResult) => new ReqTownInfo().Post(onResult);
        }

        /// <summary>The building as it is now, the booked cost, and the player's resources afterwards.</summary>
        public class AnsBuild : PacketAnsWeb
        {
            public Net.Struct.Building building;
            public Money bill, money;
        }

        /// <summary>
        /// Adds no fields; the separate type keeps the callbacks of the two cancels apart in the
        /// signatures.
        /// </summary>
        public sealed class AnsBuildCancel : AnsBuild;

        public sealed class AnsUpgradeCancel : AnsBuild;

        public sealed class AnsUpgrade : AnsBuild
        {
            /// <summary>The harvest that was in the building when its upgrade began.</summary>
            public Money harvest;
        }

        public sealed class AnsUpgradeInstant : AnsBuild
        {
            public Level level;
            public UserAchievementInfo[] a_list;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;

            /// <summary>
            /// Needed here though the base AnsBuild has no override: an instant upgrade is complete
            /// at once, so its progress arrives with this answer and not with a later confirm.
            /// </summary>
            private protected override void Apply() => TakeProgress(a_list, guideQuestInfos);
        }

        /// <summary>
        /// Doesn't derive from AnsBuild, because it returns an array of buildings instead of one.
        /// </summary>
        public sealed class AnsBuildConfirm : PacketAnsWeb
        {
            public Net.Struct.Building[] buildings;
            public Money bill, money;
            public Level level;
            public UserAchievementInfo[] a_list;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;

            private protected override void Apply() => TakeProgress(a_list, guideQuestInfos);
        }

        public sealed class AnsUpgradeConfirm : PacketAnsWeb
        {
            public Net.Struct.Building[] buildings;
            public Money bill, money;
            public Level level;
            /// <summary>
            /// The one thing this answer has beyond those of AnsBuildConfirm: completing an upgrade
            /// can return arms as well.
            /// </summary>
            public Net.Struct.Arms[] arms;
            public UserAchievementInfo[] a_list;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;

            private protected override void Apply() => TakeProgress(a_list, guideQuestInfos);
        }

        public sealed class AnsAccelerateBuild : PacketAnsWeb
        {
            public UserAchievementInfo[] a_list;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;
            public Net.Struct.Building building;
            /// <summary>
            /// Bound to the key PK.spent, so look there and not under the field's name when
            /// matching it with the data.
            /// </summary>
            [Key(PK.spent)] public Equipment equipment;

            private protected override void Apply() => TakeProgress(a_list, guideQuestInfos);
        }

        /// <summary>
        /// Empty, but it gives ReqMove an answer type and its callback a signature.
        /// </summary>
        public sealed class AnsMove : PacketAnsWeb;

        public sealed class AnsTownInfo : PacketAnsWeb
        {
            public Net.Struct.Building[] buildings;
            public Net.Struct.Arms[] arms;
            /// <summary>
            /// A single deck, whereas the answer to setting a deck returns an array of them.
            /// </summary>
            public Net.Struct.Deck deck;
            public int[] obs;
        }
    }
}
