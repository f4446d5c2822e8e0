using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UI2D_BuildSelect : UIToolBase
{
    public void Show(TownSupervisor.BuildingController ctrl, Action<SceneObject> onclick) { }
    public void Show(MapSectionObject section, Action<SceneObject> onclick) { }
    public void Show(UnitActor unit, Action<SceneObject> onclick) { }
    public void Refresh(TownSupervisor.BuildingController? ctrl) { }
}

public sealed partial class UI2D_Resources : UIMainBase
{
    public void Show(bool firstOpen, bool overlayDefault, bool deactiveGem) { }
    public void ShowZephCoin() { }
    public void RestoreDefault() { }
}

public sealed partial class UI2D_User : UIMainBase
{
    public void Refresh() { }
}

public sealed partial class UI2D_UnLockArms : UIPopupBase
{
    public void Show(uint[] ids) { }
}
