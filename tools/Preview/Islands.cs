using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Preview;

/// <summary>Shows any layout as the game builds it.</summary>
static class Islands
{
    /// <summary>Starts the game with a scene that shows only this layout.</summary>
    public static void Show(string name, Arguments arguments)
    {
        GameContext.Of<DeviceSettings>().PackageFolder = Folder;
        Entry.Start(() => Director.AddScene(OrvoC.Scenes.Title, new IslandScene(name, arguments))).mainInfo.testNoFilm = true;
    }

    static string Folder => Path.Combine(AppContext.BaseDirectory, "content");

    sealed class IslandScene(string name, Arguments arguments) : SceneBase
    {
        public override bool IsNeedLoad => true;
        public override bool IsCheckKickOut => false;

        public override System.Collections.IEnumerator Loading() => ShownIsland.LoadContent();

        public override void OnBegin()
        {
            base.OnBegin();
            var library = new StageLibrary(Folder);
            string? key = library.Names.FirstOrDefault(known => Is(known, name))
                ?? library.Names.FirstOrDefault(known => Is(known.Split('_')[0], name));
            if (library.Find(key) is not { } stage)
            {
                Stage.Current.Log.Line($"There is no island \"{name}\"; there are {string.Join(", ", library.Names)}.");
                return;
            }
            bool isTown = arguments.Has("town");
            var charted = WorldmapDataCollection.inst.FirstRows().FirstOrDefault(row => Is(row.mapName, key));
            var island = new ShownIsland().Build(
                stage, isTown ? OrvoC.MapType.Town : OrvoC.MapType.Battle,
                (uint)arguments.Number("theme", charted?.themeId ?? Constants.DEFAULT_THEME_ID));
            var middle = island.Buildings.Aggregate(Vector3.Zero, (sum, one) => sum + one.position) / int.Max(
                1, island.Buildings.Count);
            if (arguments.Has("fog") && !isTown)
            {
                island.Cover();
                island.Region.Uncover(island.Map, middle - new Vector3(4, 0, 4), 7);
            }
            else
            {
                island.Map.UncoverAll();
                island.Map.isGridVisible = arguments.Has("fog");
            }
            Look(arguments.Has("above") ? island.Map.position : middle, arguments.Has("above"));
        }

        static bool Is(string? a, string? b) => string.Equals(a, b, StringComparison.OrdinalIgnoreCase);

        void Look(Vector3 target, bool fromAbove)
        {
            Stage.Current.Parts.Get<ScenePicture>().Renderer!.Quality = Quality.Full;
            float distance = (float)arguments.Number("distance", fromAbove ? 100 : SV.CameraDefaultBattleDistance);
            Director.cam.SetBattleCam(target, distance, new Box(target, Vector3.One));
            if (!fromAbove)
                return;
            var view = new SceneObject("above").Add(new Camera { Near = 10, Far = 600, Order = Director.cam.ctrl.main.Order + 1 })
                .Object;
            view.SetLocalPlacement(target + Vector3.UnitY * distance, Angles.Rotation(90, 0, 0), Vector3.One);
        }
    }
}
