using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Fetches the packages that are new or have changed.</summary>
public sealed partial class PatchManager
{
    public PatchManager(SceneObject root, ServiceManager service)
    {
    }

    public bool needPatch => false;
    public int patchCount => 0;
    public long totalPatchSize => 0;

    public IEnumerator CheckResourcesTask(Action<bool> result)
    {
        yield return null;
        result(false);
    }

    public IEnumerator DownloadProcessor(Action<int, int, string, bool> progress, Action<float> subProgress, Action<bool> complete)
    {
        yield return null;
        complete(false);
    }
}
