using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An arrow that points down at an object on the island.</summary>
public sealed class UI3D_TutoralArrow : UI3DBase
{
    /// <summary>The id of the object at which the arrow points.</summary>
    public uint tagetId { get; private set; }

    public void Show(uint tagetId)
    {
        this.tagetId = tagetId;
        Show();
    }

    protected override void OnEachFrame() => FaceCamera(Object);
}

/// <summary>A balloon that shows which kind of defence belongs at a place.</summary>
public sealed class UI3D_TutoralBalloon : UI3DBase
{
    [Wired("img_bg")] ImageSet mImgSet = null!;

    public Vector3 buildingPos { get; private set; }

    public void Initialize(Vector3 buildingPos, DEFENSE_TYPE type)
    {
        Initialize();
        mImgSet.Apply(type == DEFENSE_TYPE.GUN ? 0 : 1);
        this.buildingPos = buildingPos;
    }

    protected override void OnEachFrame() => FaceCamera(Object);
}
