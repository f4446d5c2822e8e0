using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UI2D_Armory
{
    public enum SlotType { Formation, Collection }

    public enum SlotState { Locked, Addable, Item }

    /// <summary>The contents of a card, and its listeners.</summary>
    public struct ItemInfo
    {
        public Category category;
        public SlotType slotType;
        public SlotState slotState;
        public int formation_index;

        /// <summary>The row of the headquarters whose level unlocks a locked slot.</summary>
        public BuildingData? unlock_data;

        public int unlock_level;
        public ArmsInfo? armsInfo;
        public EquipmentData? equipmentData;
        public int equipmentCount;
        public Action<Item>? onSelect;
        public Action<Behavior, Item>? onButton;
        public Action<Item, PointerMoment, PointerEvent>? onDrag;

        /// <summary>The id of the arm or skill; 0 if there is none.</summary>
        public readonly uint id => armsInfo?.dataID ?? equipmentData?.id ?? 0;
    }

    /// <summary>The base of all cards: a slot of the deck or an entry of the collection, for arms and for skills.</summary>
    public abstract class Item : UIBase, IDrag
    {
        [Wired] Button _btnSlot = null!, _btnUse = null!;
        [Wired] SceneObject _objEmpty = null!, _objNonEmpty = null!, _objLock = null!, _objAdd = null!, _objSlot = null!;
        [Wired] SceneObject _imgSelect = null!, _objSelMark = null!, _objNewMark = null!, _objBt = null!;
        [Wired] Text _txtLockLv = null!;
        [Wired] IconSet _imgSlot = null!;
        [Wired] ImageSet _imgSlotBg = null!;
        [Wired] protected Button _btnChange = null!;

        CanvasGroup mGroup = null!;
        bool mAreButtonsOpen;

        public ItemInfo itemInfo { get; private set; }
        public SceneObject itemTM => Object;
        public bool itemInteractable { get => interactable; set => interactable = value; }

        /// <summary>Whether the card has an arm or a skill that can go into a deck.</summary>
        public bool IsUsable => itemInfo is { slotState: SlotState.Item, armsInfo: null or { isUnlocked: true } };

        public override void Initialize()
        {
            base.Initialize();
            mGroup = Object.Add<CanvasGroup>();
            AddListenerToButton(_btnSlot, () => itemInfo.onSelect?.Invoke(this));
            AddListenerToButton(_btnUse, () => itemInfo.onButton?.Invoke(Behavior.Use, this));
            AddListenerToButton(_btnChange, () => itemInfo.onButton?.Invoke(Behavior.Change, this));
        }

        public void InitShow(ItemInfo info)
        {
            itemInfo = info;
            mGroup.BlocksPointers = true;
            SetEmpty(false);
            SetSelectable(false);
            _objLock.SetActive(info.slotState == SlotState.Locked);
            _objAdd.SetActive(info.slotState == SlotState.Addable);
            _objSlot.SetActive(info.slotState == SlotState.Item);
            _objNewMark.SetActive(info.armsInfo?.isNeverSeen == true);
            _btnUse.Object.SetActive(info.slotType == SlotType.Collection);
            _btnChange.Object.SetActive(info.slotType == SlotType.Formation);
            if (info.slotState == SlotState.Locked)
                _txtLockLv.Value = Needs(info.unlock_data, info.unlock_level);
            Deselect();
            Refresh();
        }

        /// <summary>Updates the card to the current state of its arm or skill.</summary>
        public void Refresh()
        {
            if (itemInfo.slotState == SlotState.Item)
                InitItem();
            SetButtons(mAreButtonsOpen);
        }

        protected abstract void InitItem();

        protected void SetPicture(string? icon, int gradeIndex, bool isOnlyShape)
        {
            _imgSlot.Apply(icon ?? "");
            _imgSlot.SetMaterial(isOnlyShape ? UIHelper.GetShapeMaterial() : null);
            _imgSlotBg.Apply(gradeIndex);
        }

        protected static string Needs(ActorData? building, int level) =>
            LocalHelper.GetTextFormat("COMMON_NEEDLV_S_NORMAL", level, LocalHelper.GetText(building?.nameKey));

        public void Select()
        {
            _imgSelect.SetActive(true);
            SetButtons(open: true);
            if (Lesson == TutorialSupervisor.TutorialStep.NewStep5 && itemInfo.slotType == SlotType.Collection)
                Director.tutorial.SetTutorialArrow2D(_btnUse.Object, false);
        }

        public void Deselect()
        {
            _imgSelect.SetActive(false);
            SetButtons(open: false);
        }

        /// <summary>Shows the card as selected while it waits for the slot with which it is to be swapped.</summary>
        public void Targeting() => SetButtons(open: false);

        protected virtual void SetButtons(bool open)
        {
            mAreButtonsOpen = open;
            _objBt.SetActive(open && IsUsable);
        }

        /// <summary>Marks the card as a possible place for the card that is being moved.</summary>
        public void SetSelectable(bool sel) => _objSelMark.SetActive(sel && itemInfo.slotState != SlotState.Locked);

        /// <summary>Leaves a gap in place of the card while a copy of it moves.</summary>
        public void SetEmpty(bool empty)
        {
            _objEmpty.SetActive(empty);
            _objNonEmpty.SetActive(!empty);
        }

        /// <summary>Lets pointers through the copy that is being dragged, so that it does not hide the slot below it.</summary>
        public void LetsPointersThrough() => mGroup.BlocksPointers = false;

        /// <summary>Whether both cards have the same arm or skill. An empty slot equals nothing.</summary>
        public bool Equals(Item? other) =>
            itemInfo.id != 0 && other?.itemInfo.id == itemInfo.id && other.itemInfo.category == itemInfo.category;

        public void OnBeginDrag(PointerEvent e) => itemInfo.onDrag?.Invoke(this, PointerMoment.BeginDrag, e);

        public void OnDrag(PointerEvent e) => itemInfo.onDrag?.Invoke(this, PointerMoment.Drag, e);

        public void OnEndDrag(PointerEvent e) => itemInfo.onDrag?.Invoke(this, PointerMoment.EndDrag, e);
    }
}
