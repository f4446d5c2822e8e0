using System.Text;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

public static class Extension_Rect
{
    /// <summary>The smallest rectangle that contains both.</summary>
    public static Rect Expand(this Rect rect, Rect other) =>
        Rect.Between(Vector2.Min(rect.Min, other.Min), Vector2.Max(rect.Max, other.Max));

    /// <summary>Divides the size of a rectangle; the lower left corner stays.</summary>
    public static Rect Divide(this Rect rect, float div) => rect with { Width = rect.Width / div, Height = rect.Height / div };
}

public static class Extension_SceneObject
{
    /// <summary>The names from the root to the object, each after a slash.</summary>
    public static string GetFullName(this SceneObject obj) => obj.Path;
}

public static class Extension_Transform
{
    /// <summary>Calls an action for an object and everything below it, parents before their children.</summary>
    public static void DoRecursively(this SceneObject root, Action<SceneObject> action)
    {
        action(root);
        for (int i = 0; i < root.Children.Count; i++)
            root.Children[i].DoRecursively(action);
    }
}

public static class Extension_Vector3
{
    /// <summary>Whether two points are so close together that the difference is invisible.</summary>
    public static bool IsEqual(this Vector3 a, Vector3 b) => SimMath.Dot(a - b, a - b) <= 0.00001f;
}

public static class Extension_StringBuilder
{
    public static void Clear(this StringBuilder builder) => builder.Length = 0;
}

public static class Extension_List
{
    public static RandomSource rng => GameContext.Of<RandomSource>();

    /// <summary>Shuffles a list in place.</summary>
    public static void OriginalShuffle<T>(this IList<T> list)
    {
        for (int n = list.Count; n > 1;)
        {
            int k = rng.Range(0, n--);
            (list[k], list[n]) = (list[n], list[k]);
        }
    }

    /// <summary>Returns a shuffled copy.</summary>
    public static List<T> Shuffle<T>(this IEnumerable<T> list)
    {
        var copy = new List<T>(list);
        copy.OriginalShuffle();
        return copy;
    }
}

public static class Extention_Dictionary
{
    /// <summary>The first key in the dictionary's own order; the type's default if it is empty.</summary>
    public static TKey? FirstKey<TKey, TValue>(this IEnumerable<KeyValuePair<TKey, TValue>> dic) => dic.FirstOrDefault().Key;

    public static TValue? FirstValue<TKey, TValue>(this IEnumerable<KeyValuePair<TKey, TValue>> dic) =>
        dic.FirstOrDefault().Value;
}

/// <summary>Finds components by an interface.</summary>
public static class Extension_Interface
{
    public static I[] GetInterfaces<I>(this SceneObject obj) where I : class
    {
        Check<I>();
        return [.. obj.Components.OfType<I>()];
    }

    public static I[] GetInterfaces<I>(this Component component) where I : class => component.Object.GetInterfaces<I>();

    public static I? GetInterface<I>(this SceneObject obj) where I : class
    {
        Check<I>();
        return obj.Get<I>();
    }

    public static I? GetInterface<I>(this Component component) where I : class => component.Object.GetInterface<I>();

    /// <summary>The matching components of an object and of all active objects below it, depth first.</summary>
    public static I[] GetInterfacesInChildren<I>(this SceneObject obj) where I : class
    {
        Check<I>();
        return [.. obj.GetAllInChildren<I>()];
    }

    public static I[] GetInterfacesInChildren<I>(this Component component) where I : class =>
        component.Object.GetInterfacesInChildren<I>();

    public static I? GetInterfaceInChildren<I>(this SceneObject obj) where I : class
    {
        Check<I>();
        return obj.GetInChildren<I>();
    }

    public static I? GetInterfaceInChildren<I>(this Component component) where I : class =>
        component.Object.GetInterfaceInChildren<I>();

    static void Check<I>()
    {
        if (!typeof(I).IsInterface)
            throw new InvalidOperationException("Specified type is not an interface!");
    }
}
