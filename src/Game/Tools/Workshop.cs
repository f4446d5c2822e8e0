using Orvo.Game.OrvoE;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The developers' tools inside the real game: the console, the test panel and the list "More". They exist only with the option
/// "--dev". Their pages are in English only and have no rows in the page table.
/// </summary>
public static partial class Workshop
{
    sealed class State
    {
        public readonly Dictionary<string, UIBase> Pages = [];
        public Predicate<string>? OpenSample;
    }

    /// <summary>Shows the tabs of the panel and of "More" together with the town's own buttons.</summary>
    sealed class TownTabs : Component
    {
        bool isShown;

        protected override void OnEachFrame()
        {
            bool isWanted = Director.ui.IsShow("ui_townMain")
                && Director.tutorial is { isGeneralTutorialState: false, isPartTutorialState: false };
            if (isWanted == isShown)
                return;
            isShown = isWanted;
            var panel = Page<UIDEV_MapTest>("ui_workshopTest");
            if (!isWanted)
            {
                panel.Hide();
                return;
            }
            panel.Open();
            panel.TM.SiblingIndex = Director.ui.GetUI("ui_townMain")!.TM.SiblingIndex + 1; // below the greetings
        }
    }

    static State Own => GameContext.Of<State>();

    /// <summary>Adds the tools once the director exists.</summary>
    /// <param name="openSample">Opens a page by its name with sample contents; returns false if there is no such page.</param>
    public static void Install(Predicate<string> openSample)
    {
        Own.OpenSample = openSample;
        Director.AddScene(OrvoC.Scenes.StageEditor, new EditorScene("ui_workshopStage"));
        Director.AddScene(OrvoC.Scenes.WarEditor, new EditorScene("ui_workshopWar"));
        var tools = new SceneObject("Workshop");
        tools.Add<Logger>();
        tools.Add<TownTabs>();
    }

    /// <summary>
    /// Finds a page without a row in the page table. It is created on first use and kept. Null if there is none.
    /// </summary>
    public static UIBase? FindPage(string name, Canvas? canvas = null)
    {
        if (Own.Pages.TryGetValue(name, out var known))
            return known;
        return MakePage(name, canvas) is { } page ? Own.Pages[name] = page : null;
    }

    /// <summary>Finds such a page, which must exist in the content.</summary>
    public static T Page<T>(string name) where T : UIBase => (T)FindPage(name)!;

    /// <summary>A new copy of a page, set up and hidden.</summary>
    public static UIBase? MakePage(string name, Canvas? canvas = null)
    {
        var template = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, name);
        if (template?.Get<UIBase>() is null)
            return null;
        var page = template.Clone((canvas ?? Director.canvas2D).Object).Get<UIBase>()!;
        page.Initialize();
        page.InitView();
        return page;
    }

    /// <summary>Runs an action that a tool may refuse, and shows the refusal. Returns false if it was refused.</summary>
    public static bool Try(Action work)
    {
        try
        {
            work();
            return true;
        }
        catch (ToolException refusal)
        {
            Director.ui.MessageBox(new MessageBoxParam { title = "Workshop", subTxt = Text.WithoutTags(refusal.Message) });
            return false;
        }
    }

    public static void Ask(string title, string text, string ok, Action onOk) => Director.ui.MessageBox(new MessageBoxParam
    {
        title = title,
        subTxt = text,
        button1Txt = ok,
        button2Txt = "Cancel",
        popupType = OrvoC.PopupTypes.OKCANCEL,
        button1Action = onOk,
    });

    /// <summary>Starts a battle without the server. A stage supplies its theme and its restrictions.</summary>
    public static void StartTrial(Player enemy, WorldmapData? stage = null) => Director.ChangeScene(
        OrvoC.Scenes.Battle, release: true,
        new BattleSceneParam
        {
            battleType = OrvoC.BattleType.Single,
            enemy = enemy,
            stageDataID = stage?.id ?? 0,
            isTrial = true,
        });
}
