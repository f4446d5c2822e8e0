using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>The scene of an editor. Its page does all the work; closing it returns to the town.</summary>
public sealed class EditorScene(string pageName) : SceneBase
{
    public override bool IsNeedLoad => true;

    /// <summary>Always false: an idle timeout would lose the unsaved island of somebody who pauses to think.</summary>
    public override bool IsCheckKickOut => false;

    EditorPage Page => Workshop.Page<EditorPage>(pageName);

    public override IEnumerator Loading()
    {
        yield return null;
    }

    /// <summary>
    /// Opens the editor's page. That happens only here, still behind the loading screen, because a message that came sooner would
    /// be closed.
    /// </summary>
    public override void OnBegin()
    {
        base.OnBegin();
        Page.Begin();
        Page.Show();
    }

    public override void OnClickBackButton() => Page.OnBack();

    public override void OnStartChange()
    {
        Director.ui.CloseAllPopup();
        Page.Hide();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        Page.End();
    }
}

/// <summary>The common part of the pages of both editors: opening, saving and closing, the view, and the markers.</summary>
public abstract class EditorPage : UIMainBase, IEditorHand
{
    [Wired] Button _btnOpen = null!, _btnSave = null!, _btnClose = null!;
    [Wired] Text _txtName = null!, _txtStatus = null!;
    [Wired] SceneObject _dirty = null!;
    [Wired] EditorView _view = null!;
    MarkerRenderer? markers;
    string? savedText;
    bool hasChanged, hasPointed;

    /// <summary>The island that is shown; null if there is none.</summary>
    public abstract Map? Island { get; }

    public EditorView View => _view;

    protected abstract ToolFolder Folder { get; }

    /// <summary>The name for a document in titles: "an island".</summary>
    protected abstract string Noun { get; }

    protected abstract string DocumentName { get; }
    protected abstract string Status { get; }

    /// <summary>
    /// Whether the document was opened or saved under its name, so that saving under that name replaces no other work.
    /// </summary>
    protected abstract bool OwnsName { get; }

    /// <summary>Whether the document differs from what was last opened or saved.</summary>
    protected virtual bool IsUnsaved => Export().ToJsonString() != savedText;

    protected static ToolFilesPage Files => Workshop.Page<ToolFilesPage>("ui_workshopFiles");

    /// <summary>Creates the tool on an object, and opens its first document.</summary>
    protected abstract void BeginTool(SceneObject holder);

    protected abstract void EndTool();

    protected abstract IJsonSerializable Export();

    protected abstract void Load(string path);

    protected abstract void Save(string path);

    /// <summary>Updates all controls to the tool's state.</summary>
    protected abstract void Refresh();

    protected abstract void DrawMarkers();

    public abstract void Point(Vector3 ground);

    public virtual bool Grab(Ray ray) => false;

    public virtual void Drag() { }

    public virtual void Drop() { }

    public abstract void Tap();

    public override void Initialize()
    {
        base.Initialize();
        _view.Hand = this;
        AddListenerToButton(_btnOpen, () => AfterAsking(AskToOpen));
        AddListenerToButton(_btnSave, () => Files.AskToSave($"Save {Noun}", Folder, DocumentName, OwnsName, SaveTo));
        AddListenerToButton(_btnClose, Close);
    }

    public void Begin()
    {
        var editor = new SceneObject("Editor");
        markers = editor.Add(new MarkerRenderer { SortingLayer = LayerHelper.S_FX });
        Open(() => BeginTool(new SceneObject("Tool", editor)));
    }

    public void End()
    {
        EndTool();
        markers!.Object.DestroyNow();
        markers = null;
        MainEditor.RestoreTables();
    }

    /// <summary>Handles the back key.</summary>
    public virtual void OnBack() => Close();

    void AskToOpen() => Files.AskToOpen($"Open {Noun}", Folder, path => Open(() => Load(path)));

    void Close() => AfterAsking(static () => Director.ChangeScene(OrvoC.Scenes.Town, release: true));

    /// <summary>Runs an action that discards the document, after a confirmation if there are unsaved changes.</summary>
    protected void AfterAsking(Action proceed)
    {
        if (IsUnsaved)
            Workshop.Ask("Unsaved work", $"The changes to \"{DocumentName}\" will be lost.", "Discard", proceed);
        else
            proceed();
    }

    /// <summary>Replaces the document by another one, unless the tool refuses it.</summary>
    /// <param name="load">Loads the other document into the tool.</param>
    /// <param name="isSaved">Whether a file contains the document in this form.</param>
    protected void Open(Action load, bool isSaved = true)
    {
        load();
        savedText = isSaved ? Export().ToJsonString() : null;
        FrameIsland();
        Changed();
    }

    protected virtual void FrameIsland()
    {
        if (Island is { } island)
            _view.Frame(island);
    }

    void SaveTo(string path)
    {
        Save(path);
        savedText = Export().ToJsonString();
        Director.ui.Alarm($"Saved as {Path.GetFileName(path)}");
        Changed();
    }

    /// <summary>
    /// Requests an update of controls and markers at the end of the frame, because the tool's state has changed.
    /// </summary>
    protected void Changed() => hasChanged = true;

    /// <summary>Requests an update of the cursor alone.</summary>
    protected void Pointed() => hasPointed = true;

    /// <summary>Wraps an edit: a refusal is shown, and the page is refreshed afterwards.</summary>
    protected Action Editing(Action edit) => () =>
    {
        Workshop.Try(edit);
        Changed();
    };

    protected void Bind(Button button, Action edit) => AddListenerToButton(button, Editing(edit));

    protected void Bind(Toggle toggle, Action<bool> edit) => AddListenerToToggle(toggle, on => Editing(() => edit(on))());

    /// <summary>Binds an input field. Its value is applied when editing ends.</summary>
    protected void Bind(InputField field, Action<string> edit) => field.Ended = text =>
    {
        if (markers is not null)
            Editing(() => edit(text.Trim()))();
    };

    /// <summary>Shows a value in a field, unless the user is typing in it.</summary>
    protected static void ShowIn(InputField field, string text, bool isUsed = true)
    {
        if (!field.IsSelected)
            field.Text = isUsed ? text : "";
        field.IsInteractable = isUsed;
    }

    protected override void OnLateFrame()
    {
        if (markers is null || !hasChanged && !hasPointed)
            return;
        if (hasChanged)
        {
            _txtName.Value = DocumentName;
            _dirty.SetActive(IsUnsaved);
            Refresh();
        }
        hasChanged = hasPointed = false;
        _txtStatus.Value = Status;
        EGizmo.Begin(markers);
        DrawMarkers();
    }
}
