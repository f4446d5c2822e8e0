/*
 * Draws the rows of the three battle lists. When a list fills a row, the page fetches the row's
 * component through Attached, which initializes it on first use, and passes a record to Show. Show
 * stores the record in mInfo and calls Refresh, which runs the same steps for each kind of row;
 * the subclasses change the title, the verdict, the buttons and the loot by overriding single
 * steps. Rows are reused for other records, so each Refresh has to set or clear whatever an
 * earlier record left behind.
 */
using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UI2D_BattleRecord
{
    /// <summary>The row of a battle: its result, its time, the opponent and the arms.</summary>
    public abstract class Item : UIBase
    {
        public sealed class Arms : UIBase
        {
            [Wired] ImageSet img_slotBg = null!;
            [Wired] IconSet img_arms = null!;
            [Wired] Text txt_slot = null!;

            public void InitShow(ArmsData data)
            {
                img_slotBg.Apply(DataHelper.GetGradeIndex(data));
                img_arms.Apply(data.sid);
                txt_slot.Value = TextHelper.GetArmsLevel(data, true);
            }
        }

        /// <summary>
        /// The record on display, replaced by each Show. It has to be set before Refresh or a tap
        /// on a button, since both read it.
        /// </summary>
        protected BattleRecord mInfo;
        [Wired] ImageSet img_bg = null!, img_star0 = null!, img_star1 = null!, img_star2 = null!;
        [Wired] Text txt_title = null!, txt_time = null!, txt_enemyName = null!, txt_enemyLv = null!, txt_guild = null!;
        [Wired("txt_title")] UIColorGroup mTitleColors = null!;
        [Wired] SceneObject obj_tier = null!, obj_guild = null!, img_slot = null!;
        [Wired] IconSet img_tier = null!, img_guild = null!;
        [Wired] Button bt_replay = null!, bt_share = null!;
        ItemList<Arms> mArms = null!;

        public override void Initialize()
        {
            base.Initialize();
            // The wired slot gets its Arms component here, on first use, and serves the list as
            // the item to work from.
            mArms = new(Attached<Arms>(img_slot));
            mArms.Reserve(Constants.FORMATION_SLOT_COUNT);
            // The listeners are added once, but they read mInfo at the time of the tap, so a
            // reused row acts on the record it shows then.
            AddListenerToButton(bt_replay, () => mInfo.Watch());
            // Refresh goes along as the callback, so that the row, including the state of its
            // share button, can be redrawn afterwards. Being virtual, it runs the subclass's
            // version.
            AddListenerToButton(bt_share, () => mInfo.Share(Refresh));
        }

        public void Show(BattleRecord record)
        {
            Show();
            mInfo = record;
            Refresh();
        }

        protected virtual void Refresh()
        {
            InitTitle();
            InitEnemy();
            InitArms();
            InitButtons();
        }

        protected virtual void InitButtons()
        {
            bt_replay.IsInteractable = mInfo.IsReplayable();
            bt_share.IsInteractable = mInfo.IsShareable();
        }

        protected abstract string GetTitle();

        /// <summary>
        /// One star is enough for a win, and 0 stars is a loss. DefItem overrides this, because
        /// there the stars belong to the attacker.
        /// </summary>
        protected virtual bool IsWin() => mInfo.star > 0;

        void InitTitle()
        {
            txt_title.Value = GetTitle();
            // Index 0 holds the look of a win and 1 that of a loss, for the title as well as for
            // the background.
            mTitleColors.Apply(IsWin() ? 0 : 1);
            img_bg.Apply(IsWin() ? 0 : 1);
            mInfo.ShowStars(img_star0, img_star1, img_star2);
            // Passes a function instead of a finished text, so that the age can be worked out anew
            // as time passes.
            RunningText.Run(txt_time, () => TextHelper.Ago(mInfo.end));
        }

        void InitEnemy()
        {
            txt_enemyLv.Value = TextHelper.NumberText(mInfo.t_lv);
            txt_enemyName.Value = Text.WithoutTags(mInfo.t_n);
            var tier = DataHelper.GetTierData(mInfo.t_tier);
            obj_tier.SetActive(tier is not null);
            // Without tier data the icon keeps its former image, which is why obj_tier is switched
            // off in that case.
            if (tier is not null)
                img_tier.Apply(tier.sid);
            // The guild appears only if the record has both an emblem and a name; the mark and the
            // name are written in either case.
            obj_guild.SetActive(mInfo is { guildEmblemID: not 0, guildName: not OrvoC.NULL_STR });
            img_guild.Apply(GuildHelper.GetGuildMark(mInfo.guildEmblemID));
            txt_guild.Value = Text.WithoutTags(mInfo.guildName);
        }

        void InitArms()
        {
            mArms.Clear();
            foreach (var used in mInfo.t_arms)
            {
                // Entries that don't resolve to arms are skipped before Next is called, so they
                // leave no gap: three entries with an unknown second one give two cells.
                if (DataHelper.GetActorData(used.armsIdx, used.lv) is ArmsData data)
                    mArms.Next().InitShow(data);
            }
        }
    }

    /// <summary>The row of a raid on another player, with the loot.</summary>
    public class AtkItem : Item
    {
        public sealed class Resource : UIBase
        {
            [Wired] IconSet img_resourceIcon = null!;
            [Wired] Text txt_resource = null!;

            public void InitShow(int type, int amount)
            {
                img_resourceIcon.Apply(ResHelper.IconName(type));
                txt_resource.Value = TextHelper.SignedNumberText(amount);
            }
        }

        [Wired] protected SceneObject obj_zephCoin = null!;
        [Wired] protected Text txt_zephCoin = null!;
        [Wired] SceneObject resource = null!;
        [Wired] Button bt_revenge = null!;
        ItemList<Resource> mResources = null!;

        public override void Initialize()
        {
            base.Initialize();
            mResources = new(Attached<Resource>(resource));
            mResources.Reserve(ResHelper.MAX_PILLAGE_RES);
            AddListenerToButton(bt_revenge, () => mInfo.Avenge());
        }

        protected override void Refresh()
        {
            // The common parts come first; this call also reaches the override of InitButtons, so
            // the revenge button is set there.
            base.Refresh();
            InitPoint();
            InitResources();
        }

        protected override void InitButtons()
        {
            base.InitButtons();
            bt_revenge.IsInteractable = mInfo.IsRevengable();
        }

        protected override string GetTitle() => LocalHelper.GetText(IsWin() ? "COMMON_PLUNDER_WIN" : "COMMON_PLUNDER_LOSE");

        /// <summary>
        /// A raid of one's own shows no coins. DefItem inherits the loot and the revenge button,
        /// and replaces this step to show them.
        /// </summary>
        protected virtual void InitPoint() => obj_zephCoin.SetActive(false);

        void InitResources()
        {
            mResources.Clear();
            // The position of an amount is also the type that is passed to ResHelper.IconName, so
            // the order must match the icons. Amounts of 500, 0 and -20 give two cells, for the
            // types 0 and 2; a negative amount is shown with its sign.
            ReadOnlySpan<int> amounts = [mInfo.s_g, mInfo.s_w, mInfo.s_t];
            for (int type = 0; type < amounts.Length; type++)
            {
                if (amounts[type] != 0)
                    mResources.Next().InitShow(type, amounts[type]);
            }
        }
    }

    /// <summary>The row of a raid on the own island, with the coins that the defence has earned.</summary>
    public sealed class DefItem : AtkItem
    {
        protected override bool IsWin() => mInfo.IsHeldOff;

        protected override string GetTitle() => mInfo.DefenceTitle;

        protected override void InitPoint()
        {
            // Switched on even if the record earned 0 coins, in which case the number reads 0.
            obj_zephCoin.SetActive(true);
            txt_zephCoin.Value = TextHelper.NumberText(mInfo.a_r);
        }
    }

    /// <summary>The row of a friendly battle, in which there is no loot.</summary>
    public sealed class FrdItem : Item
    {
        protected override string GetTitle() => LocalHelper.GetText(IsWin() ? "COMMON_PRACTICE_WIN" : "COMMON_PRACTICE_LOSE");
    }
}
