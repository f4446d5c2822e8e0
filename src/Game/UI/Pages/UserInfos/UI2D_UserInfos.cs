using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The popup with the player's profile, inventory and post box. Each of the three loads its own contents.</summary>
public sealed class UI2D_UserInfos : UIPopupBase
{
    public enum Page { PROFILE, INVENTORY, POSTBOX }

    public sealed class SubPage
    {
        [Wired] public Toggle toggle = null!;
        [Wired] public UIBase page = null!;
    }

    readonly StringBuilder mTimeText = new();
    [Wired] SubPage[] _pageProperties = [];
    [Wired] Button _btnClose = null!;
    [Wired] SceneObject _imgBadgeInventory = null!, _imgBadgePostbox = null!, _closeNotice = null!;
    [Wired] Text _closeNoticeLabel = null!;
    Action? mOnClose;
    long mTimeLimitTime, mShownSecond;

    public Page curPageIdx { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
        foreach (var (index, entry) in _pageProperties.Index())
        {
            entry.page.Initialize();
            AddListenerToToggle(entry.toggle, isOn => OnSelectToggle(index, isOn));
        }
    }

    public override void InitView()
    {
        base.InitView();
        foreach (var entry in _pageProperties)
            entry.page.InitView();
    }

    public override void Show() => Show(curPageIdx);

    public void Show(Page p) => Show(p, null, 0);

    /// <summary>Opens the popup.</summary>
    /// <param name="p">The page to open.</param>
    /// <param name="onClose">Called when the popup is closed, unless the time limit has passed.</param>
    /// <param name="limitTime">The server second to count down to; 0 for no countdown.</param>
    public void Show(Page p, Action? onClose, long limitTime)
    {
        var my = Director.my!;
        if (!isShow)
        {
            my.onPostbox_Update += UI_SetPostboxBadge;
            my.onInventory_Update += UI_SetInventoryBadge;
        }
        UI_SetPostboxBadge(my.postboxCount);
        UI_SetInventoryBadge(my.inventory_ItemCount);
        (mOnClose, mTimeLimitTime, mShownSecond) = (onClose, limitTime, 0);
        _closeNotice.SetActive(limitTime != 0);
        _pageProperties[(int)p].toggle.SetWithoutEvent(true);
        Select(p);
        base.Show();
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        Director.my!.onPostbox_Update -= UI_SetPostboxBadge;
        Director.my.onInventory_Update -= UI_SetInventoryBadge;
        EndPages();
        mOnClose?.Invoke();
        base.Hide();
    }

    public void OnSelectToggle(int index, bool isOn)
    {
        if (isOn && Enum.IsDefined((Page)index))
            Select((Page)index);
    }

    void Select(Page p)
    {
        curPageIdx = p;
        EndPages();
        _pageProperties[(int)p].page.Show();
    }

    /// <summary>Ends all pages. The current one stays in sight, as the popup may be about to fade with it.</summary>
    void EndPages()
    {
        foreach (var (index, entry) in _pageProperties.Index())
        {
            entry.page.Hide();
            entry.page.Object.SetActive(index == (int)curPageIdx);
        }
    }

    void UI_SetPostboxBadge(int postCount) => Dots.Mark(_imgBadgePostbox, postCount > 0, Director.my!.hasTakeablePost);

    void UI_SetInventoryBadge(int invenItemCount) => _imgBadgeInventory.SetActive(invenItemCount > 0);

    protected override void OnEachFrame()
    {
        if (!isShow || mTimeLimitTime == 0 || mShownSecond == NetTimer.Now)
            return;
        mShownSecond = NetTimer.Now;
        if (mShownSecond < mTimeLimitTime)
        {
            _closeNoticeLabel.Write(TextHelper.WriteTime2Digit(mTimeText, mTimeLimitTime - mShownSecond, false));
            return;
        }
        (mOnClose, mTimeLimitTime) = (null, 0);
        _closeNotice.SetActive(false);
    }
}
