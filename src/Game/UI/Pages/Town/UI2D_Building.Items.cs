using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The rows and labels of the building's popup.</summary>
public sealed partial class UI2D_Building
{
    /// <summary>One figure of a building.</summary>
    /// <param name="title">The name of the figure.</param>
    /// <param name="icon">The key of the name, which is also that of the icon.</param>
    /// <param name="value">The current value.</param>
    /// <param name="upgrade">The gain of the next level; empty for none.</param>
    public readonly record struct StateValue(string title, string icon, string value, string upgrade);

    /// <summary>Writes a text, in the second colour of its set if something is missing.</summary>
    static void Write(Text text, string value, bool isMissing) =>
        (text.Value, text.Colour) = (value, text.Object.Get<ColorSet>()![isMissing ? 1 : 0]);

    public sealed class StatItem : UIBase
    {
        const float FromEdge = 16, BesideGain = 122;

        [Wired("txt_stateTitle")] Text mTitle = null!;
        [Wired("img_stateIcon")] IconSet mIcon = null!;
        [Wired("txt_stateData")] Text mData = null!;
        [Wired("txt_stateUpgrade")] Text mUpgrade = null!;

        /// <summary>Fills the row.</summary>
        /// <param name="stateValue">The figure to show.</param>
        /// <param name="hasGains">Whether the list has a column for the gains of an upgrade.</param>
        public void Show(StateValue stateValue, bool hasGains)
        {
            (mTitle.Value, mData.Value, mUpgrade.Value) = (stateValue.title, stateValue.value, stateValue.upgrade);
            mIcon.Apply(stateValue.icon);
            mUpgrade.Object.SetActive(stateValue.upgrade.Length > 0);
            mData.Rect.AnchoredPosition = mData.Rect.AnchoredPosition with { X = -(hasGains ? BesideGain : FromEdge) };
        }
    }

    public sealed class Resource : UIBase
    {
        [Wired("img_resource")] IconSet mIcon = null!;
        [Wired("txt_resource")] Text mValue = null!;

        public void InitShow(int resTypeIndex, int count, int need)
        {
            mIcon.Apply(ResHelper.IconName(resTypeIndex));
            Write(mValue, TextHelper.NumberText(need), count < need);
        }

        public void InitShow(long time)
        {
            mIcon.Apply(OrvoC.TIMER_ICON_NAME);
            Write(mValue, TextHelper.GetTimeText2Digit(time, false), false);
        }
    }

    /// <summary>A building that the next level requires. Its tooltip leads there.</summary>
    public sealed class RequireItem : UIBase
    {
        [Wired("btn_require")] Button mButton = null!;
        [Wired("img_require")] IconSet mIcon = null!;
        [Wired("txt_count")] Text mCount = null!;
        [Wired("txt_lv")] Text mLevel = null!;

        public void InitShow(RequiredBuildingInfo info, RequiredBuildingState state)
        {
            var row = DataHelper.GetActorData(info.id, info.lv);
            var way = state == RequiredBuildingState.Count
                ? new UXNaviInfo { type = UXNaviType.BUILDING_COUNT, targetID = info.id, targetValue = info.count }
                : new() { type = UXNaviType.BUILDING_LEVEL, targetID = info.id, targetValue = info.lv, lowestTarget = true };
            mIcon.Apply(row?.sid ?? "");
            Write(mCount, $"x{info.count}", state == RequiredBuildingState.Count);
            Write(mLevel, BuildingTexts.Level(info.lv), state != RequiredBuildingState.Nothing);
            AddListenerToButton(mButton, () =>
                Director.tooltip.Tell(mIcon.RTM, row?.nameKey, row?.descKey, onLink: () => Director.uxNavi.Go(way)));
        }
    }

    public sealed class UnlockItem : UIBase
    {
        [Wired("btn_body")] Button mButton = null!;
        [Wired("img_unlocks")] IconSet mIcon = null!;
        [Wired("txt_unlocksNum")] Text mNumber = null!;

        public void InitShow(ActorData data, int num)
        {
            mIcon.Apply(data.sid ?? "");
            mNumber.Value = $"x{num}";
            AddListenerToButton(mButton, () => Director.tooltip.Tell(mIcon.RTM, data.nameKey, data.descKey));
        }
    }
}
