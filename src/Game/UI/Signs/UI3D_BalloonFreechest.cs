using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The balloon of the free chest, which hops while the chest can be taken.</summary>
public sealed class UI3D_BalloonFreechest : UI3DBase
{
    const string ani_Freechest = "freeChest";

    [Wired("bt_bg")] Button mBtn = null!;
    [Wired("bt_bg")] ImageSet mImsBG = null!;
    bool mAcquirable;

    /// <summary>The actor of the chest, while the balloon is shown.</summary>
    public FSMActor? actor { get; private set; }

    public void Show(FSMActor actor, Action onClick)
    {
        Object.LocalScale = Vector3.One;
        Show();
        this.actor = actor;
        AddListenerToButton(mBtn, onClick);
    }

    public void UpdateState(bool acquirable)
    {
        mAcquirable = acquirable;
        mImsBG.Apply(acquirable ? 0 : 1);
        openAnimator?.SetBool(ani_Freechest, acquirable);
    }

    /// <summary>Restores the animation's state when the anchor is shown, since a hidden animator loses it.</summary>
    public override void OnChangeAnchorView(bool view)
    {
        if (view)
            UpdateState(mAcquirable);
    }

    public override void Hide()
    {
        actor = null;
        base.Hide();
    }
}
