/*
 * Keeps the latest messages of the log, together with the lines of two traces, in a bounded queue,
 * and draws them in a console page that a key opens and closes. Messages may come from background
 * threads, so HandleLog touches only the queue, under a lock, and raises a flag. The frame
 * callback sees the flag and redraws the page while it is open. Logger owns the messages and the
 * view settings; ConsolePage draws the lines it is handed and passes button clicks back through
 * the actions given to Listen.
 */
using System.Collections.Frozen;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The developers' console: collects the messages of the log and those to outside services, and shows them on a key.
/// </summary>
public sealed class Logger : Component
{
    public readonly record struct LogMsg(string message, string stackTrace, LogType type);

    public const int MostLines = 500;

    /// <summary>
    /// These stand above the dictionary because static fields are initialised in the order of the
    /// text, and it reads both.
    /// </summary>
    static readonly Colour red = Colour.FromBytes(0xFF, 0x85, 0x7A), yellow = Colour.FromBytes(0xFF, 0xC8, 0x57);

    /// <summary>
    /// ConsolePage.Fill looks colours up without a check, so each type that can be logged needs an
    /// entry here.
    /// </summary>
    public static readonly FrozenDictionary<LogType, Colour> mLogTypeColors = new Dictionary<LogType, Colour>
    {
        [LogType.Assert] = Colour.White,
        [LogType.Error] = red,
        [LogType.Exception] = red,
        [LogType.Log] = Colour.White,
        [LogType.Warning] = yellow,
    }.ToFrozenDictionary();

    public Key toggleKey = Key.Tab;

    readonly Queue<LogMsg> mLogs = [];
    readonly Lock gate = new(); // background threads log too
    /// <summary>
    /// Set by the logging threads and cleared by the frame callback, outside the lock.
    /// </summary>
    volatile bool hasNews;
    bool mIsCollapse, mIsStackTrace;
    ConsolePage? page;

    /// <summary>Whether the console is open. It stays false until the package with its page is loaded.</summary>
    public bool isShow
    {
        get => page is { isShow: true };
        set
        {
            // While the page can't be found this stays null, and the next attempt to open tries
            // again.
            page ??= MakePage();
            page?.SetView(value);
            hasNews = true;
        }
    }

    public void HandleLog(string message, string stackTrace, LogType type)
    {
        lock (gate)
        {
            // Checked before adding, so the queue never holds more than 500: the 501st message
            // pushes out the oldest.
            if (mLogs.Count == MostLines)
                mLogs.Dequeue();
            mLogs.Enqueue(new LogMsg(message, stackTrace, type));
        }
        hasNews = true;
    }

    /// <summary>
    /// The messages to show. If <paramref name="collapse"/> is set, a run of equal ones becomes its last, with their number in
    /// front.
    /// </summary>
    public List<LogMsg> GetLines(bool collapse)
    {
        LogMsg[] all;
        // Copies the queue under the lock, so that the slower work on the lines doesn't hold up
        // threads that log.
        lock (gate)
            all = [.. mLogs];
        List<LogMsg> lines = [];
        // The variable run counts the equal messages up to the current one. For A, A, B the first
        // A is skipped, the second is added as "[2] A", and B follows unchanged. Only neighbours
        // with the same text are joined; stack trace and type come from the last of them.
        for (int i = 0, run = 1; i < all.Length; i++, run++)
        {
            if (collapse && i + 1 < all.Length && all[i + 1].message == all[i].message)
                continue;
            lines.Add(run > 1 ? all[i] with { message = $"[{run}] {all[i].message}" } : all[i]);
            // The loop's own increment makes this 1 again for the next message.
            run = 0;
        }
        return lines;
    }

    /// <summary>Fills the console's window, and scrolls it to its end.</summary>
    public void ConsoleWindow() => page?.Fill(GetLines(mIsCollapse), mIsStackTrace);

    protected override void OnEnabled()
    {
        Stage.Log.Received += HandleLog;
        GameContext.Of<Reports>().Added += OnReport;
        GameContext.Of<NNet.ClientManager.Trace>().Added += OnReport;
    }

    protected override void OnDisabled()
    {
        Stage.Log.Received -= HandleLog;
        GameContext.Of<Reports>().Added -= OnReport;
        GameContext.Of<NNet.ClientManager.Trace>().Added -= OnReport;
    }

    protected override void OnEachFrame()
    {
        if (Stage.Parts.Get<Input>().WentDown(toggleKey)) // a text field that has the keys has used it up
            isShow = !isShow;
        if (!hasNews || !isShow)
            return;
        // Lowered before the queue is read: a message that arrives during the drawing raises it
        // again and is drawn in the next frame.
        hasNews = false;
        ConsoleWindow();
    }

    void OnReport(string line) => HandleLog(line, "", LogType.Log);

    ConsolePage? MakePage()
    {
        var made = (ConsolePage?)Workshop.FindPage("ui_workshopConsole", Director.canvasNotice);
        made?.Listen(Then(Clear), Then(() => mIsCollapse = !mIsCollapse), Then(() => mIsStackTrace = !mIsStackTrace));
        return made;

        // The change runs first and the redraw second, so a click shows its effect at once.
        Action Then(Action change) => change + ConsoleWindow;
    }

    void Clear()
    {
        lock (gate)
            mLogs.Clear();
    }
}

/// <summary>The window of the <see cref="Logger"/>.</summary>
public sealed class ConsolePage : UIToolBase, IBackButton
{
    const int LongestText = 800;

    [Wired] ScrollView _scroll = null!;
    [Wired] UISet _line = null!;
    [Wired] Button _btnClear = null!, _btnCollapse = null!, _btnStackTrace = null!;
    ItemList<UISet> lines = null!;

    /// <summary>
    /// Must run before Fill, which needs the list made here.
    /// </summary>
    public override void Initialize()
    {
        base.Initialize();
        lines = new ItemList<UISet>(_line);
    }

    public void Listen(Action clear, Action collapse, Action stackTrace)
    {
        AddListenerToButton(_btnClear, clear);
        AddListenerToButton(_btnCollapse, collapse);
        AddListenerToButton(_btnStackTrace, stackTrace);
    }

    public override void Show()
    {
        base.Show();
        Director.ui.AddBackButton(this);
    }

    public override void Hide()
    {
        base.Hide();
        Director.ui.RemoveBackButton(this);
    }

    public void OnClickBackButton() => Hide();

    public void Fill(List<Logger.LogMsg> messages, bool withStacks)
    {
        lines.Clear();
        foreach (var (message, stackTrace, type) in messages)
        {
            var line = lines.Next();
            Text text = line.GetUI<Text>("message")!, stack = line.GetUI<Text>("stack")!;
            (text.Value, stack.Value) = (Shortened(message), Shortened(stackTrace));
            text.Colour = line.GetUI<Image>("mark")!.Colour = Logger.mLogTypeColors[type];
            stack.Object.SetActive(withStacks && stackTrace != "");
        }
        // The layout is rebuilt before scrolling, so that the end is that of the new content.
        _scroll.Content!.RebuildLayoutNow();
        _scroll.NormalizedY = 0;

        // Cuts only what is displayed; the queue keeps the full text. 800 characters stay whole,
        // 801 become the first 800 and three dots.
        static string Shortened(string text) => text.Length > LongestText ? text[..LongestText] + "..." : text;
    }
}
