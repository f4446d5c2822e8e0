namespace Orvo.Runtime;

/// <summary>The template elements for what a scene shows besides shapes.</summary>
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
