using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The game's additions to the template syntax, with the layers and the wind that templates use.</summary>
public static class GameWords
{
    public static void Add(Assets assets)
    {
        assets.AddTypes(typeof(GameWords).Assembly, "Orvo.Game");
        assets.AddTypes(typeof(GameWords).Assembly, "Orvo.Game.OrvoE");
        assets.MakeScope = static () => new UISet();
        assets.AddAttribute<Text>("key", nameof(UILocalizationText), "textSID");
        LayerHelper.Name(Stage.Current.Parts.Get<Layers>());
        Stage.Current.Parts.Get<ScenePicture>().Wind = Weather.Wind;
    }
}
