using Orvo.Runtime;

namespace Orvo.Game;

public sealed class RewardPopupParam
{
    public string title = "";

    /// <summary>The rewards: for each row, from 0 on, an icon key and the amount as a text.</summary>
    public Dictionary<int, List<string>> Rewards = [];

    public string okBtnTxt = "";

    /// <summary>Called on OK and on the back key. It must close the popup.</summary>
    public Action? okAction;
}

/// <summary>A list of rewards that the player has received at once.</summary>
public sealed class UI2D_RewardPopup : UIPopupBase
{
    [Wired("bt_ok")] Button mBtnOk = null!;
    [Wired("txt_title")] Text mTxtTitle = null!;
    [Wired("item_resource")] UISet mItem = null!;
    ItemList<UISet> mObjItems = null!;
    RewardPopupParam? mRewardPopupParam;

    public override void Initialize()
    {
        base.Initialize();
        mObjItems = new(mItem);
        AddListenerToButton(mBtnOk, OnOK);
    }

    public void SetInfo(RewardPopupParam param)
    {
        mRewardPopupParam = param;
        mTxtTitle.Value = param.title;
        Show();
        mObjItems.Clear();
        for (int i = 0; i < param.Rewards.Count; i++)
        {
            var row = mObjItems.Next();
            row.GetUI<IconSet>("img_icon")!.Apply(param.Rewards[i][0]);
            row.GetUI<Text>("txt_resource")!.Value = param.Rewards[i][1];
        }
    }

    public override void Hide()
    {
        base.Hide();
        mObjItems.Clear();
    }

    public void OnOK() => (mRewardPopupParam?.okAction ?? Hide)();

    public override void OnBackButton() => OnOK();
}
