using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Sets the light of the scene while its object is active; afterwards it is day again. Values that a template leaves out are
/// those of the day.
/// </summary>
public sealed class SceneMood : Component
{
    [Setting] Vector3 towardsSun = Mood.Day.TowardsSun, sun = Mood.Day.Sun, above = Mood.Day.Above, below = Mood.Day.Below;
    [Setting] Vector3 horizon = Mood.Day.Horizon, zenith = Mood.Day.Zenith;
    [Setting] float haze = Mood.Day.Haze, saturation = Mood.Day.Saturation, exposure = Mood.Day.Exposure, night;
    [Setting] Colour cloud = Mood.Day.Cloud, cloudShade = Mood.Day.CloudShade;
    Mood? own;

    ScenePicture Picture => Stage.Parts.Get<ScenePicture>();

    protected override void OnEnabled() => Picture.Mood = own = new Mood
    {
        TowardsSun = towardsSun, Sun = sun, Above = above, Below = below, Horizon = horizon, Zenith = zenith,
        Haze = haze, Saturation = saturation, Exposure = exposure, Night = night, Cloud = cloud, CloudShade = cloudShade,
    };

    protected override void OnDisabled()
    {
        if (Picture.Mood == own)
            Picture.Mood = Mood.Day;
    }
}
