using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>The decorations of the theme. Changing them does not mark the layout as unsaved: the caller does that.</summary>
public sealed partial class StageTool
{
    /// <summary>A decoration of the layout, as a component on the object that shows it.</summary>
    public sealed class Deco : Component
    {
        public int category, index;
        public Point2 point;
    }

    readonly List<Deco> _Decos = [];

    /// <summary>The decorations of the layout that the previewed theme lacks.</summary>
    readonly List<StageAsset.Deco> unshownDecos = [];

    SceneObject? _DecoTM;
    Deco? _SelectedDeco;

    public IReadOnlyList<Deco> decos => _Decos;
    public Deco? selectedDeco { get => _SelectedDeco; set => SelectDeco(value); }
    public DecoSet? curDecoSet => _Map?.decoSet;
    public string[] curDecoCategories { get; private set; } = [];

    /// <summary>The category of the decoration that <see cref="PaintDeco"/> places.</summary>
    public int curDecoCategory { get; private set; }

    public int curDecoIndex { get; private set; }
    public bool paintDecoRandomIndex { get; set; }

    /// <summary>The number of decorations in the current category.</summary>
    public int curDecoCount => curDecoSet?.decoGroup.ElementAtOrDefault(curDecoCategory)?.group.Count ?? 0;

    SceneObject DecoParent => _DecoTM.Exists() ? _DecoTM : _DecoTM = new SceneObject("Decos", Object);

    public void InitDecoEditor() =>
        (curDecoCategories, curDecoCategory, curDecoIndex) = ([.. curDecoSet?.decoCategory ?? []], 0, 0);

    public void ChangeCurDecoCategory(int category)
    {
        if (category >= 0 && category < curDecoSet?.decoGroup.Count)
            (curDecoCategory, curDecoIndex) = (category, 0);
    }

    public void ChangeCurDecoIndex(int index) => curDecoIndex = index;

    public static Deco? FindDecoComponent(SceneObject? thing) => FindAround<Deco>(thing);

    public void SelectDeco(SceneObject? thing) => SelectDeco(FindDecoComponent(thing));

    public void SelectDeco(Deco? deco)
    {
        _SelectedDeco = deco;
        if (deco is not null)
            (curDecoCategory, curDecoIndex) = (deco.category, deco.index);
    }

    /// <summary>Shows a decoration without adding it to the list. Null if the theme lacks it.</summary>
    public Deco? CreateDeco(StageAsset.Deco info)
    {
        if (_Map is null || ShowDeco(_Map, DecoParent, info) is not { } deco)
            return null;
        deco.Object.Add(new BoxCollider { Size = Vector3.One, Center = Vector3.UnitY / 2 });
        return deco;
    }

    internal static Deco? ShowDeco(Map map, SceneObject parent, StageAsset.Deco info)
    {
        var shown = map.decoSet?.Get(info.category, info.index)?.Clone(parent);
        shown?.Position = map.BuildPoint_To_Position(info.pos, GridSpace.World);
        return shown?.Add(new Deco { category = info.category, index = info.index, point = info.pos });
    }

    public void PaintDeco()
    {
        if (paintDecoRandomIndex && curDecoCount > 0)
            curDecoIndex = GameContext.Of<RandomSource>().Range(0, curDecoCount);
        if (CreateDeco(new StageAsset.Deco(curDecoCategory, curDecoIndex, _GizmoPt)) is { } deco)
            _Decos.Add(deco);
    }

    public void DraggingDeco()
    {
        if (_SelectedDeco is { } deco)
            (deco.point, deco.Object.LocalPosition) = (_GizmoPt, _GizmoPos);
    }

    /// <summary>Does nothing: a decoration needs no room, so the drag has already placed it.</summary>
    public void DragEndDeco() { }

    /// <summary>Removes the first decoration that was placed on the cursor's tile.</summary>
    public void RemoveDeco() => RemoveDeco(_Decos.Find(deco => deco.point == _GizmoPt));

    public void RemoveDeco(Deco? deco)
    {
        if (deco is null)
            return;
        if (deco == _SelectedDeco)
            _SelectedDeco = null;
        _Decos.Remove(deco);
        deco.Object.DestroyNow();
    }

    public void BuildDecos() => BuildDecos(_Stage!.decos);

    public void ChangeDecoTheme() => BuildDecos([.. AllDecos()]);

    public void ReleaseDecos()
    {
        _Decos.ForEach(static deco => ObjectHelper.Destroy(deco.Object));
        _Decos.Clear();
        unshownDecos.Clear();
        _SelectedDeco = null;
    }

    void BuildDecos(StageAsset.Deco[] infos)
    {
        ReleaseDecos();
        foreach (var info in infos)
        {
            if (CreateDeco(info) is { } deco)
                _Decos.Add(deco);
            else
                unshownDecos.Add(info);
        }
    }

    IEnumerable<StageAsset.Deco> AllDecos() =>
        _Decos.Select(static deco => new StageAsset.Deco(deco.category, deco.index, deco.point)).Concat(unshownDecos);
}
