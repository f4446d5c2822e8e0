using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Attaches models, ruins, fires and range markers to actors.</summary>
public static partial class ActorFactory
{
    /// <summary>The share of a body's width and height, with the room below its signs, that can be hit.</summary>
    const float SolidWidth = 0.75f, SolidHeight = 0.7f;

    /// <summary>How far barrels, wings and flagpoles reach over a building's tiles, and above the point of its signs.</summary>
    public const float Overhang = 1.2f, Overheight = 1.5f;

    /// <summary>Ruins are pressed down to this share of their height, so that nobody takes one for a building.</summary>
    const float RuinHeight = 0.5f;

    public static string GetAssetBundleName(ActorData data) => $"packages/{data.bundleName}.qzp";

    public static string? GetAssetName(ActorData data, bool enemy) =>
        enemy && !string.IsNullOrEmpty(data.artResourceModelEnemy) ? data.artResourceModelEnemy
        : string.IsNullOrEmpty(data.artResourceModel) ? null
        : data.artResourceModel;

    public static bool SameModel(ActorData a, ActorData b, bool enemy) => GetAssetName(a, enemy) == GetAssetName(b, enemy);

    public static Model? CreateModel(SceneObject parent, ActorData data, bool enemy) =>
        Fit(Attach<Model>(parent, GetAssetBundleName(data), GetAssetName(data, enemy)), data, enemy);

    /// <summary>Logs that a model is missing and creates a placeholder for it.</summary>
    public static Model? CreateDummyModel(SceneObject parent, ActorData data)
    {
        parent.Stage.Log.Once($"There is no model \"{data.artResourceModel}\" for {data.sid}.");
        return Fit(Attach<Model>(parent, OrvoPath.BUNDLE_PATH_SPECIALOBJECTS, "Dummy"), data, false);
    }

    public static void AttachRuin(BuildingActor actor, BuildingData data, bool enemy = false)
    {
        if (Attach<ModelBase>(actor.Object, OrvoPath.BUNDLE_PATH_SPECIALOBJECTS, data.ruinResName) is not { } ruin)
            return;
        ruin.Object.LocalPosition = new Vector3(0, RUIN_HIGH, 0);
        ruin.Object.LocalScale = new Vector3(1, RuinHeight, 1);
        Paint(ruin.Object, enemy);
        actor.ruinModel = ruin;
    }

    public static void AttachDamageFx(BuildingActor actor, BuildingData data) =>
        actor.damagedFx = Attach(actor.Object, OrvoPath.BUNDLE_PATH_FX, OrvoPath.ASSET_BUILDING_DAMAGE_FX);

    public static AreaModel? CreateRangeModel(SceneObject target, float radius, float angle, bool inverse)
    {
        string name = angle is 0 or 360 ? "RangeModel" : "SectorModel";
        if (Attach<AreaModel>(target, OrvoPath.BUNDLE_PATH_SPECIALOBJECTS, name) is not { } area)
            return null;
        area.Object.SetLayer(LayerHelper.DEFAULT);
        ShowAboveFog(area.Object);
        area.Object.LocalPosition = new Vector3(0, DEFENSE_AREA_HIGH, 0);
        area.SetSize(radius);
        (area.angle, area.inverse) = (angle, inverse);
        area.Build();
        return area;
    }

    /// <summary>
    /// Finds the template of a model. The buildings that the title shows are built into the program and are not loaded a second
    /// time.
    /// </summary>
    public static SceneObject? FindTemplate(string package, string? name) => string.IsNullOrEmpty(name)
        ? null
        : Kernel.pack.GetObject<SceneObject>(package, name) ?? Assets.Current.BuiltIn?.Find<SceneObject>(name);

    /// <summary>Draws an object over the fog, which would otherwise hide rings, marks, trails and shots.</summary>
    public static void ShowAboveFog(SceneObject? root) =>
        root?.GetAllInChildren<Renderer>(inactiveToo: true).ForEach(static part => part.SortingLayer = LayerHelper.S_ACTOR);

    static SceneObject? Attach(SceneObject parent, string package, string? name)
    {
        var copy = FindTemplate(package, name)?.Clone(parent);
        copy?.LocalPosition = Vector3.Zero;
        return copy;
    }

    static T? Attach<T>(SceneObject parent, string package, string? name) where T : Component
    {
        var copy = Attach(parent, package, name);
        if (copy?.Get<T>() is { } wanted)
            return wanted;
        copy?.DestroyNow();
        return null;
    }

    /// <summary>Gives a model the parts that all models of its kind need, so that templates need not list them.</summary>
    static Model? Fit(Model? model, ActorData data, bool enemy)
    {
        if (model is null)
            return null;
        var root = model.Object;
        Paint(root, enemy);
        if (data is not BuildingData)
            ShowAboveFog(root);
        bool hasSpot = root.GetInChildren<Shadow>(true) is not null; // with the sun's shadow too, a flyer would have two
        foreach (var mesh in root.GetAllInChildren<MeshRenderer>(inactiveToo: true))
            (mesh.CastsShadow, mesh.ShowsThrough) = (!hasSpot, data is UnitData { unitCategory: UNIT_CATEGORY.ATTACK });
        if (data is AmmoData or GeneratorData)
            return model;
        if (root.GetInChildren<ModelAddColorFunction>() is null)
            root.Add<ModelAddColorFunction>();
        model.colliderSize = model.bodySize * 2 * SolidWidth;
        // The box is for pointers alone. They meet a building by its shape, and this only tells them where to look.
        float top = model.tagPoint.LocalPosition.Y;
        var (side, height) = data is BuildingData
            ? ((model.bodySize + Overhang) * 2, top + Overheight)
            : (model.colliderSize, top * SolidHeight);
        root.Add(new BoxCollider { Size = new Vector3(side, height, side), Center = new Vector3(0, height / 2, 0) });
        return model;
    }

    static void Paint(SceneObject root, bool enemy)
    {
        if (enemy)
            root.GetAllInChildren<MeshRenderer>(inactiveToo: true).ForEach(mesh => mesh.SideColour = MeshRenderer.Coral);
    }
}
