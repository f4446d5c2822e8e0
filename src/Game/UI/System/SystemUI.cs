using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The screens that must work before anything was downloaded, on a canvas of their own above all others. Each is created from the
/// program's own templates on first use, and kept.
/// </summary>
public static partial class SystemUI
{
    const string UIPath = "ui/";

    sealed class State
    {
        public Canvas? Canvas;
        public readonly Dictionary<string, UIPage> Screens = [];
        public readonly HashSet<object> Unanswered = [];
        public bool IsWaiting;
    }

    static State Own => GameContext.Of<State>();

    public static Canvas canvas => Own.Canvas!;

    public static void Initialize(Canvas cv) => Own.Canvas = cv;

    /// <summary>Creates a copy of a built-in screen below the system canvas; null if there is none.</summary>
    public static UIPage? Load(string name) =>
        Assets.Current.Resource<SceneObject>(UIPath + name)?.Clone(canvas.Object).Get<UIPage>();

    /// <summary>The screen with a name, which is created if necessary. A missing one is looked up again the next time.</summary>
    static T? Screen<T>(string name) where T : UIPage
    {
        if (Known<T>(name) is { } known)
            return known;
        if (Load(name) is not T made)
            return null;
        Own.Screens[name] = made;
        return made;
    }

    /// <summary>Creates a screen before it is needed.</summary>
    /// <exception cref="InvalidDataException">It cannot be made.</exception>
    internal static void Prepare(string name) =>
        (Screen<UIPage>(name) ?? throw new InvalidDataException($"The screen {name} is missing or damaged.")).SetActive(false);

    static T? Known<T>(string name) where T : UIPage => Own.Screens.GetValueOrDefault(name) as T;

    /// <summary>Shows a message above the other open messages.</summary>
    public static void MessageBox(SystemMessageParam param) => Screen<UISys_MessageBox>("ui_systemMessageBox")?.Show(param);

    /// <summary>Shows a message with one button. Title and text are keys, or are shown as they are.</summary>
    public static void Tell(string title, string desc, Action? onOk = null, string ok = "COMMON_CONFIRM") => MessageBox(
        new SystemMessageParam
        {
            title = LocalHelper.GetText(title),
            desc = LocalHelper.GetText(desc),
            okAction = onOk,
            okBtnTxt = LocalHelper.GetText(ok),
        });

    /// <summary>Asks the player a question. Title and text are keys, or are shown as they are.</summary>
    public static void Ask(
        string title, string desc, Action? onOk, Action? onCancel = null, string ok = "COMMON_CONFIRM", bool isLoss = false) =>
        MessageBox(new SystemMessageParam
        {
            msgType = SystemMessageTypes.OKCANCEL,
            title = LocalHelper.GetText(title),
            desc = LocalHelper.GetText(desc),
            okAction = onOk,
            okBtnTxt = LocalHelper.GetText(ok),
            cancelAction = onCancel,
            isLoss = isLoss,
        });

    public static bool IsShowMessage() => Known<UISys_MessageBox>("ui_systemMessageBox")?.isShow ?? false;

    /// <summary>Whether a message with this title key is open or waits below another one.</summary>
    public static bool HasMessage(string title) =>
        Known<UISys_MessageBox>("ui_systemMessageBox")?.Holds(LocalHelper.GetText(title)) ?? false;

    /// <summary>Whether a message whose only button has this action is open or waits below another one.</summary>
    public static bool HasMessageLeadingTo(Action way) =>
        Known<UISys_MessageBox>("ui_systemMessageBox")?.LeadsTo(way) ?? false;

    /// <summary>
    /// The topmost message of the system, if there is one. It may have outlived the scene in which it was shown.
    /// </summary>
    internal static IBackButton? TopMessage => Own.Screens.Values
        .Where(static screen => screen is UISys_MessageBox or UISys_InvadedMessage && screen.isShow)
        .MaxBy(static screen => screen.Object.SiblingIndex) as IBackButton;

    public static bool HasMessages => TopMessage is not null;

    /// <summary>Closes all messages without running their actions.</summary>
    public static void CloseAllMessages() => Known<UISys_MessageBox>("ui_systemMessageBox")?.CloseAll();

    /// <summary>Passes the back key to the open message.</summary>
    public static void ExecuteMessage() => Known<UISys_MessageBox>("ui_systemMessageBox")?.OnClickBackButton();

    /// <summary>
    /// Shows or hides the waiting indicator, which blocks clicks and the back key. Calls are not counted. For a request use
    /// <see cref="Waiting{T}"/>.
    /// </summary>
    public static void Waiting(bool wait)
    {
        if (wait)
            Waiting("");
        else
            EndWaiting();
    }

    public static void Waiting(string msg)
    {
        Own.IsWaiting = true;
        ShowWaiting(msg);
    }

    /// <summary>
    /// Shows the waiting indicator until the returned handler has received its answer, whatever other answers come before. So no
    /// button can be pressed twice.
    /// </summary>
    public static Action<T> Waiting<T>(Action<T>? onAnswer, string msg = "")
    {
        var own = Own;
        object request = new();
        own.Unanswered.Add(request);
        ShowWaiting(msg);
        return answer =>
        {
            try
            {
                onAnswer?.Invoke(answer);
            }
            finally
            {
                if (own.Unanswered.Remove(request) && !own.IsWaiting)
                    EndWaiting();
            }
        };
    }

    /// <summary>Whether the waiting indicator is blocking all input.</summary>
    public static bool isWaiting => Known<UISys_Waiting>("ui_waiting") is { isShow: true };

    static void ShowWaiting(string msg)
    {
        Screen<UISys_Waiting>("ui_waiting")?.Show(msg);
        Director.ui?.LockBackButton(true);
    }

    /// <summary>Hides the indicator, unless a request still needs it.</summary>
    static void EndWaiting()
    {
        var own = Own;
        own.IsWaiting = false;
        if (own.Unanswered.Count > 0)
            return;
        Screen<UISys_Waiting>("ui_waiting")?.Hide();
        Director.ui?.LockBackButton(false);
    }

    /// <summary>Asks whether to quit the game.</summary>
    public static void QuitApplication(Action? cancelAction) => AskToQuit(Kernel.QuitApplication, cancelAction);

    /// <summary>Asks whether to quit while a film is playing, which is paused until the answer.</summary>
    public static void MovieQuitApplication()
    {
        Director.movie.Pause();
        AskToQuit(() => Director.PlayTask(Director.movie.Quit()), Director.movie.Play);
    }

    static void AskToQuit(Action quit, Action? cancel) =>
        Ask("SYSTEMPOPUP_SHUTDOWN_TITLE_TITLE", "SYSTEMPOPUP_SHUTDOWN_DESC_DESC", quit, cancel, "SYSTEMPOPUP_SHUTDOWN_BT");

    public static void GoToTitleScene()
    {
        Own.Unanswered.Clear();
        Waiting(false);
        // A running scene change would ignore this one, and the player would stay in a game that the server no longer follows.
        if (Director.sceneChanging && Director.curSceneKey != OrvoC.Scenes.Title)
            Director.AddTask(Afterwards());
        else
            Go();

        static void Go() => Director.ChangeScene(OrvoC.Scenes.Title, release: true);

        static IEnumerator Afterwards()
        {
            Go();
            yield break;
        }
    }

    public static void RestartAppAction() => GoToTitleScene();
}
