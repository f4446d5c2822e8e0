namespace Orvo.Game;

public sealed partial class MyPlayer
{
    public FormationInfo formation { get; } = new();
    public int curDeckIndex => formation.selectedDeckIndex;

    public override ArmsDeck curDeck
    {
        get => formation.GetCurDeck();
        set => formation.SetCurDeck(value);
    }

    public bool GetDeckEnable(int index) => DeckRules.IsOpen(index, armoryInfo?.level, seasonPassInfo.pass);

    /// <summary>Selects the first deck if the selected one is no longer available.</summary>
    public void CheckDeckIndexEnable()
    {
        if (!GetDeckEnable(curDeckIndex))
            formation.SelectDeck(0);
    }

    public void SetArmsFormation(int index, uint[] ids) =>
        DeckRules.Fill(formation.GetDeck(index).armsIDs, ids, hqInfo?.data.formationSlot ?? 0);

    public void SetSkillFormation(int index, uint[] ids) =>
        DeckRules.Fill(formation.GetDeck(index).skillIDs, ids, hqInfo?.data.formationSkillSlot ?? 0);
}
