using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Short notices that go by themselves, the newest below the others.</summary>
public sealed class UI2D_Alarm : UIBase
{
    [Wired] UI2D_Alarm_Item _item = null!;
    [Wired] SceneObject _parent = null!;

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

    public void Notice(string msg)
    {
        Show();
        var toast = _item.MiniPoolSpawn(_parent);
        toast.Initialize();
        toast.Show(msg);
    }
}

/// <summary>One notice. It lives until its motion says that it has gone.</summary>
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
