using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The laboratory: all materials, the selected one, and the amount of it to make.</summary>
public sealed partial class UI2D_MaterialLab : UIPopupBase
{
    [Wired] UI2D_MaterialLab_Item _matItem = null!;
    [Wired] SceneObject _missileTransform = null!, _unitTransform = null!, _planeTransform = null!;
    [Wired] Button _btnClose = null!;
    [Wired] ImageSet _imgSetBack = null!;
    [Wired] IconSet _iconSetMaterial = null!;
    [Wired] UIColorGroup _colorGroupMaterialBack = null!, _colorGroupNum = null!;
    [Wired] Text _txtMatTitle = null!, _txtMatDesc = null!, _txtNum = null!;
    [Wired] ImageSet[] _imgSetUseArms = [];
    [Wired] IconSet[] _iconUseArms = [];

    /// <summary>The lists of materials for missiles, troops and planes.</summary>
    ItemList<UI2D_MaterialLab_Item>[] mGroups = [];

    /// <summary>The selected material; null while the laboratory can make none at all.</summary>
    MaterialData? mData;

    static MyPlayer My => Director.my!;

    IEnumerable<UI2D_MaterialLab_Item> Items => mGroups.SelectMany(group => group.Shown);

    public override void Initialize()
    {
        base.Initialize();
        mGroups = [new(_matItem, _missileTransform), new(_matItem, _unitTransform), new(_matItem, _planeTransform)];
        AddListenerToButton(_btnClose, Hide);
        InitializeCraft();
    }

    public override void Show() => Show(null, 0);

    /// <summary>Opens the page with a material selected, and the missing amount set.</summary>
    public void Show(MaterialData? data, int lackAmount)
    {
        base.Show();
        Director.town.onChangeArmsInfo -= ShowStores; // it may be open already
        Director.town.onChangeArmsInfo += ShowStores;
        mData = null;
        Refresh();
        SelectTarget(data, lackAmount);
    }

    public override void Hide()
    {
        base.Hide();
        Director.town.onChangeArmsInfo -= ShowStores;
        Director.my?.curWorkbenchMatId = 0;
    }

    /// <summary>
    /// Updates the player's gold and materials. The resource bar leads to the shop, where the player can get more.
    /// </summary>
    void ShowStores()
    {
        Refresh();
        SelectTarget(mData);
    }

    public void Refresh()
    {
        foreach (var list in mGroups)
            list.Clear();
        int group = 0;
        foreach (var material in MateriaHelper.table.Values.SelectMany(grade => grade))
        {
            if (material.materialType != METERIAL_TYPE.UNKNOWN)
                group = material.materialType - METERIAL_TYPE.MISSILE;
            mGroups[group].Next().Show(material, My.GetMateriaCount(material.id), IsLocked(material), OnSelect);
        }
    }

    static bool IsLocked(MaterialData material) => (My.labInfo?.level ?? 0) < material.productionUnlockLabLv;

    void OnSelect(UI2D_MaterialLab_Item item) => SelectTarget(IsBusy ? mData : item.matData);

    /// <summary>
    /// Selects a material. If it is locked, the selection stays, or the first material that can be made is selected.
    /// </summary>
    /// <param name="matData">The preferred material; null for none.</param>
    /// <param name="amount">The amount to make; 0 leaves it unchanged.</param>
    public void SelectTarget(MaterialData? matData, int amount = 0)
    {
        if (matData is not null && IsLocked(matData))
        {
            string lab = LocalHelper.GetText(DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.LAB)?.nameKey);
            Director.ui.Refuse(LocalHelper.GetTextFormat("COMMON_LEEDLV_L_UNLOCK", matData.productionUnlockLabLv, lab), true);
            (matData, amount) = (null, 0);
        }
        mData = matData ?? mData ?? MateriaHelper.table.Values.SelectMany(grade => grade).FirstOrDefault(row => !IsLocked(row));
        foreach (var item in Items)
            item.SetChosen(item.matData == mData);
        if ((mData ?? MateriaHelper.GetFirst()) is not { } shown)
            return;
        SetDetails(shown);
        SetAmount(shown, amount >= 1 ? amount : mMakingAmount);
    }

    void SetDetails(MaterialData material)
    {
        int grade = DataHelper.GetGradeIndex(material);
        _txtMatTitle.Value = LocalHelper.GetText(material.nameSid);
        _txtMatDesc.Value = LocalHelper.GetText(material.descSid);
        UI2D_MaterialLab_Item.ShowCount(My.GetMateriaCount(material.id), _txtNum, _colorGroupNum);
        _iconSetMaterial.Apply(material.sid!);
        _imgSetBack.Apply(grade);
        _colorGroupMaterialBack.Apply(grade);
        foreach (var (i, frame) in _imgSetUseArms.Index())
        {
            var arm = DataHelper.GetActorData(material.useArmsId?.ElementAtOrDefault(i) ?? 0, 1);
            frame.Object.SetActive(arm is not null);
            frame.Apply(grade);
            _iconUseArms[i].Apply(arm?.sid ?? "");
        }
    }
}

/// <summary>A material in the laboratory's list.</summary>
public sealed class UI2D_MaterialLab_Item : UIBase
{
    const int MostShown = 9999;

    [Wired] Toggle _tglMaterial = null!;
    [Wired] ImageSet _imgSetBack = null!;
    [Wired] IconSet _imgIcon = null!;
    [Wired] UIColorGroup _colorGroupNum = null!;
    [Wired] Text _txtName = null!, _txtNum = null!;
    [Wired] SceneObject _objSelect = null!, _objLock = null!;

    public MaterialData matData { get; private set; } = null!;

    public void Show(MaterialData data, int count, bool isLocked, Action<UI2D_MaterialLab_Item> selectTarget)
    {
        matData = data;
        _txtName.Value = LocalHelper.GetText(data.nameSid);
        _txtNum.Object.SetActive(!isLocked);
        _imgIcon.Apply(data.sid!);
        _imgSetBack.Apply(DataHelper.GetGradeIndex(data));
        _objLock.SetActive(isLocked);
        ShowCount(count, _txtNum, _colorGroupNum);
        AddListenerToToggle(_tglMaterial, isOn =>
        {
            if (isOn)
                selectTarget(this);
        });
    }

    public void SetChosen(bool isChosen)
    {
        _tglMaterial.SetWithoutEvent(isChosen);
        _objSelect.SetActive(isChosen);
    }

    internal static void ShowCount(int count, Text text, UIColorGroup colours)
    {
        text.Value = TextHelper.NumberText(int.Min(count, MostShown));
        colours.Apply(count == 0 ? 1 : 0);
    }
}
