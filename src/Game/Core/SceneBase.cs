using System.Collections;
using System.Numerics;

namespace Orvo.Game;

/// <summary>Something that receives the back key while it is on top.</summary>
public interface IBackButton
{
    void OnClickBackButton();
}

/// <summary>The parameters that are passed to a scene. Each scene that takes some has its own subclass.</summary>
public abstract class SceneParam;

/// <summary>The visual cover of a scene change.</summary>
public interface ISceneChanger
{
    IEnumerator FadeIn();

    IEnumerator FadeOut();
}

/// <summary>One scene of the game. The <see cref="Director"/> calls its hooks; it never listens to input itself.</summary>
public abstract class SceneBase : IBackButton
{
    /// <summary>Whether a change to this scene runs <see cref="Loading"/>.</summary>
    public virtual bool IsNeedLoad => false;

    /// <summary>Whether loading has succeeded. If not, the previous scene takes over.</summary>
    public virtual bool IsLoadSucceeded => true;

    /// <summary>Whether the game returns to the title after a while without input in this scene.</summary>
    public virtual bool IsCheckKickOut => true;

    public virtual void InitParam(SceneParam? param) { }

    public virtual IEnumerator Loading()
    {
        yield return null;
    }

    public virtual void OnBegin() => Director.ui.AddBackButton(this);

    /// <summary>Called when the change to this scene is over and the loading screen is gone.</summary>
    public virtual void OnEndChange() { }

    /// <summary>Called when a change away from this scene begins.</summary>
    public virtual void OnStartChange() { }

    public virtual void OnEnd() => Director.ui.ClearBackButtons();

    /// <summary>Releases everything that the scene has loaded. It may be called again when nothing is left.</summary>
    public virtual void OnRelease() { }

    public virtual void OnUpdate(float deltaTime) { }

    public virtual void OnFixedUpdate(float deltaTime) { }

    /// <summary>Called every frame, also during a scene change.</summary>
    public virtual void OnAlways(float deltaTime) { }

    public virtual void OnGroundClick(Vector3 pos) { }

    public virtual bool AllowClick() => true;

    public virtual void OnSelectObject(ISelectableObject obj, Type type) { }

    public virtual void OnDeselectObject(ISelectableObject obj, Type type) { }

    public virtual void OnBeginDragObject(ISelectableObject obj, Type type, Vector3 eventPos) { }

    public virtual void OnDragObject(ISelectableObject obj, Type type, Vector3 eventPos) { }

    public virtual void OnEndDragObject(ISelectableObject obj, Type type, Vector3 eventPos) { }

    public virtual void OnClickObject(ISelectableObject obj, Type type) { }

    public virtual void OnClickBackButton() => SystemUI.QuitApplication(null);

    public virtual void OnKickOut() => Director.ChangeScene(OrvoC.Scenes.Title, release: true);
}
