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

    /// <summary>Goes back to the first deck when the chosen one is closed.</summary>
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
