using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The card of an arm: its cost in a battle, its level, and the progress of the materials for the next one.</summary>
public sealed class UI2D_Armory_Arms : UI2D_Armory.Item
{
    [Wired] ImageSet _imgBp = null!;
    [Wired] UIColorGroup _clgBPTxt = null!;
    [Wired] Text _txtBp = null!, _txtLv = null!, _txtNeedLv = null!, _txtNeedLvHaveMaterial = null!, _materiaCount = null!;
    [Wired] SceneObject _objLv = null!, _objNeedLv = null!, _sliderNeedLvHaveMaterial = null!, _objNoLevelUp = null!;
    [Wired] SceneObject _objMateriaInfo = null!, _materiaFull = null!;
    [Wired] Slider _prgMateria = null!;
    [Wired] Image _prgImgMateria = null!;
    [Wired] IconSet _icnMateria = null!;

    protected override void InitItem()
    {
        var arm = itemInfo.armsInfo!;
        SetPicture(arm.curData.sid, DataHelper.GetGradeIndex(arm.curData), isOnlyShape: !arm.isUnlocked);
        _imgBp.Apply(0);
        _clgBPTxt.Apply(0);
        _txtBp.Value = TextHelper.NumberText(arm.curData.requiredBP);
        _txtLv.Value = TextHelper.GetArmsLevel(arm);
        _objLv.SetActive(arm.isUnlocked);
        _objNeedLv.SetActive(!arm.isUnlocked);
        _objNoLevelUp.SetActive(arm is { isUnlocked: true, isMaxLevel: false, isSatisfyBuilding: false });

        var part = DataHelper.GetMateriaData(arm.nxtData?.materialId?.FirstOrDefault() ?? 0);
        int count = part is null ? 0 : Director.my!.GetMateriaCount(part.id);
        _sliderNeedLvHaveMaterial.SetActive(!arm.isUnlocked && count > 0);
        if (!arm.isUnlocked)
        {
            _txtNeedLv.Value = Needs(DataHelper.GetActorData(arm.reqBuildingID, 1), arm.reqBuildingLv);
            _txtNeedLvHaveMaterial.Value = TextHelper.NumberText(count);
        }
        else if (part is not null)
            SetMateria(part, count, arm.nxtData!.materialCost![0], arm.isUpgradable);
    }

    void SetMateria(MaterialData data, int count, int need, bool upgradable)
    {
        _icnMateria.Apply(data.sid!);
        _materiaCount.Value = TextHelper.SlashNumberText(count, need);
        _prgMateria.Value = count >= need ? 1 : (float)count / need;
        _prgImgMateria.Colour = _prgImgMateria.Object.Get<ColorSet>()!.Get(count >= need ? 1 : 0);
        _materiaFull.SetActive(upgradable);
    }

    protected override void SetButtons(bool open)
    {
        base.SetButtons(open);
        _objMateriaInfo.SetActive(!open && itemInfo.armsInfo is { isUnlocked: true, nxtData.materialId.Length: > 0 });
        _btnChange.IsInteractable = !Director.tutorial.isGeneralTutorialState;
    }
}

/// <summary>The card of a skill, with the number of uses that are left.</summary>
public sealed class UI2D_Armory_Skill : UI2D_Armory.Item
{
    [Wired] Text _txtCount = null!;

    protected override void InitItem()
    {
        var skill = itemInfo.equipmentData!;
        SetPicture(skill.sid, DataHelper.GetGradeIndex(skill), isOnlyShape: itemInfo.equipmentCount < 1);
        _txtCount.Value = TextHelper.NumberText(itemInfo.equipmentCount);
    }
}
