using Orvo.Runtime;
using static Orvo.Game.POST_ITEM_TYPE;
using AnsPostTake = Orvo.Game.Packet.PostBox.AnsPostTake;
using Tab = Orvo.Game.OrvoC.PostCategoryEx;

namespace Orvo.Game;

/// <summary>
/// The player's letters, on five tabs by their contents. The tabs are always sorted from the player's list, and only the visible
/// rows exist, so a full box opens as fast as an empty one.
/// </summary>
public sealed partial class UI2D_PostBox : UIBase
{
    /// <summary>The lower edge of the list, with and without the buttons that collect many letters.</summary>
    const float ListAboveButtons = 90, ListToBottom = 12;

    static readonly string[] tabNames =
        ["COMMON_RESOURCE", "COMMON_CASH", "POSTBOX_CHANGE_PAGE_BUTTON_ITEMS", "UI_TAB_CARD", "POSTBOX_TAB_EVENT"];

    readonly List<UserPostInfo>[] mDicPostList = [[], [], [], [], []];

    /// <summary>The letters first seen since the page opened. They keep their mark when their row is filled again.</summary>
    readonly HashSet<long> mNewPostIds = [];

    [Wired] Button _btnAllGet = null!, _btnAllGetPart = null!, _btnAllGetChest = null!;
    [Wired] SceneObject _parentCategoryTab = null!, _txtNoPost = null!;
    [Wired] UIPS_CategoryTab _psCategoryTab = null!;
    [Wired] UIInfiniteScroll _parentSlot = null!;
    ItemList<UIPS_CategoryTab> mCategoryTabs = null!;
    int mSelectedCategory = Tab.NONE;

    /// <summary>The time at which the first letter runs out.</summary>
    long mNextExpiry;

    static MyPlayer My => Director.my!;
    List<UserPostInfo> Posts => mDicPostList[mSelectedCategory];

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnAllGet, () => TakeAll(Posts));
        AddListenerToButton(_btnAllGetPart, () => TakeAll(PostsOf(MATERIAL)));
        AddListenerToButton(_btnAllGetChest, OnAllGetBox);
        mCategoryTabs = new(_psCategoryTab, _parentCategoryTab);
        _parentSlot.Bind<UIPS_PostBoxSlot>(FillSlot);
    }

    public override void Show()
    {
        mSelectedCategory = Tab.NONE;
        mNewPostIds.Clear();
        Array.ForEach(mDicPostList, static posts => posts.Clear());
        mCategoryTabs.Clear();
        foreach (var (index, name) in tabNames.Index())
            mCategoryTabs.Next().Show(index, LocalHelper.GetText(name), OnSelectToggle);
        mCategoryTabs[Tab.SYSTEM_RANDOMBOX].Object.SetActive(false);
        // The row ends at the right, so no other tab moves when this one joins.
        mCategoryTabs[Tab.SYSTEM_RANDOMBOX].Object.SiblingIndex = 0;
        mNextExpiry = long.MaxValue;
        _txtNoPost.SetActive(false);
        ShowBulkButtons(Tab.NONE);
        _parentSlot.SetCount(0);
        base.Show();
        ReqPostList();
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        Director.ui.CloseMessageBox();
        mBulkTake = null;
        base.Hide();
    }

    /// <summary>Fetches the letters. The current tab stays selected, if there is one.</summary>
    void ReqPostList() => Packet.PostBox.ReqPostGetList.Send(SystemUI.Waiting<Packet.PostBox.AnsPostGetList>(ans =>
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        My.Postbox_Update(ans.postList);
        My.Postbox_UpdateCount(ans.postList.Length); // letters may have run out since they were counted
        InitPostList();
    }));

    /// <summary>Sorts the player's letters into the tabs, the newest first, and shows the current tab.</summary>
    void InitPostList()
    {
        if (!isShow)
            return;
        Array.ForEach(mDicPostList, static posts => posts.Clear());
        foreach (var post in My.postboxInfos.OrderByDescending(static post => post.regTime))
        {
            if (TabOf(KindOf(post)) is not Tab.NONE and var tab)
                mDicPostList[tab].Add(post);
        }
        foreach (var (index, posts) in mDicPostList.Index())
            mCategoryTabs[index].SetAlarm(posts.Count > 0, posts.Count.ToString());
        mNextExpiry = My.postboxInfos.Select(static post => post.expireTime).Where(static time => time > NetTimer.Now)
            .DefaultIfEmpty(long.MaxValue).Min();

        bool hasLevelChests = mDicPostList[Tab.SYSTEM_RANDOMBOX].Count > 0;
        int wanted = My.postBoxshortCutTab != Tab.NONE ? My.postBoxshortCutTab : mSelectedCategory;
        My.postBoxshortCutTab = Tab.NONE;
        mCategoryTabs[Tab.SYSTEM_RANDOMBOX].Object.SetActive(hasLevelChests);
        if (wanted == Tab.NONE || wanted == Tab.SYSTEM_RANDOMBOX && !hasLevelChests)
            wanted = int.Max(Array.FindIndex(mDicPostList, static posts => posts.Count > 0), 0);
        UpdatePosts(wanted);
    }

    /// <summary>Fetches the letters again once one has run out.</summary>
    protected override void OnEachFrame()
    {
        if (!isShow || mBulkTake is not null || NetTimer.Now <= mNextExpiry)
            return;
        mNextExpiry = long.MaxValue;
        ReqPostList();
    }

    void OnSelectToggle(int index)
    {
        if (index != mSelectedCategory)
            UpdatePosts(index);
    }

    void UpdatePosts(int tab)
    {
        bool isSameTab = tab == mSelectedCategory;
        mSelectedCategory = tab;
        mCategoryTabs[tab].Select(true);
        if (isSameTab)
            _parentSlot.SetCount(Posts.Count);
        else
            _parentSlot.InitData(Posts.Count);
        _txtNoPost.SetActive(Posts.Count == 0);
        ShowBulkButtons(tab);
        _btnAllGet.IsInteractable = Posts.Count > 0;
        _btnAllGetPart.IsInteractable = PostsOf(MATERIAL).Count > 0;
        _btnAllGetChest.IsInteractable = PostsOf(RANDOM_BOX).Count > 0;
    }

    void ShowBulkButtons(int tab)
    {
        _btnAllGet.Object.SetActive(tab is Tab.GEM or Tab.EQUIPMENT_ITEM);
        _btnAllGetPart.Object.SetActive(tab == Tab.MATERIAL);
        _btnAllGetChest.Object.SetActive(tab == Tab.MATERIAL);
        var list = _parentSlot.Object.Get<UIRect>()!;
        bool hasButtons = _btnAllGet.Object.Active || _btnAllGetPart.Object.Active;
        list.OffsetMin = list.OffsetMin with { Y = hasButtons ? ListAboveButtons : ListToBottom };
    }

    void FillSlot(UIPS_PostBoxSlot slot, int index)
    {
        var post = Posts[index];
        slot.InitShow(post, OnGetCompletion);
        if (slot.isNew)
            mNewPostIds.Add(post.idx);
        slot.isNew = mNewPostIds.Contains(post.idx);
    }

    /// <summary>Handles the answer for a letter, which was requested alone or with others.</summary>
    public void OnGetCompletion(AnsPostTake ans, long postId, bool isFail)
    {
        var post = My.postboxInfos.Find(post => post.idx == postId);
        if (post.idx == postId && (!isFail || ans.result == RESULT_CODE.CANNOT_FOUND_POST))
        {
            My.Postbox_Remove(postId);
            Stage.Parts.Get<Preferences>().Delete(postId.ToString());
        }
        if (mBulkTake is { } run)
        {
            ContinueBulkTake(run, ans);
            return;
        }
        if (isFail)
            PostGetFailed(ans.result);
        else
            PostGet(post);
    }

    void PostGet(UserPostInfo post)
    {
        var attachment = DataHelper.GetPostItemData((uint)post.postItemIdx);
        string? name = attachment?.itemType switch
        {
            >= GOLD and <= CASH_NORMAL => ResHelper.PostTypeToString(attachment.itemType),
            MATERIAL => LocalHelper.GetText(DataHelper.GetMateriaData(attachment.itemId)?.nameSid),
            >= EQUIPMENT_ITEM and <= CARDARMS_ITEM => DataHelper.GetEquipmentName(attachment.itemId),
            _ => null,
        };
        if (name is null)
        {
            ReqPostList(); // the chest for the lighthouse's next level may have come
            return;
        }
        InitPostList();
        Director.ui.Alarm(LocalHelper.GetTextFormat("ONETEXT_RECEIVED_POST", name, post.recvItemCnt), true);
    }

    void PostGetFailed(RESULT_CODE result)
    {
        if (result != RESULT_CODE.CANNOT_FOUND_POST)
        {
            Director.ui.AlarmRefusal(result);
            return;
        }
        InitPostList();
        string text = LocalHelper.GetText("GAMEPOPUP_POSTBOX_DESC_DELETEDPOST");
        Director.ui.Ask("GAMEPOPUP_POSTBOX_TITLE_DELETEDPOST", text, "COMMON_CONFIRM", ReqPostList);
    }

    List<UserPostInfo> PostsOf(POST_ITEM_TYPE kind) => Posts.FindAll(post => KindOf(post) == kind);

    static POST_ITEM_TYPE KindOf(UserPostInfo post) => DataHelper.GetPostItemData((uint)post.postItemIdx)?.itemType ?? UNKNOWN;

    static int TabOf(POST_ITEM_TYPE kind) => kind switch
    {
        >= GOLD and <= FUEL => Tab.RESOURCES,
        CASH or CASH_NORMAL => Tab.GEM,
        >= EQUIPMENT_ITEM and <= CARDARMS_ITEM => Tab.EQUIPMENT_ITEM,
        MATERIAL or RANDOM_BOX => Tab.MATERIAL,
        SYSTEMRANDOM_BOX => Tab.SYSTEM_RANDOMBOX,
        _ => Tab.NONE,
    };
}
