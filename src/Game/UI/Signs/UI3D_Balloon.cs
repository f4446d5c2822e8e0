using Orvo.Runtime;
using static Orvo.Game.TownSupervisor;

namespace Orvo.Game;

/// <summary>
/// A kind of balloon of which the town has only one. It knows its building while it is shown, and passes taps on to that.
/// </summary>
public abstract class UI3D_Balloon : UI3DBase
{
    [Wired] Button _btn = null!;
    BuildingController? mCtrl;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btn, ClickAnchor);
    }

    public BuildingController? GetActorControl() => mCtrl;

    protected void Show(BuildingController ctrl)
    {
        Show();
        mCtrl = ctrl;
    }

    public override void Hide()
    {
        mCtrl = null;
        base.Hide();
    }
}

/// <summary>A balloon with one line of text over a building.</summary>
public sealed class UI3D_BalloonTextOnly : UI3D_Balloon
{
    [Wired] Text _text = null!;

    /// <summary>Shows the text of a key.</summary>
    public void Show(BuildingController ctrl, string text)
    {
        Show(ctrl);
        _text.Value = LocalHelper.GetText(text);
    }
}

/// <summary>
/// The balloon over the armory: arms that the player has not looked at yet, or a mark that some can be upgraded.
/// </summary>
public sealed class UI3D_BalloonNew : UI3D_Balloon
{
    [Wired] SceneObject _objUpgrade = null!;
    [Wired] UI3D_BalloonNew_ArmsItem _armsItem = null!;

    public override void Initialize()
    {
        base.Initialize();
        _armsItem.InitView();
    }

    public void Show(BuildingController ctrl, ArmoryState state)
    {
        Show(ctrl);
        UpdateState(state);
    }

    public void UpdateState(ArmoryState state)
    {
        _objUpgrade.SetActive(state == ArmoryState.Upgradable);
        if (state == ArmoryState.NeverSeen)
            _armsItem.InitShow([.. Director.town.armsInfos.Values.Where(static info => info.isNeverSeen)]);
        else
            _armsItem.Hide();
    }
}

/// <summary>Shows several arms in turn, controlled by its motion.</summary>
public sealed class UI3D_BalloonNew_ArmsItem : UIBase
{
    [Wired] IconSet _icon = null!;
    [Wired] UIAniEventListener _aniEventListener = null!;
    ArmsInfo[] mInfos = [];
    int mIndex;

    public override void Initialize()
    {
        base.Initialize();
        _aniEventListener.SetEvent("armsChange", OnChange);
    }

    public void InitShow(ArmsInfo[] infos)
    {
        Initialize();
        Show();
        (mInfos, mIndex) = (infos, 0);
        OnChange();
    }

    public void OnChange()
    {
        if (mInfos.Length == 0)
            return;
        _icon.Apply(mInfos[mIndex].curData.sid!);
        mIndex = (mIndex + 1) % mInfos.Length;
    }
}
