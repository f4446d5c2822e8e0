using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Two plain scenes for developers, in place of the game's own: an island to look around, and pages to open and close. They
/// need no server: the packages beside the program serve.
/// </summary>
public static class Workshop
{
    /// <summary>Puts the scenes in place once the director stands, before it changes to the first one.</summary>
    public static void Install()
    {
        Director.tutorial.SetServerTutorialId(0x1FF);
        Director.AddScene(OrvoC.Scenes.Title, new WorkshopLoading());
        Director.AddScene(OrvoC.Scenes.Town, new WorkshopIsland());
        Director.AddScene(OrvoC.Scenes.World, new WorkshopPages());
    }

    /// <summary>Shows a page of buttons; the name of each says what it does.</summary>
    internal static UIMainBase? OpenPage(string name, params ReadOnlySpan<(string Button, Action Action)> actions)
    {
        var template = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, name);
        if (ObjectHelper.Instantiate(template, Director.canvas2DTM, false)?.Get<UIMainBase>() is not { } page)
            return null;
        page.Object.SetActive(true);
        page.Initialize();
        page.InitView();
        foreach (var (button, action) in actions)
            page.AddListenerToButton(page.GetUIComponent<Button>(button), action);
        page.Show();
        return page;
    }
}

/// <summary>Loads the rules and the pages, builds the managers and goes on to the island.</summary>
sealed class WorkshopLoading : SceneBase
{
    public override bool IsNeedLoad => true;
    public override bool IsCheckKickOut => false;

    public override IEnumerator Loading()
    {
        if (Kernel.pack.FindPackage(OrvoPath.BUNDLE_PATH_UI) is not null)
            yield break;
        bool isDone = false;
        Kernel.pack.RegisterPackage(OrvoPath.BUNDLE_DATATABLE);
        Kernel.pack.RegisterPackage(OrvoPath.BUNDLE_PATH_UI);
        Kernel.pack.RegisterPackage(OrvoPath.BUNDLE_PATH_SOUND);
        Kernel.pack.LoadRegisteredPackages(null, () => isDone = true);
        while (!isDone)
            yield return null;
        Director.ParseData();
        Director.BuildManager();
    }

    public override void OnUpdate(float deltaTime) => Director.ChangeScene(OrvoC.Scenes.Town);
}

/// <summary>The title's island, to pan, glide, pinch and zoom, with a crate to choose and drag.</summary>
sealed class WorkshopIsland : SceneBase
{
    PlannedTown? island;
    UIMainBase? page;
    ChoosableThing? crate;

    public override bool IsNeedLoad => island is null;

    public override IEnumerator Loading()
    {
        yield return null;
        var assets = Assets.Current;
        var models = new ModelShelf(assets.BuiltIn!);
        island = new PlannedTown(assets.Resource<IslandPlan>("island")!, models).MakeNow();
        var thing = models.Get("Crate").Create(island.Root);
        thing.LocalPosition = new Vector3(10.5f, 0, 23.5f);
        thing.LocalScale = new Vector3(2.5f);
        crate = thing.Add<ChoosableThing>();
        thing.Add(new BoxCollider { Center = new Vector3(0, 0.25f, 0), Size = new Vector3(0.8f) });
    }

    public override void OnBegin()
    {
        base.OnBegin();
        island!.Root.SetActive(true);
        Director.cam.SetTownCam(new Vector3(10.5f, 0, 21), 40, new Box(new Vector3(14, 0, 22), new Vector3(40, 10, 40)));
        page ??= Workshop.OpenPage("ui_workshopIsland", ("_pages", static () => Director.ChangeScene(OrvoC.Scenes.World)));
        page?.Show();
    }

    public override void OnStartChange()
    {
        Director.selection = null;
        page?.Hide();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        island!.Root.SetActive(false);
    }

    public override void OnClickObject(ISelectableObject obj, Type type) => Director.selection = obj;

    public override void OnDragObject(ISelectableObject obj, Type type, Vector3 eventPos)
    {
        if (obj == crate && Director.cam.ctrl.GetRayPos(eventPos, out var ground))
            crate.Object.Position = ground;
    }
}

/// <summary>Message boxes that stack, the waiting indicator and the way back.</summary>
sealed class WorkshopPages : SceneBase
{
    UIMainBase? page;

    public override void OnBegin()
    {
        base.OnBegin();
        page ??= Workshop.OpenPage(
            "ui_workshopPages",
            ("_message", static () => Show("First")),
            ("_three", static () =>
            {
                Show("First");
                Show("Second", SystemMessageTypes.OKCANCEL);
                Show("Third", SystemMessageTypes.OKCANCELCLOSE);
            }
        ),
            ("_wait", static () => Director.PlayTask(WaitAWhile())),
            ("_island", static () => Director.ChangeScene(OrvoC.Scenes.Town)));
        page?.Show();
    }

    public override void OnStartChange() => page?.Hide();

    static void Show(string title, SystemMessageTypes type = SystemMessageTypes.OK) => SystemUI.MessageBox(new SystemMessageParam
    {
        msgType = type,
        title = title,
        desc = "The message that came last lies on top. Closing it shows the one before. Escape closes it as well.",
    });

    static IEnumerator WaitAWhile()
    {
        SystemUI.Waiting("Two seconds");
        yield return Wait.Seconds(2);
        SystemUI.Waiting(false);
    }
}

/// <summary>A thing of the scene that can be chosen and dragged. Chosen, it glows.</summary>
sealed class ChoosableThing : Component, ISelectableObject, IPointerDown, IPointerClick, IDrag
{
    public bool isDragable => true;

    public void OnSelected()
    {
        Glow(new Colour(1, 0.75f, 0.2f, 0.35f));
        Director.OnSelectObject(this, GetType());
    }

    public void OnDeselect()
    {
        Glow(Colour.Clear);
        Director.OnDeselectObject(this, GetType());
    }

    public bool IsEqual(SceneObject go) => go == Object;

    public SceneObject GetSceneObject() => Object;

    public void OnPointerDown(PointerEvent e) => e.Selected = Object;

    public void OnPointerClick(PointerEvent e) => Director.OnClickObject(this, GetType());

    public void OnBeginDrag(PointerEvent e) => Director.OnBeginDragObject(this, GetType(), new Vector3(e.Position, 0));

    public void OnDrag(PointerEvent e) => Director.OnDragObject(this, GetType(), new Vector3(e.Position, 0));

    public void OnEndDrag(PointerEvent e) => Director.OnEndDragObject(this, GetType(), new Vector3(e.Position, 0));

    void Glow(Colour colour)
    {
        foreach (var renderer in Object.GetAllInChildren<MeshRenderer>())
            renderer.AddColour = colour;
    }
}
