using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A tile of the action bar: a button with an icon and a label.</summary>
public abstract class UI2D_BuildSelect_Tile : UIBase
{
    [Wired] Button _button = null!;
    [Wired] SceneObject _decoL = null!;
    [Wired] SceneObject _decoR = null!;
    [Wired] IconSet _icon = null!;
    [Wired] Text _text = null!;
    [Wired] SceneObject _tmTutorialPoint = null!;

    /// <summary>Marks the tile as hidden but leaves it visible while the bar fades; its pool deactivates it.</summary>
    public override void Hide()
    {
        isShow = false;
        StopTasks();
    }

    public void SetState(bool interactable) => _button.IsInteractable = interactable;

    public void SetAnchor(OrvoC.Anchor anchor)
    {
        _decoL.SetActive(anchor == OrvoC.Anchor.LEFT);
        _decoR.SetActive(anchor == OrvoC.Anchor.RIGHT);
    }

    public void AddListener(Action action) => AddListenerToButton(_button, action);

    public SceneObject GetTutorialTM()
    {
        _tmTutorialPoint.MoveToFront();
        return _tmTutorialPoint;
    }

    /// <summary>Fills the tile. A new tile from the pool is enabled; one that is only refreshed keeps its state.</summary>
    protected void ShowTile(string icon, string? text)
    {
        if (!isShow)
            SetState(true);
        Show();
        _icon.Apply(icon);
        _text.Value = text ?? "";
        _text.Object.SetActive(text is not null);
    }
}

/// <summary>A tile with a badge.</summary>
public class UI2D_BuildSelect_Type1 : UI2D_BuildSelect_Tile
{
    [Wired] SceneObject _Alarm = null!;
    [Wired] Text _txtAlarm = null!;

    public void Show(string icon, string text, bool alarm = false) => Show(icon, text, alarm ? "!" : "");

    public void Show(string icon, string text, string numAlarm)
    {
        ShowTile(icon, text);
        SetAlarm(numAlarm);
    }

    public void SetAlarm(string numAlarm)
    {
        _Alarm.SetActive(numAlarm.Length > 0);
        _txtAlarm.Value = numAlarm;
    }
}

/// <summary>A tile with the costs of its action, or the reason why it is impossible.</summary>
public sealed class UI2D_BuildSelect_Type2 : UI2D_BuildSelect_Tile
{
    [Wired] SceneObject _desc = null!;
    [Wired] Text _txtDesc = null!;
    [Wired] UIPS_ResourceItem _resItem = null!;

    ItemList<UIPS_ResourceItem> Costs => field ??= new(_resItem);

    public void Show(string icon, string text, int reqCash, int holdCash, bool freeCash)
    {
        ShowTile(icon, text, null);
        if (reqCash < 1 || freeCash)
            Costs.Next().Show(RESOURCE_TYPE.CASH, LocalHelper.GetText("COMMON_FREE"));
        else
            Costs.Next().Show(reqCash, holdCash);
    }

    public void Show(string icon, string desc) => ShowTile(icon, null, desc);

    public void Show(string icon, string text, string resIcon, string resValue)
    {
        ShowTile(icon, text, null);
        Costs.Next().Show(resIcon, resValue);
    }

    /// <summary>Fills the tile. Costs are red if <paramref name="holdings"/> are given and too small.</summary>
    public void Show(string icon, string text, int[]? resources, int[]? holdings = null)
    {
        ShowTile(icon, text, null);
        for (int type = 0; type < resources?.Length; type++)
        {
            if (resources[type] > 0)
                Costs.Next().Show(ResHelper.IconName(type), resources[type], holdings?[type] < resources[type]);
        }
    }

    void ShowTile(string icon, string? text, string? desc)
    {
        ShowTile(icon, text);
        _desc.SetActive(desc is not null);
        _txtDesc.Value = desc ?? "";
        Costs.Clear();
    }
}

/// <summary>A tile with a badge, and with a gauge or a mark that something is ready.</summary>
public sealed class UI2D_BuildSelect_Type3 : UI2D_BuildSelect_Type1
{
    [Wired] SceneObject _gauge = null!;
    [Wired] Slider _sldGauge = null!;
    [Wired] Text _txtGauge = null!;
    [Wired] SceneObject _btnReceive = null!;

    public void EnableSlider(bool enable) => _gauge.SetActive(enable);

    public void EnableButton(bool enable) => _btnReceive.SetActive(enable);

    public void SetSlider(float factor, string text) => (_sldGauge.Value, _txtGauge.Value) = (factor, text);
}
