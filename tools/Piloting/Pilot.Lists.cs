using System.Numerics;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Piloting;

/// <summary>The pilot's actions in lists and on cards, which lie wherever the tables put them.</summary>
public sealed partial class Pilot
{
    /// <summary>Turns the wheel over a list until a text can be read there.</summary>
    public void ScrollTo(string text) => WaitUntil(
        () => sight.Find(text) is not null
            || sight.FindUnseen(text).Any(found => Reveal(found.Object)) && sight.Find(text) is not null,
        Patience, () => $"There is no \"{text}\", and no list to scroll to it.");

    /// <summary>Clicks the control of a name that stands in the same row as a text.</summary>
    public void ClickInRow(string name, string text)
    {
        ScrollTo(text);
        Click(() => FindInRow(name, text), $"The {name} beside \"{text}\"");
    }

    SceneObject? FindInRow(string name, string text)
    {
        for (var at = sight.Find(text)?.Object; at is not null; at = at.Parent)
        {
            if (FindElements(name, at) is [var nearest, ..])
                return nearest;
        }
        return null;
    }

    /// <summary>Drags a card of the armoury to a point of the window.</summary>
    public void DragCard(string name, Vector2 to)
    {
        string reason = "it is not there";
        Drag(Aim(FindCard(name), ref reason) ?? throw Fault($"{name} cannot be dragged: {reason}."), to);
    }

    /// <summary>A card of the armoury by its name in the tables, in the deck or below it.</summary>
    static SceneObject? FindCard(string name) => On<UI2D_Armory.Item>("ui_armory")
        .Find(card => (card.itemInfo.armsInfo?.curData.sid ?? card.itemInfo.equipmentData?.sid) == name)
        ?.Object.GetInChildren<Button>()?.Object;

    /// <summary>
    /// Turns the wheel until an element that its list hides comes into view. False if it is in no list that the pointer reaches.
    /// </summary>
    bool Reveal(SceneObject element)
    {
        if (element.GetInParents<ScrollView>() is not { } list || sight.FindHold(list) is not { } hold)
            return false;
        Move(FromTop(hold));
        for (float before = float.NaN; Sight.WayTo(element, list) is not 0 and var way; before = list.NormalizedY)
        {
            if (list.NormalizedY == before)
                return false;
            Wheel(float.Sign(way));
            Sleep(0.3);
        }
        return true;
    }
}
