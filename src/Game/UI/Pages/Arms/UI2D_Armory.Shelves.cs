using Orvo.Runtime;
using static Orvo.Game.OrvoC.TutorialUseInfo;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

// The cards of the page: a row of slots and a collection, both for arms and for skills.
public sealed partial class UI2D_Armory
{
    /// <summary>The cards of one category.</summary>
    sealed class Shelf(Category category, Item template, SceneObject row, SceneObject collection, SceneObject air)
    {
        public readonly Category Category = category;
        public readonly ItemList<Item> Slots = new(template, row), Collection = new(template, collection);

        /// <summary>The copies that are moving, above everything else.</summary>
        public readonly ItemList<Item> Moving = new(template, air);

        /// <summary>The deck that is being composed: one id for each slot, 0 for an empty one.</summary>
        public uint[] Ids = [];

        public IEnumerable<Item> Cards => Slots.Shown.Concat(Collection.Shown);

        public Item? Find(uint id) => Cards.FirstOrDefault(card => card.itemInfo.id == id);
    }

    [Wired] Item _armsItem = null!, _skillItem = null!;
    [Wired] SceneObject _tmArmsListFormation = null!, _tmSkillListFormation = null!;
    [Wired] SceneObject _tmArmsListCollection = null!, _tmSkillListCollection = null!, _tmScrollRectAnchor = null!;
    [Wired] SceneObject _objArmsCollection = null!, _objSkillCollection = null!;
    [Wired] ScrollView _scrRectArmsList = null!, _scrRectSkillList = null!;
    [Wired] Text _formationAvrBP = null!;

    Shelf mArms = null!, mSkills = null!;

    static BuildingData HQ => My.hqInfo!.data;

    Shelf ShelfOf(Category category) => category == Category.Arms ? mArms : mSkills;

    void InitializeShelves()
    {
        mArms = new(Category.Arms, _armsItem, _tmArmsListFormation, _tmArmsListCollection, _tmScrollRectAnchor);
        mSkills = new(Category.Skill, _skillItem, _tmSkillListFormation, _tmSkillListCollection, _tmScrollRectAnchor);
        mArms.Slots.Reserve(Constants.FORMATION_SLOT_COUNT);
        mArms.Collection.Reserve(Director.town.armsInfos.Count);
        mSkills.Slots.Reserve(Constants.FORMATION_SKILL_SLOT_COUNT);
    }

    void SetFormationIds()
    {
        var deck = My.formation.GetDeck(mDeckIndex);
        mArms.Ids = Fit(deck.armsIDs, Constants.FORMATION_SLOT_COUNT);
        mSkills.Ids = Fit(deck.skillIDs, Constants.FORMATION_SKILL_SLOT_COUNT);

        static uint[] Fit(List<uint> ids, int slots) => [.. Enumerable.Range(0, slots).Select(ids.ElementAtOrDefault)];
    }

    /// <summary>
    /// Saves the rows that have changed. An empty row is never saved, nor a deck that has become unavailable meanwhile.
    /// </summary>
    void ConfirmFormation()
    {
        if (!My.GetDeckEnable(mDeckIndex))
            return;
        var deck = My.formation.GetDeck(mDeckIndex);
        if (NeedsSaving(mArms.Ids, deck.armsIDs, HQ.formationSlot))
        {
            My.SetArmsFormation(mDeckIndex, mArms.Ids);
            Packet.Deck.ReqSet.Send(mDeckIndex, mArms.Ids, null);
        }
        if (NeedsSaving(mSkills.Ids, deck.skillIDs, HQ.formationSkillSlot))
        {
            My.SetSkillFormation(mDeckIndex, mSkills.Ids);
            Packet.Skill.ReqSet.Send(mDeckIndex, mSkills.Ids, null);
        }

        static bool NeedsSaving(uint[] ids, List<uint> stored, int slots) =>
            ids.ContainsAnyExcept(0u) && (stored.Count != slots || ids.Zip(stored).Any(pair => pair.First != pair.Second));
    }

    public void BuildFormations()
    {
        BuildRow(mArms);
        BuildRow(mSkills);
    }

    /// <summary>
    /// Builds the row of slots. Slots that a higher headquarters unlocks are shown as locked; those that none unlocks are left
    /// out.
    /// </summary>
    void BuildRow(Shelf shelf)
    {
        bool isArms = shelf == mArms;
        int open = isArms ? HQ.formationSlot : HQ.formationSkillSlot;
        var levels = DataHelper.GetActorDataList<BuildingData>(HQ.id);
        shelf.Slots.Clear();
        foreach (var (index, id) in shelf.Ids.Index())
        {
            var slot = new ItemInfo { category = shelf.Category, formation_index = index, onSelect = OnSelectItem };
            if (isArms ? My.Find_ArmsInfo(id) is not null : index < open && DataHelper.GetEquipmentData(id) is not null)
                slot = Describe(shelf, id) with { slotType = SlotType.Formation, formation_index = index };
            else if (index < open)
                slot.slotState = SlotState.Addable;
            else if (levels.Find(row => index < (isArms ? row.formationSlot : row.formationSkillSlot)) is { } unlock)
                slot = slot with { unlock_data = HQ, unlock_level = unlock.lv, onSelect = _ => OnSelectCancel() };
            else
                break;
            var card = shelf.Slots.Next();
            card.InitShow(slot);
            if (IsLesson)
                card.itemInteractable = PointAt(card, Lesson == TutorialStep.NewStep7 && isArms && slot.id == DroneID);
        }
        if (isArms)
            ShowAverage();
    }

    /// <summary>Lists the cards that are not in the deck: the player's arms first, then those that are still locked.</summary>
    void BuildCollections()
    {
        _objArmsCollection.SetActive(mCategory == Category.Arms);
        _objSkillCollection.SetActive(mCategory == Category.Skill);
        var shelf = ShelfOf(mCategory);
        uint selected = mSelectedItem?.itemInfo is { slotType: SlotType.Collection } entry ? entry.id : 0;
        shelf.Collection.Clear();
        foreach (uint id in shelf == mArms ? SpareArms() : SpareSkills())
        {
            var card = shelf.Collection.Next();
            card.InitShow(Describe(shelf, id));
            bool isTaught = Lesson == TutorialStep.NewStep5 && id == (shelf == mArms ? MultiMisailID : ScannerID);
            if (IsLesson)
                card.itemInteractable = PointAt(card, isTaught);
            if (id == selected)
                (mSelectedItem = card).Select();
        }
    }

    uint[] SpareArms() =>
    [
        .. My.arms.Select(arm => arm.dataID).Except(mArms.Ids).Where(id => Director.town.GetArmsInfo(id).isUnlocked),
        .. Director.town.armsInfos.Values.Where(arm => !arm.isUnlocked).Select(arm => arm.dataID),
    ];

    uint[] SpareSkills() =>
    [
        .. My.equipments.Keys.Except(mSkills.Ids).Where(id =>
            My.GetEquipmentCount(id) > 0 && DataHelper.GetEquipmentData(id)?.equipmentType == EQUIPMENT_TYPE.SKILL),
    ];

    /// <summary>The contents of an arm's or a skill's card in the collection.</summary>
    ItemInfo Describe(Shelf shelf, uint id) => new()
    {
        category = shelf.Category, slotType = SlotType.Collection, slotState = SlotState.Item,
        armsInfo = shelf == mArms ? Director.town.GetArmsInfo(id) : null,
        equipmentData = shelf == mSkills ? DataHelper.GetEquipmentData(id) : null,
        equipmentCount = shelf == mSkills ? My.GetEquipmentCount(id) : 0,
        onSelect = OnSelectItem, onButton = OnButtonItem, onDrag = OnDragItem,
    };

    static bool PointAt(Item card, bool isNext)
    {
        if (isNext)
            Director.tutorial.SetTutorialArrow2D(card.itemTM, false);
        return isNext;
    }

    void ShowAverage()
    {
        var costs = mArms.Slots.Shown.Select(slot => slot.itemInfo.armsInfo?.curData.requiredBP);
        _formationAvrBP.Value = Math.RoundPN((float)(costs.Average() ?? 0), 1).ToString();
    }
}
