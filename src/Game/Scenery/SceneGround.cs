using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Sets the colours of land and sea while its object is active. Colours that a template leaves out are those of a green island.
/// </summary>
public sealed class SceneGround : Component
{
    [Setting] Colour lawn = GroundPaint.Green.Lawn, lawnLight = GroundPaint.Green.LawnLight;
    [Setting] Colour lawnDark = GroundPaint.Green.LawnDark;
    [Setting] Colour worn = GroundPaint.Green.Worn, path = GroundPaint.Green.Path;
    [Setting] Colour beach = GroundPaint.Green.Beach, beachDark = GroundPaint.Green.BeachDark;
    [Setting] Colour shallow = GroundPaint.Green.Shallow, lagoon = GroundPaint.Green.Lagoon;
    [Setting] Colour sea = GroundPaint.Green.Sea, deep = GroundPaint.Green.Deep;
    [Setting] Colour meadow = GroundPaint.Green.Meadow, cliff = GroundPaint.Green.Cliff;

    protected override void OnEnabled() => Stage.Parts.Get<ScenePicture>().Ground = new GroundPaint
    {
        Lawn = lawn, LawnLight = lawnLight, LawnDark = lawnDark, Worn = worn, Path = path, Beach = beach, BeachDark = beachDark,
        Shallow = shallow, Lagoon = lagoon, Sea = sea, Deep = deep, Meadow = meadow, Cliff = cliff,
    };
}
