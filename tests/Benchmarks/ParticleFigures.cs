using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>Measures particles: a battle's worth of them, and many systems that wait for their turn.</summary>
static class ParticleFigures
{
    const string Smoke = """
        <template><particles rate="30" most="30" life="1" isWarm="yes" space="World" shape="Cone"
          radius="0.5" speed="1 2" width="0.3 0.5"
          gravity="-1" drag="1" wind="1" turning="-90 90" growth="0,0.3 0.3,1 1,0"
            colours="#FFFFFF #FF8000 #FF000000" look=""/></template>
        """;

    public static void Run(Bench bench)
    {
        if (!bench.Wants("particles"))
            return;
        using var window = new Window("Benchmarks", 1280, 720, hidden: true);
        Measure(bench, window, "particles: 100 systems of pictures", "");
        Measure(bench, window, "particles: 100 systems of small things", "form=\"Cloudlet\" tumbles=\"yes\"");
    }

    static void Measure(Bench bench, Window window, string name, string look)
    {
        using var stage = new Stage();
        using var renderer = new SceneRenderer(stage, window.Gpu) { Quality = Quality.Full };
        var camera = new SceneObject("camera").Add(new Camera { Clear = CameraClear.Colour });
        camera.Object.Position = new Vector3(0, 0, -40);
        var package = AssetPackage.Open(Path.Combine(AppContext.BaseDirectory, "content", "builtin.qzp"));
        var template = TemplateReader.Read(Smoke.Replace("look=\"\"", look), package: package)!;
        var systems = new List<ParticleSystem>();
        for (int i = 0; i < 100; i++)
        {
            var one = template.Clone();
            one.Position = new Vector3(i % 10 * 3 - 15, i / 10 * 2 - 10, 0);
            systems.Add(one.Children[0].Get<ParticleSystem>()!);
        }
        Frame();
        if (systems.Sum(system => system.Count) != 3000)
            throw new InvalidOperationException("There should be 3,000 particles.");
        bench.Time(name, 0.3, 300, Frame, mayAllocate: false);

        foreach (var system in systems)
            system.Stop();
        stage.RunFrames(120);
        bench.Time(name + ", at rest", 0.02, 300, Frame, mayAllocate: false);

        void Frame()
        {
            stage.RunFrame();
            renderer.Draw();
        }
    }
}
