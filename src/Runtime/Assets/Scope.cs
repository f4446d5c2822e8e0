namespace Orvo.Runtime;

/// <summary>The named elements of a template, or of a part of it that has names of its own.</summary>
public class Scope : Component
{
    [Setting] List<string> names = [];
    [Setting] List<SceneObject> elements = [];

    public SceneObject? Find(string name)
    {
        int at = names.IndexOf(name);
        return at < 0 ? null : elements[at];
    }
}

/// <summary>Binds the wired fields of components to the elements of their scope.</summary>
static class Wiring
{
    public static void Bind(Component component)
    {
    }
}
