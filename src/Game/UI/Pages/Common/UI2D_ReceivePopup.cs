using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Shows what the player has just received, one item after the other, and closes by itself. Further entries wait for their turn.
/// </summary>
public sealed class UI2D_ReceivePopup : UIMotionBase
{
    const float SecondsAnItem = 0.5f, SecondsToRead = 2, SecondsToFade = 0.12f;

    sealed record ReceiveInfo(string? title, RewardInfo[] items, Action? closed);

    readonly Queue<ReceiveInfo> mReceiveQueue = [];
    readonly List<UI2D_ReceivePopup_Item> mItems = [];
    [Wired] Text _title = null!;
    [Wired] SceneObject _presets = null!;
    [Wired] SceneObject _grid = null!;
    [Wired] UI2D_ReceivePopup_Item _item = null!;
    [Wired] UI2D_ReceivePopup_Item _materia = null!;
    SceneTask? mItemsRoutine;

    public override void Initialize()
    {
        base.Initialize();
        _item.CreateMiniPool(_presets, containOriginal: false);
        _materia.CreateMiniPool(_presets, containOriginal: false);
    }

    public void Show(RewardInfo item, Action? closed) => Show(null, [item], closed);

    public void Show(string? title, RewardInfo item, Action? closed) => Show(title, [item], closed);

    public void Show(RewardInfo[] items, Action? closed) => Show(null, items, closed);

    public void Show(string? title, RewardInfo[] items, Action? closed)
    {
        Show();
        mReceiveQueue.Enqueue(new ReceiveInfo(title, [.. items], closed));
        if (mItemsRoutine is not { IsDone: false })
            mItemsRoutine = StartTask(ShowEntries());
    }

    /// <summary>Drops all waiting entries, without calling their callbacks.</summary>
    public override void Hide()
    {
        if (!isShow)
            return;
        mItemsRoutine?.Stop();
        mItemsRoutine = null;
        mReceiveQueue.Clear();
        ReleaseItems();
        base.Hide();
    }

    IEnumerator ShowEntries()
    {
        while (mReceiveQueue.TryDequeue(out var entry))
        {
            _title.Value = entry.title ?? "";
            foreach (var reward in entry.items)
            {
                if (!Enum.IsDefined(reward.rewardType))
                    continue;
                var item = (reward.rewardType == RewardType.Materia ? _materia : _item).MiniPoolSpawn(_grid);
                item.Initialize();
                item.Show(reward);
                mItems.Add(item);
            }
            FitItems();
            for (int i = 0; i < mItems.Count; i++)
            {
                yield return Wait.Seconds(SecondsAnItem);
                mItems[i].Play();
            }
            yield return Wait.Seconds(SecondsToRead - SecondsToFade);
            mItems.ForEach(static item => item.Hide());
            yield return Wait.Seconds(SecondsToFade);
            ReleaseItems();
            entry.closed?.Invoke();
            yield return null;
        }
        Hide();
    }

    /// <summary>Shrinks the cards if there are more than the band has room for.</summary>
    void FitItems()
    {
        float pitch = _item.RTM.Size.X + _grid.Get<LineLayoutGroup>()!.Spacing;
        var grid = _grid.Get<UIRect>()!;
        grid.SetWidth(float.Max(mItems.Count * pitch, RTM.Size.X));
        _grid.LocalScale = new(RTM.Size.X / grid.Size.X);
    }

    void ReleaseItems()
    {
        foreach (var item in mItems)
        {
            item.Hide();
            item.MiniPoolDespawn();
        }
        mItems.Clear();
    }
}

/// <summary>The card of a resource or an item. It is invisible until its animation plays.</summary>
public class UI2D_ReceivePopup_Item : UIBase
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _name = null!;
    [Wired] Text _value = null!;
    [Wired] SceneObject _effect = null!;

    protected Animator Animator => field ??= Object.Get<Animator>()!;

    public void Show(RewardInfo item)
    {
        Show();
        Animator.Rebind(); // a card that comes back from its pool begins unseen
        OnFillItem(item);
        _value.Value = TextHelper.NumberText(item.value);
        Object.Get<CanvasGroup>()!.Alpha = 0;
        _effect.SetActive(false);
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        isShow = false;
        Animator.SetTrigger(PageMotion.closeSID);
    }

    public void Play()
    {
        Animator.SetTrigger(PageMotion.openSID);
        Director.audio.Play("resource_progress", Object);
        OnPlay();
    }

    protected virtual void OnFillItem(RewardInfo item)
    {
        var resource = (RESOURCE_TYPE)item.type;
        if (item.rewardType == RewardType.Resource)
            Fill(ResHelper.IconName(resource), LocalHelper.GetText(ResHelper.LocalizationID(resource)));
        else if (item.rewardType == RewardType.Materia)
            _name.Value = OrvoC.ERROR;
        else if (item.rewardType == RewardType.EventSection)
            Fill(item.Icon, LocalHelper.GetText(item.Icon)); // a section has one key for its icon and its name
        else if (DataHelper.GetEquipmentData(item.type) is { } row)
            Fill(row.sid, DataHelper.GetEquipmentName(row));
    }

    protected virtual void OnPlay() { }

    protected void Fill(string? icon, string name)
    {
        _icon.Apply(icon ?? "");
        _name.Value = name;
    }
}

/// <summary>The card of a material, in the colour of its grade.</summary>
public sealed class UI2D_ReceivePopup_Materia : UI2D_ReceivePopup_Item
{
    [Wired] UIColorGroup _colorGroup = null!;

    protected override void OnFillItem(RewardInfo item)
    {
        if (DataHelper.GetMateriaData(item.type) is not { } row)
            return;
        Fill(row.sid, LocalHelper.GetText(row.nameSid));
        _colorGroup.Apply(DataHelper.GetGradeIndex(row));
    }

    protected override void OnPlay() => Animator.SetTrigger("slot");
}
