using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Scene changes. A change can be requested at any time; it begins at the next fixed step and runs as a task.</summary>
public static partial class Director
{
    /// <summary>The message of a scene that could not load, for the scene that takes over.</summary>
    public sealed class LoadFailInfo
    {
        public string title = "";
        public string message = "";
    }

    sealed class SceneState
    {
        public readonly Dictionary<OrvoC.Scenes, SceneBase> Scenes = [];
        public readonly List<SceneBase> ReleaseCandidates = [];
        public SceneBase? Current;
        public OrvoC.Scenes PreviousKey, CurrentKey, NextKey;
        public bool IsWanted, IsRelease, IsChanging, HasLoadFailed;
        public int Count;

        /// <summary>Whether the last change has failed: its scene is half built, and can only be left.</summary>
        public bool IsBroken;

        public SceneParam? Param;
        public ISceneChanger? DefaultChanger, Changer;
        public LoadFailInfo? FailInfo;
    }

    static SceneState Change => GameContext.Of<SceneState>();

    public static OrvoC.Scenes curSceneKey => Change.CurrentKey;
    public static OrvoC.Scenes preSceneKey => Change.PreviousKey;
    public static bool sceneChanging => Change.IsChanging;

    /// <summary>The number of scene changes that have begun.</summary>
    public static int sceneCount => Change.Count;

    /// <summary>Whether the current scene took over from one that could not load.</summary>
    public static bool sceneLoadFail => Change.HasLoadFailed;

    public static ISceneChanger? currSceneChanger => Change.Changer;

    public static LoadFailInfo? loadFailInfo { get => Change.FailInfo; set => Change.FailInfo = value; }

    public static void AddScene(OrvoC.Scenes key, SceneBase scene) => Change.Scenes[key] = scene;

    public static SceneBase? FindScene(OrvoC.Scenes key) => Change.Scenes.GetValueOrDefault(key);

    /// <summary>Requests a scene change. Ignored while another one is requested or running.</summary>
    public static void ChangeScene(
        OrvoC.Scenes key, bool release = false, SceneParam? param = null, ISceneChanger? changer = null)
    {
        var change = Change;
        if (change.IsChanging || change.IsWanted)
            return;
        change.NextKey = key;
        change.IsRelease = release;
        change.Param = param;
        change.Changer = changer ?? change.DefaultChanger;
        change.IsWanted = true;
    }

    /// <summary>Loads the current scene again.</summary>
    public static void ChangeCurScene(bool release = false, SceneParam? param = null, ISceneChanger? changer = null) =>
        ChangeScene(Change.CurrentKey, release, param, changer);

    public static void ChangePreScene(bool release = false, ISceneChanger? changer = null)
    {
        if (Change.PreviousKey != OrvoC.Scenes.Invalid)
            ChangeScene(Change.PreviousKey, release, null, changer);
    }

    /// <summary>Begins the requested scene change. From here on the scene keys name the new scene.</summary>
    static void StartSceneChange()
    {
        var change = Change;
        if (change.IsChanging || !change.IsWanted)
            return;
        change.IsWanted = false;
        if (FindScene(change.NextKey) is not { } next)
            return;
        change.IsChanging = true;
        change.Count++;
        Choice.IsDragGesture = false; // what is being dragged may not be there any more to tell the end
        EnabledRaycaster(false); // the change may have to wait behind other tasks, such as a move of the camera
        if (change.CurrentKey != change.NextKey)
            (change.PreviousKey, change.CurrentKey) = (change.CurrentKey, change.NextKey);
        AddTask(SceneChange(next));
    }

    /// <summary>Changes to a scene and loads it if necessary. If it fails, the previous scene takes over.</summary>
    static IEnumerator SceneChange(SceneBase next)
    {
        var change = Change;
        var runner = Own.Task;
        change.IsBroken = true;
        try
        {
            if (change.Current is not null)
                yield return LeaveScene();
            bool loads = next.IsNeedLoad; // not sooner: it may just have been released with the others
            if (!loads)
                yield return null;
            change.Current = next;
            next.InitParam(change.Param);
            if (loads)
            {
                yield return next.Loading();
                change.HasLoadFailed = !next.IsLoadSucceeded;
                if (change.HasLoadFailed)
                    yield return FallBack();
            }
            ui.CloseLatePopups();
            EnabledRaycaster(true);
            change.Current.OnBegin();
            if (loads && change.Changer is not null && Stage.Current.IsSeen)
                Kernel.SettleMemory();
            if (change.Changer is not null)
                yield return change.Changer.FadeOut();
            change.IsBroken = false;
            change.Current.OnEndChange();
        }
        finally
        {
            change.IsChanging = false; // after a fault too, or no message could lead back to the title
            if (change.IsBroken)
                runner.AddTask(Recover(change.Changer));
        }
    }

    /// <summary>Opens the curtain over a scene that could not be entered, and offers the way to the title.</summary>
    static IEnumerator Recover(ISceneChanger? changer)
    {
        EnabledRaycaster(true);
        if (changer is not null)
            yield return changer.FadeOut();
        SystemUI.ErrorMessage(RESULT_CODE.ERROR);
    }

    /// <summary>Ends the current scene behind the curtain.</summary>
    static IEnumerator LeaveScene()
    {
        var change = Change;
        tooltip.CloseAll();
        ui.CloseAllPopups();
        change.Current!.OnStartChange();
        if (change.Changer is not null)
            yield return change.Changer.FadeIn();
        change.Current.OnEnd();
        yield return ReleaseIndicateScenes();
    }

    /// <summary>Returns to the scene before a failed one, if there is one, and loads that again if necessary.</summary>
    static IEnumerator FallBack()
    {
        var change = Change;
        if (FindScene(change.PreviousKey) is not { } previous)
            yield break;
        (change.PreviousKey, change.CurrentKey) = (change.CurrentKey, change.PreviousKey);
        change.Current = previous;
        if (previous.IsNeedLoad)
            yield return previous.Loading();
    }

    /// <summary>Releases the scene being left, with all scenes that were left without a release, or notes it for later.</summary>
    static IEnumerator ReleaseIndicateScenes()
    {
        var change = Change;
        if (!change.IsRelease)
        {
            if (!change.ReleaseCandidates.Contains(change.Current!))
                change.ReleaseCandidates.Add(change.Current!);
            yield break;
        }
        foreach (var candidate in change.ReleaseCandidates)
            candidate.OnRelease();
        change.ReleaseCandidates.Clear();
        change.Current!.OnRelease();
        Kernel.GarbageCollect();
        yield return null;
    }
}
