/*
 * Forwards pool calls made on a template, on a copy, or on a component of either to the one
 * manager that ObjectPoolManager.shared returns. The overloads for components only step to the
 * component's object and call the overloads for objects, which alone reach the manager. Pools are
 * found by template, whereas Despawn finds its pool through the link that a copy carries.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The shared pools, as methods of a template or a copy, or of a component on it.</summary>
public static class ObjectPoolExtensions
{
    /// <summary>
    /// Read anew at each call, so a newer manager takes over at once; before the first one exists,
    /// every call here throws.
    /// </summary>
    static ObjectPoolManager Pool => ObjectPoolManager.shared;

    /// <summary>
    /// A second call for the same template changes nothing, not even the reserve.
    /// </summary>
    public static void CreatePool(this SceneObject template, int reservedSide) => Pool.CreatePool(template, reservedSide);

    /// <summary>
    /// Starts at the parent's origin, not at the template's own position.
    /// </summary>
    public static SceneObject Spawn(this SceneObject template) => template.Spawn(null, Vector3.Zero);

    public static SceneObject Spawn(this SceneObject template, SceneObject? parent) => template.Spawn(parent, Vector3.Zero);

    public static SceneObject Spawn(this SceneObject template, SceneObject? parent, Vector3 position) =>
        Pool.Spawn(template, parent, position);

    public static void Despawn(this SceneObject instance) => Pool.Despawn(instance);

    public static void DespawnAll(this SceneObject template) => Pool.DespawnAll(template);

    public static void DestroyAll(this SceneObject template) => Pool.DestroyAll(template);

    /// <summary>
    /// The counts are 0 for a template without a pool.
    /// </summary>
    public static int CountAvailable(this SceneObject template) => Pool.CountAvailable(template);

    public static int CountActive(this SceneObject template) => Pool.CountActive(template);

    public static int CountAll(this SceneObject template) => Pool.CountAll(template);

    public static void CreatePool<T>(this T template, int reservedSide) where T : Component =>
        template.Object.CreatePool(reservedSide);

    /// <summary>
    /// The template's object is copied whole, so the copy has a T as well.
    /// </summary>
    public static T Spawn<T>(this T template) where T : Component => template.Object.Spawn().Get<T>()!;

    public static T Spawn<T>(this T template, SceneObject? parent) where T : Component => template.Object.Spawn(parent).Get<T>()!;

    public static T Spawn<T>(this T template, SceneObject? parent, Vector3 position) where T : Component =>
        template.Object.Spawn(parent, position).Get<T>()!;

    public static void Despawn<T>(this T instance) where T : Component => instance.Object.Despawn();

    public static void DespawnAll<T>(this T template) where T : Component => template.Object.DespawnAll();

    public static void DestroyAll<T>(this T template) where T : Component => template.Object.DestroyAll();

    public static int CountAvailable<T>(this T template) where T : Component => template.Object.CountAvailable();

    public static int CountActive<T>(this T template) where T : Component => template.Object.CountActive();

    public static int CountAll<T>(this T template) where T : Component => template.Object.CountAll();
}
