/*
 * Runs the opening as a task that ShowDataRandomBox starts and Hide ends, whether the task reaches
 * its end or the player skips it. The chest model belongs to this page from its creation until
 * Release gives it back. The caller learns of the end through its action, for which
 * UI2D_HqPackageGet waits before it shows its own cards.
 */
using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The opening of a chest: it bursts open, its cards come out one after the other, and the page closes by itself.
/// </summary>
public sealed class UI2D_ChestOpen : UIPopupBase
{
    [Wired] SceneObject _obj3dChest = null!;
    [Wired] SceneObject _parentRandomBoxItem = null!;
    [Wired] UI2D_ChestOpen_Item _randomBoxItem = null!;
    [Wired] Button _btnSkip = null!;

    /// <summary>The chest's 3D picture. Its camera draws while this is active.</summary>
    [Wired] SceneObject chest_picture = null!;

    /// <summary>Seconds between two cards.</summary>
    [Setting] float _itemOpenDeleyTime;

    ItemList<UI2D_ChestOpen_Item> mChestBoxItems = null!;
    SceneObject? mChestObj;
    float mChestAnimLength;
    Action? mOnEnd;

    public override void Initialize()
    {
        base.Initialize();
        mChestBoxItems = new(_randomBoxItem, _parentRandomBoxItem);
        AddListenerToButton(_btnSkip, Hide);
    }

    public void ShowDataRandomBox(uint boxId, Randombox[]? randomBoxes, Action? onEnd)
    {
        // Must come before the new chest and task are made, since Release stops running tasks and
        // gives back the current chest.
        Release();
        Show();
        mOnEnd = onEnd;
        mChestObj = Render3DHelper.CreateChest(boxId);
        StartTask(Open(randomBoxes ?? []));
    }

    public override void Hide()
    {
        // A second call while hidden does nothing, so the action runs once per showing. It runs
        // last, when the page is already cleared.
        if (!isShow)
            return;
        base.Hide();
        Release();
        mOnEnd?.Invoke();
    }

    IEnumerator Open(Randombox[] boxes)
    {
        if (mChestObj is not null)
        {
            mChestObj.SetParent(_obj3dChest, keepWorldPlacement: false);
            LayerHelper.SetLayerRecursively(mChestObj, LayerHelper.RENDER_TEXTURE);
            chest_picture.SetActive(true);
            Director.audio.Play("chest_open", Object.Position);
        }
        if (mChestObj?.GetInChildren<Animator>()?.Motion?.Clips is [var opening, ..])
            mChestAnimLength = opening.Length;
        yield return Wait.Seconds(mChestAnimLength);
        foreach (var box in boxes)
        {
            // The first card comes out right after the opening clip. With three cards and a delay
            // of 0.3 they appear 0, 0.3 and 0.6 seconds after it, and the page closes 2 seconds
            // after the last.
            yield return Wait.Seconds(mChestBoxItems.Count == 0 ? 0 : _itemOpenDeleyTime);
            mChestBoxItems.Next().Show(box);
        }
        yield return Wait.Seconds(2);
        Hide();
    }

    void Release()
    {
        StopTasks();
        chest_picture.SetActive(false);
        Render3DHelper.ReleaseChest(mChestObj);
        mChestObj = null;
        mChestBoxItems.Clear();
    }
}
