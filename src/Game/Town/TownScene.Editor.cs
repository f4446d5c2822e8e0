/*
 * Switches the town's interface between play and layout editing: the bar for the selected thing is
 * settled first, then the two sets of pages change places.
 */
namespace Orvo.Game;

/// <summary>Opening and closing the layout editor: its pages replace the town's for that time.</summary>
public sealed partial class TownScene
{
    static readonly string[] townPages = ["ui_user", "ui_townMain", "ui_resource", "ui_etcBt"];

    void OnChangeMapEditMode(bool editor)
    {
        var ui = Director.ui;
        // On leaving the editor, a section that is already opened no longer gets the bar; in the
        // editor it does.
        if (Director.selection is MapSectionObject section && (editor || section.section is not { isOpened: true }))
            mUI2BuildSelect?.Show(section, OnBuildSelectItemClick);
        else if (!editor && Town.GetController(Director.selection as BuildingActor) is { } ctrl)
            UI2_ShowBuildSelect(ctrl);
        else
            mUI2BuildSelect?.Hide();
        if (editor)
        {
            if (Director.selection is BuildingActor actor)
                Town.tagAnchors.GetAnchor(actor)?.Show(true);
            ui.CloseAllPopup();
            Array.ForEach(townPages, ui.Hide);
            ui.Show("ui_mapEdit");
            return;
        }
        ui.Hide("ui_mapEdit");
        // During a scene change the town's pages stay hidden.
        if (!Director.sceneChanging)
            Array.ForEach(townPages, ui.Show);
    }
}
