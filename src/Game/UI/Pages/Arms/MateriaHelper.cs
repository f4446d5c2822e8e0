namespace Orvo.Game;

/// <summary>The materials in the order in which pages list them, and the workbenches of the laboratory.</summary>
public static class MateriaHelper
{
    sealed class State
    {
        public OrderedDictionary<GRADE_TYPE, List<MaterialData>>? Table;
        public List<int>? WorkbenchOpenLvs;
    }

    /// <summary>The materials by grade. The grades are in the order in which they first appear in the table.</summary>
    public static OrderedDictionary<GRADE_TYPE, List<MaterialData>> table => GameContext.Of<State>().Table ??= GenerateTable();

    /// <summary>For each workbench, the level of the laboratory that unlocks it.</summary>
    public static List<int> workbenchOpenLvs => GameContext.Of<State>().WorkbenchOpenLvs ??= GenerateWorkbenchOpenLevel();

    public static MaterialData? GetFirst() => table.FirstValue()?[0];

    static OrderedDictionary<GRADE_TYPE, List<MaterialData>> GenerateTable() => new(
        MaterialDataCollection.inst.FirstRows().GroupBy(static row => row.grade)
            .Select(static grade => KeyValuePair.Create(grade.Key, grade.OrderBy(static row => row.sortPriority).ToList())));

    static List<int> GenerateWorkbenchOpenLevel()
    {
        var levels = new List<int>();
        uint id = DataHelper.FindSpecifyBuildingDataBy(BUILDING_TYPE.LAB)?.id ?? 0;
        foreach (var lab in DataHelper.GetActorDataList<BuildingData>(id))
        {
            while (levels.Count < lab.workbenchCount)
                levels.Add(lab.lv);
        }
        return levels;
    }
}
