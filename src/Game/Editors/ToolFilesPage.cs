using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>Asks which file to open, or under which name to save. The page stays open if the tool refuses the answer.</summary>
public sealed class ToolFilesPage : UIPopupBase
{
    [Wired] Text _txtTitle = null!, _txtEmpty = null!;
    [Wired] InputField _search = null!, _name = null!;
    [Wired] Button _btnOK = null!, _btnClose = null!;
    [Wired] ScrollView _scroll = null!;
    [Wired] UISet _file = null!;
    ChoiceList rows = null!;
    ToolFolder folder = null!;
    List<ToolFolder.Entry> entries = [];
    Action<string> onName = null!;
    int question;

    public override void Initialize()
    {
        base.Initialize();
        rows = new ChoiceList(this, _file);
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnOK, Confirm);
        AddListenerToInput(_search, _ => Fill());
        _name.Ended = _ =>
        {
            if (_name.IsConfirmed)
                OnButton(Confirm);
        };
    }

    /// <param name="title">The title of the question.</param>
    /// <param name="from">The folder whose files are offered, with those of its package.</param>
    /// <param name="open">Receives the path. It may ask the next question.</param>
    /// <param name="mayBeNone">Whether the player may choose no file; the path is then empty.</param>
    public void AskToOpen(string title, ToolFolder from, Action<string> open, bool mayBeNone = false) =>
        Ask(title, "Open", from, from.List(), "", name =>
        {
            if (mayBeNone && name == "")
                Answer(open, "");
            else if (entries.Exists(entry => Is(entry.Name, name)))
                Answer(open, from.PathOf(name));
            else
                throw new ToolException(name == "" ? "Choose one from the list first." : $"There is no \"{name}\".");
        });

    /// <summary>
    /// Asks for the name of a file to save. If it would replace another file than the document's own, that must be confirmed.
    /// </summary>
    public void AskToSave(string title, ToolFolder to, string current, bool ownsCurrent, Action<string> save) =>
        Ask(title, "Save", to, to.List().FindAll(static entry => entry.File is not null), current, name =>
        {
            string path = to.PathOf(name);
            if (File.Exists(path) && !(ownsCurrent && Is(name, current)))
                Workshop.Ask("Save", $"\"{name}\" exists already.", "Replace", () => Workshop.Try(() => Answer(save, path)));
            else
                Answer(save, path);
        });

    void Ask(string title, string verb, ToolFolder where, List<ToolFolder.Entry> offered, string name, Action<string> take)
    {
        (folder, entries, onName) = (where, offered, take);
        (_txtTitle.Value, _search.Text, _name.Text) = (title, "", name);
        _btnOK.Object.GetInChildren<Text>(inactiveToo: true)!.Value = verb;
        question++;
        Show();
        Fill();
    }

    void Confirm() => Workshop.Try(() => onName(_name.Text.Trim()));

    void Answer(Action<string> take, string path)
    {
        int asked = question;
        take(path);
        if (asked == question)
            Hide();
    }

    void Fill()
    {
        rows.Clear();
        var found = entries.FindAll(entry => entry.Name.Contains(_search.Text.Trim(), StringComparison.OrdinalIgnoreCase));
        foreach (var (name, file) in found)
        {
            rows.Add(name, Is(name, _name.Text), () => _name.Text = name).GetUI<Text>("date")!.Value =
                file is null ? "of the game" : $"{file.LastWriteTime:yyyy-MM-dd HH:mm}";
        }
        _txtEmpty.Value = found.Count > 0 ? ""
            : entries.Count > 0 ? "No name has these letters."
            : $"There are no files in {PathHelper.PATH_ROOT}{folder.Folder} yet.";
        _scroll.NormalizedY = 1;
    }

    static bool Is(string a, string b) => a.Equals(b, StringComparison.OrdinalIgnoreCase);
}
