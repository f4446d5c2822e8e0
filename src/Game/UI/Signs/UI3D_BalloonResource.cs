using Orvo.Runtime;
using static Orvo.Game.TownSupervisor;

namespace Orvo.Game;

/// <summary>The balloon of a harvest. While the store is full it says so, and taps go through it to the building.</summary>
public sealed class UI3D_BalloonResource : UI3DBase
{
    const int btn_normal = 0, btn_max = 1;

    [Wired] Button _btn = null!;
    [Wired] ImageSet _imgBtn = null!;
    [Wired] IconSet _icon = null!;
    [Wired] ColorSet _clrStIcon = null!;
    [Wired] SceneObject _objFull = null!;
    List<Graphic>? _mGraphics;
    BuildingController? mCtrl;
    int? mIconState;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btn, Collect);
        _mGraphics ??= Object.GetAllInChildren<Graphic>(inactiveToo: true);
    }

    public void Show(BuildingController ctrl)
    {
        Wake();
        Show();
        (mCtrl, mIconState) = (ctrl, null);
        var data = ctrl.info.data;
        _icon.Apply(ctrl.buildingType == BUILDING_TYPE.EQUIP
            ? DataHelper.GetEquipmentData(data.produceEquipId)?.sid ?? ""
            : ResHelper.IconName(data.produceResource));
        UpdateState();
    }

    /// <summary>Updates the balloon by whether the store has room.</summary>
    public void UpdateState()
    {
        int state = mCtrl is null || Director.town.IsStorageEnough(mCtrl) ? btn_normal : btn_max;
        if (state == mIconState)
            return;
        mIconState = state;
        _imgBtn.Apply(state);
        _objFull.SetActive(state == btn_max);
        _icon.uiImg.Colour = _clrStIcon[state];
        foreach (var graphic in _mGraphics!)
            graphic.IsTarget = state == btn_normal;
    }

    public override void HideAndDespawn()
    {
        mCtrl = null;
        base.HideAndDespawn();
    }

    void Collect()
    {
        Director.town.BuildingHarvest(mCtrl, withAllSameType: true);
        Director.selection = null;
    }

    protected override void OnEachFrame()
    {
        _btn.Object.SetActive(!Director.tutorial.isGeneralTutorialState);
        bool isUsable = mIconState == btn_normal && !Director.tutorial.isPartTutorialState;
        if (_btn.IsInteractable != isUsable)
            _btn.IsInteractable = isUsable;
        if (mCtrl is not null)
            SetView(!Director.IsDragging(mCtrl.actor));
    }
}
