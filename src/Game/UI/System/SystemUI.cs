using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The screens that must work before anything was downloaded, on a canvas of their own above all others. Each is made from the
/// program's own templates when it is first needed, and kept.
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

    /// <summary>A copy of a built-in screen below the system canvas; null where there is none.</summary>
    public static UIPage? Load(string name) =>
        Assets.Current.Resource<SceneObject>(UIPath + name)?.Clone(canvas.Object).Get<UIPage>();

    /// <summary>The screen of a name, made if it has to be. One that is missing is asked for again the next time.</summary>
    static T? Screen<T>(string name) where T : UIPage
    {
        if (Known<T>(name) is { } known)
            return known;
        if (Load(name) is not T made)
            return null;
        Own.Screens[name] = made;
        return made;
    }

    /// <summary>Makes a screen before it is needed.</summary>
    /// <exception cref="InvalidDataException">It cannot be made.</exception>
    internal static void Prepare(string name) =>
        (Screen<UIPage>(name) ?? throw new InvalidDataException($"The screen {name} is missing or damaged.")).SetActive(false);

    static T? Known<T>(string name) where T : UIPage => Own.Screens.GetValueOrDefault(name) as T;

    /// <summary>Shows a message above those that are open.</summary>
    public static void MessageBox(SystemMessageParam param) => Screen<UISys_MessageBox>("ui_systemMessageBox")?.Show(param);

    /// <summary>Tells the player something. Each text is a key, or stands for itself.</summary>
    public static void Tell(string title, string desc, Action? onOk = null, string ok = "COMMON_CONFIRM") => MessageBox(
        new SystemMessageParam
        {
            title = LocalHelper.GetText(title),
            desc = LocalHelper.GetText(desc),
            okAction = onOk,
            okBtnTxt = LocalHelper.GetText(ok),
        });

    /// <summary>Asks the player something. Each text is a key, or stands for itself.</summary>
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

    /// <summary>Whether a message with the title of this key is open, or waits below another one.</summary>
    public static bool HasMessage(string title) =>
        Known<UISys_MessageBox>("ui_systemMessageBox")?.Holds(LocalHelper.GetText(title)) ?? false;

    /// <summary>Whether a message is open, or waits below another one, whose only button leads there.</summary>
    public static bool HasMessageLeadingTo(Action way) =>
        Known<UISys_MessageBox>("ui_systemMessageBox")?.LeadsTo(way) ?? false;

    /// <summary>
    /// The message that lies on top of everything, if there is one. It may have outlived the scene in which it came.
    /// </summary>
    internal static IBackButton? TopMessage => Own.Screens.Values
        .Where(static screen => screen is UISys_MessageBox or UISys_InvadedMessage && screen.isShow)
        .MaxBy(static screen => screen.Object.SiblingIndex) as IBackButton;

    public static bool HasMessages => TopMessage is not null;

    /// <summary>Drops all messages; none of their actions runs.</summary>
    public static void CloseAllMessages() => Known<UISys_MessageBox>("ui_systemMessageBox")?.CloseAll();

    /// <summary>Gives the open message the back key.</summary>
    public static void ExecuteMessage() => Known<UISys_MessageBox>("ui_systemMessageBox")?.OnClickBackButton();

    /// <summary>
    /// Shows or hides the waiting indicator, which holds back clicks and the back key. It does not count its calls. For a request
    /// use <see cref="Waiting{T}"/>.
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
    /// Shows the waiting indicator until the returned handler has taken its answer, whatever else is answered before. So no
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

    /// <summary>Whether the waiting indicator holds back all input.</summary>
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

    /// <summary>Asks whether to quit.</summary>
    public static void QuitApplication(Action? cancelAction) => AskToQuit(Kernel.QuitApplication, cancelAction);

    /// <summary>The same while a film is on, which waits for the answer.</summary>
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
        // A running scene change would skip this one, and leave the player in a game that the server no longer follows.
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
