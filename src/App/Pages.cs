/*
 * Puts a single page on a canvas of its own. Open takes the first template of that name, going
 * through the packages in a fixed order, then clones it, switches it on and starts its opening
 * animation if it has an animator. The packages come from an iterator, so a later one is opened
 * only when those before it lack the name.
 */
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>Opens pages by themselves, without the game around them.</summary>
public static class Pages
{
    /// <exception cref="UsageException">There is no such page.</exception>
    public static void Open(string name)
    {
        var canvas = new SceneObject("canvas") { Layer = Layers.UI };
        canvas.Add<Canvas>();
        var page = Find(name).Clone(canvas);
        page.SetActive(true);
        if (page.Get<Animator>() is not { } animator)
            return;
        // The order of the tests matters: beside "openTrigger", "open" is set as a bool, and only
        // without it is "open" the trigger itself.
        if (animator.HasParameter("openTrigger"))
        {
            animator.SetBool("open", true);
            animator.SetTrigger("openTrigger");
        }
        else if (animator.HasParameter("open"))
        {
            animator.SetTrigger("open");
        }
    }

    static SceneObject Find(string name)
    {
        foreach (var package in Packages())
        {
            if (package.Find<SceneObject>(name) is { } page)
                return page;
        }
        throw new UsageException($"There is no page \"{name}\".");
    }

    /// <summary>What comes with the program, then all that a player would fetch.</summary>
    static IEnumerable<AssetPackage> Packages()
    {
        if (Assets.Current.BuiltIn is { } builtIn)
            yield return builtIn;
        string folder = Path.Combine(AppContext.BaseDirectory, "content", "packages");
        // A missing folder counts as an empty one, so the search ends in the UsageException of
        // Find.
        foreach (string file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.qzp") : [])
        {
            if (AssetPackage.Open(file) is { } package)
                yield return package;
        }
    }
}
