/*
 * Shows one achievement group in a row of the list and lets the player claim its next step.
 * InitShow stores the group and the callback, and Refresh then reads the player's record, picks
 * the step to show and passes the progress to SetProgress. OnGetReward sends the claim, refreshes
 * the row and reports the group to the callback. InitShow has to run before the button is used,
 * since the claim takes its step from mCurSub.
 */
using Orvo.Runtime;
using static Orvo.Game.ACHIEVMENT_TYPE;

namespace Orvo.Game;

/// <summary>One achievement: a star for each step that was claimed, and the progress and reward of the next step.</summary>
public sealed class UI2D_Achievement_Item : UIBase
{
    const int toMinute = 60;

    [Wired] ImageSet[] _imgStars = [];
    [Wired] Text _txtTitle = null!, _txtDesc = null!, _txtProg = null!, _txtReward = null!;
    [Wired] Slider _sldProg = null!;
    [Wired] SceneObject _objReward = null!, _imgReward = null!, _objCompleteAll = null!;
    [Wired] Button _btnGet = null!;
    [Wired] UIColorGroup _cgComplete = null!;
    DataHelper.AchievementGroup mDataGroup = null!;
    AchievementSubData mCurSub = null!;
    Action<uint>? mOnGetReward;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnGet, OnGetReward);
    }

    public void InitShow(DataHelper.AchievementGroup dataGroup, Action<uint>? on_reward)
    {
        Show();
        (mDataGroup, mOnGetReward) = (dataGroup, on_reward);
        Refresh();
    }

    public void Refresh()
    {
        var (my, data) = (Director.my!, mDataGroup.data);
        var record = my.FindAchievement((int)data.groupIdx);
        // With no next step left, the last one is shown, so the texts and the progress below still
        // have a step to read.
        mCurSub = mDataGroup.GetNextSub(record.subIdx) ?? mDataGroup.GetLastSub();
        for (int i = 0; i < _imgStars.Length; i++)
        {
            // With five images, three steps and a subIdx of 1, the first star is lit, the next two
            // are unlit and the last two are hidden.
            _imgStars[i].Object.SetActive(i < mDataGroup.subs.Count);
            _imgStars[i].Apply(i < record.subIdx ? 1 : 0);
        }
        _txtTitle.Value = LocalHelper.GetText(data.nameKey);
        _txtDesc.Value = LocalHelper.GetTextFormat(data.descKey, DescriptionArguments(data, mCurSub.achievmentObjectValue));
        _txtReward.Value = TextHelper.NumberText(mCurSub.rewardValue);
        // The level and the building count are read from the player's current state; the other
        // types use the value stored in the record.
        SetProgress(record.subIdx, data.achievmentType switch
        {
            USERLEVEL => my.level,
            BUILDINGCOUNT => my.GetCurrentBuildingCount(data.achievmentObject),
            _ => record.value,
        });
    }

    void SetProgress(int claimed, long progress)
    {
        // The minimum is taken as long before the cast, so a huge progress can't overflow int. A
        // progress of 130 towards 100 is shown as 100.
        int target = mCurSub.achievmentObjectValue, value = (int)long.Min(progress, target);
        bool isFinished = mDataGroup.IsCompleteAll(claimed);
        _txtProg.Value = TextHelper.SlashNumberText(value, target);
        // A target of 0 counts as a full bar, which avoids a division by zero.
        _sldProg.Value = target > 0 ? (float)value / target : 1;
        _cgComplete.Apply(value >= target ? 1 : 0);
        _btnGet.IsInteractable = mDataGroup.IsCompleteSub(claimed, value);
        _sldProg.Object.SetActive(!isFinished);
        _objReward.SetActive(!isFinished);
        _objCompleteAll.SetActive(isFinished);
    }

    static object?[] DescriptionArguments(AchievementData data, int target)
    {
        var (subject, amount) = (data.achievmentObject, TextHelper.NumberText(target));
        return data.achievmentType switch
        {
            BUILDINGLEVEL or BUILDINGCOUNT or ARMSLEVEL or PVPARMSUSE or PVPBUILDINGDESTROY or PVEARMSUSE =>
                [LocalHelper.GetText(ActorDataCollection.inst.Find((uint)subject)?[0].nameKey), amount],
            BUILDINGUPGRADE or RESOURCEPRODUCE or RESOURCEPILLAGE or RESOURCEPILLAGEONCE =>
                [TextHelper.GetResourceTypeText((RESOURCE_TYPE)subject), amount],
            PVPSTARWIN => [subject, amount],
            PVPTIMEWIN => [TimeText(subject), amount],
            _ => [amount],
        };
    }

    static string TimeText(int seconds)
    {
        // 150 seconds give 2 minutes and 30 seconds; 120 give the minutes alone.
        string minutes = LocalHelper.GetTextFormat("COMMON_MINUTE", seconds / toMinute);
        return seconds % toMinute == 0 ? minutes : $"{minutes} {LocalHelper.GetTextFormat("COMMON_SECOND", seconds % toMinute)}";
    }

    public void OnGetReward()
    {
        // Both are copied before Refresh, which may move mCurSub on to the next step; the effect
        // and the callback must still get the claimed one.
        var (step, gem) = (mCurSub, _imgReward.Position);
        Director.town.ReqAchievementReward(step);
        Refresh();
        Director.resObj.FireRes(RESOURCE_TYPE.CASH, OrvoC.CoordSpace.UI, gem, step.rewardValue);
        mOnGetReward?.Invoke(step.groupIdx);
    }
}
