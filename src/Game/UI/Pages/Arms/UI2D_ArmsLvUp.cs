using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Announces the new rank of an arm: its model, and every statistic that has changed, counting up.</summary>
public sealed class UI2D_ArmsLvUp : UIMotionBase, IBackButton
{
    const string event_counting = "counting";
    const float counting_duration = 0.5f;

    /// <summary>One statistic, counting up from the old level's value to the new one's.</summary>
    public sealed class StatItem : UIBase
    {
        [Wired("img_stateIcon")] IconSet mIcon = null!;
        [Wired("txt_stateTitle")] Text mTitle = null!;
        [Wired("txt_stateData")] Text mData = null!;
        [Wired("txt_stateUpgrade")] Text mUpgrade = null!;

        ArmsHelper.StateValue mStateValue;

        public void InitShow(ArmsHelper.StateValue stateValue)
        {
            mStateValue = stateValue;
            mIcon.Apply(stateValue.title);
            mTitle.Value = LocalHelper.GetText(stateValue.title);
            Upgrade(0);
        }

        /// <summary>Shows the value at a moment of the animation.</summary>
        /// <param name="progress">The progress of the animation, from 0 to 1.</param>
        public void Upgrade(float progress)
        {
            float value = SimMath.Lerp(mStateValue.value, mStateValue.next, progress);
            if (mStateValue.isWhole)
                value = MathF.Round(value);
            mData.Value = TextHelper.NumberText(value);
            mUpgrade.Value = TextHelper.SignedNumberText(mStateValue.next - value);
            mUpgrade.Object.SetActive(progress < 1);
        }
    }

    [Wired("bt_close")] Button mBtnClose = null!;
    [Wired("img_state")] SceneObject mObjState = null!;
    [Wired("txt_name")] Text mTxtName = null!;
    [Wired("txt_lv")] Text mTxtLv = null!;
    [Wired("studio")] SceneObject mObjStudio = null!;
    [Wired("studio_anchor")] SceneObject mObjAnchor = null!;
    [Wired("studio_picture")] SceneObject mObjPicture = null!;

    ItemList<StatItem> mStateList = null!;
    SceneObject? mModel;

    public override void Initialize()
    {
        base.Initialize();
        mStateList = new(mObjState.Add<StatItem>());
        AddListenerToButton(mBtnClose, Hide);
        SetEventListener(event_counting, OnCounting);
        SetStudio(false);
    }

    public override void Show()
    {
        Object.MoveToFront();
        base.Show();
        SetStudio(true);
        Director.ui.AddBackButton(this);
    }

    public void Show(ArmsInfo info)
    {
        Show();
        mTxtName.Value = LocalHelper.GetText(info.curData.nameKey);
        mTxtLv.Value = info.curData.lvGrade.ToString();
        BuildModel(info.curData);
        SetUpgradeStates(info.curData);
        Director.audio.Play("amory_arms_levelup", Object.Position);
    }

    public override void Hide()
    {
        StopTasks();
        SetStudio(false);
        Director.ui.RemoveBackButton(this);
        base.Hide();
    }

    public void OnClickBackButton() => Hide();

    /// <summary>
    /// Activates or deactivates the 3D preview. The page stays active while it is closed, but its camera must not draw then.
    /// </summary>
    void SetStudio(bool active)
    {
        mObjStudio.SetActive(active);
        mObjPicture.SetActive(active);
    }

    void BuildModel(ArmsData data)
    {
        ObjectHelper.DestroyImmediate(mModel);
        var (package, asset) = Render3DHelper.GetAssetName(data);
        mModel = Render3DHelper.GetModelTemplate(package, asset, false)?.Clone(mObjAnchor);
        mModel?.SetLayer(LayerHelper.RENDER_TEXTURE);
        Render3DHelper.SkipDrop(mModel);
    }

    void SetUpgradeStates(ArmsData data)
    {
        mStateList.Clear();
        if (data is not AircraftData cur || DataHelper.GetPrevLevelActorData(cur) is not { } pre)
            return;
        foreach (var state in ArmsHelper.GetGainedStates(pre, cur))
            mStateList.Next().InitShow(state);
    }

    void OnCounting() => StartTask(CountingRoutine());

    IEnumerator CountingRoutine()
    {
        for (float elapsed = 0; elapsed < counting_duration;)
        {
            elapsed += Stage.Clock.Delta;
            foreach (var row in mStateList.Shown)
                row.Upgrade(elapsed / counting_duration);
            yield return null;
        }
    }
}
