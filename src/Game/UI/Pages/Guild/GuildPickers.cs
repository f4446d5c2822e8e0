/*
 * Lets the player pick a guild's emblem or region from a list of toggles. Each popup passes its
 * callback on to its rows, and a row that is switched on writes its id to the shared
 * Director.guild.setting and then calls back. The confirm buttons merely hide the popup, so
 * closing it doesn't undo a choice.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The selection of a guild's emblem. Each choice goes into the form at once; the button only closes the popup.
/// </summary>
public sealed class UI2D_GuildMarkSelect : UIPopupBase
{
    [Wired] SceneObject _parentTM = null!;
    [Wired] UI2D_GuildMarkSelectItem _markItem = null!;
    [Wired] Button _btnConfirm = null!;
    ItemList<UI2D_GuildMarkSelectItem> mItems = null!;

    public override void Initialize()
    {
        base.Initialize();
        mItems = new(_markItem, _parentTM);
        AddListenerToButton(_btnConfirm, Hide);
    }

    /// <summary>Opens the selection.</summary>
    /// <param name="action">Called after each choice.</param>
    public void Show(Action? action)
    {
        Show();
        mItems.Clear();
        foreach (var mark in GuildRules.OfferedMarks())
            mItems.Next().Show(mark, action);
    }
}

public sealed class UI2D_GuildMarkSelectItem : UIBase
{
    [Wired] IconSet _icon = null!;
    MarkData mMarkData = null!;
    Toggle mToggle = null!;
    Action? SetMark;

    public override void Initialize()
    {
        base.Initialize();
        mToggle = Object.Get<Toggle>()!;
        AddListenerToToggle(mToggle, SelectItem);
    }

    public void Show(MarkData markData, Action? action)
    {
        Show();
        (mMarkData, SetMark) = (markData, action);
        _icon.Apply(markData.sid);
        // Set without the event, because SelectItem would otherwise write the setting and call
        // back while the row is merely being filled.
        mToggle.SetWithoutEvent(markData.id == Director.guild.setting.emblemID);
    }

    void SelectItem(bool isOn)
    {
        // Switching off is ignored: when the choice moves to another row, the old row must not
        // write its own id over the new one.
        if (!isOn)
            return;
        // Written before the callback, so that the callback already finds the new emblem in the
        // setting.
        Director.guild.setting.emblemID = mMarkData.id;
        SetMark?.Invoke();
    }
}

/// <summary>The selection of a region, for the form of a guild or for the search. Each choice takes effect at once.</summary>
public sealed class UI2D_GuildLocationSelect : UIPopupBase
{
    [Wired] Button _btnConfirm = null!;
    [Wired] UIInfiniteScroll _infiniteScroll = null!;
    List<LocationData> mRegions = [];
    Action? SetRegion;

    public static void Open(Action action) => Director.ui.GetUI<UI2D_GuildLocationSelect>("ui_guildLocation")?.Show(action);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnConfirm, Hide);
        // Bound once, but the function reads both fields whenever a row is filled. Show therefore
        // has to set them before InitData.
        _infiniteScroll.Bind<UI2D_GuildLocationSelectItem>((row, index) => row.Show(mRegions[index], SetRegion));
    }

    /// <summary>Opens the selection.</summary>
    /// <param name="action">Called after each choice.</param>
    public void Show(Action? action)
    {
        Show();
        (mRegions, SetRegion) = (LocationDataCollection.inst.FirstRows(), action);
        _infiniteScroll.InitData(mRegions.Count);
    }
}

public sealed class UI2D_GuildLocationSelectItem : UIBase
{
    [Wired] Text _text = null!;
    LocationData mLocationData = null!;
    Toggle mToggle = null!;
    Action? SetRegion;

    public override void Initialize()
    {
        base.Initialize();
        mToggle = Object.Get<Toggle>()!;
        AddListenerToToggle(mToggle, SelectItem);
    }

    public void Show(LocationData locationData, Action? action)
    {
        Show();
        (mLocationData, SetRegion) = (locationData, action);
        _text.Value = LocalHelper.GetText(locationData.nameKey);
        // Taken from the setting each time the row is filled, so a row that is reused for another
        // region doesn't keep the old mark.
        mToggle.SetWithoutEvent(locationData.id == Director.guild.setting.regionID);
    }

    void SelectItem(bool isOn)
    {
        if (!isOn)
            return;
        // The region must be stored before the callback, which takes no argument and can learn the
        // choice just from the setting.
        Director.guild.setting.regionID = mLocationData.id;
        SetRegion?.Invoke();
    }
}
