/*
 * Fills three separate views of a player's profile: a deck slot, a season card and a buff row.
 * Each takes its data through its own Show and shares no state with the others. The first two
 * change only when Show is called again, while the buff row keeps its end time, rewrites its time
 * text through RunningText and hides itself once that time is reached.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A slot of the deck in the player's profile.</summary>
public sealed class UIPS_ArmsCard : UIBase
{
    [Wired] SceneObject _objEmpty = null!;
    [Wired] SceneObject _objSlot = null!;
    [Wired] IconSet _imgSlot = null!;
    [Wired] Text _txtLevel = null!;
    [Wired] SceneObject _objUpgrade = null!;
    [Wired] ImageSet _imgBg = null!;
    [Wired] SceneObject _objLocked = null!;

    public void Show(OwnArmsInfo? info, bool enable)
    {
        Show();
        _objEmpty.SetActive(info is null);
        _objSlot.SetActive(info is not null);
        // The info only tells which arms fill the slot; whether they can be upgraded, and their
        // level below, are looked up in Director.town by dataID.
        _objUpgrade.SetActive(info is not null && Director.town.GetArmsInfo(info.dataID).isUpgradable);
        if (info is null)
            return;
        _imgSlot.Apply(info.data.sid ?? "");
        _imgSlot.SetMaterial(enable ? null : UIHelper.GetShopGrayedMaterial());
        _txtLevel.Value = TextHelper.GetArmsLevel(Director.town.GetArmsInfo(info.dataID).curData, checkMax: true);
        _imgBg.Apply(DataHelper.GetGradeIndex(info.data));
        _objLocked.SetActive(!enable);
    }
}

/// <summary>The player's progress in a season, the current one or the previous one.</summary>
public sealed class UIPS_TierCard : UIBase
{
    public record struct SeasonInfo(bool isPreSeason, string seasonText, int tp, int rank, int reward, InvadePVPClassData data);

    [Wired] ImageSet _imageSetBack = null!;
    [Wired] Text _txtSeason = null!;
    [Wired] IconSet _iconTier = null!;
    [Wired] Text _txtTier = null!;
    [Wired] Text _txtTierNumber = null!;
    [Wired] SceneObject _imgRank = null!;
    [Wired] Text _txtRank = null!;
    [Wired] SceneObject _objPoint = null!;
    [Wired] Text _txtPoint = null!;

    public void Show(SeasonInfo tierInfo)
    {
        Show();
        _imageSetBack.Apply(tierInfo.isPreSeason ? 0 : 1);
        _txtSeason.Value = tierInfo.seasonText;
        _iconTier.Apply(tierInfo.data.sid ?? "");
        _txtTier.Value = LocalHelper.GetText(tierInfo.data.nameKey);
        _txtTierNumber.Value = tierInfo.data.valueKey ?? "";
        // A rank of 0 or less is hidden. Rank 5 is shown with isPreSeason true, but with false
        // only outside the off season.
        _imgRank.SetActive(tierInfo.rank > 0 && (tierInfo.isPreSeason || !Director.ranking.isOffSeason));
        _txtRank.Value = LocalHelper.GetTextFormat("COMMON_TH", tierInfo.rank);
        _objPoint.SetActive(!tierInfo.isPreSeason);
        _txtPoint.Value = TextHelper.NumberText(tierInfo.tp);
    }
}

/// <summary>A running buff, and the time that it still lasts. The row leaves the list with it.</summary>
public sealed class UIPS_PlayerBuffInfo : UIBase
{
    [Wired] IconSet _iconItem = null!;
    [Wired] ImageSet _imgItemGrade = null!;
    [Wired] Text _txtName = null!;
    [Wired] Text _txtDesc = null!;
    [Wired] Text _txtTime = null!;
    /// <summary>
    /// In seconds, on the same clock as NetTimer.Now.
    /// </summary>
    long mEndTime;

    public void Show(PlayerBuffInfo pbi)
    {
        Show();
        mEndTime = pbi.endTime;
        _txtName.Value = _txtDesc.Value = "";
        // Replaces the writer of an earlier Show, which would otherwise go on writing a time when
        // this buff returns early or has no data.
        RunningText.Run(_txtTime, static () => "");
        if (pbi.referEquipmentData is { } item)
        {
            // ShowItem sets the icon and grade before it answers, so an item that is no booster
            // keeps its picture but gets no name, description or time.
            if (!ShowItem(item))
                return;
            _txtName.Value = DataHelper.GetEquipmentName(item);
            _txtDesc.Value = DataHelper.GetEquipmentDesc(item);
            RunningText.Run(_txtTime, TimeLeft);
        }
        else if (pbi.referProductData is { } product)
        {
            _txtName.Value = LocalHelper.GetTextFormat(product.nameKey ?? "", product.dailyMaxCount);
            RunningText.Run(_txtTime, TimeLeft);
            // Here the name and time stand whatever the item is; only the description depends on
            // its being a booster.
            if (DataHelper.GetEquipmentData(product.equipmentId) is { } daily && ShowItem(daily))
                _txtDesc.Value = LocalHelper.GetText("UI_USERINFO_DESC_BUFF_01");
        }
    }

    protected override void OnEachFrame()
    {
        // The end second itself counts as over: with an end time of 1000, the row hides at 1000,
        // when no seconds are left.
        if (NetTimer.Now >= mEndTime)
            Hide();
    }

    /// <summary>
    /// Worked out anew on each call: an end time of 1000 at 940 gives a span of 60 seconds.
    /// </summary>
    string TimeLeft() => TextHelper.GetTimeSpanText(TimeSpan.FromSeconds(mEndTime - NetTimer.Now), 5, viewZero: false);

    /// <summary>Shows the buff's item.</summary>
    /// <returns>Whether the item is a booster.</returns>
    bool ShowItem(EquipmentData item)
    {
        _iconItem.Apply(item.sid ?? "");
        _imgItemGrade.Apply(DataHelper.GetGradeIndex(item));
        return item.equipmentType == EQUIPMENT_TYPE.REWARD_BOOSTER;
    }
}
