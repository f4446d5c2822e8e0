namespace Orvo.Runtime;

/// <summary>The template elements for the objects of a scene that are not made of shapes.</summary>
static class SceneWords
{
    public static void Add(Assets assets)
    {
        assets.AddElement("particles", static (reader, element, parent) =>
        {
            var made = reader.Make(element, parent);
            made.Attach(new ParticleRenderer());
            made.Attach(new ParticleSystem());
            return made;
        });
    }
}
