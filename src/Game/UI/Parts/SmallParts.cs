using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A toggle that switches when the pointer is pressed, not when it is released.</summary>
public sealed class UIPressToggle : Toggle
{
    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        base.OnPointerClick(e);
    }

    public override void OnPointerClick(PointerEvent e) { }
}

/// <summary>Colours a text by the state of the toggle on its object.</summary>
public sealed class ToggleTxtColorChange : Component
{
    [Setting] Text? mToggleTxt;
    [Setting] Colour OnColor = Colour.Black;
    [Setting] Colour OffColor = Colour.Black;
    Toggle? toggle;

    protected override void OnWake() => toggle = Object.Get<Toggle>();

    protected override void OnEnabled()
    {
        if (toggle is null)
            return;
        toggle.Shown += Changed;
        Changed(toggle.On);
    }

    protected override void OnDisabled()
    {
        if (toggle is not null)
            toggle.Shown -= Changed;
    }

    void Changed(bool on)
    {
        if (mToggleTxt is not null)
            mToggleTxt.Colour = on ? OnColor : OffColor;
    }
}

/// <summary>Shows the text of a key in the player's language.</summary>
public sealed class UILocalizationText : Component
{
    [Setting] string mTextSID = "";
    Text? mText;

    public string textSID
    {
        get => mTextSID;
        set
        {
            mTextSID = value;
            RefreshText();
        }
    }

    protected override void OnWake() => checkComponent();

    protected override void OnEnabled() => RefreshText();

    public void checkComponent() => mText ??= Object.Get<Text>();

    public void RefreshText()
    {
        checkComponent();
        if (mText is not null)
            mText.Value = string.IsNullOrEmpty(mTextSID) ? mTextSID : LocalHelper.GetText(mTextSID.Trim());
    }
}

/// <summary>Shows the picture of a key in the player's language, or one that code has chosen.</summary>
public sealed class UILocalizationImage : Component
{
    [Setting] string mArtSID = "";
    Image? mImage;

    public string artSID
    {
        get => mArtSID;
        set
        {
            mArtSID = value;
            RefreshImageImmediately();
        }
    }

    /// <summary>Whether the image shows the picture of the player's language.</summary>
    public bool isLocal { get; set; }

    protected override void OnWake() => checkComponent();

    protected override void OnEnabled() => RefreshImageImmediately();

    public void checkComponent() => mImage ??= Object.Get<Image>();

    public void SetSprite(string sid, Sprite? spr)
    {
        checkComponent();
        mArtSID = sid;
        isLocal = true;
        if (mImage is not null)
            mImage.Sprite = spr;
    }

    public void RefreshImageImmediately()
    {
        isLocal = false;
        RefreshImage();
    }

    public void RefreshImage()
    {
        checkComponent();
        if (mImage is not null && !isLocal)
            mImage.Sprite = string.IsNullOrEmpty(mArtSID) ? null : LocalHelper.GetSprite(mArtSID.Trim());
        isLocal = true;
    }
}

/// <summary>A layout in a row, or in a column if its children do not fit into the width.</summary>
public sealed class UIFlexibleLayoutGroup : LineLayoutGroup
{
    [Setting] bool autoAdjust = true;
    [Setting] float limitWidth = 200;
    [Setting] bool mIsVertical;

    public bool isVertical
    {
        get => mIsVertical;
        set
        {
            mIsVertical = value;
            NoteChange();
        }
    }

    protected override void MeasureWidth()
    {
        base.MeasureWidth();
        if (autoAdjust)
        {
            float sum = 0;
            foreach (var child in Children)
                sum += child.Size.X;
            mIsVertical = sum > limitWidth;
        }
        Measure(0, mIsVertical);
    }

    protected override void PlaceWidth() => Place(0, mIsVertical);

    protected override void MeasureHeight() => Measure(1, mIsVertical);

    protected override void PlaceHeight() => Place(1, mIsVertical);
}

/// <summary>Runs the callbacks that are bound to the events of motions.</summary>
public sealed class UIAniEventListener : Component
{
    readonly Dictionary<string, Action> mEvents = [];

    public void SetEvent(string key, Action call) => mEvents[key] = call;

    public void ClearEvents() => mEvents.Clear();

    [ClipEvent]
    public void CallEvent(string key)
    {
        if (mEvents.TryGetValue(key, out var call))
            call();
    }
}
