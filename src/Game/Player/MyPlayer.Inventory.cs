namespace Orvo.Game;

// Materials and items, and the badge for those which the player has not seen.
public sealed partial class MyPlayer
{
    /// <summary>The first id of materials that can light the badge. Lower ones are everyday materials.</summary>
    public const uint FirstNotableMateria = 50009;

    public event Action? onChangeMateria;
    public event Action? onChangeEquipment;
    public Action<int>? onInventory_Update;

    /// <summary>Called by the town when an item has shortened a construction.</summary>
    public Action? onBuildingAccelerate_ReductionComplete;

    public OrderedDictionary<uint, int> materias { get; } = [];
    public List<WorkbenchInfo> workbenchInfos { get; } = [];

    /// <summary>The material for which another page has sent the player to the laboratory.</summary>
    public uint curWorkbenchMatId { get; set; }

    /// <summary>1 if the player has something in the inventory that he has not seen, else 0.</summary>
    public int inventory_ItemCount { get; private set; }

    static PlayerPrefsManager.InvenNoticeRecorder SeenCounts =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.InvenNoticeRecorder>(PlayerPrefsManager.invenNotice);

    public int GetMateriaCount(uint id) => materias.GetValueOrDefault(id);

    public void EarnMateria(uint id, int value) => EarnMateria(new Materia { idx = id, cnt = value });

    public void EarnMateria(params ReadOnlySpan<Materia> stacks)
    {
        foreach (var stack in stacks)
            materias[stack.idx] = GetMateriaCount(stack.idx) + stack.cnt;
        Inventory_UpdateItemCount();
        onChangeMateria?.Invoke();
    }

    /// <summary>Adds the materials and items of a chest. Its resources are in the total that every answer contains.</summary>
    public void EarnGoodsOf(Randombox box)
    {
        if (box.materia.isValid)
            EarnMateria(box.materia);
        if (box.item.isValid)
            EarnEquipment(box.item);
    }

    public void UseMateria(uint id, int value)
    {
        if (id != 0 && Take(materias, id, value))
            onChangeMateria?.Invoke();
    }

    public void UseMaterias(uint[] ids, int[] values)
    {
        for (int i = 0; i < ids.Length; i++)
            Take(materias, ids[i], values[i]);
        onChangeMateria?.Invoke();
    }

    public int GetEquipmentCount(uint id) => equipments.GetValueOrDefault(id);

    public void EarnEquipment(uint id, int value) => EarnEquipment(new Equipment { idx = id, cnt = value });

    public void EarnEquipment(params ReadOnlySpan<Equipment> stacks)
    {
        foreach (var stack in stacks)
        {
            equipments[stack.idx] = GetEquipmentCount(stack.idx) + stack.cnt;
            Inventory_UpdateItemCount();
        }
        onChangeEquipment?.Invoke();
    }

    /// <summary>Replaces all items by the server's list.</summary>
    public void Inventory_UpdateItemList(Equipment[] stacks)
    {
        equipments.Clear();
        foreach (var stack in stacks)
            equipments[stack.idx] = stack.cnt;
        Inventory_UpdateItemCount();
    }

    /// <summary>Uses up items. An empty stack is removed after the listeners were notified.</summary>
    public void UseEquipment(uint id, int value)
    {
        if (id == 0 || !Take(equipments, id, value))
            return;
        onChangeEquipment?.Invoke();
        if (GetEquipmentCount(id) == 0)
            equipments.Remove(id);
    }

    /// <summary>Uses up several kinds of items. Empty stacks stay, with a count of 0.</summary>
    public void UseEquipments(uint[] ids, int[] values)
    {
        for (int i = 0; i < ids.Length; i++)
            Take(equipments, ids[i], values[i]);
        onChangeEquipment?.Invoke();
    }

    static bool Take(OrderedDictionary<uint, int> stacks, uint id, int value)
    {
        if (!stacks.TryGetValue(id, out int count))
            return false;
        stacks[id] = count - value;
        return true;
    }

    /// <summary>Updates the badge. With an empty inventory it stays as it is.</summary>
    public void Inventory_UpdateItemCount()
    {
        if (equipments.Count + materias.Count > 0)
            inventory_ItemCount = HasUnseen(equipments, 0) || HasUnseen(materias, FirstNotableMateria) ? 1 : 0;
        OnInventory_Update(inventory_ItemCount);
    }

    bool HasUnseen(OrderedDictionary<uint, int> stacks, uint firstID)
    {
        foreach (var (id, count) in stacks)
        {
            if (id >= firstID && Inventory_AlramLoad(0, id) < count)
                return true;
        }
        return false;
    }

    /// <summary>The number of an item or material that the player has seen.</summary>
    public int Inventory_AlramLoad(int type, uint id) => SeenCounts.GetInvenItemCount(id);

    public void Inventory_AlramSave(int type, uint id, int count) => SeenCounts.SetInvenItemCount(id, count);

    /// <summary>Marks everything in the inventory as seen.</summary>
    public void Inventory_SeeAll()
    {
        foreach (var (id, count) in equipments.Concat(materias).Where(stack => Inventory_AlramLoad(0, stack.Key) != stack.Value))
            Inventory_AlramSave(0, id, count);
        Inventory_UpdateItemCount();
    }

    public void OnInventory_Update(int value) => onInventory_Update?.Invoke(value);

    public WorkbenchInfo? GetWorkbenchInfo(int index) => workbenchInfos.Find(bench => bench.index == index);

    public void UseWorkbench(int index, long coolTime, long endTime)
    {
        if (GetWorkbenchInfo(index) is not { } bench)
            workbenchInfos.Add(bench = new WorkbenchInfo { index = index });
        (bench.coolTime, bench.endTime) = (coolTime, endTime);
    }
}
