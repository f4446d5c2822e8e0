using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>
/// The marks of the selected building: a frame around it, its name above, and two buttons while it is being bought.
/// </summary>
public sealed class UI3D_BuildSelect : UIBase
{
    const float arrow_size_factor = 40;

    [Wired] UI3D_BuildSelect_Info _infoItem = null!;
    [Wired] UI3D_BuildSelect_Confirm _confirmItem = null!;
    [Wired] UIRect _arrowRT = null!;
    BuildingActor? mSelectedActor;
    TagAnchor? mSelectedTagAnchor;

    public override void Initialize()
    {
        base.Initialize();
        foreach (var part in (UIBase[])[_infoItem, _confirmItem])
        {
            part.Initialize();
            part.InitView();
        }
    }

    /// <summary>Shows the marks at a building. Level 0 stands for a building that is not built yet.</summary>
    public void Show(BuildingActor actor, TagAnchor anchor, int level)
    {
        if (anchor != mSelectedTagAnchor)
            LeaveAnchor();
        Show();
        Object.SiblingIndex = 0;
        (mSelectedActor, mSelectedTagAnchor) = (actor, anchor);
        _infoItem.Show(actor, level);
        anchor.AddTag(_infoItem.uiStep, _infoItem);
        anchor.Show(true);
        _arrowRT.SizeDelta = new Vector2(actor.bodySize * arrow_size_factor);
        if (Director.town.IsPurchasingBuilding(actor))
            _confirmItem.Show(actor);
        else
            _confirmItem.Hide();
        Follow();
    }

    public override void Hide()
    {
        LeaveAnchor();
        _confirmItem.Hide();
        mSelectedActor = null;
        base.Hide();
    }

    public void Refresh(TownSupervisor.BuildingController ctrl)
    {
        if (ctrl.actor == mSelectedActor)
            _infoItem.Refresh();
    }

    /// <summary>
    /// Finds how far the view must move for the player to reach both buttons of a building that he has put down. Returns false if
    /// he reaches them already.
    /// </summary>
    public bool FindWayToButtons(out Vector3 way)
    {
        Follow();
        return _confirmItem.FindWayToButtons(out way);
    }

    void LeaveAnchor()
    {
        mSelectedTagAnchor?.RemoveTag(_infoItem.uiStep, _infoItem, Object);
        mSelectedTagAnchor?.Leave();
        mSelectedTagAnchor = null;
    }

    protected override void OnLateFrame() => Follow();

    void Follow()
    {
        if (mSelectedActor.Exists() && mSelectedActor.Object.Position != Object.Position)
            Object.Position = mSelectedActor.Object.Position;
    }
}

/// <summary>The name and level of the selected building.</summary>
public sealed class UI3D_BuildSelect_Info : UI3DBase
{
    [Wired] Text _txtName = null!;
    [Wired] Text _txtLevel = null!;
    BuildingActor? mSelectedActor;
    bool mIsSelectedFromShop;

    public override void Initialize()
    {
        base.Initialize();
        uiStep = TagAnchor._TIMER_;
    }

    public void Show(BuildingActor? actor, int level)
    {
        if (actor is null)
            return;
        Show();
        mSelectedActor = actor;
        mIsSelectedFromShop = Director.town.IsPurchasingBuilding(actor);
        Write(level);
    }

    public void Refresh() => Write(mSelectedActor!.buildingData.lv);

    void Write(int level)
    {
        _txtName.Value = LocalHelper.GetText(mSelectedActor!.buildingData.nameKey);
        _txtLevel.Value = level == 0 ? LocalHelper.GetText("STATE_BUILD") : LocalHelper.GetTextFormat("STATE_LEVEL", level);
    }

    protected override void OnLateFrame()
    {
        bool isStill = mSelectedActor is null || !Director.IsDragging(mSelectedActor);
        _txtName.Object.SetActive(isStill);
        _txtLevel.Object.SetActive(isStill && !mIsSelectedFromShop);
    }
}

/// <summary>
/// The buttons to confirm or cancel, before a building that is being bought. It can be confirmed only at a valid place.
/// </summary>
public sealed class UI3D_BuildSelect_Confirm : UI3DBase
{
    /// <summary>The widths that the town's counters and menus take at the edges of the screen.</summary>
    const float BesideTown = 100, AboveTown = 130, BelowTown = 155;

    [Wired] SceneObject _objAnchor = null!;
    [Wired] Button _btnOK = null!;
    [Wired] Button _btnCancel = null!;
    BuildingActor? mSelectedActor;

    static bool IsTaught => Director.tutorial.tutorialUseStepId == TutorialStep.NewStep3;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnOK, _OnOK);
        AddListenerToButton(_btnCancel, _OnCancel);
    }

    public void Show(BuildingActor actor)
    {
        Show();
        mSelectedActor = actor;
        _objAnchor.LocalPosition = new Vector3(0, 0, -(actor.bodySize + 1));
        if (IsTaught)
            Director.tutorial.SetTutorialArrow2D(_btnOK.Object, is3D: true);
    }

    /// <summary>
    /// Finds the shortest way by which the view must move for both buttons to lie between the pages. Returns false if neither a
    /// page nor the edge of the screen covers any of them.
    /// </summary>
    public bool FindWayToButtons(out Vector3 way)
    {
        var view = Director.cam.ctrl;
        Vector2 low = new(float.MaxValue), high = new(float.MinValue), screen = view.main.TargetSize;
        Span<Vector3> points = stackalloc Vector3[5]; // the corners and the middle of a button
        bool isCovered = false;
        foreach (var button in (ReadOnlySpan<Button>)[_btnOK, _btnCancel])
        {
            button.Object.Get<UIRect>()!.GetWorldCorners(points);
            points[4] = (points[0] + points[2]) / 2;
            foreach (var place in points)
            {
                var seen = view.main.WorldToScreenPoint(place);
                var point = new Vector2(seen.X, seen.Y);
                (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
                isCovered |= Vector2.Clamp(point, Vector2.Zero, screen) != point || IsPageAt(point);
            }
        }
        var edge = new Vector2(BesideTown, BelowTown) * Director.canvas2D.Scale;
        var farEdge = screen - new Vector2(BesideTown, AboveTown) * Director.canvas2D.Scale;
        var middle = (low + high) / 2;
        var free = middle + Vector2.Max(edge - low, Vector2.Zero) + Vector2.Min(farEdge - high, Vector2.Zero);
        float height = points[4].Y;
        way = view.GetRayPos(new Vector3(middle, 0), height, out var from)
            && view.GetRayPos(new Vector3(free, 0), height, out var to) ? from - to : default;
        return isCovered;
    }

    bool IsPageAt(Vector2 point) =>
        Stage.Parts.Get<Pointers>().MakeEvent(point).Hit.Object is { } thing && Canvas.Above(thing) is { IsInWorld: false };

    void _OnOK() => Director.town.PurchaseBuildingData_Confirm(mSelectedActor);

    static void _OnCancel()
    {
        Director.town.PurchaseBuildingData_Cancel();
        if (!IsTaught)
            return;
        Director.tutorial.subStepCurr = 0;
        Director.tutorial.subStepCancel = true;
        Director.tutorial.GeneralTutorialStart();
    }

    protected override void OnLateFrame()
    {
        bool isStill = mSelectedActor is null || !Director.IsDragging(mSelectedActor);
        _btnOK.Object.SetActive(isStill && mSelectedActor is { isStabled: true });
        _btnCancel.Object.SetActive(isStill);
        var eye = Angles.Of(Director.cam.ctrl.rotation);
        Object.LocalEulerAngles = new Vector3(0, eye.Y, 0);
        _objAnchor.LocalEulerAngles = new Vector3(eye.X, 0, 0);
    }
}
