using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Short notices that disappear by themselves, the newest below the others.</summary>
public sealed class UI2D_Alarm : UIBase
{
    [Wired] UI2D_Alarm_Item _item = null!;
    [Wired] SceneObject _parent = null!, _usualPlace = null!;
    [Wired] UIRect _underPopup = null!;

    public override void Initialize()
    {
        base.Initialize();
        _item.CreateMiniPool(_item.parent!, containOriginal: false);
    }

    public override void Show()
    {
        base.Show();
        Object.MoveToFront();
    }

    public override void Hide()
    {
        _item.MiniPoolDespawnAll();
        base.Hide();
    }

    /// <summary>
    /// Moves the notices to the lower part while a popup is open, since popups have their titles where the notices would be.
    /// </summary>
    protected override void OnEachFrame()
    {
        var column = _parent.Get<LineLayoutGroup>()!;
        var size = new Vector2(column.GetWanted(0).Preferred, column.GetWanted(1).Preferred);
        if (size.Y == 0)
            return;
        bool isLow = Director.ui.topPopup is not (null or UI2D_Quest) || Director.ui.IsShow("ui_gamePopup");
        if (isLow)
            NoticePlace.Arrange(_underPopup, size);
        var place = isLow ? _underPopup.Object : _usualPlace;
        if (_parent.Parent == place)
            return;
        _parent.SetParent(place, keepWorldPlacement: false);
        column.Alignment = new(0.5f, isLow ? 0 : 1);
    }

    public void Notice(string msg)
    {
        Show();
        var toast = _item.MiniPoolSpawn(_parent);
        toast.Initialize();
        toast.Show(msg);
    }
}

/// <summary>One notice. It is removed when its motion sends the event "close".</summary>
public sealed class UI2D_Alarm_Item : UIBase
{
    const string evt_close = "close";

    [Wired] Text _text = null!;
    [Wired] UIAniEventListener _listener = null!;

    public override void Initialize()
    {
        base.Initialize();
        _listener.SetEvent(evt_close, OnClose);
    }

    public void Show(string msg)
    {
        Show();
        _text.Value = msg;
    }

    void OnClose()
    {
        Hide();
        this.MiniPoolDespawn();
    }
}
