using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

public sealed partial class UI2D_BattleMain
{
    /// <summary>The opponent, the remaining loot and buildings, and the stars and points won so far.</summary>
    public sealed partial class Base
    {
        const float RES_CHANGE_SPEED = 3;
        const int FewBuildings = 4;
        const string audio_obtain_star = "Obtain_Star";

        public class EnemyInfo : UIBase
        {
            [Wired("txt_lv")] Text mTxtLv = null!;
            [Wired("txt_name")] Text mTxtName = null!;

            public virtual void Show(BattleProcedure side)
            {
                Show();
                ShowLevel(mTxtLv, side.level, isOwn: Battle.isDefenceWatched);
                mTxtName.Value = Text.WithoutTags(side.nickName ?? "");
            }
        }

        /// <summary>The opponent's panel for another player, with tier and guild.</summary>
        public sealed class RankEnemyInfo : EnemyInfo
        {
            [Wired("img_guildIcon")] IconSet mIcnGuild = null!;
            [Wired("txt_guildName")] Text mTxtGuildName = null!;
            [Wired("img_tier")] IconSet mIcnTier = null!;
            [Wired("img_normalbg")] SceneObject mObjNormalBg = null!;
            [Wired("img_topbg")] SceneObject mObjTopBg = null!;

            public override void Show(BattleProcedure side)
            {
                base.Show(side);
                mIcnGuild.Apply(GuildHelper.GetGuildMark(side.guildEmblemID));
                mTxtGuildName.Value = Text.WithoutTags(GuildHelper.GetGuildName(side.guildName));
                var tier = DataHelper.GetTierData(side.tierPoint);
                mIcnTier.Apply(tier.sid);
                mObjTopBg.SetActive(DataHelper.IsTopmostTier(tier));
                mObjNormalBg.SetActive(!DataHelper.IsTopmostTier(tier));
            }
        }

        /// <summary>One resource that can be looted. Its bar drops at once; a pale bar and the number follow.</summary>
        sealed class Loot(UIBase page, string name)
        {
            /// <summary>The height of the number's area: above the bar for loot, the whole cell for a prize.</summary>
            const float LootHeight = 24, PrizeHeight = 32;

            readonly SceneObject group = page.GetUIObject($"enemy{name}")!;
            readonly Slider bar = page.GetUIComponent<Slider>($"prog_enemy{name}")!;
            readonly Slider trail = page.GetUIComponent<Slider>($"prog_enemy{name}Decrease")!;
            readonly Text text = page.GetUIComponent<Text>($"txt_enemy{name}")!;
            readonly GlidingNumber left = new(RES_CHANGE_SPEED);

            /// <summary>Sets the amount. A prize is not looted bit by bit, so it has no bar.</summary>
            public void Set(int amount, bool isShown, bool isPrize)
            {
                group.SetActive(isShown);
                bar.Object.SetActive(!isPrize);
                trail.Object.SetActive(!isPrize);
                text.Rect.SetSize(text.Rect.Size with { Y = isPrize ? PrizeHeight : LootHeight });
                bar.Max = trail.Max = int.Max(amount, 1);
                left.Set(amount, amount);
                Advance(0);
            }

            public void Take(int amount) => left.GlideTo(int.Max(0, left.Target - amount));

            public void Advance(float seconds)
            {
                if (left.Advance(seconds))
                    (bar.Value, trail.Value, text.Value) = (left.Target, (float)left.Shown, TextHelper.NumberText(left.Whole));
            }
        }

        readonly GlidingNumber mScore = new(RES_CHANGE_SPEED);
        [Wired("obj_score")] SceneObject mObjScore = null!;
        [Wired("txt_score")] Text mTxtScore = null!;
        [Wired("ani_enemyBuild")] Animator mAniEnemyBuild = null!;
        [Wired("prog_enemyBuild")] Slider mPrgEnemyBuild = null!;
        [Wired("txt_enemyBuild")] Text mTxtEnemyBuild = null!;
        [Wired("obj_star0")] SceneObject mObjDestruction = null!;
        [Wired("obj_star1")] SceneObject mObjPillage = null!;
        [Wired("prg_star1")] Slider mPrgPillage = null!;
        [Wired("txt_star1")] Text mTxtPillage = null!;
        EnemyInfo[] mEnemyInfos = [];
        Loot[] mLoot = [];
        SceneObject[] mDestructionStars = [], mPillageStars = [];
        bool mNotifyBuildingUnder5;
        int mRemainBuildingCnt, mTotalBuildingCnt;

        static bool IsPillage => Battle.battleGoal == BattleGoal.Pillaged;
        SceneObject[] Stars => IsPillage ? mPillageStars : mDestructionStars;

        void FindEnemy()
        {
            mEnemyInfos =
            [
                AddUIComponent<EnemyInfo>("enemyPve")!, AddUIComponent<RankEnemyInfo>("enemyNormalTier")!,
                AddUIComponent<EnemyInfo>("start_pve")!, AddUIComponent<RankEnemyInfo>("start_normalClass")!,
            ];
            foreach (var info in mEnemyInfos)
            {
                info.Initialize();
                info.InitView();
            }
            mLoot = [new(this, "Gold"), new(this, "Wood"), new(this, "Titanium")];
        }

        void FindGoal()
        {
            (mDestructionStars, mPillageStars) = (Row("ani_star0_"), Row("ani_star1_"));

            SceneObject[] Row(string name) => [.. Enumerable.Range(0, MAX_STARPOINT).Select(i => GetUIObject(name + i)!)];
        }

        void InitEnemy()
        {
            var (type, enemy) = (mParam.battleType, mDefenderBattleProcedure);
            foreach (var info in mEnemyInfos)
            {
                if (info is RankEnemyInfo == (type == BattleType.Single))
                    info.Hide();
                else
                    info.Show(enemy);
            }

            bool hasLoot = !mParam.isTrial && type is not (BattleType.Ranked or BattleType.MapTest or BattleType.Friendly);
            bool hasTitanium = type == BattleType.Single // a stage has its prize, however low its lighthouse is
                ? enemy.pillagable.ElementAtOrDefault(ResHelper.TITANIUM) > 0
                : BattleSupervisor.HaveTitanium(mAttackerProcedure, enemy);
            for (int i = 0; i < mLoot.Length; i++)
            {
                bool isShown = hasLoot && (i != ResHelper.TITANIUM || hasTitanium);
                mLoot[i].Set(enemy.pillagable.ElementAtOrDefault(i), isShown, isPrize: type == BattleType.Single);
            }

            mObjScore.SetActive(type == BattleType.Ranked && mParam.roundPointEnable);
            mScore.Set(Battle.totalGainedRoundPoint, Battle.totalGainedRoundPoint);

            (mRemainBuildingCnt, mTotalBuildingCnt, mNotifyBuildingUnder5) =
                (enemy.remainBuildingCount, enemy.totalBuildingCount, false);
            mPrgEnemyBuild.Max = mTotalBuildingCnt;
            OnChangeEnemyBuilding();
        }

        void InitGoal()
        {
            mObjDestruction.SetActive(!IsPillage);
            mObjPillage.SetActive(IsPillage);
            foreach (var star in Stars)
            {
                star.SetActive(false);
                star.Get<ImageSet>()!.Apply(Battle.isDefenceWatched ? 1 : 0);
            }
            ShowPillage();
        }

        void ShowPillage()
        {
            if (!IsPillage)
                return;
            var (taken, all) = (mDefenderBattleProcedure.totalPillaged, mDefenderBattleProcedure.totalPillagable);
            mPrgPillage.Value = all > 0 ? (float)taken / all : 0;
            mTxtPillage.Value = $"{TextHelper.NumberText(taken)} / {TextHelper.NumberText(all)}";
        }

        void ShowStars(int count)
        {
            for (int i = 0; i < count && i < Stars.Length; i++)
                Stars[i].SetActive(true);
        }

        void OnChangeStarPoint(int starPoint)
        {
            if (starPoint is < 1 or > MAX_STARPOINT)
                return;
            ShowStars(starPoint);
            Director.audio.Play(audio_obtain_star, Stars[starPoint - 1]);
            if (mPlayType == Type.Play)
                LabelEnd(lan_close_battleend);
        }

        void OnDecreaseDefenderResource(RESOURCE_TYPE type, int amount)
        {
            if ((int)type < mLoot.Length)
                mLoot[(int)type].Take(amount);
            ShowPillage();
        }

        void OnDecreaseDefenderBuilding()
        {
            mRemainBuildingCnt--;
            OnChangeEnemyBuilding();
        }

        void OnChangeEnemyBuilding()
        {
            mTxtEnemyBuild.Value =
                LocalHelper.GetTextFormat("UI_BATTLE_DESC_ENEMYBUILDINGS", mRemainBuildingCnt, mTotalBuildingCnt);
            mPrgEnemyBuild.Value = mRemainBuildingCnt;
            if (!mNotifyBuildingUnder5 && mRemainBuildingCnt <= FewBuildings)
            {
                mNotifyBuildingUnder5 = true;
                mAniEnemyBuild.SetTrigger("buildingCount5");
            }
            mAniEnemyBuild.SetTrigger("buildingBoom");
        }

        void OnScoreGained(int gained, int total) => mScore.GlideTo(total);

        void UpdateEnemyRes(float seconds)
        {
            foreach (var loot in mLoot)
                loot.Advance(seconds);
        }

        void UpdateScore(float seconds)
        {
            if (mScore.Advance(seconds))
                mTxtScore.Value = TextHelper.NumberText(mScore.Whole);
        }
    }
}
