using Orvo.Game;

namespace Orvo.App;

/// <summary>Reads the story.</summary>
public sealed partial class Pilot
{
    static UI2D_CutScene? Story => Director.initialized ? Director.tutorial.playingCutScene : null;

    /// <summary>Waits for a scene of the story, and reads it to its end.</summary>
    public void ReadStory()
    {
        WaitUntil(() => Story is not null, 10, () => "Nobody has anything to say.");
        ReadStoryIfAny();
    }

    /// <summary>Reads the scene that plays to its end. False where none plays.</summary>
    public bool ReadStoryIfAny()
    {
        if (Story?.currPlayId is not { } id)
            return false;
        WaitUntil(
            () =>
            {
                if (Story is { awaitsClick: true })
                    Click(WindowSize / 2);
                return Story?.currPlayId != id;
            },
            30, () => $"Scene {id} does not end.");
        return true;
    }
}
