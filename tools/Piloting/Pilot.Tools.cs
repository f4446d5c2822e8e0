using System.Numerics;
using Orvo.Game;
using Orvo.Game.OrvoE;
using Orvo.Runtime;

namespace Orvo.Piloting;

/// <summary>Uses the developers' tools.</summary>
public sealed partial class Pilot
{
    /// <summary>Presses an entry of "More", and waits for the curtain if it leads to another scene.</summary>
    public void OpenMore(string entry)
    {
        ClickElement("_btnMore");
        Sleep(0.3);
        Click(entry);
        Sleep(0.4);
        WaitUntil(() => !Director.sceneChanging, 20, () => "The curtain does not open.");
    }

    /// <summary>Drags from one tile of the open editor to another, or taps it where they are the same.</summary>
    public void StrokeTiles(Point2 from, Point2 to)
    {
        var island = Director.canvas2DTM.GetAllInChildren<EditorPage>().Find(page => page.isShow)?.Island
            ?? throw Fault("No editor shows an island.");
        if (from == to)
            Click(Place(from));
        else
            Drag(Place(from), Place(to));
        RunFrame();

        Vector2 Place(Point2 tile) => ToWindow(island.BuildPoint_To_Position(tile, GridSpace.World));
    }

    /// <summary>Replaces the text of a field, or of the one inside an element, and confirms it.</summary>
    public void Rewrite(string name, string text)
    {
        Click(() => FindElement(name)?.GetInChildren<InputField>()?.Object, name);
        Feed(new InputEvent(InputKind.KeyPressed) { Key = Key.A, Control = true });
        Feed(new InputEvent(InputKind.KeyReleased) { Key = Key.A });
        Type(text);
        Press(Key.Enter);
        Sleep(0.3);
    }
}
