using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Renders 3D pictures for pages: one model on a turntable far from the island, the town from above for a layout slot, and the
/// chests that open. All pages share the one turntable, and so show the model that was requested last.
/// </summary>
public static class Render3DHelper
{
    public const int texture_high_width = 512, texture_high_height = 512, texture_low_width = 256, texture_low_height = 256;
    public const int texture_depth = 24;
    public const float camera_fov = 20, camera_near = 1, camera_far = 50;
    public const string culling_mask = "RenderTextureTarget";
    public const string stage_go_name = "RenderStage", stage_anchor_name = "Anchor", stage_camera_name = "Camera";
    public const string mapsave_go_name = "MapSave", map_camera_name = "MapCamera";
    public const int MapWidth = 256, MapHeight = 128;

    /// <summary>The turntable with its camera.</summary>
    sealed class Preview
    {
        public readonly SceneObject Stage = new(stage_go_name) { Position = new Vector3(10000, 0, 0) };
        public readonly SceneObject Anchor;
        public readonly Camera Camera;
        public SceneObject? Model;
        public (string, string) AssetName;
        public int Holders;

        public Preview()
        {
            Camera = MakeCamera(stage_camera_name, Stage, LayerHelper.RENDER_TEXTURE, camera_near, camera_far);
            Anchor = new SceneObject(stage_anchor_name, Stage);
        }
    }

    sealed class State
    {
        public Preview? Preview;
        public Camera? MapCamera;
        public readonly Dictionary<uint, SceneObject> Chests = [];
    }

    static State Own => GameContext.Of<State>();

    /// <summary>Renders the live picture of an actor's model, turned by an angle. The caller must release it.</summary>
    public static RenderTexture CreateRenderTexture(ActorData data, float defAngle, bool needRotate = false, bool enemy = false)
    {
        var preview = Own.Preview ??= new Preview();
        preview.Stage.SetActive(true);
        BuildModel(preview, data);
        SkipDrop(preview.Model);
        SetRotate(defAngle);
        if (needRotate)
            (preview.Anchor.Get<AutoRotate>() ?? preview.Anchor.Add<AutoRotate>()).SetRotate(true);
        preview.Holders++;
        return Options.Graphic == 1
            ? Draw(preview.Camera, texture_high_width, texture_high_height)
            : Draw(preview.Camera, texture_low_width, texture_low_height);
    }

    /// <summary>
    /// Puts troops on the ground at once. They begin high in the sky whenever they are activated, which a picture must not show.
    /// </summary>
    public static void SkipDrop(SceneObject? model) => model?.Get<Animator>()?.Play("Blank", layer: 2);

    public static void SetRotate(float defAngle) => Own.Preview?.Anchor.LocalEulerAngles = new Vector3(0, defAngle, 0);

    /// <summary>
    /// Releases the picture. After the last user the camera is switched off; model and texture are kept for reuse.
    /// </summary>
    public static void ReleaseRenderTexture()
    {
        if (Own.Preview is not { } preview)
            return;
        preview.Holders = int.Max(0, preview.Holders - 1);
        preview.Stage.SetActive(preview.Holders > 0);
    }

    /// <summary>The package and the name of the model that represents an actor.</summary>
    public static (string package, string asset) GetAssetName(ActorData data)
    {
        var shown = ShownFor(data);
        return ($"packages/{shown.bundleName}.qzp",
            (shown is ArmsData arms ? arms.thumbnailResourceModel : shown.artResourceModel) ?? "");
    }

    public static SceneObject? GetModelTemplate(string package, string asset, bool enemy = false) =>
        Kernel.pack.GetObject<SceneObject>(package, asset);

    /// <summary>The actor whose model represents another one: a dropship is shown as its troops.</summary>
    static ActorData ShownFor(ActorData data) =>
        data is AircraftData { aircraftType: AIRCRAFT_TYPE.DROPSHIP } ship
            ? DataHelper.GetActorData(ship.airdropId, ship.lv) ?? data
            : data;

    static void BuildModel(Preview preview, ActorData data)
    {
        var name = GetAssetName(data);
        if (name == preview.AssetName)
            return;
        preview.Model?.SetActive(false);
        ObjectHelper.Destroy(preview.Model);
        preview.AssetName = name;
        if ((preview.Model = GetModelTemplate(name.package, name.asset)?.Clone(preview.Anchor)) is not { } model)
            return;
        model.SetLocalPlacement(Vector3.Zero, model.LocalRotation, Vector3.One);
        LayerHelper.SetLayerRecursively(model, LayerHelper.RENDER_TEXTURE);
        var (shown, main, camera) = (ShownFor(data), Director.mainProps, preview.Camera);
        if (shown is AircraftData)
            CentreOnAnchor(model);
        (camera.Object.LocalPosition, camera.Object.LocalEulerAngles, camera.FieldOfView) = shown switch
        {
            AircraftData => (main.modelCameraPosition, main.modelCameraRotation, main.modelCameraFOV),
            BuildingData { thumbnailCoord: [var up, var back, var pitch] } =>
                (new Vector3(0, up, back), new Vector3(pitch, 0, 0), camera_fov),
            UnitData => (main.unitCameraPosition, main.unitCameraRotation, camera_fov),
            _ => (Vector3.Zero, Vector3.Zero, camera_fov),
        };
    }

    /// <summary>Centres a model on the turntable. A rocket's origin is at its nose, but it must turn about its middle.</summary>
    static void CentreOnAnchor(SceneObject model)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var renderer in model.GetAllInChildren<MeshRenderer>())
        {
            var toAnchor = renderer.Object.LocalToWorld * model.Parent!.WorldToLocal;
            foreach (ref readonly var corner in renderer.Mesh is { } mesh ? mesh.Corners : [])
            {
                var place = Vector3.Transform(corner.Place, toAnchor);
                (low, high) = (Vector3.Min(low, place), Vector3.Max(high, place));
            }
        }
        model.LocalPosition = (low + high) * new Vector3(-0.5f, 0, -0.5f);
    }

    /// <summary>Renders a picture of the island in its current state.</summary>
    /// <param name="part">
    /// Ground that shall fill the picture, seen from the side that the player knows: on all of the island a building is four
    /// pixels wide.
    /// </param>
    public static RenderTexture CreateMapSaveRenderTexture(Box? part = null)
    {
        if (Own.MapCamera is not { } camera)
        {
            camera = Own.MapCamera = MakeCamera(
                map_camera_name, new SceneObject(mapsave_go_name), LayerHelper.DEFAULT, 0.3f, 1000);
            (camera.FieldOfView, camera.Enabled) = (30, false); // it draws when it is asked, not in every frame
        }
        var eye = camera.Object;
        eye.Parent!.SetActive(true);
        (eye.Position, eye.EulerAngles) = (new Vector3(59, 117, -29), new Vector3(56, 315, 0));
        if (part is { } ground)
        {
            const float tilesAway = 1.7f; // for each tile along its two sides: the far and the near corner just fit
            const float nearest = 36;
            eye.Rotation = Director.cam.ctrl.rotation;
            eye.Position = ground.Center - eye.Forward * MathF.Max(
                nearest, (ground.Extents.X + ground.Extents.Z) * tilesAway + 8);
        }
        return Draw(camera, MapWidth, MapHeight);
    }

    public static void ReleaseMapSaveRenderTexture() => Own.MapCamera?.Object.Parent!.SetActive(false);

    /// <summary>The chest model of a random box, of which there is one copy; null if it has none.</summary>
    public static SceneObject? CreateChest(uint randomboxId)
    {
        if (!Own.Chests.TryGetValue(randomboxId, out var chest) || !chest.Exists())
        {
            if (DataHelper.GetRandomboxData(randomboxId) is not { artResourceModel: { } model } box
                || GetModelTemplate($"packages/{box.bundleName}.qzp", model) is not { } template)
                return null;
            chest = Own.Chests[randomboxId] = template.Clone();
        }
        chest.SetActive(true);
        return chest;
    }

    public static void ReleaseChest(SceneObject? chest)
    {
        chest?.SetParent(ObjectPoolManager.shared.deactiveTM, keepWorldPlacement: false);
        chest?.SetActive(false);
    }

    static Camera MakeCamera(string name, SceneObject parent, int layer, float near, float far) =>
        new SceneObject(name, parent).Add(new Camera
        {
            Clear = CameraClear.Colour, Background = Director.mainProps.modelCameraBackground, Layers = 1 << layer,
            FieldOfView = camera_fov, Near = near, Far = far,
        });

    static RenderTexture Draw(Camera camera, int width, int height)
    {
        if (camera.Target?.Width != width)
        {
            camera.Target?.Dispose();
            camera.Target = new RenderTexture(width, height);
        }
        camera.DrawNow();
        return camera.Target;
    }
}
