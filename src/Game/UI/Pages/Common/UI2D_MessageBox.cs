using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The game's message box. The newest message is shown; the others wait below it.</summary>
public sealed class UI2D_MessageBox : UIToolBase, IBackButton
{
    /// <summary>One cost: an icon and an amount.</summary>
    public sealed class ResItem : UIBase
    {
        const int Plain = 0, More = 1, Less = 2;

        [Wired("item_resource")] UIColorGroup mColors = null!;
        [Wired("img_icon")] IconSet mIcon = null!;
        [Wired("txt_resource")] Text mValue = null!;

        public void InitShow(RESOURCE_TYPE type, int value, bool unsignedColor) =>
            InitShow(ResHelper.IconName(type), value, unsignedColor);

        public void InitShow(string iconID, int value, bool unsignedColor)
        {
            Show();
            mIcon.Apply(iconID);
            mValue.Value = TextHelper.NumberText(unsignedColor ? long.Abs(value) : value);
            mColors.Apply(value < 0 ? Less : unsignedColor ? More : Plain);
        }
    }

    readonly Stack<MessageBoxParam> mMessages = [];
    MessageBoxParam? mCurParam;
    ItemList<ResItem> mResItems = null!;
    MessageBoxView mView = null!;
    [Wired("img_resource")] SceneObject mResItemTemplate = null!;

    public override void Initialize()
    {
        base.Initialize();
        mResItems = new(mResItemTemplate.Add<ResItem>());
        mView = Object.Get<MessageBoxView>()!;
        mView.Listen(AddListenerToButton, _OnOK, _OnCancel, OnClickBackButton);
    }

    public void Show(MessageBoxParam param)
    {
        Object.MoveToFront();
        Director.ui.AddBackButton(this);
        mMessages.Push(param);
        OpenMessage(param);
    }

    /// <summary>Closes the box with all waiting messages, without running their actions.</summary>
    public override void Hide()
    {
        if (isShow && MessageBoxView.IsMapEditLesson)
            Director.tutorial.PartTutorialStart();
        Director.ui.RemoveBackButton(this);
        mMessages.Clear();
        mCurParam = null;
        base.Hide();
    }

    public void OnClickBackButton() => DoCloseAction(mCurParam?.cancelAction);

    /// <summary>Runs an action after its message is closed, so that it can show another one.</summary>
    public void DoCloseAction(Action? action)
    {
        CloseMessage();
        action?.Invoke();
    }

    protected override void OnEachFrame()
    {
        if (mCurParam?.isOutdated?.Invoke() == true)
            CloseMessage();
    }

    void _OnOK() => DoCloseAction(mCurParam?.button1Action);

    void _OnCancel() => DoCloseAction(mCurParam?.button2Action);

    void CloseMessage()
    {
        mMessages.TryPop(out _);
        if (!mMessages.TryPeek(out var below))
        {
            Hide();
            return;
        }
        base.Hide();
        OpenMessage(below);
    }

    void OpenMessage(MessageBoxParam param)
    {
        mCurParam = param;
        mView.Fill(param, isCloseable: true);
        mResItems.Clear();
        foreach (var (icon, value) in MessageBoxView.CostsOf(param))
            mResItems.Next().InitShow(icon, value, param.itemValueUnsignedColor);
        Show();
    }
}
