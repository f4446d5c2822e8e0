using Orvo.Runtime;
using static Orvo.Game.WarDisplay;

namespace Orvo.Game;

/// <summary>The guild vault: the player's winnings from wars, until he moves them to his stores.</summary>
public sealed class UI2D_GuildStorage : UIPopupBase
{
    [Wired] Button _close = null!, _collect = null!;
    [Wired] SceneObject _resImage = null!, _resTM = null!;
    [Wired] UI2D_GuildStorage_Res _resPrefab = null!;

    /// <summary>The rows of the resources, in the resources' order.</summary>
    ItemList<UI2D_GuildStorage_Res> mReses = null!;

    static MyPlayer My => Director.my!;

    /// <summary>Whether the vault contains a resource for which the stores have room.</summary>
    public static bool Collectable => Enumerable.Range(0, ResHelper.MAX_REWARD_RES)
        .Any(static type => War.rewardStorage[type] > 0 && My.maxResources[type] > My.resources[type]);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_close, Hide);
        AddListenerToButton(_collect, OnCollect);
        mReses = new(_resPrefab, _resTM);
    }

    public override void Show()
    {
        if (!isShow)
            My.onChangeMaxResources += ShowContents; // a higher lighthouse has a larger vault
        base.Show();
        ShowContents();
    }

    public override void Hide()
    {
        if (isShow)
            My.onChangeMaxResources -= ShowContents;
        base.Hide();
    }

    void ShowContents()
    {
        mReses.Clear();
        int[] capacity = My.hqInfo!.data.clanBonusStorageResource;
        foreach (var type in Prizes)
            mReses.Next().Show(type, capacity[(int)type], War.rewardStorage[(int)type]);
        SetButton();
    }

    void SetButton() => _collect.IsInteractable = Collectable;

    void OnCollect()
    {
        if (Collectable)
            War.ReqStorageReward(OnCollected);
    }

    void OnCollected(Packet.GuildWar.AnsReward ans)
    {
        int[] taken = ResHelper.Money2Res(ans.bill);
        for (int type = 0; type < mReses.Count; type++)
        {
            mReses[type].Change(War.rewardStorage[type]);
            if (taken[type] > 0)
                Director.resObj.FireRes((RESOURCE_TYPE)type, OrvoC.CoordSpace.UI, _resImage.Position, taken[type]);
        }
        SetButton();
    }
}

/// <summary>The vault's content of one resource. While it changes, the paler bar shows the difference.</summary>
public sealed class UI2D_GuildStorage_Res : Component
{
    [Wired] IconSet _icon = null!;
    [Wired] Slider _upProgress = null!, _progress = null!;
    [Wired] Text _value = null!;

    bool mChanging;
    double mCurValue;
    int mTrgValue, mMaxValue;

    public void Show(RESOURCE_TYPE type, int max, int value)
    {
        (mChanging, mCurValue, mTrgValue, mMaxValue) = (false, value, value, max);
        _icon.Apply(ResHelper.IconName(type));
        _upProgress.Max = _progress.Max = max;
        Draw(value);
    }

    public void Change(int value) => (mTrgValue, mChanging) = (value, true);

    protected override void OnEachFrame()
    {
        if (!mChanging)
            return;
        float share = float.Clamp(Stage.Clock.Delta * Constants.RESOURCE_FX_PROGRESS_DURATION, 0, 1);
        mCurValue = double.Lerp(mCurValue, mTrgValue, share);
        int rounded = (int)double.Floor(mCurValue + 0.5);
        if (rounded == mTrgValue)
            (mCurValue, mChanging) = (rounded, false);
        Draw(rounded);
    }

    void Draw(int rounded)
    {
        _progress.Value = (float)double.Min(mCurValue, mTrgValue);
        _upProgress.Value = (float)double.Max(mCurValue, mTrgValue);
        SetValueText(rounded, mMaxValue);
    }

    void SetValueText(int value, int max) => _value.Value = $"{TextHelper.NumberText(value)} / {TextHelper.NumberText(max)}";
}
