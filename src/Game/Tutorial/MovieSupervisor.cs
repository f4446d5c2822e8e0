using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Plays films with stops for the story.</summary>
public sealed partial class MovieSupervisor
{
    /// <summary>Whether a film is on.</summary>
    public bool isActive { get; private set; }

    [Awaited]
    public void Pause() { }

    [Awaited]
    public void Play() { }

    /// <summary>Ends the film, and a moment later the program.</summary>
    public IEnumerator Quit()
    {
        yield return Wait.Seconds(0.2f);
        Kernel.QuitApplication();
    }
}
