using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The data of a stack of items in the bag.</summary>
public sealed class ItemInfo
{
    public Equipment mItemEquipment;
    public int mSortPriority;
}

/// <summary>A stack of items in the bag; marked while the player has more of them than was last seen.</summary>
public sealed class UIPS_ItemSlot : UIBase
{
    [Wired] Button _getButton = null!;
    [Wired] IconSet _itemIcon = null!;
    [Wired] ImageSet _itemBg = null!;
    [Wired] Text _count = null!;
    [Wired] SceneObject _new = null!;
    ItemInfo mItemSlotInfo = null!;

    /// <summary>Called with the stack that was tapped, and a callback for the number that is left after some were used.</summary>
    Action<Equipment, Action<int>>? onItemInfo;

    Equipment Stack => mItemSlotInfo.mItemEquipment;

    public void ShowInit(ItemInfo itemSlotInfo, Action<Equipment, Action<int>>? onItemInfoPopup)
    {
        Show();
        onItemInfo = onItemInfoPopup;
        AddListenerToButton(_getButton, OnSelect);
        RefreshInfo(itemSlotInfo);
    }

    public void RefreshInfo(ItemInfo itemSlotInfo)
    {
        mItemSlotInfo = itemSlotInfo;
        if (DataHelper.GetEquipmentData(Stack.idx) is { } row)
        {
            _itemIcon.Apply(row.sid ?? "");
            _itemBg.Apply(DataHelper.GetGradeIndex(row));
        }
        SetCount();
        NewCheck();
    }

    public void SetCount() => _count.Value = TextHelper.NumberText(Stack.cnt);

    public void NewCheck() => _new.SetActive(Director.my!.Inventory_AlramLoad(0, Stack.idx) < Stack.cnt);

    public void OnSelect()
    {
        Director.my!.Inventory_AlramSave(0, Stack.idx, Stack.cnt);
        Director.my.Inventory_UpdateItemCount();
        onItemInfo?.Invoke(Stack, OnDecreaseCnt);
        NewCheck();
    }

    public void OnDecreaseCnt(int count)
    {
        mItemSlotInfo.mItemEquipment.cnt = count;
        Director.my!.Inventory_AlramSave(0, Stack.idx, count);
        SetCount();
    }
}

/// <summary>A material in the bag. Its mark is shown only once: a material that was shown counts as seen.</summary>
public sealed class UIPS_MaterialItem : UIBase
{
    [Wired] ImageSet _imgSetBack = null!;
    [Wired] IconSet _imgIcon = null!;
    [Wired] UIColorGroup _colorGroupNum = null!;
    [Wired] Text _txtNum = null!;
    [Wired] SceneObject _objLock = null!;
    [Wired] SceneObject _new = null!;

    public MaterialData dtMaterial { get; private set; } = null!;

    /// <summary>Whether the lock is shown, which is the opposite of the name.</summary>
    public bool isUnlocked { get; private set; }

    public void Show(MaterialData dtMat, int count, bool isUnlocked)
    {
        Show();
        Refresh(dtMat, count, isUnlocked);
    }

    public void Refresh(MaterialData dtMat, int count, bool isUnlocked)
    {
        (dtMaterial, this.isUnlocked) = (dtMat, isUnlocked);
        _imgIcon.Apply(dtMat.sid ?? "", IconHelper.Type.Image0);
        _txtNum.Value = TextHelper.NumberText(count);
        _colorGroupNum.Apply(count == 0 ? 1 : 0);
        _imgSetBack.Apply(DataHelper.GetGradeIndex(dtMat));
        _objLock.SetActive(isUnlocked);
        NewCheck();
    }

    public void NewCheck()
    {
        var my = Director.my!;
        int count = my.GetMateriaCount(dtMaterial.id);
        _new.SetActive(my.Inventory_AlramLoad(1, dtMaterial.id) < count);
        if (_new.Active)
            my.Inventory_AlramSave(1, dtMaterial.id, count);
    }
}
