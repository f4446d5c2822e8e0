using System.Collections;

namespace Orvo.Game;

public static class Callback
{
    /// <summary>A task that starts something which calls back, and waits for that.</summary>
    public static IEnumerator Await(Action<Action> start)
    {
        bool isOver = false;
        start(() => isOver = true);
        while (!isOver)
            yield return null;
    }
}
