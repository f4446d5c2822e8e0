using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The label in front of an island of the chart: its name, and a lock or its stars. A tap on the label or the island opens the
/// page of its battle.
/// </summary>
public sealed class UI3D_WorldMapNew : UI3DBase
{
    /// <summary>
    /// The angles on the drum between which labels fade. Labels are drawn over everything, so they must be gone before their
    /// island sinks behind the horizon.
    /// </summary>
    const float FadesFrom = 30, FadesTo = 36;

    /// <summary>The smallest height of a name as a share of the picture's height, however far away its island is.</summary>
    const float LeastNameHeight = 13f / 720;

    const string unlockSID = "unlock";

    /// <summary>Reports a press at once, whether or not it becomes a click.</summary>
    public sealed class PressedButton : Component, IPointerDown
    {
        Action? mOnPressed;

        public void Init(Action onpressed) => mOnPressed = onpressed;

        public void OnPointerDown(PointerEvent e) => mOnPressed?.Invoke();
    }

    [Wired] SceneObject _iconObj = null!, _starObj = null!, _pointTM = null!, _imgLock = null!;
    [Wired] Button _btnIsland = null!;
    [Wired] Text _txtName = null!;
    [Wired] ImageSet[] _imgStars = [];
    [Wired("body")] CanvasGroup mBody = null!;
    [Wired("_btnIsland")] Animator mPlate = null!;
    WorldStage? mStage;

    public uint id { get; set; }

    /// <summary>Whether the stage can be played.</summary>
    public bool openStage { get; set; }

    public int starPoint { get; private set; }

    /// <summary>The object that takes the clicks on the label and on the island.</summary>
    public SceneObject button => _btnIsland.Object;

    /// <summary>The object at which arrows point.</summary>
    public SceneObject pointTM => _pointTM;

    public Vector3 iconPosition => _iconObj.Position;

    static WorldSupervisor Chart => Director.worldSupervisor;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnIsland, OnBtnIsland);
        (_btnIsland.Object.Get<PressedButton>() ?? _btnIsland.Object.Add<PressedButton>()).Init(OnBtnPressedIsland);
    }

    public void InitShow(WorldStage stage)
    {
        Initialize();
        Show();
        (id, mStage) = (stage.dataID, stage);
        (Object.Position, Object.Rotation) = (stage.Object.Position, stage.Object.Rotation);
        mBody.Object.Position = stage.tag.Position;
        SetInfo();
        FollowDrum();
    }

    /// <summary>
    /// Finds the distance at which a ray meets the island. Returns false if it passes by, or if the island is behind the horizon.
    /// </summary>
    public bool IsIslandHit(in Ray ray, out float distance)
    {
        distance = 0;
        return mBody.Alpha > 0 && mStage!.IsHit(ray, out distance);
    }

    /// <summary>Keeps the label facing the camera as the drum turns.</summary>
    public void FollowDrum()
    {
        mBody.Object.Rotation = Director.cam.ctrl.rotation;
        mBody.Alpha = float.Clamp((FadesTo - (mStage!.drgee - Chart.world!.WorldMapRotationX)) / (FadesTo - FadesFrom), 0, 1);
        mBody.BlocksPointers = mBody.Alpha > 0.5f;
        KeepLegible();
    }

    void KeepLegible()
    {
        var camera = Director.cam.ctrl;
        float distance = Vector3.Dot(mBody.Object.Position - camera.position, camera.forward);
        float picture = 2 * distance * MathF.Tan(float.DegreesToRadians(camera.fieldOfView) / 2);
        float name = _txtName.Size * mBody.Object.LossyScale.Y;
        mPlate.Object.LocalScale = new Vector3(float.Max(1, LeastNameHeight * picture / name));
    }

    public void SetInfo()
    {
        var (row, record) = (DataHelper.GetWorldmapData(id)!, Director.my!.FindStageInfo(id));
        SetStarPointUI(starPoint = record?.checkedStar ?? 0);
        SetOpen(id == 1 || record is not null
            || !Chart.nextOpenStageIDs.Contains(id) && Chart.IsPreLevelStageClearCheck(Chart.worldMapCurLevel, id)
            && WorldSupervisor.IsWayOpen(row));
        _txtName.Value = $"{row.level}. {LocalHelper.GetText(row.nameSid)}";
    }

    public void SetStarPointUI(int starPoint)
    {
        for (int i = 0; i < _imgStars.Length; i++)
            _imgStars[i].Apply(i < starPoint ? 1 : 0);
    }

    /// <summary>Plays the unlocking of a stage: the lock springs off, and the island hops.</summary>
    public void StageOpen()
    {
        if (!openStage)
            mPlate.SetTrigger(unlockSID);
        SetStarPointUI(0);
        SetOpen(true);
        mStage?.PlayClickAction();
    }

    /// <summary>Shows a higher number of stars, and adds them to the level's total.</summary>
    public void StageClear(int starPoint)
    {
        if (this.starPoint >= starPoint)
            return;
        Chart.totalStarPoint[Chart.worldMapCurLevel] += starPoint - this.starPoint;
        SetStarPointUI(this.starPoint = starPoint);
    }

    public void OnBtnPressedIsland() => mStage?.PlayClickAction();

    public void OnBtnIsland()
    {
        bool isHeldBack = Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep6 && id != 1;
        if (openStage && !isHeldBack && !Chart.IsWorldMapPressed)
            WorldScene.OpenPveMatch(id);
    }

    void SetOpen(bool isOpen)
    {
        openStage = isOpen;
        _starObj.SetActive(isOpen);
        _imgLock.SetActive(!isOpen);
    }
}
