using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;
using BuildingController = Orvo.Game.TownSupervisor.BuildingController;

namespace Orvo.Game;

/// <summary>The contents and actions of a building's tiles. The town acts at once; no tile waits for the server.</summary>
public sealed partial class UI2D_BuildSelect
{
    static MyPlayer My => Director.my!;
    static TownSupervisor Town => Director.town;
    static bool HasUnseenArms => Town.armoryState == TownSupervisor.ArmoryState.NeverSeen;

    /// <summary>One action, on a tile from the bar's pools that is returned when the item is disposed of.</summary>
    abstract class Item(UI2D_BuildSelect_Tile tile)
    {
        /// <summary>Updates the tile to the current state.</summary>
        public abstract void Refresh();

        public void Hide() => tile.Hide();

        public void Dispose()
        {
            tile.Hide();
            tile.MiniPoolDespawn();
        }

        public void SetAnchor(OrvoC.Anchor anchor) => tile.SetAnchor(anchor);

        public void SetInteractive(bool interactive) => tile.SetState(interactive);

        public SceneObject GetTutorialTM() => tile.GetTutorialTM();
    }

    abstract class Item<TTile> : Item where TTile : UI2D_BuildSelect_Tile
    {
        protected readonly TTile mAsset;

        protected Item(UI2D_BuildSelect bar, TTile preset, SceneObject target) : this(preset.MiniPoolSpawn(bar._List)) =>
            mAsset.AddListener(() =>
            {
                bar.s_OnClick?.Invoke(target);
                OnClick();
            });

        Item(TTile tile) : base(tile) => mAsset = tile;

        protected abstract void OnClick();
    }

    /// <summary>An action whose tile has an icon, a label and a dot.</summary>
    abstract class Type1Item(UI2D_BuildSelect bar, UI2D_BuildSelect_Type1 preset, SceneObject target)
        : Item<UI2D_BuildSelect_Type1>(bar, preset, target);

    /// <summary>An action whose tile has costs, or the reason why it is refused.</summary>
    abstract class Type2Item(UI2D_BuildSelect bar, SceneObject target) : Item<UI2D_BuildSelect_Type2>(bar, bar._type2, target);

    /// <summary>An action whose tile has a count or a gauge.</summary>
    abstract class Type3Item(UI2D_BuildSelect bar, SceneObject target) : Item<UI2D_BuildSelect_Type3>(bar, bar._type4, target);

    sealed class InfoItem(UI2D_BuildSelect bar, BuildingController building) : Type1Item(bar, bar._type1, building.actor.Object)
    {
        public override void Refresh() => mAsset.Show("TownIconInfo", LocalHelper.GetText("COMMON_INFO"));

        protected override void OnClick() => Director.ui.GetUI<UI2D_Building>("ui_building")?.Show(building, isUpgrade: false);
    }

    sealed class CancelItem(UI2D_BuildSelect bar, BuildingController building) : Type1Item(bar, bar._type1, building.actor.Object)
    {
        public override void Refresh() => mAsset.Show("TownIconCancel", LocalHelper.GetText("COMMON_CANCEL"));

        protected override void OnClick() => Director.ui.Warn(
            "GAMEPOPUP_BUILD_TITLE_STOPUPGRADE",
            LocalHelper.GetTextFormat(
                "GAMEPOPUP_BUILD_DESC_STOPUPGRADE", BuildingTexts.Name(building), Constants.RETURN_RESOURCE_PERCENT),
            "COMMON_STOP", "COMMON_KEEP_BUILDING", CheckCancel, IsOver);

        /// <summary>Asks again before cancelling if a full store could not take the refund.</summary>
        void CheckCancel()
        {
            int[] refund = ResHelper.GetRefund(building.upgradeInfo.nextData?.buildCost);
            if (Enumerable.Range(0, refund.Length).Any(type => refund[type] > 0 && My.IsFull(type)))
                Director.ui.Warn(
                    "GAMEPOPUP_RESOURCE_TITLE_NORETURN", LocalHelper.GetText("GAMEPOPUP_RESOURCE_DESC_NORETURN"),
                    "COMMON_STOP", "COMMON_KEEP_BUILDING", Cancel, IsOver);
            else
                Cancel();
        }

        void Cancel() => Town.BuildingConstructionCancel(building);

        bool IsOver() => !building.isConstruction;
    }

    sealed class InstantItem(UI2D_BuildSelect bar, BuildingController building) : Type2Item(bar, building.actor.Object)
    {
        int mCurReqCash;
        SceneTask? mFollowing;

        /// <summary>The price in gems of completing the construction; 0 for the last minutes, which are free.</summary>
        int Price => building.buildRemainTime <= Constants.BUILDING_INSTANT_FREETIME
            ? 0
            : ResHelper.GetRequiredGem(building.buildRemainTime);

        public override void Refresh()
        {
            mAsset.Show("TownIconInstant", LocalHelper.GetText("COMMON_INSTANT"), mCurReqCash = Price, My.GetCash(), false);
            mFollowing ??= mAsset.StartTask(RefreshFreeText());
        }

        IEnumerator RefreshFreeText()
        {
            while (true)
            {
                yield return null;
                if (Price != mCurReqCash)
                    Refresh();
            }
        }

        protected override void OnClick()
        {
            if (building.buildRemainTime <= Constants.BUILDING_INSTANT_FREETIME)
                OnInstant();
            else
                BuildingTexts.AskToFinish(building, Price, OnInstant);
        }

        /// <summary>
        /// Completes the construction for gems at the current price, unless it has ended during the confirmation.
        /// </summary>
        void OnInstant()
        {
            if (building.isConstruction && building.GetRemainTime(NetTimer.Now) > 0)
                Director.ui.WithGems(Price, () => Town.BuildingConstructionComplete(building));
        }
    }

    sealed class UseBuildAccelerateItem(UI2D_BuildSelect bar, BuildingController building) : Type3Item(bar, building.actor.Object)
    {
        public override void Refresh()
        {
            int count = DataHelper.GetEquipmentAcceleratorData().Sum(static row => My.GetEquipmentCount(row.id));
            mAsset.Show("TownIconReduceTime", LocalHelper.GetText("UI_BT_REDUCE_TIME"), TextHelper.NumberText(count));
            mAsset.EnableSlider(false);
            mAsset.EnableButton(false);
            mAsset.SetState(count > 0);
        }

        protected override void OnClick() =>
            Director.ui.GetUI<UI2D_BuildingTimeReduction>("ui_buildingTimeReduction")?.Show(building);
    }

    sealed class UpgradeItem(UI2D_BuildSelect bar, BuildingController building) : Type2Item(bar, building.actor.Object)
    {
        readonly UI2D_BuildSelect mBar = bar;

        public override void Refresh()
        {
            if (building.upgradeInfo is { isEnableOrLackRes: true, nextData: { } next })
                mAsset.Show("TownIconUpgrade", LocalHelper.GetText("COMMON_UPGRADE"), next.buildCost, My.resources);
            else
                mAsset.Show("TownIconLocked", BuildingTexts.WhyNoUpgrade(building));
        }

        protected override void OnClick()
        {
            if (Director.ui.GetUI<UI2D_Building>("ui_building") is not { } page)
                return;
            page.Show(building, isUpgrade: true);
            page.OnTutorialPointInstant = mBar.PointForLesson;
        }
    }

    sealed class HarvestItem(UI2D_BuildSelect bar, BuildingController building)
        : Type1Item(bar, bar._type3, building.actor.Object)
    {
        public override void Refresh()
        {
            var resource = building.info.data.produceResource;
            bool isFull = My.IsFull(resource);
            mAsset.Show(ResHelper.IconName(resource), LocalHelper.GetText(ResHelper.LocalizationID(resource)), isFull);
            mAsset.SetState(!isFull && building.harvestableValue > 0);
        }

        protected override void OnClick() => Town.BuildingHarvest(building, withAllSameType: true);
    }

    sealed class ArmoryItem(UI2D_BuildSelect bar, BuildingController building) : Type1Item(bar, bar._type1, building.actor.Object)
    {
        public override void Refresh() => mAsset.Show("TownIconArmory", LocalHelper.GetText("COMMON_ARMORY"), HasUnseenArms);

        protected override void OnClick()
        {
            if (Lesson is TutorialStep.NewStep5 or TutorialStep.NewStep7)
                Director.selection = null;
            Director.ui.Show("ui_armory");
        }
    }

    /// <summary>The tile that opens the laboratory.</summary>
    sealed class LabItem(UI2D_BuildSelect bar, BuildingController building) : Type1Item(bar, bar._type1, building.actor.Object)
    {
        public override void Refresh() => mAsset.Show("TownIconLab", LocalHelper.GetText("COMMON_LAB"));

        protected override void OnClick() => Director.ui.Show("ui_materialLab");
    }

    sealed class GuildItem(UI2D_BuildSelect bar, BuildingController building) : Type1Item(bar, bar._type1, building.actor.Object)
    {
        readonly UI2D_BuildSelect mBar = bar;

        public override void Refresh()
        {
            Director.guild.RefreshSelectBtn = () => mBar.Refresh(null); // not this item: its tile may be another's by then
            mAsset.Show(
                "TownIconGuild", LocalHelper.GetText("BUILDING_GUILDHOUSE_NAME"), Director.guild.CheckMissionRewardEnable());
        }

        protected override void OnClick() => Director.ui.Show("ui_guildMain");
    }

    sealed class GuildStorageItem(UI2D_BuildSelect bar, BuildingController building)
        : Type1Item(bar, bar._type1, building.actor.Object)
    {
        public override void Refresh() => mAsset.Show(
            "TownIconGuildStorage", LocalHelper.GetText("GUILDHOUSE_NAME_GUILD_VAULT"), UI2D_GuildStorage.Collectable);

        protected override void OnClick() => Director.ui.Show("ui_guildStorage");
    }

    /// <summary>The tile with the items of a workshop: a gauge until the first one is ready.</summary>
    sealed class EquipmentItem(UI2D_BuildSelect bar, BuildingController building) : Type3Item(bar, building.actor.Object)
    {
        const float SecondsBetweenLooks = 10;

        public override void Refresh()
        {
            var made = DataHelper.GetEquipmentData(building.info.data.produceEquipId);
            var (icon, name) = made is null or { equipmentType: EQUIPMENT_TYPE.BUILD_ACCELERATOR }
                ? ("TownIconReduceTime", "COMMON_PRODUCT_TIMER")
                : (made.sid ?? "", made.nameKey);
            bool isReady = building.harvestableValue > 0;
            mAsset.Show(icon, LocalHelper.GetText(name));
            mAsset.EnableSlider(!isReady);
            mAsset.EnableButton(isReady);
            mAsset.SetState(isReady);
            mAsset.StopTasks();
            if (!isReady)
                mAsset.Repeat(UpdateGenEquipment, SecondsBetweenLooks);
        }

        void UpdateGenEquipment()
        {
            var row = building.info.data;
            long whole = (long)(row.produceHourPerEquip * row.equipProduceMax);
            long passed = long.Min(whole, NetTimer.Now - building.info.harvestTime);
            mAsset.SetSlider(whole > 0 ? (float)passed / whole : 1, TextHelper.GetMinuteTime(whole - passed, false));
        }

        protected override void OnClick() => Town.BuildingHarvest(building, withAllSameType: true);
    }
}
