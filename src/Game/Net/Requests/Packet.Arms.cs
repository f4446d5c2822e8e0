/*
 * Builds and posts the requests that upgrade and buy arms, set decks and skills, craft materials
 * and reset workbench slots. A static Send fills a new request object and hands it to Post; the
 * request's type picks the route and, through its base's type argument, the answer the callback
 * receives. Variants that pay in different ways share one answer type, so a single handler can
 * serve them. Some answers override Apply to pass on achievements and guide quests, and the rest
 * leave their contents to the callback. Deck and skill requests are posted without a time, the
 * others with the caller's.
 */
namespace Orvo.Game;

public static partial class Packet
{
    /// <summary>
    /// The three upgrade requests differ in route and in whether money is sent, but all give an
    /// AnsUpgrade; the two purchases share AnsPurchase in the same way.
    /// </summary>
    public static class Arms
    {
        [Route("arms/upgrade.orvo")]
        public sealed class ReqUpgrade : PacketReqWeb<AnsUpgrade>
        {
            public uint ARM;

            public static void Send(long nowTime, uint dataID, Action<AnsUpgrade>? onResult) =>
                new ReqUpgrade { ARM = dataID }.Post(nowTime, onResult);
        }

        /// <summary>Upgrades an arm, with gems for the resources that are lacking.</summary>
        [Route("arms/upgrade_cash.orvo")]
        public sealed class ReqUpgradeCash : PacketMoneyInfo<AnsUpgrade>
        {
            /// <summary>
            /// Wider than the uint that Send takes. The widening keeps the value and the sign, so
            /// an id of 4000000000 stays 4000000000.
            /// </summary>
            public long ARM;

            /// <summary>
            /// The money comes from the caller and is passed on as it is; nothing is calculated or
            /// checked here.
            /// </summary>
            public static void Send(long nowTime, uint dataID, Money money, Action<AnsUpgrade>? onResult) =>
                new ReqUpgradeCash { ARM = dataID, money = money }.Post(nowTime, onResult);
        }

        /// <summary>Upgrades an arm with gems alone.</summary>
        [Route("arms/upgrade_instant.orvo")]
        public sealed class ReqUpgradeInstant : PacketMoneyInfo<AnsUpgrade>
        {
            public long ARM;

            public static void Send(long nowTime, uint dataID, Money money, Action<AnsUpgrade>? onResult) =>
                new ReqUpgradeInstant { ARM = dataID, money = money }.Post(nowTime, onResult);
        }

        [Route("arms/buy.orvo")]
        public sealed class ReqPurchase : PacketReqWeb<AnsPurchase>
        {
            public uint ARM;

            public static void Send(long nowTime, uint dataID, Action<AnsPurchase>? onResult) =>
                new ReqPurchase { ARM = dataID }.Post(nowTime, onResult);
        }

        [Route("arms/buy_cash.orvo")]
        public sealed class ReqPurchaseCash : PacketMoneyInfo<AnsPurchase>
        {
            public uint ARM;

            public static void Send(long nowTime, uint dataID, Money money, Action<AnsPurchase>? onResult) =>
                new ReqPurchaseCash { ARM = dataID, money = money }.Post(nowTime, onResult);
        }

        /// <summary>
        /// Changing a field here affects the callbacks of the plain, the topped-up and the instant
        /// upgrade at once.
        /// </summary>
        public sealed class AnsUpgrade : PacketAnsWeb
        {
            public Net.Struct.Arms arm;
            public Money bill, money;
            [Key(PK.a_list)] public UserAchievementInfo[] achievements;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;

            /// <summary>
            /// Hands both lists on through TakeProgress, so a callback need not do it again.
            /// AnsPurchase carries no such lists and has no override.
            /// </summary>
            private protected override void Apply() => TakeProgress(achievements, guideQuestInfos);
        }

        public sealed class AnsPurchase : PacketAnsWeb
        {
            public Net.Struct.Arms arm;
            public Money bill, money;
        }
    }

    public static class Deck
    {
        [Route("deck/set.orvo")]
        public sealed class ReqSet : PacketReqWeb<AnsSet>
        {
            public int DECKIDX;
            /// <summary>
            /// Filled by spreading the caller's sequence into a new array, in its order. Later
            /// changes to the source don't reach the request; an empty sequence gives an empty
            /// array, and null throws before anything is posted.
            /// </summary>
            public uint[] ARMS;

            public static void Send(int deckIndex, IEnumerable<uint> armsIDs, Action<AnsSet>? onResult) =>
                new ReqSet { DECKIDX = deckIndex, ARMS = [.. armsIDs] }.Post(onResult);
        }

        public sealed class AnsSet : PacketAnsWeb
        {
            /// <summary>
            /// An array, although the request sets a single deck, so a handler must not take the
            /// answer for just the deck it sent.
            /// </summary>
            public Net.Struct.Deck[] decks;
        }
    }

    public static class Skill
    {
        [Route("skill/set.orvo")]
        public sealed class ReqSet : PacketReqWeb<AnsSet>
        {
            public int SKILLSIDX;
            /// <summary>
            /// Copied from the sequence in the same way as the arms of a deck, so order is kept and
            /// null throws in Send.
            /// </summary>
            public uint[] SKILLS;

            public static void Send(int skillIndex, IEnumerable<uint> skillIDs, Action<AnsSet>? onResult) =>
                new ReqSet { SKILLSIDX = skillIndex, SKILLS = [.. skillIDs] }.Post(onResult);
        }

        public sealed class AnsSet : PacketAnsWeb
        {
            public SkillDeck[] skills;
        }
    }

    /// <summary>The crafting of materials.</summary>
    public static class Materia
    {
        /// <summary>Crafts a material. It sends no amounts: the server works out the cost.</summary>
        [Route("mtr/v2/create.orvo")]
        public class ReqCreate : PacketMoneyInfo<AnsCreate>
        {
            public uint IDX;
            public int CNT;
            [Key(PK.CRAFT)] public MATERIAL_CRAFT_TYPE TYPE;

            public static void Send(long time, uint uid, int count, MATERIAL_CRAFT_TYPE type, Action<AnsCreate>? onResult) =>
                new ReqCreate { IDX = uid, CNT = count, TYPE = type }.Post(time, onResult);
        }

        /// <summary>Crafts a material, with gems for the resources that are lacking.</summary>
        [Route("mtr/v2/create_cash.orvo")]
        public sealed class ReqCreateCash : ReqCreate
        {
            /// <summary>
            /// Hides the inherited Send because a static method can't be overridden. Without it,
            /// ReqCreateCash.Send would run the base method, create a ReqCreate and post to the
            /// route without gems.
            /// </summary>
            public static new void Send(long time, uint uid, int count, MATERIAL_CRAFT_TYPE type, Action<AnsCreate>? onResult) =>
                new ReqCreateCash { IDX = uid, CNT = count, TYPE = type }.Post(time, onResult);
        }

        public sealed class AnsCreate : PacketAnsWeb
        {
            public Money bill, money;
            public Net.Struct.Materia ps, ps_bonus;
            public Net.Struct.Materia[] spent;
            [Key(PK.q_list)] public UserGuideQuestInfo[] guideQuestInfos;

            /// <summary>
            /// Goes straight to the guide quests, as this answer has no achievements for
            /// TakeProgress. While Director.my is null the update is skipped without an error.
            /// </summary>
            private protected override void Apply() => Director.my?.UpdateGuideQuestInfos(guideQuestInfos);
        }
    }

    public static class Workbench
    {
        [Route("mtr/reset_slot.orvo")]
        public sealed class ReqReset : PacketMoneyInfo<AnsReset>
        {
            /// <summary>
            /// Takes the caller's index unchanged, with no shift between counting from zero and
            /// from one.
            /// </summary>
            public int SLOT;

            public static void Send(long time, int index, Money money, Action<AnsReset>? onResult) =>
                new ReqReset { SLOT = index, money = money }.Post(time, onResult);
        }

        public sealed class AnsReset : PacketAnsWeb
        {
            public Money bill, money;
            public int slot;
        }
    }
}
