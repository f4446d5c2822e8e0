using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet.Packet_ItemInventory;

namespace Orvo.Game;

/// <summary>The player's items and materials, on a tab each. A tap on an item opens the panel from which it is used.</summary>
public sealed class UI2D_Inventory : UIBase, IBackButton
{
    /// <summary>The layout of a tab's entries.</summary>
    public sealed class Category
    {
        [Setting] public SceneObject _item = null!;
        [Setting] public Vector2 _cellSize;

        /// <summary>The number of columns; 0 for as many as fit.</summary>
        [Setting] public int _constraintCount;
    }

    const int SORT_UP = 0, SORT_DN = 1;

    [Setting] List<Category> _category = [];
    [Wired] SceneObject _tgCatRoot = null!;
    [Wired] UIPS_CategoryTab _psCatTab = null!;
    [Wired] ScrollView _scroll = null!;
    [Wired] GridLayoutGroup _gridLayout = null!;
    [Wired] UI2D_InventoryInfoPopup _uiInfoPopup = null!;
    [Wired] Button _btnSort = null!;
    [Wired] SceneObject[] _imgSortUpDown = [];
    [Wired] Text _txtTotalCount = null!;
    [Wired] SceneObject _txtNoItem = null!;
    ItemList<UIPS_CategoryTab> mUICatTabs = null!;
    ItemList<UIPS_ItemSlot> mItemSlots = null!;
    ItemList<UIPS_MaterialItem> mUIMatItems = null!;
    int mSelectedCategory = InventoryCategoryEx.ITEM, mSortKind = SORT_DN;

    static MyPlayer My => Director.my!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnSort, OnSort);
        _uiInfoPopup.Initialize();
        mUICatTabs = new(_psCatTab, _tgCatRoot);
        mItemSlots = new(_category[InventoryCategoryEx.ITEM]._item.Get<UIPS_ItemSlot>()!, _gridLayout.Object);
        mUIMatItems = new(_category[InventoryCategoryEx.MATERIAL]._item.Get<UIPS_MaterialItem>()!, _gridLayout.Object);
    }

    public override void Show()
    {
        base.Show();
        mItemSlots.Clear();
        mUIMatItems.Clear();
        _scroll.Rewind();
        mUICatTabs.Clear();
        mUICatTabs.Next().Show(InventoryCategoryEx.ITEM, LocalHelper.GetText("UI_TAB_ITEM"), OnSelectToggle);
        mUICatTabs.Next().Show(InventoryCategoryEx.MATERIAL, LocalHelper.GetText("UI_TAB_ARMS"), OnSelectToggle);
        mUICatTabs[mSelectedCategory].Select(true);
        _txtTotalCount.Value = "";
        ReqItemInventoryList.Send(SystemUI.Waiting<AnsItemInventoryList>(ans =>
        {
            if (ans.result != RESULT_CODE.SUCCESS)
                return;
            My.Inventory_UpdateItemList(ans.equipment);
            OnRefeshItemSlotList();
        }));
    }

    public override void Hide()
    {
        _uiInfoPopup.Hide();
        if (isShow && mItemSlots.Count + mUIMatItems.Count > 0)
            My.Inventory_SeeAll();
        base.Hide();
    }

    public void OnClickBackButton()
    {
        if (_uiInfoPopup.isShow)
            _uiInfoPopup.Hide();
        else
            Hide();
    }

    /// <summary>Updates the list of the current tab.</summary>
    public void OnRefeshItemSlotList()
    {
        if (!isShow)
            return;
        mItemSlots.Clear();
        mUIMatItems.Clear();
        var category = _category[mSelectedCategory];
        (_gridLayout.CellSize, _gridLayout.Columns) = (category._cellSize, category._constraintCount);
        if (mSelectedCategory == InventoryCategoryEx.ITEM)
            ListItems();
        else
            ListMaterials();
        int total = mItemSlots.Count + mUIMatItems.Count;
        _txtTotalCount.Value = TextHelper.NumberText(total);
        _txtNoItem.SetActive(total == 0);
        _imgSortUpDown[0].SetActive(mSortKind == SORT_DN);
        _imgSortUpDown[1].SetActive(mSortKind == SORT_UP);
    }

    void ListItems()
    {
        var items =
            from stack in My.equipments
            let row = DataHelper.GetEquipmentData(stack.Key)
            where stack.Value > 0 && row is not null
            select new ItemInfo { mItemEquipment = new() { idx = row.id, cnt = stack.Value }, mSortPriority = row.sortPriority };
        foreach (var item in Sorted(items, static item => item.mSortPriority))
            mItemSlots.Next().ShowInit(item, OnItemInfoPopup);
    }

    void ListMaterials()
    {
        var rows = MateriaHelper.table.Values.SelectMany(static rows => rows)
            .Where(static row => row.id >= MyPlayer.FirstNotableMateria);
        foreach (var row in Sorted(rows, static row => row.sortPriority))
            mUIMatItems.Next().Show(row, My.GetMateriaCount(row.id), false);
        My.Inventory_UpdateItemCount(); // a material that was shown counts as seen
    }

    IEnumerable<T> Sorted<T>(IEnumerable<T> entries, Func<T, int> priority) =>
        mSortKind == SORT_DN ? entries.OrderBy(priority) : entries.OrderByDescending(priority);

    void OnSelectToggle(int index)
    {
        if (index == mSelectedCategory)
            return;
        mSelectedCategory = index;
        _scroll.Rewind();
        OnRefeshItemSlotList();
    }

    void OnSort()
    {
        mSortKind = mSortKind == SORT_UP ? SORT_DN : SORT_UP;
        OnRefeshItemSlotList();
    }

    void OnItemInfoPopup(Equipment stack, Action<int> onDecreaseCnt) =>
        _uiInfoPopup.Show(stack, OnRefeshItemSlotList, onDecreaseCnt);
}
