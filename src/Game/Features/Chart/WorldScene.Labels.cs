/*
 * Keeps the labels of the chart's spawned islands and lets a pointer on an island stand for its
 * label's button. Init_3DUI hands Chart the callbacks that add, remove and move labels. The
 * raycaster reads the same list, so an island can be hit only while it has a label.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The labels of the islands. They lie on the canvas in the world, below an object that turns with the drum.</summary>
public sealed partial class WorldScene
{
    /// <summary>
    /// Shared by reference with the raycaster, so change it in place.
    /// </summary>
    readonly List<UI3D_WorldMapNew> mWorldMap3dUis = [];
    UI3D_WorldMapNew? mWorldMap3D;
    SceneObject? mWorldUiParentObj;

    /// <summary>The label of an island; null while the island is far away.</summary>
    public UI3D_WorldMapNew? FindWorldMap3DUI(uint id) => mWorldMap3dUis.Find(label => label.id == id);

    /// <summary>
    /// Returns the id itself if the label exists, else 0.
    /// </summary>
    public uint GetWorldMap3DUI_ID(uint id) => FindWorldMap3DUI(id)?.id ?? 0;

    void Init_3DUI()
    {
        if (mWorldUiParentObj is null)
        {
            mWorldUiParentObj = ObjectHelper.CreateObject(Director.canvas3DTM, "WorldMap3DUI");
            mWorldUiParentObj.Add(new IslandRaycaster { Labels = mWorldMap3dUis });
        }
        if (mWorldMap3D is null)
        {
            mWorldMap3D = Director.ui.GetUI<UI3D_WorldMapNew>("ui_3worldMap");
            mWorldMap3D?.CreatePool(0);
        }
        Chart.OnSpawnWorldMap3DUI ??= SpawnWorldMap3DUI;
        Chart.OnDeSpawnWorldMap3DUI ??= DespawnWorldMap3DUI;
        Chart.OnUpdateWorld3dUI = UpdateWorldMapUIs;
    }

    void SpawnWorldMap3DUI(WorldStage stage)
    {
        // Without a template or a free label the island stays unlabelled.
        if (mWorldMap3D?.Spawn(mWorldUiParentObj) is not { } label)
            return;
        label.InitShow(stage);
        mWorldMap3dUis.Add(label);
        // The arrow points at the first label in the list, which need not be the new one.
        if (Tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.NewStep6)
            Tutorial.SetTutorialArrow2D(mWorldMap3dUis[0].pointTM, true);
    }

    void DespawnWorldMap3DUI(WorldStage stage)
    {
        if (FindWorldMap3DUI(stage.dataID) is not { } label)
            return;
        label.Hide();
        label.Despawn();
        mWorldMap3dUis.Remove(label);
    }

    void UpdateWorldMapUIs()
    {
        // The parent takes the drum's place and rotation before the labels follow.
        if (Chart.world?.WorldTM is not { } drum)
            return;
        (mWorldUiParentObj!.Position, mWorldUiParentObj.Rotation) = (drum.Position, drum.Rotation);
        foreach (var label in mWorldMap3dUis)
            label.FollowDrum();
    }
}

/// <summary>Finds the island of the chart that is seen under a pointer, for which the button on its label stands.</summary>
public sealed class IslandRaycaster : Raycaster
{
    public IReadOnlyList<UI3D_WorldMapNew> Labels { get; init; } = [];

    public override void Raycast(PointerEvent e, List<PointerHit> hits)
    {
        // Hits that were found earlier take precedence over islands.
        if (hits.Count > 0 || !Director.canvas3D.TakesPointers)
            return;
        var ray = Director.cam.ctrl.main.ScreenPointToRay(e.Position);
        var (nearest, found) = (float.MaxValue, default(UI3D_WorldMapNew));
        for (int i = 0; i < Labels.Count; i++)
        {
            // Keeps the nearest island, as others may lie behind it: of distances 12 and 9, 9
            // wins.
            if (Labels[i].IsIslandHit(ray, out float distance) && distance < nearest)
                (nearest, found) = (distance, Labels[i]);
        }
        if (found is not null)
            hits.Add(new PointerHit(found.button));
    }
}
